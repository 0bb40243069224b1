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

const DONE = 1;
const CHEST_LIGHT = { id: 14, scaleX: 0.5, x: 20, y: 20 };
const [SLOT_INSET, CHEST_INSET] = [4, 10];
/** How far the month is scrolled, by the days signed; beyond the last it stays where it is. */
const SCROLLS = [
  { below: 14, part: 0 },
  { below: 28, part: 0.6 },
  { below: 42, part: 0.88 },
];

/** Chests that were asked for, by their number from 1 on. */
const [SIGNS, OPEN_CHEST] = [29, 5];
const opening = new Question<number>([M2666Server.key(SIGNS, OPEN_CHEST)], 'oncePerSubject');

/** The month's sign-ins, and the chests that open with their number. */
export class SignInPanel extends Panel(UI_view4) {
  private isPinned = false;
  private isBoxClicked = false;

  private get model(): BenefitsModel {
    return BenefitsModel.ins();
  }

  private get boxes(): readonly UI_Button8[] {
    const { m_btn0, m_btn1, m_btn2, m_btn3, m_btn4, m_btn5 } = this;
    return [m_btn0, m_btn1, m_btn2, m_btn3, m_btn4, m_btn5];
  }

  private get preview(): PrewardItem {
    return this.m_preward as PrewardItem;
  }

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => (cell as AwardItem).setData(this.model.getLocalConfig()[i], i);
    this.m_list.listen('clickItem', this, this.onSlot);
    for (const [i, button] of this.boxes.entries()) {
      button.onClick(this, () => this.onBox(i));
      button.listen('over', this, () => this.hover(i, true)).listen('out', this, () => this.hover(i, false));
    }
    this.showSigned();
  }

  override onShown(): void {
    const { scope } = this;
    for (const event of [BenefitsEvent.GET_SIGN_PANEL_UPDATE, ActivityEvent.GET_MY_MONEY])
      scope.on(event, this.onUpdateSign);
    scope.on(BenefitsEvent.GET_SIGN_RESULT, this.getResult);
    scope.on(BenefitsEvent.GET_SIGN_PANEL_AWARD, this.onUpdateSignAward);
    scope.on(BenefitsEvent.GET_SIGN_AWARD_RESULT, this.onUpdateSignAwardResult);
    scope.on(operationEvents.UPDATE_SIGN_AGAIN, this.updateAgainReqard);
    this.model.askForSignIns();
    this.onUpdateSign();
    this.onUpdateSignAward();
  }

  /** Draws the month. */
  onUpdateSign(): void {
    const { model, m_list } = this;
    m_list.numItems = model.getLocalConfig().length;
    const step = SCROLLS.find(({ below }) => model.checkCount < below);
    if (step && m_list.scroll) m_list.scroll.scrollTo(0, m_list.scroll.maxY * step.part);
    this.m_year.text = `${serverDate().year}`;
    this.m_month.text = `${model.curMonth}`;
    this.m_signtotal.text = `${model.checkCount}天`;
    this.showSigned();
  }

  getResult(code: number): void {
    const { model } = this;
    if (code !== DONE) return;
    model.askForSignIns();
    // The answer to that still has to come: today isn't counted yet.
    const slot = model.isSignin ? model.checkCount - 1 : model.checkCount;
    this.flySlot(Math.max(slot, 0));
  }

  updateAgainReqard(value: number): void {
    const { model } = this;
    if (value <= 0) {
      notices.tip('领取条件不足');
      return;
    }
    this.showSigned();
    this.m_list.refresh();
    this.flySlot(Math.max(model.checkCount - 1, 0));
  }

  /** Draws the chests. */
  onUpdateSignAward(): void {
    const { model, boxes } = this;
    for (const [i, { sign_day, flag }] of model.awardData.entries()) {
      const button = boxes[i];
      button.title = `${sign_day}天`;
      button.m_get.selectedIndex = flag > 0 ? 1 : 0;
      // A chest that can be opened shines.
      const light = UiEffect.at(button);
      if (flag <= 0 && model.checkCount >= sign_day) light.loop(CHEST_LIGHT.id, CHEST_LIGHT);
      else light.clear();
    }
    this.m_progress.max = Math.max(model.awardData.length, 1);
    this.m_progress.value = model.awardData.filter(({ sign_day }) => model.checkCount >= sign_day).length;
    this.placePreview(this.m_view.selectedIndex);
  }

  onUpdateSignAwardResult(code: number): void {
    if (code !== DONE) return;
    // Late answers don't say which it was: nothing flies.
    const box = (opening.answeredSubject ?? 0) - 1;
    for (const [id] of this.model.awardData[box]?.items ?? []) flyFrom(this.boxes[box], id, CHEST_INSET);
    this.model.askForSignIns();
  }

  /** After any click on the window: one on a chest leaves its preview standing, any other takes it away. */
  touchCheckPanel(): void {
    this.isPinned = this.preview.visible = this.isBoxClicked;
    this.isBoxClicked = false;
  }

  private showSigned(): void {
    this.m_isSigned.visible = this.model.isSignin > 0 && this.model.again;
  }

  private flySlot(slot: number): void {
    const row = this.model.getConfigById(slot);
    const cell = this.m_list.getItem(slot);
    if (row && cell instanceof AwardItem) flyFrom(cell.grid, row.itemId, SLOT_INSET);
  }

  private onSlot({ item }: ItemClick): void {
    if (!(item instanceof AwardItem)) return;
    const { itemId, itemNum } = item.row;
    if (!item.canSign) TipManager.ins().showPopItemTip(itemOf(itemId, itemNum));
    else if (!this.model.isSignin) M2666Server.ins().askOnce(SIGNS, 1);
    else if (ActivityModel.ins().todayMoney > 0) M2666Server.ins().askOnce(SIGNS, 3);
    else {
      const sure = { label: ZelLang.getLang('sure'), run: () => PlatHelper.ins().openRecharge() };
      const cancel = { label: ZelLang.getLang('callhero_cancel'), run: () => {} };
      notices.choose(ZelLang.getLang('gotoCharge'), this, sure, cancel);
    }
  }

  private onBox(i: number): void {
    const box = this.model.awardData[i];
    if (!box) return;
    this.isBoxClicked = this.isPinned = true;
    this.m_view.selectedIndex = i;
    this.onUpdateSignAward();
    if (box.flag > 0) return;
    if (this.model.checkCount < box.sign_day) {
      notices.tip('签到天数不足，无法领取奖励');
      return;
    }
    M2666Server.ins().ask(SIGNS, OPEN_CHEST, i + 1);
  }

  private hover(i: number, isOver: boolean): void {
    if (this.isPinned || !this.model.awardData[i]) return;
    if (isOver) this.placePreview(i);
    this.preview.visible = isOver;
  }

  private placePreview(i: number): void {
    const box = this.model.awardData[i];
    if (!box) return;
    const button = this.boxes[i];
    this.preview.x = button.x + Math.floor(button.width / 2);
    this.preview.show(box);
  }
}
