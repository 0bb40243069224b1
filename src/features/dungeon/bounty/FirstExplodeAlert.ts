import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Popup } from '../../../core/windows/Popup';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_FirstExplodeIem } from '../../../gen/Main';
import { itemOf } from '../../../model/item/SItem';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';
import { TargetSelectManager } from '../../../play/target/TargetSelectManager';
import type { SwingingName } from '../../../ui/SwingingName';
import { expectUnasked, isReading } from '../../../ui/whenCalm';
import { lead } from '../../../world/lead';
import { makeSwingingName } from '../../messages/news/makeSwingingName';
import { FirstExplodeService } from './FirstExplodeService';

/** Seconds until the list opens by itself if the table has no value. */
const SECONDS = 10;
/** Row of `CommonParams` with the seconds until the list opens by itself. */
const SECONDS_ROW = 116;
/** Opening data for the tab with the list. */
const FIRST_DROPS = { tab: 2 };

/**
 * Whether the player has a target outside of automatic fights. Then he probably fights by hand: the list would cover the
 * game, and take his clicks.
 */
const isFightingByHand = () => lead.type === null && TargetSelectManager.ins().getLockObj() !== null;

/**
 * Tells the player that a piece of equipment has dropped for which he gets a reward. It is opened with the id of the
 * piece. After a few seconds the list opens, where he can claim the reward.
 */
export class FirstExplodeAlert extends Popup<UI_FirstExplodeIem, number> {
  private itemName!: SwingingName;
  /** Seconds until the list opens by itself. */
  private left = 0;

  constructor() {
    super(UI_FirstExplodeIem, { modal: false, centred: false });
    // Beside the list of tasks, below the arrow that points at the main task, and above the joystick.
    this.setXY(260, 235);
  }

  override InitUI(): void {
    this.itemName = makeSwingingName(this.view.m_TxtName);
    this.view.m_CloseBtn.onClick(this, this.hideImmediately);
    this.view.m_sureBtn.onClick(this, this.openList);
  }

  protected override fill(): void {
    const row = ConfigData.ins().ItemCfg[this.data];
    this.view.m_item.setData(itemOf(this.data));
    this.itemName.show(row?.name1 ?? '');
    this.view.m_TxtName.m_txt.color = row?.field4 ?? '';
    this.left = ConfigData.ins().CommonParams[SECONDS_ROW]?.Params?.[0] ?? SECONDS;
    this.showLeft();
    this.scope.loop(1000, this.count);
  }

  override onHide(): void {
    this.itemName.stop();
    // The player has ticked that he doesn't want to see this notice again today.
    if (!this.view.m_checkBtn.selected) return;
    this.view.m_checkBtn.selected = false;
    FirstExplodeService.ins().firstDropTodayTip = GConst.MY_LOGIN_INFO.getServerDay();
    AssistSettingManager.ins().onSava();
  }

  private count(seconds = 1): void {
    this.left -= seconds;
    if (this.left > 0) this.showLeft();
    else if (isReading() || isFightingByHand()) this.hideImmediately();
    else this.openUnasked();
  }

  private showLeft(): void {
    this.view.m_sureBtn.title = `前往领取(${this.left})`;
  }

  /** Opens the list because the countdown is over. */
  private openUnasked(): void {
    expectUnasked(WindowManager.ins().getView(GConst.WINDOW_OFFER_REWARD));
    this.openList();
  }

  private openList(): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(GConst.WINDOW_OFFER_REWARD, FIRST_DROPS);
  }
}
