// Registers the classes of the jobs, which choose the player's skills.
import '../src/play/skill/jobs/known';
import { GConst } from '../src/core/GConst';
import { Observer } from '../src/core/Observer';
import { Clock, Loader, Stage } from '../src/engine';
import type { Monster } from '../src/figures/avatar/Monster';
import type { ScenePlayer } from '../src/figures/avatar/ScenePlayer';
import type { DropItem } from '../src/figures/drops/DropItem';
import { PoolAnimation } from '../src/figures/PoolAnimation';
import { SceneDropItem, SceneMonsterPro, ScenePlayerPro } from '../src/figures/records';
import { ZelAstar } from '../src/grid/ZelAstar';
import { RoleModel } from '../src/model/role/RoleModel';
import { MapManager } from '../src/play/MapManager';
import { TargetSelectManager } from '../src/play/target/TargetSelectManager';
import { BaseSceneManager } from '../src/world/BaseSceneManager';
import { SceneObjEvent } from '../src/world/events';
import type { PlayerMyself } from '../src/world/PlayerMyself';
import { Render } from '../src/world/Render';

const MY_ID = 1;

/** Opens an empty map without walls, and puts the own player on it. */
export function openMap(x = 50, y = 50, size = 100): PlayerMyself {
  Render.ins();
  // No pictures are loaded in these tests.
  Loader.parallel = 0;
  ZelAstar.initGlobal(GConst.gridWidth, GConst.gridHeight);
  ZelAstar.initMapData(Array.from({ length: size }, () => new Uint8Array(size)));
  const { view, assets, myPlayer: me } = MapManager.ins();
  Stage.root.addChild(view);
  assets.reset();
  TargetSelectManager.ins().reset();
  GConst.MYID = RoleModel.ins().info.id = MY_ID;
  me.setInfo(Object.assign(me.info ?? new ScenePlayerPro(), { id: MY_ID, x, y, state: 0 }));
  assets.addObj(me);
  showAll();
  return me;
}

export function addMonster(id: number, x: number, y: number, more: Partial<SceneMonsterPro> = {}): Monster {
  const monster = PoolAnimation.createMonster();
  monster.setInfo(Object.assign(new SceneMonsterPro(), { id, x, y, hp: 10, maxhp: 10, ...more }));
  BaseSceneManager.assets.addObj(monster);
  showAll();
  return monster;
}

export function addPlayer(id: number, x: number, y: number, more: Partial<ScenePlayerPro> = {}): ScenePlayer {
  const player = PoolAnimation.createPlayer();
  player.setInfo(Object.assign(new ScenePlayerPro(), { id, x, y, hp: 10, maxhp: 10, ...more }));
  BaseSceneManager.assets.addObj(player);
  showAll();
  return player;
}

/** Puts an item on the ground that everybody may pick up, and announces it like a new drop. */
export function addDrop(id: number, itemId: number, x: number, y: number): DropItem {
  const record = Object.assign(new SceneDropItem(), { id, itemId, x, y, num: 1 });
  const drop = PoolAnimation.createDropItem();
  drop.setInfo(record);
  drop.updatePos();
  BaseSceneManager.assets.addDropItem(drop, x, y);
  Observer.ins().notify(SceneObjEvent.ADD_ITEM, [record]);
  return drop;
}

/** Runs a few frames: new players and monsters are shown with a delay. */
function showAll(): void {
  for (let i = 0; i < 3; i++) Clock.step(16);
}
