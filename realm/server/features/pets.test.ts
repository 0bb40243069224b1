/*
 * Fixes what a following pet brings its owner: only a drop that belongs to him and that his
 * settings allow, and only after he has chosen a pet with a request.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { pets as petRows } from '../../content/features/pets';
import { FOREST } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { pets } from './pets';
import { settings } from './settings';

vi.useFakeTimers();
const UNWANTED = 12_003;

it('lets the pet fetch the drops that belong to its owner and that he wants', () => {
  const { game, client, role, ask, left } = makePlayer([settings, pets], [], 0);
  const at = { scene: FOREST, ...arrivals[FOREST] };
  // fetchDrops skips owners without health, and all drops lie on his own cell, so distance never
  // decides.
  Object.assign(role, { hp: 100, sceneid: FOREST, x: at.x, y: at.y });
  game.world.enter(client);
  game.world.drop(at, 12_001, 1, role.id);
  game.world.drop(at, 12_002, 1, role.id + 1);
  game.world.drop(at, UNWANTED, 1, role.id);
  // The entry is 12 003 << 2 = 48 012, which makes the pet leave this item.
  role.settings[Commands.C1214] = JSON.stringify({ [UNWANTED]: UNWANTED << 2 });
  vi.advanceTimersByTime(3000);
  // No pet is shown yet, so three rounds fetch nothing.
  expect(left()).toEqual([]);
  role.pets = [{ id: petRows[0].id, level: 1 }];
  ask(Commands.C2164, 1, petRows[0].id);
  vi.advanceTimersByTime(3000);
  expect(left()).toEqual([[12_001, 1]]);
  // If the player chooses the same pet again, it goes away.
  expect(ask(Commands.C2164, 1, petRows[0].id)).toBe(0);
});
