import { ActivityEvent } from '../../core/events/ActivityEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { notices } from '../../core/notices';
import { serverDate } from '../../core/serverDate';
import { ZelLang } from '../../core/texts/ZelLang';
import { Panel } from '../../core/windows/Panel';
import { type UI_Button8, UI_view4 } from '../../gen/Benefits';
import { ActivityModel } from '../../model/day/ActivityModel';
import { itemOf } from '../../model/item/SItem';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { M2666Server } from '../../net/M2666Server';
import { Question } from '../../net/Question';
import type { ItemClick } from '../../toolkit';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { flyFrom } from '../../ui/rewards';
import { TipManager } from '../../ui/tips/TipManager';
import { AwardItem } from './AwardItem';
import { BenefitsEvent } from './BenefitsEvent';
import { BenefitsModel } from './BenefitsModel';
import type { PrewardItem } from './PrewardItem';

/** Result code for success. */
const SUCCESS = 1;

/** Type and sub-types of the messages about sign-ins. */
const SIGN_INS = 29;
const Sub = { signIn: 1, claimAgain: 3, openChest: 5 } as const;

/**
 * The requests to open a chest that aren't answered yet. Each one is identified by the chest's number; 1 is the first
 * one.
 */
const openChest = new Question<number>([M2666Server.key(SIGN_INS, Sub.openChest)], 'oncePerSubject');

/** The animation on a chest that the player can open. */
const CHEST_LIGHT = { id: 14, scaleX: 0.5, x: 20, y: 20 };
/** When a day's reward flies to the bag, it starts this many pixels inside the day's cell. */
const DAY_INSET = 4;
/** When a chest's items fly to the bag, they start this many pixels inside the chest's picture. */
const CHEST_INSET = 10;
/**
 * How far the list of days is scrolled when the window opens: `part` 0 is the top, 1 the end. The first row applies
 * whose `signIns` is greater than the number of the player's sign-ins.
 */
const SCROLL_STEPS = [
  { signIns: 14, part: 0 },
  { signIns: 28, part: 0.6 },
  { signIns: 42, part: 0.88 },
];

/** The page on which the player signs in every day. After a number of sign-ins, he can open chests. */
export class SignInPanel extends Panel(UI_view4) {
  /** Whether the preview of a chest stays open after the pointer has left the chest. */
  private isPinned = false;
  /** Whether the current click has hit a chest. */
  private isChestClicked = false;

  private get model(): BenefitsModel {
    return BenefitsModel.ins();
  }

  private get chests(): readonly UI_Button8[] {
    return [this.m_btn0, this.m_btn1, this.m_btn2, this.m_btn3, this.m_btn4, this.m_btn5];
  }

  /** The small window that shows the items in a chest. */
  private get preview(): PrewardItem {
    return this.m_preward;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => cell.setData(this.model.getLocalConfig()[i], i);
    this.m_list.listen('clickItem', this, this.onDayClick);
    for (const [i, chest] of this.chests.entries()) {
      chest.onClick(this, () => this.onChestClick(i));
      chest.listen('over', this, () => this.openPreview(i));
      chest.listen('out', this, () => this.closePreview(i));
    }
    this.showSigned();
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(BenefitsEvent.GET_SIGN_PANEL_UPDATE, this.onUpdateSign);
    // The number of sign-ins decides which chests the player can open.
    scope.on(BenefitsEvent.GET_SIGN_PANEL_UPDATE, this.onUpdateSignAward);
    scope.on(ActivityEvent.GET_MY_MONEY, this.onUpdateSign);
    scope.on(BenefitsEvent.GET_SIGN_RESULT, this.getResult);
    scope.on(BenefitsEvent.GET_SIGN_PANEL_AWARD, this.onUpdateSignAward);
    scope.on(BenefitsEvent.GET_SIGN_AWARD_RESULT, this.onUpdateSignAwardResult);
    scope.on(operationEvents.UPDATE_SIGN_AGAIN, this.updateAgainReqard);
    this.model.askForSignIns();
    this.onUpdateSign();
    this.onUpdateSignAward();
  }

  /** Shows the rewards for the days of the month. */
  onUpdateSign(): void {
    const { model, m_list } = this;
    m_list.numItems = model.getLocalConfig().length;
    const step = SCROLL_STEPS.find(({ signIns }) => model.checkCount < signIns);
    if (step && m_list.scroll) m_list.scroll.scrollTo(0, m_list.scroll.maxY * step.part);
    this.m_year.text = `${serverDate().year}`;
    this.m_month.text = `${model.curMonth}`;
    this.m_signtotal.text = `${model.checkCount}天`;
    this.showSigned();
  }

  /** The server has answered a sign-in. If it succeeded, the reward flies to the bag. */
  getResult(code: number): void {
    const { model } = this;
    if (code !== SUCCESS) return;
    model.askForSignIns();
    // `checkCount` usually doesn't contain today's sign-in yet, because the new number hasn't arrived.
    const day = model.isSignin ? model.checkCount - 1 : model.checkCount;
    this.flyReward(Math.max(day, 0));
  }

