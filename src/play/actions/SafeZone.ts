import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Lang } from '../../core/texts/Lang';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { RoleModel } from '../../model/role/RoleModel';

/** Kind of the message that appears at the border of a safe area. */
const MESSAGE_KIND = 10;

/** Knows whether the own player is in a safe area, and announces when that changes. */
class SafeZone {
  /** Whether the player was in a safe area when `check` last ran. */
  isSafe = true;

  /** Stores whether the player arrives on a map in a safe area. Nothing is announced. */
  enter({ x, y }: Readonly<Cell>): void {
    this.isSafe = ZelAstar.isSafePoint(x, y);
    GConst.ISSAFE = this.isSafe;
  }

  /**
   * Tells the player when he crosses the border of a safe area. With `always` he is told in any case. Players of low
   * levels are protected everywhere, and aren't told.
   */
  check({ x, y }: Readonly<Cell>, always = false): void {
    const isSafe = ZelAstar.isSafePoint(x, y);
    const hasNews = isSafe !== this.isSafe || always;
    this.isSafe = isSafe;
    if (!hasNews || RoleModel.ins().info.level <= GConst.NewPlayerLevelProtected) return;
    notices.message(Lang.get(isSafe ? 'tips_safe_area' : 'tips_danger_area'), MESSAGE_KIND);
  }

  /** Announces to the rest of the client when the player crosses the border of a safe area. */
  announce({ x, y }: Readonly<Cell>): void {
    const isSafe = ZelAstar.isSafePoint(x, y);
    if (isSafe === GConst.ISSAFE) return;
    GConst.ISSAFE = isSafe;
    Observer.ins().notify(operationEvents.SAFE_AREA_CHANGED, [isSafe]);
  }
}

export const safeZone = new SafeZone();
