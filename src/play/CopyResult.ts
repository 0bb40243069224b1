import { CopyResultType } from '../core/enums';
import { GConst } from '../core/GConst';
import { WindowManager } from '../core/windows/WindowManager';
import { tower } from './tower';

/** The data for the window that shows the result of a dungeon. */
interface CopyEnd {
  /** Kind of the dungeon. Without it, the window shows only ways to get stronger after a defeat. */
  type?: CopyResultType;
  /** 1 when the player has won, 2 when he has lost. */
  isSuccess: number;
}

/** Kinds of dungeons whose results are shown here, by the id of their map. */
const TYPES: Record<number, CopyResultType> = {
  [GConst.SCENE_EXP]: CopyResultType.Experience,
  [GConst.SCENE_TOWER]: CopyResultType.SkyTower,
  [GConst.SCENE_TEAM_TOWER]: CopyResultType.TeamTower,
  [GConst.SCENE_GUILD_BOSS]: CopyResultType.GuildBoss,
};
/** The result code of the server for a victory. */
const VICTORY = 3;
/** The result codes for a defeat: the time was over, the player died, or he left. */
const LOSSES = [1, 2, 4];
/** Values of `isSuccess`. */
const WON = 1;
const LOST = 2;

/** Shows how a dungeon has ended. Most results wait until the player is back in the main city. */
export class CopyResult {
  private waiting: CopyEnd | null = null;

  /** Handles the server's result for the dungeon whose map has the id `entry`. */
  receive(result: number, entry: number): void {
    const isHome = GConst.curSceneId === GConst.SCENE_MAIN_CITY;
    // A player who has left already may be on any map. Then `entry` names the dungeon.
    const type = TYPES[GConst.curSceneId] ?? TYPES[entry];
    // The dungeon of experience shows its result itself, unless the player is back in the main city.
    if (type === CopyResultType.Experience && !isHome) return;
    if (!type && (isHome || !LOSSES.includes(result))) return;
    const end: CopyEnd = { type, isSuccess: result === VICTORY ? WON : LOST };
    if (type === CopyResultType.TeamTower) end.isSuccess = tower.hasTeamWon ? WON : LOST;
    if (isHome || type === CopyResultType.GuildBoss) show(end);
    else this.waiting = end;
  }

  /** The player is back in the main city. */
  showWaiting(): void {
    if (this.waiting) show(this.waiting);
    this.waiting = null;
  }
}

function show(end: CopyEnd): void {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, end);
}
