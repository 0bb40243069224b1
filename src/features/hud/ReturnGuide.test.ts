/*
 * Checks what happens when the player ignores the guide to the scroll: the scroll is used for him
 * if he stays, but not once he has changed the map. Each case starts the guide with an event,
 * plays the map changes, and then lets the clock run past the waiting time.
 */
import { expect, it, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { ownItems } from '../../model/item/ownItems';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { ReturnGuide } from './ReturnGuide';

const FOREST = 11;
const SCROLL = 1_010_056;

it.each([
  ['takes the player to the city if he stays on the map of his hunt', [], [[SCROLL]]],
  ['does nothing if the player has left the map and come back', [GConst.SCENE_MAIN_CITY, FOREST], []],
])('%s', (_name, visitedMaps, usedItems) => {
  serveTables({});
  vi.spyOn(TaskGuideManager.ins(), 'whenCalm').mockImplementation((_owner, show) => show());
  vi.spyOn(TaskGuideManager.ins(), 'showGuideId').mockImplementation(() => {});
  vi.spyOn(ownItems, 'hasItem').mockReturnValue(true);
  const use = vi.spyOn(ownItems, 'useItem').mockReset();
  GConst.curSceneId = FOREST;
  new ReturnGuide(() => SCROLL);
  Observer.ins().notify(GameEvent.GUIDE_ITEM_HUICHENG);
  for (const scene of visitedMaps) {
    Clock.step(1000);
    GConst.curSceneId = scene;
    Observer.ins().notify(GameEvent.CHANGE_MAP);
  }
  // 110 steps of 100 ms are 11 seconds, longer than the 10 seconds that the guide waits.
  for (let i = 0; i < 110; i++) Clock.step(100);
  expect(use.mock.calls).toEqual(usedItems);
});
