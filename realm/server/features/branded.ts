import { Commands } from '../../../src/net/Commands';
import { brandedEntry, shieldBrokenBy } from '../../content/features/branded';
import { itemAt, rowOf, wearNew } from '../base/bag';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

const SUIT_SLOTS = [28, 29, 30, 31, 32, 33];
const SYMBOL_SLOTS = [34, 35, 36, 37];
const BRANDED = [8, 15];

export function isBranded(itemId: number): boolean {
  const row = rowOf(itemId);
  return row?.type === 1 && BRANDED.includes(Number(row.subtype));
}

/** The grade of the piece that is worn on a slot, 0 for none. */
function gradeAt(role: Role, slot: number): number {
  const worn = itemAt(role, Container.Worn, slot);
  return worn ? Number(rowOf(worn.configId)?.advance) : 0;
}

/** The grade of the whole suit: that of its lowest piece, 0 while one is missing. */
export const suitGradeOf = (role: Role): number => Math.min(...SUIT_SLOTS.map((slot) => gradeAt(role, slot)));

/** The levels of the four symbols: the grades of the pieces that are worn for them. */
export const symbolGradesOf = (role: Role): number[] => SYMBOL_SLOTS.map((slot) => gradeAt(role, slot));

function tellSymbols(client: Client): void {
  const levels = client.role ? symbolGradesOf(client.role) : [];
  client.sendJson(Commands.C2501, { stunt: levels.map((level, i) => [i + 1, level]) });
}

export function wearSuit(client: Client, grade: number): void {
  for (const slot of SUIT_SLOTS) wearNew(client, brandedEntry(grade, slot));
}

/** The branded suit, which breaks the shields of lords. The furnace makes its pieces. */
export const branded: Feature = {
  start(game) {
    game.combat.canBreakShield = (role, shield) => shieldBrokenBy(suitGradeOf(role)) >= shield;
    game.when('craft', (client, itemId) => {
      if (!isBranded(itemId)) return;
      game.world.events.emit('deed', client, 'brand');
      tellSymbols(client);
    });
    game.when('wear', tellSymbols);
    game.on(Commands.C2501, tellSymbols);
    game.gmCommand('branded_[GRADE]', 'puts on the whole branded suit', ({ client }, grade = 1) => {
      wearSuit(client, grade);
      client.tellWholeRole();
    });
  },
};
