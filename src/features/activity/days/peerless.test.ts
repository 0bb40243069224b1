/*
 * Checks the activity that is joined by the number 118 and its entry in `copyResults`: the
 * rewards, the way home, the hours of entry and the remembered floor. The result functions are
 * called directly, while entry and floor go through `joinActivity`, `sceneEntered` and server
 * messages.
 */
import { expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import { Clock } from '../../../engine';
import { Commands } from '../../../net/Commands';
import { sceneEntered } from '../../../play/sceneWindows';
import { tower } from '../../../play/tower';
import { copyResults } from '../../../ui/copies/copyResults';
import { joinActivity } from '../../../ui/joinRoutes';
import { SceneService } from '../../../world/SceneService';
import { contribute } from './contribute';

/**
 * Empty at first, which means no limit. The last test adds hours after the table is served, so the
 * table must hold this very array.
 */
const hours: [weekday: number, from: number, to: number][] = [];
serveTables({
  ActivityTower: {
    1: {
      id: 1,
      reward: [
        [7, 2],
        [5, 1, 1],
      ],
    },
    2: { id: 2, reward: [[5, 3, 0]] },
    3: {
      id: 3,
      reward: [
        [9, 1],
        [7, 1],
      ],
    },
  },
  WorldMapInfo: { [GConst.SCENE_MAIN_CITY]: { entry: GConst.SCENE_MAIN_CITY, repopX: 1, repopY: 2 } },
  EnterMapLimit: { 880: { enterTime2: hours } },
});
contribute();
registries.services.run();
const sent = recordRequests();

// Item 5 adds up to 1 + 3 = 4 and keeps the 1 of its first reward, although floor 2 has 0. Sums
// are rebuilt with three elements, hence the `undefined`; the best reward is the table's own pair.
it.each([
  [
    1,
    [
      [5, 1, 1],
      [7, 2, undefined],
    ],
  ],
  [
    2,
    [
      [5, 4, 1],
      [7, 2, undefined],
    ],
  ],
  // The best reward of the last floor comes first. It isn't added to the others.
  [
    3,
    [
      [9, 1],
      [5, 4, 1],
      [7, 3, undefined],
    ],
  ],
])('adds the rewards of all floors up to floor %i', (num, rewards) => {
  expect(copyResults[4].won({ num }).rewards).toEqual(rewards);
});

it('highlights the reward of the last floor, and takes the player home when he closes the result', () => {
  expect([2, 3].map((num) => copyResults[4].won({ num }).isRare)).toEqual([false, true]);
  const home = vi.spyOn(SceneService.ins(), 'goOtherMap').mockReturnValue(true);
  // Only the second scene causes a journey, because in the main city the player is home already.
  for (const scene of [GConst.SCENE_MAIN_CITY, 101]) {
    GConst.curSceneId = scene;
    copyResults[4].closed?.({});
  }
  expect(home).toHaveBeenCalledTimes(1);
});

it('lets the player in only at its hours, and remembers his last floor for the result', () => {
  const tip = vi.spyOn(notices, 'tip');
  const join = (hour: number) => {
    GConst.MY_LOGIN_INFO.serverTime = serverTimeAt({ year: 2026, month: 12, day: 23 }, hour);
    joinActivity(118);
    // The player clicks twice: only the first click may send a request.
    joinActivity(118);
    Clock.step(3000);
    return sent.to(Commands.C2511).length;
  };
  expect(join(9)).toBe(1);
  hours.push([3, 1900, 2100], [4, 900, 1000]);
  // The day is weekday 3, so the morning hours of weekday 4 don't count at 9. The start at 19 is
  // included, the end at 21 isn't. Two refused joins with two clicks each make four tips.
  expect([join(9), join(19), join(21), tip.mock.calls.length]).toEqual([1, 2, 2, 4]);

  sceneEntered.run(882);
  const tell = (floor: number) => receive(Commands.C2510, (bytes) => bytes.writeInt32(floor).writeInt32(0));
  tell(3);
  // Floor 0 must not overwrite the remembered 3.
  tell(0);
  expect([tower.isWuShuang, tower.towerFloor]).toEqual([true, 3]);
  sceneEntered.run(GConst.SCENE_MAIN_CITY);
  expect(tower.isWuShuang).toBe(false);
});
