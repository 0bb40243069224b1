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

/** Every sheet of lights. */
export const effectSheets = (): SheetPlan[] => [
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
