/*
 * Reports a victory in the tower while the player is on one of three maps, and checks that the
 * result window opens exactly once, at the latest when waiting results are shown.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { CopyResultType } from '../core/enums';
import { GConst } from '../core/GConst';
import { WindowManager } from '../core/windows/WindowManager';
import { CopyResult } from './CopyResult';

const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
const { SCENE_MAIN_CITY: TOWN, SCENE_TOWER: TOWER } = GConst;
const FOREST = 101;
/** The server's result code for a victory. */
const WON = 3;

beforeEach(() => {
  open.mockClear();
});

it.each([
  ['in the tower', TOWER],
  ['in the town', TOWN],
  ['on the next map', FOREST],
])(
  'shows the result of the right dungeon if it arrives %s, as soon as the player is in the main city',
  (_where, scene) => {
    const result = new CopyResult();
    GConst.curSceneId = scene;
    result.receive(WON, TOWER);
    if (scene !== TOWN) expect(open).not.toHaveBeenCalled();
    result.showWaiting();
    // In the town, receive() has opened the window already, so the single call also proves that
    // showWaiting() doesn't open it again.
    expect(open.mock.calls.map(([, end]) => end)).toEqual([{ type: CopyResultType.SkyTower, isSuccess: 1 }]);
  },
);
