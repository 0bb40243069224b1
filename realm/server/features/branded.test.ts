/*
 * Makes pieces in the furnace or puts on a whole suit by command, then checks what is worn, what
 * was paid and which shields the suit breaks.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { brandedEntry } from '../../content/features/branded';
import { Container } from '../base/records';
import { branded } from './branded';
import { furnace } from './furnace';
import { turns } from './turns';

it('puts the first piece on its slot as soon as it is made, and replaces it there by higher grades', () => {
  const { role, game, ask } = makePlayer([branded, furnace, turns], [], 0);
  const deed = vi.fn();
  game.when('deed', deed);
  const make = (grade: number) => ask(Commands.C2201, 2, brandedEntry(grade, 28), 0);
  expect(make(1)).toBe(1);
  role.diamond = 100;
  // The array is filled from left to right, so the balance is read after the piece is made: 100 -
  // 10 = 90.
  expect([make(1), role.diamond]).toEqual([0, 90]);
  expect(role.items).toMatchObject([{ configId: brandedEntry(1, 28), container: Container.Worn, slot: 28 }]);
  // Grade 3 is refused while grade 1 is worn, and costs nothing. Grade 2 costs 20, so 90 becomes
  // 70, and two successes make two deeds.
  expect([make(3), make(2), role.diamond, deed.mock.calls.length]).toEqual([1, 0, 70, 2]);
  expect(role.items).toMatchObject([{ configId: brandedEntry(2, 28), container: Container.Worn, slot: 28 }]);
  expect([make(3), make(4), role.diamond]).toEqual([0, 1, 40]);
});

it('breaks the shields of bosses only with a complete suit, and the stronger ones only with a high grade', () => {
  const { role, game, say } = makePlayer([branded], [], 0);
  say('branded', 3);
  expect([1, 2, 3].map((shield) => game.combat.canBreakShield(role, shield))).toEqual([true, true, false]);
  // An empty slot counts as grade 0, which pulls the minimum over the six slots down to 0.
  role.items.pop();
  expect(game.combat.canBreakShield(role, 1)).toBe(false);
});
