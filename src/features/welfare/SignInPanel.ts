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

/** The server's code for success. */
const SUCCESS = 1;

/** The type of all sub-commands about sign-ins. */
const SIGN_INS = 29;
const Sub = { signIn: 1, claimAgain: 3, openChest: 5 } as const;

/** The request to open a chest. Its subject is the number of the chest, from 1. */
const openChest = new Question<number>([M2666Server.key(SIGN_INS, Sub.openChest)], 'oncePerSubject');

/** The effect on a chest that can be opened. */
const CHEST_LIGHT = { id: 14, scaleX: 0.5, x: 20, y: 20 };
/** Distance in pixels between the corner of a day's cell and the place from which its reward flies. */
const DAY_INSET = 4;
/** Distance in pixels between the corner of a chest and the place from which its items fly. */
const CHEST_INSET = 10;
/**
 * How far the list of days is scrolled down when the window opens. The first entry counts whose `signIns` is greater than
 * the player's number of sign-ins. A `part` of 1 would be the end of the list.
 */
const SCROLL_STEPS = [
  { signIns: 14, part: 0 },
  { signIns: 28, part: 0.6 },
  { signIns: 42, part: 0.88 },
];

/** The page on which the player signs in every day, and opens chests after a number of sign-ins. */
export class SignInPanel extends Panel(UI_view4) {
  /** Whether the preview of a chest stays open after the pointer has left the chest. */
  private isPinned = false;
  /** Whether the click that is being handled has hit a chest. */
  private isChestClicked = false;

  private get model(): BenefitsModel {
    return BenefitsModel.ins();
  }

  private get chests(): readonly UI_Button8[] {
    return [this.m_btn0, this.m_btn1, this.m_btn2, this.m_btn3, this.m_btn4, this.m_btn5];
  }

  /** Shows the items in a chest. */
  private get preview(): PrewardItem {
    return this.m_preward as PrewardItem;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => (cell as AwardItem).setData(this.model.getLocalConfig()[i], i);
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
    scope.on(ActivityEvent.GET_MY_MONEY, this.onUpdateSign);
    scope.on(BenefitsEvent.GET_SIGN_RESULT, this.getResult);
    scope.on(BenefitsEvent.GET_SIGN_PANEL_AWARD, this.onUpdateSignAward);
    scope.on(BenefitsEvent.GET_SIGN_AWARD_RESULT, this.onUpdateSignAwardResult);
    scope.on(operationEvents.UPDATE_SIGN_AGAIN, this.updateAgainReqard);
    this.model.askForSignIns();
    this.onUpdateSign();
    this.onUpdateSignAward();
  }

  /** Shows the days of the month. */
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

  /** Handles the answer to a sign-in: lets the reward fly to the bag. */
  getResult(code: number): void {
    const { model } = this;
    if (code !== SUCCESS) return;
    model.askForSignIns();
    // Until that request is answered, `checkCount` usually doesn't contain today's sign-in yet.
    const day = model.isSignin ? model.checkCount - 1 : model.checkCount;
    this.flyReward(Math.max(day, 0));
  }

  /**
   * Handles the answer to a second claim of today's reward: lets the reward fly to the bag. `value` is greater than 0 for
   * success.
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

  /** Shows the chests, and how many of them the player has reached. */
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

  /** Handles the answer to a request to open a chest: lets the items fly to the bag. */
  onUpdateSignAwardResult(code: number): void {
    if (code !== SUCCESS) return;
    // The answer doesn't name the chest. If the request isn't known any more, nothing flies.
    const i = (openChest.answeredSubject ?? 0) - 1;
    const items = this.model.awardData[i]?.items ?? [];
    for (const [itemId] of items) flyFrom(this.chests[i], itemId, CHEST_INSET);
    this.model.askForSignIns();
  }

  /**
   * Runs after each click on the window, and after the handler of the clicked object. A click on a chest leaves its
   * preview open. Any other click closes the preview.
   */
  touchCheckPanel(): void {
    this.isPinned = this.isChestClicked;
    this.preview.visible = this.isChestClicked;
    this.isChestClicked = false;
  }

  /** Shows a text when the player has claimed today's reward twice. */
  private showSigned(): void {
    this.m_isSigned.visible = this.model.isSignin > 0 && this.model.again;
  }

  /** Lets the reward of a day fly to the bag. */
  private flyReward(day: number): void {
    const row = this.model.getConfigById(day);
    const cell = this.m_list.getItem(day);
    if (row && cell instanceof AwardItem) flyFrom(cell.grid, row.itemId, DAY_INSET);
  }

  /** A click on today's cell claims its reward. A click on another cell shows the item's tip. */
  private onDayClick({ item }: ItemClick): void {
    if (!(item instanceof AwardItem)) return;
    const { itemId, itemNum } = item.row;
    if (!item.canClaim) TipManager.ins().showPopItemTip(itemOf(itemId, itemNum));
    else if (!this.model.isSignin) M2666Server.ins().askOnce(SIGN_INS, Sub.signIn);
    else if (ActivityModel.ins().todayMoney > 0) M2666Server.ins().askOnce(SIGN_INS, Sub.claimAgain);
    else this.offerRecharge();
  }

  /** Tells the player that he can claim today's reward again after a recharge. */
  private offerRecharge(): void {
    const sure = { label: ZelLang.getLang('sure'), run: () => PlatHelper.ins().openRecharge() };
    const cancel = { label: ZelLang.getLang('callhero_cancel'), run: () => {} };
    notices.choose(ZelLang.getLang('gotoCharge'), this, sure, cancel);
  }

  /** Shows the items of a chest, and opens it if the player has enough sign-ins. */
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

  /** Puts the items of a chest into the preview, and moves it to the chest. */
  private fillPreview(i: number): void {
    const data = this.model.awardData[i];
    if (!data) return;
    const chest = this.chests[i];
    this.preview.x = chest.x + Math.floor(chest.width / 2);
    this.preview.show(data);
  }
}