  /**
   * The server has answered the second claim of today's reward. If `value` is greater than 0, the reward flies to the
   * bag.
   */
  updateAgainReqard(value: number): void {
    if (value <= 0) {
      notices.tip('领取条件不足');
      return;
    }
    this.showSigned();
    this.m_list.refresh();
    this.flyReward(Math.max(this.model.checkCount - 1, 0));
  }

  /** Shows the chests, and which of them the player can open. */
  onUpdateSignAward(): void {
    const { model, chests } = this;
    for (const [i, data] of model.awardData.entries()) {
      const chest = chests[i];
      chest.title = `${data.sign_day}天`;
      chest.m_get.selectedIndex = data.flag > 0 ? 1 : 0;
      const light = UiEffect.at(chest);
      if (model.canOpen(data)) light.loop(CHEST_LIGHT.id, CHEST_LIGHT);
      else light.clear();
    }
    this.m_progress.max = Math.max(model.awardData.length, 1);
    this.m_progress.value = model.awardData.filter(({ sign_day }) => model.checkCount >= sign_day).length;
    this.fillPreview(this.m_view.selectedIndex);
  }

  /** The server has answered a request to open a chest. If it succeeded, the items fly to the bag. */
  onUpdateSignAwardResult(code: number): void {
    if (code !== SUCCESS) return;
    // The answer doesn't say which chest it is for, so look it up in the open request. If that has expired, no items
    // fly.
    const i = (openChest.answeredSubject ?? 0) - 1;
    const items = this.model.awardData[i]?.items ?? [];
    for (const [itemId] of items) flyFrom(this.chests[i], itemId, CHEST_INSET);
    this.model.askForSignIns();
  }

  /**
   * Runs after every click in the window. A click on a chest keeps its preview open, and any other click closes the
   * preview.
   */
  touchCheckPanel(): void {
    this.isPinned = this.isChestClicked;
    this.preview.visible = this.isChestClicked;
    this.isChestClicked = false;
  }

  /** If the player has claimed today's reward twice, a text says that he is done for today. */
  private showSigned(): void {
    this.m_isSigned.visible = this.model.isSignin > 0 && this.model.again;
  }

  /** Shows how the reward of a day flies to the bag. */
  private flyReward(day: number): void {
    const row = this.model.getConfigById(day);
    const cell = this.m_list.getItem(day);
    if (row && cell instanceof AwardItem) flyFrom(cell.m_ItemGrid, row.itemId, DAY_INSET);
  }

  /** A click on a day claims its reward if that is possible. Otherwise it shows the item's description. */
  private onDayClick({ item }: ItemClick): void {
    if (!(item instanceof AwardItem)) return;
    const { itemId, itemNum } = item.row;
    if (!item.canClaim) TipManager.ins().showPopItemTip(itemOf(itemId, itemNum));
    else if (!this.model.isSignin) M2666Server.ins().askOnce(SIGN_INS, Sub.signIn);
    else if (ActivityModel.ins().todayMoney > 0) M2666Server.ins().askOnce(SIGN_INS, Sub.claimAgain);
    else this.offerRecharge();
  }

  /** Tells the player that he can claim today's reward again if he pays money. A button opens the payment page. */
  private offerRecharge(): void {
    const sure = { label: ZelLang.getLang('sure'), run: () => PlatHelper.ins().openRecharge() };
    const cancel = { label: ZelLang.getLang('callhero_cancel'), run: () => {} };
    notices.choose(ZelLang.getLang('gotoCharge'), this, sure, cancel);
  }

  /** Handles a click on a chest: shows its items, and opens it if the player has signed in often enough. */
  private onChestClick(i: number): void {
    const data = this.model.awardData[i];
    if (!data) return;
    this.isChestClicked = true;
    this.isPinned = true;
    this.m_view.selectedIndex = i;
    this.onUpdateSignAward();
    if (data.flag > 0) return;
    if (this.model.checkCount < data.sign_day) {
      notices.tip('签到天数不足，无法领取奖励');
      return;
    }
    M2666Server.ins().ask(SIGN_INS, Sub.openChest, i + 1);
  }

  private openPreview(i: number): void {
    if (this.isPinned || !this.model.awardData[i]) return;
    this.fillPreview(i);
    this.preview.visible = true;
  }

  private closePreview(i: number): void {
    if (this.isPinned || !this.model.awardData[i]) return;
    this.preview.visible = false;
  }

  /** Fills the preview with the items of a chest, and moves it next to the chest. */
  private fillPreview(i: number): void {
    const data = this.model.awardData[i];
    if (!data) return;
    const chest = this.chests[i];
    this.preview.x = chest.x + Math.floor(chest.width / 2);
    this.preview.show(data);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_view4.URL]: SignInPanel;
  }
}
