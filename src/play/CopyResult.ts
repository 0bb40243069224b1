import { CopyResultType } from '../core/enums';
import { GConst } from '../core/GConst';
import { WindowManager } from '../core/windows/WindowManager';
import { tower } from './tower';

interface CopyEnd {
  /** Kind of result; the loss of what has none only shows ways to grow. */
  type?: CopyResultType;
  /** 1 won, 2 lost. */
  isSuccess: number;
}

/** Kinds of dungeons by their scene, as the main city is told of them. */
const TYPES: Record<number, CopyResultType> = {
  [GConst.SCENE_EXP]: CopyResultType.Experience,
  [GConst.SCENE_TOWER]: CopyResultType.SkyTower,
  [GConst.SCENE_TEAM_TOWER]: CopyResultType.TeamTower,
  [GConst.SCENE_GUILD_BOSS]: CopyResultType.GuildBoss,
};
/** Results that the player hears of as a victory. */
const VICTORY = 3;
/** Time over, fallen, left. */
const LOSSES = [1, 2, 4];
const [WON, LOST] = [1, 2];

/** How a dungeon ended: some results wait until the player is back in the main city. */
export class CopyResult {
  private waiting: CopyEnd | null = null;

  take(result: number, entry: number): void {
    const isHome = GConst.curSceneId === GConst.SCENE_MAIN_CITY;
    // Who left for another map is told there: then what was told names the dungeon.
    const type = TYPES[GConst.curSceneId] ?? TYPES[entry];
    // The copy of experience says itself how it went.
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
