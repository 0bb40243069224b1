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

/** How often the player's position is checked, in frames. */
const CHECK_FRAMES = 3;
/** Milliseconds between the player's arrival at the way up and the request for the next floor. */
const ENTER_MS = 500;
/** Id of the mark at the way up. No portal in the tables has this id. */
const MARK = 90_314;
/** The effect that marks the way up. */
const LIGHT = 12;

/** Walks the player from a cleared floor of the sky tower to the way up, and enters the next floor. */
export class NextFloorWalk {
  /** The cell of the way up; null while there is none. */
  private goal: Cell | null = null;

  start(): void {
    Observer.ins().register(TowerEvent.ENTRY_NEXT_LEVEL, this, this.begin);
    Observer.ins().register(GameEvent.REMOVE_EFF, this, this.end);
  }

  /** The floor is cleared: the player walks to the way up. */
  private begin(): void {
    const [x, y] = TowerModel.ins().getCurIndexSingleCfg?.wayPoint ?? [];
    if (!tower.isClimbing || x === undefined || y === undefined) return;
    this.end();
    this.goal = { x, y };
    showMark(this.goal);
    this.walk();
    TimerManager.frameLoop(CHECK_FRAMES, this, this.checkPosition);
  }

  private walk(): void {
    if (!this.goal) return;
    OnHookManager.ins().stop();
    const { x, y } = this.goal;
    const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
    const actions = ActMyseflManager.ins();
    actions.automatically(() => actions.executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, x, y));
  }

  /** Enters the next floor when the player has arrived. If an automatic fight has stopped him, he walks on. */
  private checkPosition(): void {
    const { logicPos } = BaseSceneManager.myPlayer;
    if (!tower.isClimbing) this.end();
    else if (logicPos.x === this.goal?.x && logicPos.y === this.goal.y) {
      TimerManager.clear(this, this.checkPosition);
      TimerManager.once(ENTER_MS, this, this.enter);
    } else if (OnHookManager.isAutoFight) this.walk();
  }

  private enter(): void {
    this.end();
    if (tower.isClimbing) TowerService.ins().enter(Party.alone);
  }

  /** Removes the mark and forgets the walk. */
  private end(): void {
    TimerManager.clearAll(this);
    if (this.goal) BaseSceneManager.assets.removeObj(MARK, AnimaType.Port);
    this.goal = null;
  }
}

/** Shows a light at the way up. For the map it is a portal that leads nowhere. */
function showMark({ x, y }: Cell): void {
  const port = PoolAnimation.createPort();
  port.setInfo(
    new SScenePortInfo({
      entry: MARK,
      screenId: GConst.curSceneId,
      repopX: x,
      repopY: y,
      name: '前往下一层',
      jScreenId: 0,
      jEntry: 0,
      jRepopX: 0,
      jRepopY: 0,
      PlayerPanel: 0,
      resource: LIGHT,
    }),
  );
  BaseSceneManager.assets.addObj(port);
}
