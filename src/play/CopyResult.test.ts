import { beforeEach, expect, it, vi } from 'vitest';
import { CopyResultType } from '../core/enums';
import { GConst } from '../core/GConst';
import { WindowManager } from '../core/windows/WindowManager';
import { CopyResult } from './CopyResult';

const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
const { SCENE_MAIN_CITY: TOWN, SCENE_TOWER: TOWER } = GConst;
const [FOREST, WON] = [101, 3];

beforeEach(() => {
  open.mockClear();
});

it.each([
  ['in the tower', TOWER],
  ['in the town', TOWN],
  ['on the map for which he has left it', FOREST],
])('names the dungeon that the player is told of %s, and shows it once he is home', (_where, scene) => {
  const result = new CopyResult();
  GConst.curSceneId = scene;
  result.take(WON, TOWER);
  if (scene !== TOWN) expect(open).not.toHaveBeenCalled();
  result.showWaiting();
  expect(open.mock.calls.map(([, end]) => end)).toEqual([{ type: CopyResultType.SkyTower, isSuccess: 1 }]);
});
