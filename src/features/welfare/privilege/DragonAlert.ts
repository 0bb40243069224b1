import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { Popup } from '../../../core/windows/Popup';
import { PrivilegeCardBinder, UI_DragonAlert } from '../../../gen/PrivilegeCard';
import type { UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { DragonSoulModel } from '../../growth/dragon/DragonSoulModel';
import { DragonSoulService } from '../../growth/dragon/DragonSoulService';

/** The list has at least this many cells. */
const MIN_CELLS = 7;
/** The picture of a cell whose reward isn't known yet. */
const UNKNOWN_REWARD = 'ui://PrivilegeCard/item_017';
/** Data that open the window of bosses at the fifth group of its first tab. */
const BOSS_GROUP = [0, 5];

/** Shows how many super bursts the player has left, what they have brought him, and where he gets more. */
export class DragonAlert extends Popup<UI_DragonAlert> {
  constructor() {
    super(UI_DragonAlert);
    PrivilegeCardBinder.bindAll();
  }

  override InitUI(): void {
    const { m_sureBtn, m_reward, m_vip, m_list } = this.view;
    m_sureBtn.onClick(this, () => this.openWindow(GConst.WINDOW_MODULE_BOSSFIGHT, BOSS_GROUP));
    m_reward.onClick(this, () => this.openWindow(GConst.WINDOW_OFFER_REWARD));
    m_vip.onClick(this, () => this.openWindow(GConst.WINDOW_MODULE_PRIVILEGECARD));
    // The button is hidden if the client has no window of bounties.
    m_reward.visible = registries.windows.get(GConst.WINDOW_OFFER_REWARD) !== undefined;
    m_list.itemRenderer = (i, cell) => this.showReward(i, cell);
  }

  override onShown(): void {
    const { scope } = this;
    const service = DragonSoulService.ins();
    scope.on(DragonSoulEvent.GET_SUPERBAO_SOUL_REWARD, this.fill);
    scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, this.fill);
    scope.on(GameEvent.THE_DAY_UPDATE, () => service.askForBurstRewards());
    if (!service.isFrist) service.askForBurstRewards();
  }

  upData(): void {
    if (this.view && this.isShowing) this.fill();
  }

  protected override fill(): void {
    const { SuperbaoNum = 0, dabaoItemAry: rewards = [] } = DragonSoulModel.ins();
    this.view.m_msgTxt.text = `${SuperbaoNum}次`;
    this.view.m_list.numItems = Math.max(rewards.length, MIN_CELLS);
  }

  private showReward(i: number, node: UiObject): void {
    const cell = node as ItemBigGrid;
    const item = DragonSoulModel.ins().dabaoItemAry?.[i];
    cell.setData(item);
    cell.setBg(item ? '' : UNKNOWN_REWARD);
  }

  /** Opens another window in place of this one. */
  private openWindow(window: number, data?: unknown): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(window, data);
  }
}
