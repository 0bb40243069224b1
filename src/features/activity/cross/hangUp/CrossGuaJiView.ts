import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { ActivityEvent } from '../../../../core/events/ActivityEvent';
import { CrossEvent } from '../../../../core/events/CrossEvent';
import { DailyRechargeEvent } from '../../../../core/events/DailyRechargeEvent';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../../core/ResUrl';
import { HtmlText } from '../../../../core/texts/HtmlText';
import { BaseView } from '../../../../core/windows/BaseView';
import { CrossGuajiBinder, UI_GuaJi } from '../../../../gen/CrossGuaji';
import { ActivityModel } from '../../../../model/day/ActivityModel';
import { BagModel } from '../../../../model/item/BagModel';
import { BagEvent } from '../../../../model/item/events';
import { itemOf } from '../../../../model/item/SItem';
import { showRewards } from '../../../../ui/rewards';
import { TipManager } from '../../../../ui/tips/TipManager';
import { CrossService } from '../CrossService';
import { SpanBattleService } from '../SpanBattleService';
import { AchievementModel } from './AchievementModel';

/** Id of the item with which a player can enter who hasn't recharged today. */
const TICKET = 18_130;
/** Row of `CommonParams` with the ids of the items that players can win on the maps. */
const TREASURES_ROW = 31;
/** A player who has recharged this many yuan today can enter without a ticket. */
const RECHARGE_YUAN = 10;
/**
 * The pages that say whether the player can enter: `closed` if he must recharge or pay a ticket first, `recharged` if he
 * has recharged enough, and `open` if the server lets him in for another reason.
 */
const EntryPage = { closed: 0, recharged: 1, open: 2 } as const;
const SECOND_MS = 1000;
const HIGHLIGHT = '#FFCC00';

const picture = (name: string, width: number, height: number): string =>
  `<img src='${ResUrl.getUiImageUrl(name, 'guaji')}' style='width:${width};height:${height}'/>`;

/**
 * The window of the maps for automatic fights. Several servers share them, and a player can fight there for some hours
 * each day.
 */
export class CrossGuaJiView extends BaseView<UI_GuaJi> {
  constructor() {
    super(UI_GuaJi);
    this.modal = true;
    CrossGuajiBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_btnAchieve.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_KUAFU_ACHIEVE),
    );
    view.m_enterBtn.onClick(this, this.enter);
    view.m_countbtn.onClick(this, () => TipManager.ins().showObtainAlert(TICKET));
    this.center(true);
  }

  override onShown(): void {
    const { scope, view } = this;
    this.showRequestedTab();
    scope.on(ActivityEvent.GET_MY_MONEY, this.showEntry);
    scope.on(DailyRechargeEvent.GET_DAILY_RECHARGE_DATA, this.showEntry);
    scope.on(CrossEvent.UPDATE_GUAJI_ACHIEVE, this.showEntry);
    scope.on(CrossEvent.GET_SERVICE_ID, this.showServers);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.showTickets);
    scope.loop(SECOND_MS, this.showTime);
    CrossService.ins().askForAchievements();
    SpanBattleService.ins().askForServerIds();
    const treasureIds = ConfigData.ins().CommonParams[TREASURES_ROW]?.Params ?? [];
    const treasures = treasureIds.map((id) => [id, 1] as const);
    showRewards(view.m_list, treasures);
    view.m_item.setData(itemOf(TICKET));
    this.showTickets();
    this.showEntry();
    this.showTime();
    this.showRules();
  }

  override onReopened(): void {
    this.showRequestedTab();
  }

  /** Shows the tab that the opening data name. Here the tabs are counted from 0. */
  private showRequestedTab(): void {
    const tab = (this.data as { tab?: number } | null)?.tab;
    if (tab !== undefined) this.view.m_c1.selectedIndex = tab;
  }

  private showServers(ids: readonly number[]): void {
    this.view.m_txtSever.text = ids.map((id) => `S${id}服`).join('、');
  }

  private showTickets(): void {
    const text = this.view.m_hs_costtxt;
    const count = BagModel.ins().getItemCount(TICKET);
    text.text = `${count}/1`;
    text.color = count > 0 ? ColorConst.GREEN : ColorConst.RED;
  }

  private showEntry(): void {
    const { view } = this;
    const model = AchievementModel.ins();
    const hasRecharged = Math.floor(ActivityModel.ins().todayMoney / 100) >= RECHARGE_YUAN;
    const unpaidPage = model.canEntryMap ? EntryPage.open : EntryPage.closed;
    view.m_c2.selectedIndex = hasRecharged ? EntryPage.recharged : unpaidPage;
    view.m_btnAchieve.m_isred.selectedIndex = model.hasRed() ? 1 : 0;
  }

  /** Greys the button when the player has used up his time for today. */
  private showTime(): void {
    this.view.m_enterBtn.grayed = AchievementModel.ins().timeLeft <= 0;
  }

  private showRules(): void {
    const { m_txtImg1, m_txtImg2 } = this.view;
    const treasures = HtmlText.createColor('顶级转生装备，海量法宝材料', HIGHLIGHT);
    m_txtImg1.text = `3.消灭任意BOSS均有机会获得${treasures}，消灭衍生BOSS更可${picture('btn_hhcj_text1', 186, 24)}`;
    m_txtImg2.text = `4.剿灭黄金怪物巢穴，尊享${picture('btn_hhcj_text21', 105, 30)}收益（可与三倍经验卡叠加生效！），更有${picture('btn_hhcj_text31', 131, 31)}产出！`;
  }

  private enter(): void {
    if (this.view.m_enterBtn.grayed) notices.tip('今日剩余时间已耗尽');
    else CrossService.ins().enterHangUpMap();
  }
}
