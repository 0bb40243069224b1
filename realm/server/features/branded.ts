import { brandedEntry, shieldBrokenBy } from '../../content/features/branded';
import { dress, itemAt, rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

const SUIT_SLOTS = [28, 29, 30, 31, 32, 33];
const BRANDED = [8, 15];

export function isBranded(itemId: number): boolean {
  const row = rowOf(itemId);
  return row?.type === 1 && BRANDED.includes(Number(row.subtype));
}

/** The grade of the whole suit: that of its lowest piece, 0 while one is missing. */
export const suitOf = (role: Role): number =>
  Math.min(
    ...SUIT_SLOTS.map((slot) => {
      const worn = itemAt(role, Container.Worn, slot);
      return worn ? Number(rowOf(worn.configId)?.advance) : 0;
    }),
  );

export function wearSuit(client: Client, grade: number): void {
  for (const slot of SUIT_SLOTS) dress(client, brandedEntry(grade, slot));
}

/** The branded suit, which breaks the shields of lords. The furnace makes its pieces. */
export const branded: Feature = {
  start(game) {
    game.combat.breaks = (role, shield) => shieldBrokenBy(suitOf(role)) >= shield;
    game.when('make', (client, itemId) => {
      if (isBranded(itemId)) game.world.events.emit('deed', client, 'brand');
    });
    game.line('branded_[GRADE]', 'puts on the whole branded suit', ({ client }, grade = 1) => {
      wearSuit(client, grade);
      client.tellWholeRole();
    });
  },
};
