/*
 * Sells the gift packs of one activity. When the tab opens, it loads the packs and draws a node
 * for each; a click on a node comes back to buy, which checks the end and the stock before
 * askToPay, and the order goes out from the callback of askToPay. The tab changes no counts itself
 * but redraws when the pack info or the player's money changes.
 */
import { ItemConst } from '../../../core/constants/ItemConst';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { allUnitsText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_FaBaoLiBaoPanel } from '../../../gen/ServerStart';
import type { CommercialActivityRow } from '../../../model/day/ActivityModel';
import type { Cost } from '../../../model/item/cost';
import { askToPay, paymentQuestion } from '../../../ui/costs';
import { StepArrows } from '../../../ui/StepArrows';
import { OpenServerService } from './OpenServerService';
import { CostType, type GiftPackRow, ServerStartActModel } from './ServerStartActModel';

/** Width of a gift pack in the list, with the gap after it. */
const PACK_WIDTH = 252;
const model = () => ServerStartActModel.ins();

/** The tab in which the player buys gift packs. */
export class FaBaoLiBaoPanel extends Panel(UI_FaBaoLiBaoPanel) {
  private activity: CommercialActivityRow | null = null;
  /** The packs. Their order doesn't change while the tab is open, so that a second click can't buy another pack. */
  private packs: readonly GiftPackRow[] = [];
  private arrows!: StepArrows;

  protected override onConstruct(): void {
    this.arrows = new StepArrows(this.m_leftBtn, this.m_rightBtn, PACK_WIDTH);
  }

  override onShown(activity: unknown): void {
    this.activity = activity as CommercialActivityRow;
    this.scope.on(KaiFuEvent.UP_FABAO_LIBAO_INFO, this.upPanelInfo);
    this.scope.on(MyselfEvent.MONEY_CHANGE, this.upPanelInfo);
    const end = model().endOf(this.activity);
    // Removes the text of an earlier showing. If the activity has no end, no countdown starts, and
    // nothing else would overwrite it.
    this.m_timeTxt.text = '';
    if (end > 0) this.scope.countdown(end, this.showTime);
    // Must come before the first upPanelInfo, which only draws this.packs and never loads them.
    this.packs = model().getFaoBaoLiBaoAry(this.activity.id);
    this.upPanelInfo();
    this.m_list.scrollTo(0);
  }

  private readonly showTime = (secondsLeft: number): void => {
    this.m_timeTxt.text = secondsLeft > 0 ? `剩余时间：${allUnitsText(secondsLeft)}` : '已结束';
  };

  private upPanelInfo(): void {
    const { packs } = this;
    this.m_list.itemRenderer = (i, cell) => cell.setLiBaoData(packs[i], () => this.buy(packs[i]));
    this.m_list.numItems = packs.length;
    this.arrows.follow(this.m_list);
  }

  private buy(pack: GiftPackRow): void {
    const end = this.activity ? model().endOf(this.activity) : 0;
    // An end of 0 means that the activity is never over. Otherwise the last second already counts
    // as over: with an end of 1000, a click at 999 goes on, and one at 1000 only shows the notice.
    const isOver = end > 0 && end <= GConst.MY_LOGIN_INFO.serverTime;
    if (isOver) {
      notices.tip('活动已结束');
      return;
    }
    // The node sets its click handler for sold-out packs too, so they are stopped here.
    if (model().isSoldOut(pack)) return;
    const price: Cost = [pack.costType === CostType.gold ? ItemConst.JIN_BI : ItemConst.YUAN_BAO, pack.cost];
    const question = paymentQuestion(price, `购买${pack.name}`);
    askToPay(this, price, question, () => OpenServerService.ins().buyPack(pack.id));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FaBaoLiBaoPanel.URL]: FaBaoLiBaoPanel;
  }
}
