import { BaseClass } from '../core/BaseClass';
import { GConst } from '../core/GConst';
import type { Rect } from '../engine';
import { around } from '../figures/around';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import type { PlayerMyself } from './PlayerMyself';
import type { SceneAssets } from './SceneAssets';

/** Cells from which somebody is seen getting onto a mount. */
const MOUNT_EFFECT_REACH = 12;

export interface ServerBlock extends Cell {
  mapId: number;
  /** 1 blocks the cell. */
  flag: number;
}

/** Through it everybody reaches the own player and the map; base of the managers of what stands there. */
export class BaseSceneManager extends BaseClass {
  /** Both are there as soon as the map is made. */
  static myPlayer: PlayerMyself;
  static assets: SceneAssets;
  /** False until the own player's first record has come. */
  static isWorking = false;
  /** Others are shown disguised. */
  static isMatchScene = false;
  /** The map's grid has come. */
  static isLoaded = false;
  /** The own player's record on this scene has come. */
  static hasOwnInfo = false;
  /** What the camera sees and a little more, in cells. */
  static cells: Rect = { x: 0, y: 0, width: 0, height: 0 };
  static OnWorldBossMap = false;
  /** Whether a stage's exit shows. */
  static isshowPort = false;
  /** From the end of a map's loading until it is left. */
  static canRideMount = false;
  /** Moves the camera; the map sets it. */
  static look: (x: number, y: number) => void = () => {};

  static get sceneID(): number {
    return GConst.curSceneId;
  }

  static get mapId(): number {
    return GConst.curMapId;
  }

  /** The camera follows the own player. */
  static updateMyLocalPos(): void {
    const { myPlayer } = BaseSceneManager;
    GConst.curSceneX = myPlayer.logicPos.x;
    GConst.curSceneY = myPlayer.logicPos.y;
    BaseSceneManager.look(myPlayer.x, myPlayer.y);
  }

  /** Blocks and frees cells as the server says. */
  static getDynamicBlockAry(blocks: readonly ServerBlock[]): void {
    for (const { mapId, x, y, flag } of blocks)
      if (mapId === GConst.curMapId) ZelAstar.setDynamicBlock(x, y, flag === 1);
  }

  reset(): void {}

  start(): void {}

  onRectChange(_cells: Rect): void {}
}

around.canRideMount = () => BaseSceneManager.canRideMount;
around.isRiding = () => BaseSceneManager.myPlayer?.isRiding() ?? false;
around.isMatchScene = () => BaseSceneManager.isMatchScene;
around.flagTeam = () => BaseSceneManager.myPlayer?.info?.flagteam;
around.remove = ({ id, type }) => BaseSceneManager.assets.removeObj(id, type);
// Not while everybody comes into view, and not from afar.
around.showsMounting = (avatar) => {
  const { assets, myPlayer } = BaseSceneManager;
  if (!assets?.showMountEff) return false;
  return avatar.isMe() || ZelMapUtil.getDistance(myPlayer.logicPos, avatar.logicPos) <= MOUNT_EFFECT_REACH;
};
