import { Commands } from '../../../src/net/Commands';
import { brandedEntry, shieldBrokenBy } from '../../content/features/branded';
import { itemAt, rowOf, wearNew } from '../base/bag';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

/** Slots of the branded suit (equipment that breaks the shields of bosses). */
const SUIT_SLOTS = [28, 29, 30, 31, 32, 33];
/** Slots of the four symbols, which players wear like equipment. */
const SYMBOL_SLOTS = [34, 35, 36, 37];
const EQUIPMENT = 1;
/** Sub-types of branded pieces in the table of items. */
const BRANDED = [8, 15];

export function isBranded(itemId: number): boolean {
  const row = rowOf(itemId);
  return row?.type === EQUIPMENT && BRANDED.includes(Number(row.subtype));
}

/** The grade of the piece that is worn on a slot; 0 for none. */
function gradeAt(role: Role, slot: number): number {
  const worn = itemAt(role, Container.Worn, slot);
  return worn ? Number(rowOf(worn.configId)?.advance) : 0;
}

/** The lowest grade among the pieces of the branded suit; 0 while a piece is missing. */
export const suitGradeOf = (role: Role): number => Math.min(...SUIT_SLOTS.map((slot) => gradeAt(role, slot)));

/** The grade of each of the four symbols; 0 for a symbol that the player doesn't wear. */
export const symbolGradesOf = (role: Role): number[] => SYMBOL_SLOTS.map((slot) => gradeAt(role, slot));

/** Sends each symbol's number, counted from 1, and its grade. */
function tellSymbols(client: Client): void {
  const grades = client.role ? symbolGradesOf(client.role) : [];
  client.sendJson(Commands.C2501, { stunt: grades.map((grade, i) => [i + 1, grade]) });
}

/** Puts the whole branded suit on a player, in place of what he wears there. */
export function wearSuit(client: Client, grade: number): void {
  for (const slot of SUIT_SLOTS) wearNew(client, brandedEntry(grade, slot));
}

/** The branded suit, which breaks the shields of bosses. Players make its pieces in the furnace. */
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
