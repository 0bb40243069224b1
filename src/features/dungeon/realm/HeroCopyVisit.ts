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
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import type { WayOut } from '../../../ui/copies/copyKinds';
import type { Stage } from '../../../ui/copies/StagePage';
import { isReading } from '../../../ui/whenCalm';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { ClientMovieManager } from '../../../world/ClientMovieManager';
import { lead } from '../../../world/lead';
import { STAGE_EXIT } from '../../../world/SceneService';
import { CHOSEN_BUFFS, showChosenBuffs } from '../tower/chosenBuffs';
import { HeroCopyService } from './HeroCopyService';
import { isInRealm } from './isInRealm';
import { MiJingTowerModel } from './MiJingTowerModel';

/** Seconds that a player may stay on a floor without monsters. */
const STAY = 120;
/** Until the countdown shows, and until it is over. */
const [COUNTS_AFTER_MS, STARTS_AFTER_MS] = [500, 3500];
const WALKS_AFTER_MS = 100;

/** What the window of results is told. */
const Ending = { won: 0, lost: 1 } as const;

const model = MiJingTowerModel.ins();
const close = (window: number) => WindowManager.ins().closeWindow(window);
const open = (window: number, data?: unknown) => ViewOpenManager.ins().openWindow(window, data);

/** Accompanies the player through the secret realm: the countdown, the fight, the exit of a floor, the way home. */
export class HeroCopyVisit {
  /** The second at which the floor is lost, or the player is led out. */
  private endsAt = 0;
  /** He has left by himself, and isn't out yet. */
  private comesHome = false;
  private readonly scope = new Scope(this);

  start(): void {
    const bus = Observer.ins();
    bus.register(HeroCopyEvent.START_THREE_TIME_COUNT, this, this.onLetIn);
    bus.register(HeroCopyEvent.UPDATE_COPY_INFO, this, this.onStage);
    bus.register(HeroCopyEvent.AUTO_MATIC_ON_MAP, this, this.onCleared);
    bus.register(HeroCopyEvent.SHOW_NEXT_MAP, this, () => open(GConst.WINDOW_HUANSHEN_RESULT, [Ending.won]));
    bus.register(HeroCopyEvent.QUIT_MAP, this, this.onLeft);
    bus.register(HeroCopyEvent.DIED_QUIT_MAP, this, this.onLost);
    // Fights and pick-up may break off the walk to the exit.
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, () => {
      if (BaseSceneManager.isshowPort) this.scope.once(WALKS_AFTER_MS, this.walkOut);
    });
  }

  readonly wayOut = (): WayOut => ({
    endsAt: this.endsAt,
    quit: () => askToLeave('退出幻神秘境会导致挑战失败，确定退出吗?', this.quit, { title: '退 出' }),
  });

  /** What stands beside the fight. */
  readonly stage = (): Stage => {
    const [, milestone] = model.getProNum();
    const floor = model.curGq || model.onCurlayers;
    const text = BaseSceneManager.isshowPort
      ? '妖物已伏，前往出口进入下一层'
      : `通关第${milestone}层可获取额外奖励`;
    return {
      name: `第${floor}层`,
      text: `${text}${CHOSEN_BUFFS}`,
      follow: showChosenBuffs,
      endsAt: this.endsAt,
      rewards: model.getOtherShowLayers(floor)?.reward,
      prize: model.getOtherShowLayers(milestone)?.stageReward[0],
    };
  };

  /** Nothing of a visit is left, whichever way it ended. */
  end(): void {
    this.scope.release();
    this.endsAt = model.curGq = 0;
    lead.isLock = BaseSceneManager.isshowPort = false;
    close(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  }

  private onLetIn(): void {
    this.end();
    lead.isLock = true;
    this.scope.once(COUNTS_AFTER_MS, () => open(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME));
    this.scope.once(STARTS_AFTER_MS, this.unlock);
  }

  /** Whoever has won meanwhile, from afar, couldn't walk out yet. */
  private unlock(): void {
    lead.isLock = false;
    this.walkOut();
  }

  private onStage(): void {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    const isFree = model.residueNum === 0;
    const longest = isFree ? STAY : (model.getShowLayers()?.time ?? STAY);
    this.endsAt = isFree ? serverTime + STAY : Math.min(model.resideTime, serverTime + longest);
    TimerManager.clear(this, this.quit);
    if (isFree) this.scope.once(STAY * 1000, this.quit);
    else if (isInRealm()) OnHookManager.ins().start();
    Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
    HeroCopyService.ins().checkPassLayers();
  }

  private quit(): void {
    HeroCopyService.ins().quitMap();
  }

  private onCleared(): void {
    ClientMovieManager.ins().onRectChange(BaseSceneManager.cells);
    this.walkOut();
  }

  private walkOut(): void {
    const exit = ClientMovieManager.ins().getPortInfo(STAGE_EXIT);
    if (!exit || !isInRealm() || !BaseSceneManager.isshowPort) return;
    ActMyseflManager.ins().executeAction(
      EnumPlayerAction.EXECUTE_ACTION_TRANSIT,
      ...([GConst.curSceneId, exit.x, exit.y, exit.id, 0, null, { isAutomatic: true }] as const),
    );
  }

  private onLeft(): void {
    this.end();
    close(GConst.WINDOW_HUANSHEN_RESULT);
    // Whoever has left to grow stronger is at it already.
    this.comesHome = !WindowManager.ins().isShow(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
    // Of those who leave by a scroll or a portal the server tells when they are out.
    if (!isInRealm()) this.onElsewhere();
  }

  /** Another map: whoever is back in the town, and bound for nowhere, may want to go in again. */
  onElsewhere(): void {
    this.end();
    const isFree = GConst.curSceneId === GConst.SCENE_MAIN_CITY && journey.goal === 0 && !isReading();
    if (this.comesHome && isFree) open(GConst.WINDOW_HUANSHEN_MIJING);
    this.comesHome = false;
  }

  private onLost(): void {
    this.end();
    close(GConst.WINDOW_HUANSHEN_RESULT);
    open(GConst.WINDOW_HUANSHEN_RESULT, [Ending.lost]);
  }
}
