import { GConst } from '../core/GConst';
import type { Rect } from '../engine';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import type { PlayerMyself } from './PlayerMyself';
import type { SceneAssets } from './SceneAssets';

interface ServerBlock extends Cell {
  mapId: number;
  /** 1 blocks the cell. */
  flag: number;
}

/** Through it everybody reaches the own player and the map, and learns how far the map is. */
export class BaseSceneManager {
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
  /** Moves the camera; the map sets it. */
  static look: (x: number, y: number) => void = () => {};

  /** Both are there: the own player can act. */
  static get isReady(): boolean {
    return BaseSceneManager.isLoaded && BaseSceneManager.hasOwnInfo;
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
}
