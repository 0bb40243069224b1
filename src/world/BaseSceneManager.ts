import { GConst } from '../core/GConst';
import type { Rect } from '../engine';
import type { Cell } from '../grid/AStar';
import { ZelAstar } from '../grid/ZelAstar';
import type { PlayerMyself } from './PlayerMyself';
import type { SceneAssets } from './SceneAssets';

/** A cell that the server blocks or frees, for example a gate. */
interface ServerBlock extends Cell {
  mapId: number;
  /** 1 when the cell is blocked. */
  flag: number;
}

/** Gives all code access to the own player and the objects on the map, and says how far the map has loaded. */
export class BaseSceneManager {
  /** The own player's figure. `MapManager` sets it once, at the start of the game, together with `assets`. */
  static myPlayer: PlayerMyself;
  /** All objects on the map. */
  static assets: SceneAssets;
  /** Whether the own player has entered the first map of this session. Never false again after that. */
  static isWorking = false;
  /** Whether other players are shown disguised on this map. */
  static isMatchScene = false;
  /** Whether the walk grid of this map has arrived. */
  static isLoaded = false;
  /** Whether the server has sent the own player's data for this map. */
  static hasOwnInfo = false;
  /** The cells that the camera sees, and a margin around them. */
  static cells: Rect = { x: 0, y: 0, width: 0, height: 0 };
  static OnWorldBossMap = false;
  /** Whether the exit of a stage of the secret realm (a dungeon with several stages) is shown. */
  static isshowPort = false;
  /** Moves the camera to a place on the map, in pixels. `MapManager` sets it. */
  static look: (x: number, y: number) => void = () => {};

  /** Whether the own player can act: the walk grid and his data have both arrived. */
  static get isReady(): boolean {
    return BaseSceneManager.isLoaded && BaseSceneManager.hasOwnInfo;
  }

  /** Stores the own player's cell, and moves the camera to him. Runs in every frame in which he moves. */
  static updateMyLocalPos(): void {
    const { myPlayer } = BaseSceneManager;
    GConst.curSceneX = myPlayer.logicPos.x;
    GConst.curSceneY = myPlayer.logicPos.y;
    BaseSceneManager.look(myPlayer.x, myPlayer.y);
  }

  /** Blocks and frees cells as the server says. Cells of other maps are ignored. */
  static getDynamicBlockAry(blocks: readonly ServerBlock[]): void {
    for (const { mapId, x, y, flag } of blocks) {
      if (mapId === GConst.curMapId) ZelAstar.setDynamicBlock(x, y, flag === 1);
    }
  }
}
