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

/** The number that players see for each level of the game hall. */
const SHOWN_LEVELS = [0, 4, 16, 64];

/** The window with the gifts for players who come from the platform's game hall. */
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
    const { hallReds, halllevel } = RuvoHallModel.ins();
    const tabs = [view.m_btn0, view.m_btn1, view.m_btn2, view.m_btn3];
    for (const [i, tab] of tabs.entries()) tab.m_isred.selectedIndex = hallReds[i] ? 1 : 0;
    view.m_level.text = `${SHOWN_LEVELS[Math.min(halllevel, SHOWN_LEVELS.length - 1)]}`;
    this.showFirstGift();
    this.listGifts(view.m_signInGiftList, HallGift.login);
    this.listGifts(view.m_levelGiftList, HallGift.level);
    this.listGifts(view.m_nobleGiftList, HallGift.hall);
  }

  /** Shows the gift that each player from the game hall gets at once. */
  private showFirstGift(): void {
    const { m_items, m_isGet, m_getBtn } = this.view;
    const model = RuvoHallModel.ins();
    const [gift] = model.getCfgDataArr(HallGift.first);
    const isClaimed = !gift || model.isClaimed(gift);
    showRewards(m_items, gift?.items ?? []);
    m_isGet.visible = isClaimed;
    m_getBtn.visible = !isClaimed;
    m_getBtn.m_isred.selectedIndex = model.isHallOpen ? 1 : 0;
    if (gift) m_getBtn.setClick(this, () => claim(gift, m_items));
  }

  private listGifts(list: List<UI_hall2list>, type: number): void {
    const rows = RuvoHallModel.ins().getCfgDataArr(type);
    list.itemRenderer = (i, cell) => this.showGift(cell, rows[i]);
    list.numItems = rows.length;
  }

  private showGift(cell: UI_hall2list, row: RuvoPlatRow): void {
    const { m_getBtn: button, m_items } = cell;
    const model = RuvoHallModel.ins();
    const canClaim = model.isReached(row) && model.isHallOpen;
    cell.m_conditionNum.text = conditionText(row);
    cell.m_isComplete.selectedIndex = model.isClaimed(row) ? 1 : 0;
    showRewards(m_items, row.items);
    button.m_isred.selectedIndex = canClaim ? 1 : 0;
    // A player who doesn't come from the game hall may click the grey button: it tells him that he must.
    button.enabled = canClaim || !model.isHallOpen;
    button.grayed = !canClaim;
    button.setClick(this, () => claim(row, m_items));
  }
}

/** What the player must do for a gift. */
function conditionText({ type, parameters, num }: RuvoPlatRow): string {
  if (type === HallGift.login) return `累计登录大厅${parameters}天`;
  if (type === HallGift.hall) return `大厅等级达到${num}级`;
  return parameters < TURN ? `角色达到${num}级` : `转生达到${num}转`;
}

/** Claims a gift. Its items fly from `list` to the bag. */
function claim({ id, items }: RuvoPlatRow, list: List): void {
  if (!RuvoHallModel.ins().isHallOpen) {
    notices.tip('使用Ruvo游戏大厅登录游戏才能领取');
    return;
  }
  const wasSent = PlatService.ins().sendRuvoHallGetReward(id);
  if (wasSent) flyListitemToPackage(list, items);
}
