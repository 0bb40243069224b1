import { GConst } from '../core/GConst';
import { WindowManager } from '../core/windows/WindowManager';
import { tower } from './tower';

export interface CopyEnd {
  /** Kind of result; the loss of what has none only shows ways to grow. */
  type?: number;
  /** 1 won, 2 lost. */
  isSuccess: number;
}

const EXPERIENCE = 1;
const GUILD_BOSS = 2;
const TOWER = 3;
const TEAM_TOWER = 5;

/** Kinds of dungeons by their scene, as the main city is told of them. */
const TYPES: Record<number, number> = {
  [GConst.SCENE_EXP]: EXPERIENCE,
  [GConst.SCENE_TOWER]: TOWER,
  [GConst.SCENE_TEAM_TOWER]: TEAM_TOWER,
  [GConst.SCENE_GUILD_BOSS]: GUILD_BOSS,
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
    const type = TYPES[isHome ? entry : GConst.curSceneId];
    // The copy of experience says itself how it went.
    if (type === EXPERIENCE && !isHome) return;
    if (!type && (isHome || !LOSSES.includes(result))) return;
    const end: CopyEnd = { type, isSuccess: result === VICTORY ? WON : LOST };
    if (type === TEAM_TOWER) end.isSuccess = tower.hasTeamWon ? WON : LOST;
    if (isHome || type === GUILD_BOSS) show(end);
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
