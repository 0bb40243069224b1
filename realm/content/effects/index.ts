/*
 * Gathers the sheet plans of every effect module into one list and checks that their paths are
 * unique before handing it on. A module's effects get into the list only through the call to its
 * function here.
 */
import type { SheetPlan } from '../sheets';
import { auctionLights } from './auction';
import { auras } from './auras';
import { callings } from './calling';
import { cardSpirits } from './cards';
import { companionEffects } from './companions';
import { forging } from './forging';
import { guildWorks } from './guilds';
import { hatchings } from './hatching';
import { hudEffects } from './hud';
import { groundMarks } from './marks';
import { diggers } from './mines';
import { moneyEffects } from './money';
import { offerEffects } from './offers';
import { skillEffects } from './skills';
import { springMarks } from './spring';
import { suitEffects } from './suits';
import { turnings } from './turning';

const allSheets = (): SheetPlan[] => [
  ...groundMarks(),
  ...springMarks(),
  ...auctionLights(),
  ...auras(),
  ...skillEffects(),
  ...callings(),
  ...hatchings(),
  ...cardSpirits(),
  ...companionEffects(),
  ...forging(),
  ...guildWorks(),
  ...hudEffects(),
  ...diggers(),
  ...moneyEffects(),
  ...offerEffects(),
  ...suitEffects(),
  ...turnings(),
];

/** The sheets of all effects. */
export function effectSheets(): SheetPlan[] {
  const sheets = allSheets();
  const paths = new Set<string>();
  for (const { path } of sheets) {
    // Whole paths are compared, so `effect/21/21` and `uieff/21/21` can live side by side. Guild
    // sheets are numbered upwards per recipe, and a number already taken under `uieff` ends here.
    if (paths.has(path)) throw new Error(`two painters draw ${path}`);
    paths.add(path);
  }
  return sheets;
}
