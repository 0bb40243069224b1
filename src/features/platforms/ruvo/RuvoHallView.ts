import { GameEvent } from '../../../core/events/GameEvent';
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { PlatRuvoBinder, type UI_hall2list, UI_Ruvohall } from '../../../gen/PlatRuvo';
import { openSite } from '../../../model/platform/openSite';
import { PlatService } from '../../../model/platform/PlatService';
import { RuvoHallEvent } from '../../../model/platform/platEvents';
import { HallGift, RuvoHallModel, type RuvoPlatRow, TURN } from '../../../model/platform/RuvoHallModel';
import { settings } from '../../../net/settings';
import type { List } from '../../../toolkit';
import { flyListitemToPackage, showRewards } from '../../../ui/rewards';

/** What the hall's levels are called. */
const NOBLE = [0, 4, 16, 64];

const conditionOf = ({ type, parameters, num }: RuvoPlatRow): string => {
  if (type === HallGift.login) return `累计登录大厅${parameters}天`;
  if (type === HallGift.hall) return `大厅等级达到${num}级`;
  return parameters < TURN ? `角色达到${num}级` : `转生达到${num}转`;
};

/** Gifts for those who come through the platform's game hall. */
export class RuvoHallView extends BaseView<UI_Ruvohall> {
  constructor() {
    super(UI_Ruvohall);
    this.modal = true;
    PlatRuvoBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_linkText.onClick(this, () => openSite(settings.sites.ruvoHall));
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(RuvoHallEvent.RUVO_HALL_SARDO_INFO, this.draw);
    this.scope.on(GameEvent.THE_DAY_UPDATE, this.draw);
    this.draw();
  }

  private draw(): void {
    const { view } = this;
    const model = RuvoHallModel.ins();
    const tabs = [view.m_btn0, view.m_btn1, view.m_btn2, view.m_btn3];
    for (const [i, tab] of tabs.entries()) tab.m_isred.selectedIndex = model.hallReds[i] ? 1 : 0;
    view.m_level.text = `${NOBLE[Math.min(model.halllevel, NOBLE.length - 1)]}`;
    const [first] = model.getCfgDataArr(HallGift.first);
    const isTaken = !first || model.isClaimed(first);
    showRewards(view.m_items, first?.items ?? []);
    view.m_isGet.visible = isTaken;
    view.m_getBtn.visible = !isTaken;
    view.m_getBtn.m_isred.selectedIndex = model.isHallOpen ? 1 : 0;
    if (first) view.m_getBtn.setClick(this, () => this.claim(first, view.m_items));
    this.fill(view.m_signInGiftList, HallGift.login);
    this.fill(view.m_levelGiftList, HallGift.level);
    this.fill(view.m_nobleGiftList, HallGift.hall);
  }

  private fill(list: List, type: number): void {
    const rows = RuvoHallModel.ins().getCfgDataArr(type);
    list.itemRenderer = (i, cell) => this.showRow(rows[i], cell as UI_hall2list);
    list.numItems = rows.length;
  }

  private showRow(row: RuvoPlatRow, cell: UI_hall2list): void {
    const { m_getBtn: button, m_items } = cell;
    const model = RuvoHallModel.ins();
    const canClaim = model.isReached(row) && model.isHallOpen;
    cell.m_conditionNum.text = conditionOf(row);
    cell.m_isComplete.selectedIndex = model.isClaimed(row) ? 1 : 0;
    showRewards(m_items, row.items);
    button.m_isred.selectedIndex = canClaim ? 1 : 0;
    // Who doesn't come through the hall learns by a click that he would have to.
    button.enabled = canClaim || !model.isHallOpen;
    button.grayed = !canClaim;
    button.setClick(this, () => this.claim(row, m_items));
  }

  private claim({ id, items }: RuvoPlatRow, list: List): void {
    if (!RuvoHallModel.ins().isHallOpen) {
      notices.tip('使用Ruvo游戏大厅登录游戏才能领取');
      return;
    }
    if (PlatService.ins().sendRuvoHallGetReward(id)) flyListitemToPackage(list, items);
  }
}
