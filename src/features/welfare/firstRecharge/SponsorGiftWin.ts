import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { notices } from '../../../core/notices';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { SponsorgiftBinder, UI_aniItem, UI_SponsorgiftView1 } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { RechargeService } from '../../../model/day/RechargeService';
import type { Reward } from '../../../model/item/SItem';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { Packages } from '../../../toolkit';
import { ButtonLight, showButtonLight } from '../../../ui/exhibits/buttonLight';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { showPictureOrText } from '../../../ui/showPictureOrText';
import { SponsorGiftAniItem } from './SponsorGiftAniItem';

/** There is a gift on each day until this one. */
const LAST_DAY = 3;
/** If the player doesn't scroll for this time, the window shows the next companion. */
const NEXT_COMPANION_MS = 3000;
/** Shown instead of a picture of this word, if the client has no such picture. */
const BONUS = '加成';
/** The pages of the layout for a day's gift. */
const GiftState = { claimable: 0, notRecharged: 1, claimed: 2, later: 3 } as const;
/** The pages of the layout for the text beside a companion, which has one or two lines. */
const Lines = { two: 0, one: 1 } as const;

const model = () => ActivityModel.ins();

/** The address of a picture; '' if the number is 0. */
const pictureOf = (name: string, number: number) => (number === 0 ? '' : `ui://Sponsorgift/${name}${number}`);

/** The window with the gifts that a player gets on three days after his first payment (recharge). */
export class SponsorGiftWin extends BaseView<UI_SponsorgiftView1> {
  /** The day whose gift is shown; 1 is the first one. */
  private day = 1;

  constructor() {
    super(UI_SponsorgiftView1);
    this.addSource(new PackageSource('Common1'));
    SponsorgiftBinder.bindAll();
    Packages.bind(UI_aniItem.URL, SponsorGiftAniItem);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_AniList.itemRenderer = (i, cell) => cell.setCompanion(this.companions[i]?.[4] ?? 0);
    view.m_AniList.listen('scroll', this, this.onScroll);
    for (const [i, button] of this.dayButtons.entries()) button.onClick(this, () => this.showDay(i + 1));
    view.m_getReward.onClick(this, this.claim);
    view.m_goRecharge.onClick(this, () => PlatHelper.ins().openRecharge());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_SHOW_CHONG, this.onGiftsChanged);
    this.notify(ActivityEvent.CLOSE_PUSH_WIN);
    this.showDay(model().firstRechargeDone() ? this.getReachedDay() : this.getFirstClaimableDay());
  }

  private get dayButtons() {
    const { m_first, m_second, m_finaly } = this.view;
    return [m_first, m_second, m_finaly];
  }

  /** The first day whose gift the player can claim. If there is none, the latest day that he has reached. */
  private getFirstClaimableDay(): number {
    const i = model().isRed().indexOf(true);
    return i < 0 ? this.getReachedDay() : i + 1;
  }

  private getReachedDay(): number {
    return Math.min(Math.max(model().RewardChargeDay, 1), LAST_DAY);
  }

  /**
   * The companions (followers of the player) that are shown for this day. Each entry is a list: the numbers of three
   * pictures (name, first line, second line), a percentage, and the companion's id.
   */
  private get companions() {
    return model().getConfigCzModelData(this.day)?.modelRight ?? [];
  }

  /** Shows the next gift that the player can claim. If he has claimed all gifts, closes the window. */
  private onGiftsChanged(): void {
    if (model().updateSupportGift()) this.showDay(this.getFirstClaimableDay());
    else this.hide();
  }

  private showDay(day: number): void {
    this.day = day;
    for (const [i, button] of this.dayButtons.entries()) {
      button.selected = i + 1 === day;
      button.m_c1.selectedIndex = model().isRed()[i] ? 1 : 0;
    }
    const rewards = model()
      .getConfigCzData(day)
      .map(([item, count]): Reward => [item, count]);
    showRewards(this.view.m_RewardList, rewards);
    this.showGiftState();
    this.showHeading();
    this.view.m_AniList.numItems = this.companions.length;
    this.onScroll();
  }

  /** Shows the title of the day, and the animation behind the companions. */
  private showHeading(): void {
    const [heading = 0, effect = 0] = model().getConfigCzModelData(this.day)?.modelId ?? [];
    showPictureOrText(this.view.m_leftText, pictureOf('bg_schl_text', heading), '首充豪礼');
    if (effect) UiEffect.at(this.view.m_model1).loop(effect);
    else UiEffect.at(this.view.m_model1).clear();
  }

  private showGiftState(): void {
    const isClaimable = model().isRed()[this.day - 1];
    this.view.m_c1.selectedIndex = this.getGiftState(isClaimable);
    showButtonLight(this.view.m_getReward, isClaimable, ButtonLight.large);
  }

  private getGiftState(isClaimable: boolean): number {
    if (!model().firstRechargeDone()) return GiftState.notRecharged;
    if (this.day > model().RewardChargeDay) return GiftState.later;
    return isClaimable ? GiftState.claimable : GiftState.claimed;
  }

  private claim(): void {
    if (this.day > model().RewardChargeDay) notices.tip('无法领取');
    else RechargeService.ins().claimFirstGift(this.day);
  }

  /** The list shows another companion now: updates the text beside it, and starts the time until the next one. */
  private onScroll(): void {
    const { companions } = this;
    if (!this.isShowing || companions.length === 0) return;
    const companionInView = companions.find((_companion, i) => this.isInView(i)) ?? companions[0];
    this.showTexts(companionInView);
    if (companions.length > 1) this.scope.once(NEXT_COMPANION_MS, this.showNextCompanion);
  }

  private isInView(i: number): boolean {
    const list = this.view.m_AniList;
    const distance = (list.getItem(i)?.x ?? 0) - (list.scroll?.x ?? 0);
    return Math.abs(distance) < list.width / 2;
  }

  private showTexts([name = 0, firstLine = 0, secondLine = 0, percent, id]: readonly number[]): void {
    const { view } = this;
    const hasTwoLines = secondLine !== 0;
    showPictureOrText(
      view.m_heroName,
      pictureOf('bg_sc_text', name),
      ConfigData.ins().HeroInfo[id]?.name ?? '',
    );
    // The word for the bonus is written on the last line only.
    showPictureOrText(view.m_rightText1, pictureOf('bg_sc_text', firstLine), hasTwoLines ? '' : BONUS);
    showPictureOrText(view.m_rightText2, pictureOf('bg_sc_text', secondLine), hasTwoLines ? BONUS : '');
    view.m_c3.selectedIndex = hasTwoLines ? Lines.two : Lines.one;
    view.m_pecent.text = `+${percent}%`;
  }

  private showNextCompanion(): void {
    const list = this.view.m_AniList;
    list.scroll?.glideBy(list.width, 0);
  }
}
