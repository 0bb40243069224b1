import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { Popup } from '../../../core/windows/Popup';
import { PrivilegeCardBinder, UI_DragonAlert } from '../../../gen/PrivilegeCard';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { DragonSoulModel } from '../../growth/dragon/DragonSoulModel';
import { DragonSoulService } from '../../growth/dragon/DragonSoulService';

/** The list always shows at least this many cells. */
const MIN_CELLS = 7;
/** The picture in a cell whose reward hasn't arrived yet. */
const UNKNOWN_REWARD = 'ui://PrivilegeCard/item_017';
/** Opens the window of bosses on its first tab, with the fifth group selected. */
const BOSS_GROUP = [0, 5];

/**
 * A pop-up about super bursts, in which monsters drop especially valuable items. It shows how many he has left, which
 * items he got, and where he gets more.
 */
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
    // Hide the button if this client has no window of bounties (tasks to kill monsters).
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

  private showReward(i: number, cell: ItemBigGrid): void {
    const item = DragonSoulModel.ins().dabaoItemAry?.[i];
    cell.setData(item);
    cell.setBg(item ? '' : UNKNOWN_REWARD);
  }

  /** Closes this pop-up and opens another window. */
  private openWindow(window: number, data?: unknown): void {
    this.hideImmediately();
    ViewOpenManager.ins().openWindow(window, data);
  }
}
