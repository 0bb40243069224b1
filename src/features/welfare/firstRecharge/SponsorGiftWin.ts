import { ConfigData } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { notices } from '../../../core/notices';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { SponsorgiftBinder, UI_SponsorgiftView1 } from '../../../gen/Sponsorgift';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { RechargeService } from '../../../model/day/RechargeService';
import type { Reward } from '../../../model/item/SItem';
import { PlatHelper } from '../../../model/platform/PlatHelper';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { showRewards } from '../../../ui/rewards';

const LAST_DAY = 3;
const NEXT_FIGURE_MS = 3000;
const WAITING = 2;
const Page = { due: 0, none: 1, claimed: 2, later: 3 } as const;
const model = () => ActivityModel.ins();

/** Gifts on three days for who has recharged for the first time. */
export class SponsorGiftWin extends BaseView<UI_SponsorgiftView1> {
  private day = 1;
  /** Which companion shows. */
  private shown = 0;
  private figure!: UiFigure;

  constructor() {
    super(UI_SponsorgiftView1);
    this.addSource(new PackageSource('Common1'));
    SponsorgiftBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_aniItem);
    for (const [i, button] of this.buttons.entries()) button.onClick(this, () => this.choose(i + 1));
    view.m_getReward.onClick(this, this.claim);
    view.m_goRecharge.onClick(this, () => PlatHelper.ins().openRecharge());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(ActivityEvent.GET_SHOW_CHONG, this.onNews);
    this.notify(ActivityEvent.CLOSE_PUSH_WIN);
    this.scope.loop(NEXT_FIGURE_MS, this.showNext);
    this.choose(this.firstDue());
  }

  private get buttons() {
    const { m_first, m_second, m_finaly } = this.view;
    return [m_first, m_second, m_finaly];
  }

  /** The first day with a gift to take, or else the one that has been reached. */
  private firstDue(): number {
    const due = model().isRed().indexOf(true) + 1;
    return due || Math.min(Math.max(model().RewardChargeDay, 1), LAST_DAY);
  }

  private onNews(): void {
    if (model().updateSupportGift()) this.choose(this.firstDue());
    else this.hide();
  }

  private choose(day: number): void {
    this.day = day;
    this.shown = 0;
    for (const [i, button] of this.buttons.entries()) {
      button.selected = i + 1 === day;
      button.m_c1.selectedIndex = model().isRed()[i] ? 1 : 0;
    }
    const rewards = model()
      .getConfigCzData(day)
      .map(([item, count]): Reward => [item, count]);
    showRewards(this.view.m_RewardList, rewards);
    this.showClaim();
    this.showFigure();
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
    else RechargeService.ins().reqCMD2507(this.day);
  }

  private showNext(): void {
    this.shown++;
    this.showFigure();
  }

  /** One after the other of the companions that the gift helps. */
  private showFigure(): void {
    const figures = model().getConfigCzModelData(this.day)?.modelRight ?? [];
    const [, , , percent = 0, companion = 0] = figures[this.shown % figures.length] ?? [];
    const row = ConfigData.ins.HeroInfo[companion];
    this.view.m_heroName.text = row?.name ?? '';
    this.view.m_pecent.text = percent > 0 ? `全属性 +${percent}%` : '';
    if (row) this.figure.show(heroLook(row));
    else this.figure.clear();
  }
}
