import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { TimerManager } from '../../core/TimerManager';
import type { UI_RoleInfo } from '../../gen/Main';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { TurnModel } from '../../model/role/TurnModel';
import { TURN_EVENTS } from '../../model/role/turnEvents';
import { UiEffect } from '../../ui/exhibits/UiEffect';

/** Id of the animation around the button. */
const LIGHT = 6;
/**
 * Milliseconds between an event and the update of the button. Several events within this time cause only one update.
 */
const CHECK_DELAY_MS = 100;

/**
 * The button that opens the reincarnation window. It has a red dot, and shows how many levels the player still needs.
 */
export class TurnButton {
  private _systemOpen = false;
  private readonly light: UiEffect;

  constructor(private readonly head: UI_RoleInfo) {
    const button = head.m_turnBtn;
    this.light = new UiEffect(button, { x: button.width / 2, y: button.height / 2 });
    button.onClick(this, this.open);
    this.listenToEvents();
    this.checkSoon();
  }

  private listenToEvents(): void {
    const bus = Observer.ins();
    const { PLAYER_TURN_LEVEL_UP, PLAYER_TURN_GET_REWARD_UP, THE_DAY_UPDATE } = GameEvent;
    for (const event of [PLAYER_TURN_LEVEL_UP, PLAYER_TURN_GET_REWARD_UP, THE_DAY_UPDATE] as string[])
      bus.register(event, this, this.checkSoon);
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.checkSoon);
    bus.register(TaskEvent.TASK_UPDATE, this, this.checkSoon);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.checkSoon);
    for (const event of [...TURN_EVENTS, GameEvent.UPDATE_ZS_REWARD_BACK]) {
      // `checkSoon` already listens to this event and updates the red dot, too.
      if (event !== operationEvents.PLAYER_LEVEL_UP) bus.register(event, this, this.checkRedSoon);
    }
  }

  /** Stores the position of the button. When reincarnation opens for the player, a picture flies there. */
  publishPlace(): void {
    const row = ViewOpenManager.ins().getOpenData(GConst.WINDOW_ZHUANSHENG);
    if (row) GConst.ICON_POS[row.style as number] = this.head.m_turnBtn.toStage(0, 0);
  }

  private checkSoon(): void {
    TimerManager.onceWithin(CHECK_DELAY_MS, this, this.check);
  }

  private checkRedSoon(): void {
    TimerManager.onceWithin(CHECK_DELAY_MS, this, this.checkRed);
  }

  private check(): void {
    const turn = TurnModel.ins();
    const { m_turnBtn, m_turnOpenTip, m_disTurnLevel } = this.head;
    const hasHighestLevel = RoleModel.ins().info.zslevel === turn.maxZhuanLv;
    this._systemOpen = hasHighestLevel || ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_ZHUANSHENG);
    const missingLevels = hasHighestLevel ? 0 : turn.getOneTurnOpenDisLevel(1);
    m_turnBtn.visible = hasHighestLevel ? turn.isHasTrun() : this._systemOpen;
    m_turnOpenTip.visible = this._systemOpen && missingLevels > 0;
    m_disTurnLevel.text = `${missingLevels}`;
    if (m_turnBtn.visible) this.light.loop(LIGHT);
    else this.light.clear();
    this.checkRed();
  }

  private checkRed(): void {
    const turn = TurnModel.ins();
    const isRed = this._systemOpen && turn.hasTurnRed() && turn.hasOpenTurn();
    this.head.m_turnBtn.m_isRed.selectedIndex = isRed ? 1 : 0;
  }

  private open(): void {
    if (this.head.m_turnOpenTip.visible) {
      notices.tip('等级不足,请继续努力');
      return;
    }
    this.checkRed();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG);
  }
}
