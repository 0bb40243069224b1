/*
 * Checks when a journey ends: its callback runs once, on the goal map, with map and own record
 * there. Each test starts on HOME, bound for CAVE.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive } from '../../tests/items';
import { GConst } from '../core/GConst';
import { Commands } from '../net/Commands';
import { BaseSceneManager } from './BaseSceneManager';
import { journey } from './journey';
import { SceneService } from './SceneService';

const [HOME, FOREST, CAVE] = [12, 101, 102];
const then = vi.fn();
const arriveOn = (scene: number, isLoaded = true, hasOwnInfo = true) => {
  GConst.curSceneId = scene;
  Object.assign(BaseSceneManager, { isLoaded, hasOwnInfo });
  return journey.arrive();
};

SceneService.ins();
beforeEach(() => {
  // Also drops the implementation that a test has set, so leading on to FOREST doesn't leak into
  // the next test.
  then.mockReset();
  GConst.curSceneId = HOME;
  journey.to(CAVE, () => {}, then);
});

it('waits for map and own record of its goal, over maps on the way, and ends there once', () => {
  expect([arriveOn(FOREST), arriveOn(CAVE, false), arriveOn(CAVE, true, false)]).toEqual([
    false,
    false,
    false,
  ]);
  expect([then.mock.calls.length, journey.goal]).toEqual([0, CAVE]);
  expect([arriveOn(CAVE), arriveOn(CAVE), then.mock.calls.length, journey.goal]).toEqual([true, false, 1, 0]);
});

it('may lead on from where it ends', () => {
  // Works because `arrive` clears the old journey before it calls `then`; clearing afterwards
  // would wipe the new goal.
  then.mockImplementation(() => journey.to(FOREST, () => {}, then));
  arriveOn(CAVE);
  expect(journey.goal).toBe(FOREST);
});

it('ends where the way is refused', () => {
  receive(Commands.C1505, (bytes) => bytes.writeByte(4));
  // Everything is loaded here, so only a dropped journey gives false.
  expect([arriveOn(CAVE), then.mock.calls.length]).toEqual([false, 0]);
});
