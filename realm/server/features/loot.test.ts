import { expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { LOOT, lootTasks } from '../../content/features/loot';
import { loot } from './loot';

vi.useFakeTimers();

test('lets a player dig up a chest only while he stays beside it, counts it once, and puts it back later', () => {
  const { game, role, notices, ask } = makePlayer([loot], [], 0);
  const chests = () => [...game.world.things.values()].filter(({ entry }) => entry === lootTasks[0].entry);
  const [chest] = chests();
  const all = chests().length;
  Object.assign(role, { hp: 500, sceneid: LOOT, x: chest.x, y: chest.y });
  ask(Commands.C2551, chest.id);
  role.x += 20;
  vi.advanceTimersByTime(3500);
  expect(chests()).toHaveLength(all);
  role.x = chest.x;
  ask(Commands.C2551, chest.id);
  ask(Commands.C2551, chest.id);
  vi.advanceTimersByTime(3500);
  // No other player has dug up the chest, although the player has asked for it twice.
  expect([chests().length, role.loot, notices]).toEqual([all - 1, { 1: 1 }, []]);
  vi.advanceTimersByTime(61_000);
  expect(chests()).toHaveLength(all);
});
