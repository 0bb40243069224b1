import { vi } from 'vitest';
import { ConfigData } from '../../src/core/ConfigData';
import { GConst } from '../../src/core/GConst';
import { LoaderRes } from '../../src/core/LoaderRes';
import { Logger, LogLevel } from '../../src/core/Logger';
import { Drawing, Loader, Stage, Texture } from '../../src/engine';
import { Sheet } from '../../src/engine/Sheet';
import { PoolAnimation } from '../../src/figures/PoolAnimation';
import { SceneUnit } from '../../src/figures/SceneUnit';
import { UI_Rocker } from '../../src/gen/Main';
import { HeroModel } from '../../src/model/companion/HeroModel';
import { ownItems } from '../../src/model/item/ownItems';
import { MyDetailService } from '../../src/model/role/MyDetailService';
import { SkillModel } from '../../src/model/skill/SkillModel';
import { CSSocket } from '../../src/net/CSSocket';
import { answerFights } from '../../src/play/battle/replies';
import { KeyboardManager } from '../../src/play/input/KeyboardManager';
import { Rocker } from '../../src/play/input/Rocker';
import { MapManager } from '../../src/play/MapManager';
import { Packages } from '../../src/toolkit';
import { Render } from '../../src/world/Render';
import { SceneService } from '../../src/world/SceneService';
import { bindCells } from '../items';
import '../../src/play/skill/jobs/known';
import { addTaskTables } from './MainTasks';
import { GATE, MEADOW, MIDDLE, SIZE, type TestServer, WOOD } from './TestServer';

/** The skill with which a companion heals the player. */
export const CURE = 3061;
/** Place of the joystick on the stage. */
export const JOYSTICK = [140, 586] as const;
/** Place of a button of the interface, which does nothing. */
export const BUTTON = [1230, 50] as const;

/** A table in the format of the server. `columns` are the names, separated by spaces. */
const table = (columns: string, Data: unknown[][]) => ({
  Index: Object.fromEntries(columns.split(' ').map((name, i) => [name, i])),
  Data,
});
const SIZE_IN_PIXELS = [SIZE * GConst.gridWidth, SIZE * GConst.gridHeight];
const maps = {
  WorldMapInfo: table('id screenId areaName flags type size', [
    [MEADOW, MEADOW, '草地', 1, 1, SIZE_IN_PIXELS],
    [WOOD, WOOD, '树林', 2, 1, SIZE_IN_PIXELS],
  ]),
  // On each map, a portal leads to the middle of the other one.
  WorldMapJump: table('entry screenId repopX repopY name jScreenId jRepopX jRepopY', [
    [1, MEADOW, GATE.x, GATE.y, '树林', WOOD, MIDDLE.x, MIDDLE.y],
    [2, WOOD, GATE.x, GATE.y, '草地', MEADOW, MIDDLE.x, MIDDLE.y],
  ]),
};

/**
 * The number of frames of each motion, and the milliseconds of each frame, by the last letter of the sprite sheet's
 * name. Other sheets show an idle figure.
 */
const MOTIONS: Record<string, [frames: number, interval: number]> = {
  a: [7, 85],
  c: [7, 90],
  d: [6, 110],
  h: [3, 90],
  r: [8, 60],
  w: [8, 80],
};

/** Makes a sprite sheet. All figures have the same size. */
function makeSheet(url: string): Sheet {
  const [frames, interval] = MOTIONS[/(\w)\.json/.exec(url)?.[1] ?? ''] ?? [6, 180];
  const frame = {
    frame: { x: 0, y: 0, w: 50, h: 100 },
    spriteSourceSize: { x: 487, y: 412, w: 50, h: 100 },
    sourceSize: { w: 1024, h: 1024 },
  };
  const list = Object.fromEntries(Array.from({ length: frames }, (_, i) => [`${i}`, frame]));
  return new Sheet({ frames: list, meta: { interval } }, Texture.WHITE.source);
}

/**
 * Prepares the client as it is before the first map, with only the joystick and a button in front of the map.
 * `server` returns the server that answers it now. The maps are made here, all other tables are passed in.
 */
export function openClient(tables: Record<string, object>, server: () => TestServer): void {
  Logger.Level = LogLevel.Error;
  ConfigData.setConfig({ ...tables, ...maps, BossFightMap: {} });
  addTaskTables();
  bindCells('Main');
  Packages.bind(UI_Rocker.URL, Rocker);
  Render.ins();
  Loader.parallel = 0;
  const load = Loader.load.bind(Loader);
  vi.spyOn(Loader, 'load').mockImplementation((request, options) => {
    if (options?.type === 'sheet' && typeof request === 'string' && !Loader.has(request))
      Loader.keep(request, makeSheet(request));
    load(request, options);
  });
  vi.spyOn(LoaderRes, 'loadAsync').mockImplementation(
    () => new Promise((resolve) => server().loadGrid((grid) => resolve(grid as never))),
  );
  vi.spyOn(CSSocket.ins(), 'sendData').mockImplementation((command, payload) => {
    server().receiveRequest(command, payload);
    return true;
  });
  vi.spyOn(ownItems, 'hasFreeCell').mockReturnValue(true);
  vi.spyOn(HeroModel.ins(), 'skillIds', 'get').mockReturnValue([CURE]);
  SceneUnit.recycleHandler = PoolAnimation.recycle;
  Object.assign(GConst, { isFirstGame: false, isMoble: true, sceneStep: 3 });
  SkillModel.ins().init();
  SceneService.ins();
  MyDetailService.ins().isLoadScene = true;
  answerFights();
  KeyboardManager.ins().init();
  const rocker = UI_Rocker.createInstance() as Rocker;
  rocker.initPanel();
  rocker.position.set(0, JOYSTICK[1] - 112);
  const button = new Drawing().circle(...BUTTON, 30).fill(0);
  button.through = false;
  Stage.root.addChild(MapManager.ins().view, rocker, button);
}
