import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Lang } from '../../core/texts/Lang';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { RoleModel } from '../../model/role/RoleModel';

/** Whether the own player can be attacked where it stands, and who must be told. */
class SafeZone {
  /** As the player was last told. */
  isSafe = true;

  enter({ x, y }: Readonly<Cell>): void {
    GConst.ISSAFE = this.isSafe = ZelAstar.isSafePoint(x, y);
  }

  /** Tells the player when it steps over the border; beginners are protected anyway. */
  check({ x, y }: Readonly<Cell>, always = false): void {
    const isSafe = ZelAstar.isSafePoint(x, y);
    const changes = isSafe !== this.isSafe || always;
    this.isSafe = isSafe;
    if (!changes || RoleModel.ins().info.level <= GConst.NewPlayerLevelProtected) return;
    notices.message(Lang.get(isSafe ? 'tips_safe_area' : 'tips_danger_area'), 10);
  }

  /** Tells the rest of the client. */
  tell({ x, y }: Readonly<Cell>): void {
    const isSafe = ZelAstar.isSafePoint(x, y);
    if (isSafe === GConst.ISSAFE) return;
    GConst.ISSAFE = isSafe;
    Observer.ins().notify(operationEvents.SAFE_AREA_CHANGED, [isSafe]);
  }
}

export const safeZone = new SafeZone();
