import { expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { LOOT, lootTasks } from '../../content/features/loot';
import { loot } from './loot';

vi.useFakeTimers();

/** Reads from the state of the map how many chests and monsters are gone and will come back. */
function countGone(state: GameByteArray): number {
  state.pos = 0;
  // The two lists before this number have 2 and 4 fields in each row.
  for (const fields of [2, 4]) {
    const rows = state.readInt32();
    state.pos += 4 * fields * rows;
  }
  return state.readInt32();
}

test('lets a player dig up a chest only while he stays beside it, counts it once, and puts it back later', () => {
  const { game, role, client, notices, ask } = makePlayer([loot], [], 0);
  const send = vi.spyOn(client, 'send');
  const askForGone = () => {
    ask(Commands.C1512);
    const state = new GameByteArray();
    send.mock.lastCall?.[1]?.(state);
    return countGone(state);
  };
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
  expect(askForGone()).toBe(1);
  vi.advanceTimersByTime(61_000);
  expect([chests().length, askForGone()]).toEqual([all, 0]);
});
