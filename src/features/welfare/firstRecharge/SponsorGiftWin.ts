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
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { showPictureOrText } from '../../../ui/showPictureOrText';
import { SponsorGiftAniItem } from './SponsorGiftAniItem';

const LAST_DAY = 3;
const NEXT_FIGURE_MS = 3000;
const SHOWN_ALONE = 1;
const WAITING = 2;
/** What the number is, where the client lacks the table's picture of it. */
const BONUS = '加成';
const Page = { due: 0, none: 1, claimed: 2, later: 3 } as const;
const model = () => ActivityModel.ins();
const picture = (name: string, suffix: number) => (suffix ? `ui://Sponsorgift/${name}${suffix}` : '');

/** Gifts on three days for who has recharged for the first time. */
export class SponsorGiftWin extends BaseView<UI_SponsorgiftView1> {
  private day = 1;

  constructor() {
    super(UI_SponsorgiftView1);
    this.addSource(new PackageSource('Common1'));
    SponsorgiftBinder.bindAll();
    Packages.bind(UI_aniItem.URL, SponsorGiftAniItem);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_AniList.itemRenderer = (i, cell) =>
      (cell as SponsorGiftAniItem).setCompanion(this.companions[i]?.[4] ?? 0);
    view.m_AniList.listen('scroll', this, this.onScroll);
    for (const [i, button] of this.buttons.entries()) button.onClick(this, () => this.choose(i + 1));
    view.m_getReward.onClick(this, this.claim);
    view.m_goRecharge.onClick(this, () => PlatHelper.ins().openRecharge());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_SHOW_CHONG, this.onNews);
    this.notify(ActivityEvent.CLOSE_PUSH_WIN);
    this.choose(model().RewardChargeDay > 0 ? this.reached() : this.firstDue());
  }

  private get buttons() {
    const { m_first, m_second, m_finaly } = this.view;
    return [m_first, m_second, m_finaly];
  }

  /** The first day with a gift to take, or else the one that has been reached. */
  private firstDue(): number {
    return model().isRed().indexOf(true) + 1 || this.reached();
  }

  private reached(): number {
    return Math.min(Math.max(model().RewardChargeDay, 1), LAST_DAY);
  }

  /** Who shows on the chosen day: pictures of the name and of two lines, by how much it helps, and who it is. */
  private get companions() {
    return model().getConfigCzModelData(this.day)?.modelRight ?? [];
  }

  private onNews(): void {
    if (model().updateSupportGift()) this.choose(this.firstDue());
    else this.hide();
  }

  private choose(day: number): void {
    this.day = day;
    for (const [i, button] of this.buttons.entries()) {
      button.selected = i + 1 === day;
      button.m_c1.selectedIndex = model().isRed()[i] ? 1 : 0;
    }
    const rewards = model()
      .getConfigCzData(day)
      .map(([item, count]): Reward => [item, count]);
    showRewards(this.view.m_RewardList, rewards);
    this.showClaim();
    const [words = 0, light = 0] = model().getConfigCzModelData(day)?.modelId ?? [];
    showPictureOrText(this.view.m_leftText, picture('bg_schl_text', words), '首充豪礼');
    if (light) UiEffect.at(this.view.m_model1).loop(light);
    else UiEffect.at(this.view.m_model1).clear();
    this.view.m_AniList.numItems = this.companions.length;
    this.onScroll();
  }

  private showClaim(): void {
    const { RewardChargeDay: reached } = model();
    const { m_c1, m_getReward: button } = this.view;
    const isDue = model().isRed()[this.day - 1];
    if (reached === 0) m_c1.selectedIndex = Page.none;
    else if (this.day > reached) m_c1.selectedIndex = Page.later;
    else m_c1.selectedIndex = isDue ? Page.due : Page.claimed;
    if (isDue) UiEffect.at(button).loop(WAITING, { x: button.width / 2, y: button.height / 2 });
    else UiEffect.at(button).clear();
  }

  private claim(): void {
    if (this.day > model().RewardChargeDay) notices.tip('无法领取');
    else RechargeService.ins().claimFirstGift(this.day);
  }

  /** The texts tell of the companion that stands first; the next one comes a while after the last move. */
  private onScroll(): void {
    const { companions, view } = this;
    if (!this.isShowing || companions.length === 0) return;
    const { m_AniList: list } = view;
    const isFirst = (i: number) =>
      Math.abs((list.getItem(i)?.x ?? 0) - (list.scroll?.x ?? 0)) < list.width / 2;
    const [name, line, more, percent, companion] = companions.find((_one, i) => isFirst(i)) ?? companions[0];
    const row = ConfigData.ins().HeroInfo[companion];
    showPictureOrText(view.m_heroName, picture('bg_sc_text', name), row?.name ?? '');
    // The last line stands before the number.
    showPictureOrText(view.m_rightText1, picture('bg_sc_text', line), more ? '' : BONUS);
    showPictureOrText(view.m_rightText2, picture('bg_sc_text', more), more ? BONUS : '');
    view.m_c3.selectedIndex = more ? 0 : SHOWN_ALONE;
    view.m_pecent.text = `+${percent}%`;
    if (companions.length > 1) this.scope.once(NEXT_FIGURE_MS, this.showNext);
  }

  private showNext(): void {
    const { m_AniList: list } = this.view;
    list.scroll?.glideBy(list.width, 0);
  }
}
