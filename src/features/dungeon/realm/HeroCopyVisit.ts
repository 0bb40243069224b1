import { askToLeave } from '../../../core/askToLeave';
import { EnumPlayerAction } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Scope } from '../../../core/Scope';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import { journey } from '../../../model/map/journey';
import { ActExecuter } from '../../../play/actions/ActExecuter';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import type { WayOut } from '../../../ui/copies/copyKinds';
import type { Stage } from '../../../ui/copies/StagePage';
import { isAway, isReading } from '../../../ui/whenCalm';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { lead } from '../../../world/lead';
import { STAGE_EXIT } from '../../../world/SceneService';
import { CHOSEN_BUFFS, openChosenBuffs } from '../tower/openChosenBuffs';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';

/** Seconds that a player may stay on a floor after he has cleared it. */
const STAY_SECONDS = 120;
/** Milliseconds between the server's permission to enter and the countdown on the screen. */
const COUNTDOWN_DELAY_MS = 500;
/** Milliseconds between the server's permission to enter and the beginning of the fight. */
const FIGHT_DELAY_MS = 3500;
/** Milliseconds until the player walks on to the exit after a fight or pick-up. */
const WALK_DELAY_MS = 100;

/** How a floor has ended. The result window is opened with one of these values. */
const Result = { won: 0, lost: 1 } as const;

const model = MiJingTowerModel.ins();
const close = (window: number) => WindowManager.ins().closeWindow(window);
const open = (window: number, data?: unknown) => ViewOpenManager.ins().openWindow(window, data);

/**
 * Guides the player through a visit to the secret realm: the countdown before the fight, the walk to the exit of a
 * cleared floor, the result, and the way back to the town.
 */
export class HeroCopyVisit {
  /** Server second at which the time on the floor is over. */
  private endsAt = 0;
  /** Whether the player has left the realm himself and isn't in the town yet. */
  private isReturning = false;
  private readonly scope = new Scope(this);

  start(): void {
    const bus = Observer.ins();
    bus.register(HeroCopyEvent.START_THREE_TIME_COUNT, this, this.onEntryAllowed);
    bus.register(HeroCopyEvent.UPDATE_COPY_INFO, this, this.onFloor);
    bus.register(HeroCopyEvent.AUTO_MATIC_ON_MAP, this, this.onCleared);
    bus.register(HeroCopyEvent.SHOW_NEXT_MAP, this, this.onExitReached);
    bus.register(HeroCopyEvent.QUIT_MAP, this, this.onLeft);
    bus.register(HeroCopyEvent.DIED_QUIT_MAP, this, this.onLost);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.onHookChange);
  }

  /** Describes the exit button. */
  readonly wayOut = (): WayOut => ({
    endsAt: this.endsAt,
    quit: () => askToLeave('退出幻神秘境会导致挑战失败，确定退出吗?', this.quit, { title: '退 出' }),
  });

  /** What the page beside the map shows. */
  readonly readFloor = (): Stage => {
    const [, milestone] = model.getProNum();
    const floor = model.curGq || model.onCurlayers;
    const goal = BaseSceneManager.isshowPort
      ? '妖物已伏，前往出口进入下一层'
      : `通关第${milestone}层可获取额外奖励`;
    return {
      name: `第${floor}层`,
      text: `${goal}${CHOSEN_BUFFS}`,
      follow: openChosenBuffs,
      endsAt: this.endsAt,
      rewards: model.getOtherShowLayers(floor)?.reward,
      prize: model.getOtherShowLayers(milestone)?.stageReward?.[0],
    };
  };

  /**
   * The player is on a map outside of the realm. If he has left the realm himself, its window offers another try. While he is
   * away, it doesn't open: it may show a guide, and his main task would wait for that.
   */
  onOtherMap(): void {
    this.reset();
    const isInTown = GConst.curSceneId === GConst.SCENE_MAIN_CITY;
    const isIdle = journey.goal === 0 && !isReading() && !isAway();
    if (this.isReturning && isInTown && isIdle) open(GConst.WINDOW_HUANSHEN_MIJING);
    this.isReturning = false;
  }

  /** Ends all timers of a visit and lets the player walk again. */
  private reset(): void {
    this.scope.release();
    this.endsAt = 0;
    model.curGq = 0;
    BaseSceneManager.isshowPort = false;
    lead.isLock = false;
    close(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  }

  /** The player may enter. He can't walk until the countdown is over. */
  private onEntryAllowed(): void {
    this.reset();
    lead.isLock = true;
    this.scope.once(COUNTDOWN_DELAY_MS, () => open(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME));
    this.scope.once(FIGHT_DELAY_MS, this.unlock);
  }

  private unlock(): void {
    lead.isLock = false;
    // A companion may have cleared the floor during the countdown, while the player couldn't walk to the exit.
    this.walkToExit();
  }

  /** The player is on a floor, or its monsters have changed. */
  private onFloor(): void {
    const isCleared = model.residueNum === 0;
    this.endsAt = findEnd();
    TimerManager.clear(this, this.quit);
    if (isCleared) this.scope.once(STAY_SECONDS * 1000, this.quit);
    else if (isInRealm()) OnHookManager.ins().start();
    Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
    HeroCopyService.ins().checkPassLayers();
  }

  private quit(): void {
    HeroCopyService.ins().quitMap();
  }

  private onCleared(): void {
    // Draws the exit, which is hidden during the fight.
    ClientMovieManager.ins().onRectChange(BaseSceneManager.cells);
    this.walkToExit();
  }

  /** A fight or pick-up may have interrupted the player's walk to the exit. */
  private onHookChange(): void {
    if (BaseSceneManager.isshowPort) this.scope.once(WALK_DELAY_MS, this.walkOn);
  }

  /** Walks on to the exit, unless the player has chosen another place. */
  private walkOn(): void {
    const executer = ActExecuter.ins();
    const isElsewhere = executer.isBound && !executer.isAttackAction() && !executer.isPicking();
    if (!isElsewhere) this.walkToExit();
  }

  private walkToExit(): void {
    const exit = ClientMovieManager.ins().getPortInfo(STAGE_EXIT);
    if (!exit || !isInRealm() || !BaseSceneManager.isshowPort) return;
    const { EXECUTE_ACTION_TRANSIT } = EnumPlayerAction;
    const { x, y, id } = exit;
    const actions = ActMyseflManager.ins();
    actions.automatically(() => actions.executeAction(EXECUTE_ACTION_TRANSIT, GConst.curSceneId, x, y, id));
  }

  private onExitReached(): void {
    open(GConst.WINDOW_HUANSHEN_RESULT, [Result.won]);
  }

  private onLeft(): void {
    this.reset();
    close(GConst.WINDOW_HUANSHEN_RESULT);
    // A player who has left in order to improve his equipment isn't interrupted by the window of the realm.
    this.isReturning = !WindowManager.ins().isShow(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
    // If the player has left by a scroll or portal, this message arrives when he is already on the next map.
    if (!isInRealm()) this.onOtherMap();
  }

  private onLost(): void {
    this.reset();
    close(GConst.WINDOW_HUANSHEN_RESULT);
    open(GConst.WINDOW_HUANSHEN_RESULT, [Result.lost]);
  }
}

/** Returns the server second until which the player may stay on the present floor. */
function findEnd(): number {
  const { serverTime } = GConst.MY_LOGIN_INFO;
  if (model.residueNum === 0) return serverTime + STAY_SECONDS;
  const limit = model.getShowLayers()?.time ?? STAY_SECONDS;
  return Math.min(model.resideTime, serverTime + limit);
}
