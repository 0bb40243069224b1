/*
 * Marks the way up with a light once a floor is cleared, walks the player there and enters the
 * next floor after he arrives. The event for a cleared floor begins this; from then on a look
 * every few frames decides whether to wait, walk again, enter or give up. `goal` is set while the
 * light is on the map, and `end` takes away light, timers and goal together.
 */
import { EnumPlayerAction } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { TowerEvent } from '../../../core/events/TowerEvent';
import { GConst } from '../../../core/GConst';
import { AnimaType } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { SScenePortInfo } from '../../../figures/records';
import type { Cell } from '../../../grid/AStar';
import { Party } from '../../../net/towerCommands';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { tower } from '../../../play/tower';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { TowerModel } from './TowerModel';
import { TowerService } from './TowerService';

const LOOK_FRAMES = 3;
const ENTER_MS = 500;
/** The light at the way up; no portal of the tables has its number. */
const [MARK, LIGHT] = [90_314, 12];

/** Leads from a cleared floor of the sky tower to the next. */
export class TowerWay {
  private goal: Cell | null = null;

  start(): void {
    Observer.ins().register(TowerEvent.ENTRY_NEXT_LEVEL, this, this.begin);
    Observer.ins().register(GameEvent.REMOVE_EFF, this, this.end);
  }

  private begin(): void {
    // Without a row or a `wayPoint`, x and y stay undefined and no light appears.
    const [x, y] = TowerModel.ins().getCurIndexSingleCfg?.wayPoint ?? [];
    if (!tower.isClimbing || x === undefined || y === undefined) return;
    // A repeated event would otherwise add a second light with the same `MARK`.
    this.end();
    this.goal = { x, y };
    const port = PoolAnimation.createPort();
    const row = { entry: MARK, screenId: GConst.curSceneId, repopX: x, repopY: y, name: '前往下一层' };
    port.setInfo(
      new SScenePortInfo({
        ...row,
        ...{ jScreenId: 0, jEntry: 0, jRepopX: 0, jRepopY: 0, resource: LIGHT, PlayerPanel: 0 },
      }),
    );
    BaseSceneManager.assets.addObj(port);
    this.walk();
    TimerManager.frameLoop(LOOK_FRAMES, this, this.look);
  }

  /**
   * Stops automatic fighting before the walk; `look` calls this again if the fighting has been
   * switched on meanwhile.
   */
  private walk(): void {
    if (!this.goal) return;
    OnHookManager.ins().stop();
    const { x, y } = this.goal;
    const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
    const order = { isAutomatic: true };
    ActMyseflManager.ins().executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, x, y, 0, 0, null, order);
  }

  private look(): void {
    const { logicPos } = BaseSceneManager.myPlayer;
    if (!tower.isClimbing) this.end();
    else if (logicPos.x === this.goal?.x && logicPos.y === this.goal.y) {
      // The player still stands on the goal, so further looks would schedule the entry again.
      TimerManager.clear(this, this.look);
      TimerManager.once(ENTER_MS, this, this.enter);
    } else if (OnHookManager.isAutoFight) this.walk();
  }

  /**
   * The attempt may have ended during the wait, hence the second check of `isClimbing`.
   */
  private enter(): void {
    this.end();
    if (tower.isClimbing) TowerService.ins().enter(Party.alone);
  }

  private end(): void {
    TimerManager.clearAll(this);
    if (this.goal) BaseSceneManager.assets.removeObj(MARK, AnimaType.Port);
    this.goal = null;
  }
}
