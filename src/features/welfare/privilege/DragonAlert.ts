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

const PLACES = 7;
const UNKNOWN = 'ui://PrivilegeCard/item_017';
const HUNTS = [0, 5];

/** How many super bursts wait, what they have brought, and the ways to more. */
export class DragonAlert extends Popup<UI_DragonAlert> {
  constructor() {
    super(UI_DragonAlert);
    PrivilegeCardBinder.bindAll();
  }

  override InitUI(): void {
    const { m_sureBtn, m_reward, m_vip, m_list } = this.view;
    const leadsTo = (window: number, data?: unknown) => () => {
      this.hideImmediately();
      ViewOpenManager.ins().openWindow(window, data);
    };
    m_sureBtn.onClick(this, leadsTo(GConst.WINDOW_MODULE_BOSSFIGHT, HUNTS));
    m_reward.onClick(this, leadsTo(GConst.WINDOW_OFFER_REWARD));
    // Bounties may not be there yet.
    m_reward.visible = registries.windows.get(GConst.WINDOW_OFFER_REWARD) !== undefined;
    m_vip.onClick(this, leadsTo(GConst.WINDOW_MODULE_PRIVILEGECARD));
    m_list.itemRenderer = (i, node) => {
      const cell = node as ItemBigGrid;
      const item = DragonSoulModel.ins().dabaoItemAry?.[i];
      cell.setData(item);
      cell.setBg(item ? '' : UNKNOWN);
    };
  }

  override onShown(): void {
    const ask = () => DragonSoulService.ins().askForBurstRewards();
    this.scope.on(DragonSoulEvent.GET_SUPERBAO_SOUL_REWARD, this.fill);
    this.scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, this.fill);
    this.scope.on(GameEvent.THE_DAY_UPDATE, ask);
    if (!DragonSoulService.ins().isFrist) ask();
  }

  upData(): void {
    if (this.view && this.isShowing) this.fill();
  }

  protected override fill(): void {
    const { SuperbaoNum = 0, dabaoItemAry: items = [] } = DragonSoulModel.ins();
    this.view.m_msgTxt.text = `${SuperbaoNum}次`;
    this.view.m_list.numItems = Math.max(items.length, PLACES);
  }
}
