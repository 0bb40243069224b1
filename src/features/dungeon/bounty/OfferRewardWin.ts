import { BossRewardEvent } from '../../../core/events/BossRewardEvent';
import { FirstExplodeEvent } from '../../../core/events/FirstExplodeEvent';
import { GConst } from '../../../core/GConst';
import { BaseView } from '../../../core/windows/BaseView';
import {
  OfferRewardBinder,
  UI_BossRewardView,
  UI_FirstExplodeView,
  UI_OfferRewardView,
} from '../../../gen/OfferReward';
import { BossRewardModel } from '../../../model/boss/BossRewardModel';
import { Packages } from '../../../toolkit';
import { askedTab, byRule, Tabs } from '../../../ui/Tabs';
import { GameMessage } from '../../messages/GameMessage';
import { BossRewardPanel } from './BossRewardPanel';
import { FirstExplodeModel } from './FirstExplodeModel';
import { FirstExplodePanel } from './FirstExplodePanel';

/** Index of the tab with the bounties. */
const BOUNTY = 0;
/** Index of the tab with the rewards for first drops. */
const FIRST_DROPS = 1;
const isBountyOpen = byRule(GConst.WINDOW_OFFER_REWARD, 1);
const areDropsOpen = byRule(GConst.WINDOW_OFFER_REWARD, 2);

/** The window with the rewards for killing bosses, and with those for equipment that drops for the first time. */
export class OfferRewardWin extends BaseView<UI_OfferRewardView> {
  private tabs!: Tabs;

  constructor() {
    super(UI_OfferRewardView);
    OfferRewardBinder.bindAll();
    Packages.bind(UI_BossRewardView.URL, BossRewardPanel);
    Packages.bind(UI_FirstExplodeView.URL, FirstExplodePanel);
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    const { view } = this;
    const drops = FirstExplodeModel.ins();
    this.tabs = new Tabs(view.m_c1, [
      {
        page: view.m_bossOfferReward,
        button: view.m_tab1,
        isOpen: isBountyOpen,
        isHidden: true,
        red: () => BossRewardModel.ins().isRed(),
      },
      {
        page: view.m_firstExplode,
        button: view.m_tab2,
        isOpen: (tells) => drops.isOn && areDropsOpen(tells),
        isHidden: true,
        red: () => drops.hasRed(),
      },
    ]);
  }

  override onShown(): void {
    this.scope.on(BossRewardEvent.UPDATE_BOSS_REWARD, () => this.tabs.refresh());
    this.scope.on(FirstExplodeEvent.UPDATE_INFOS, this.onDrops);
    const hasOnlyDropReward = FirstExplodeModel.ins().hasRed() && !BossRewardModel.ins().isRed();
    const usefulTab = hasOnlyDropReward ? FIRST_DROPS : BOUNTY;
    this.tabs.open(this.scope, this.data, askedTab(this.data) ?? usefulTab);
  }

  override onHide(): void {
    GameMessage.ins().clearFlyArr();
  }

  override onReopened(): void {
    this.tabs.reopen(this.data);
  }

  isShowingFirstExplode(): boolean {
    return this.isShowing && this.tabs.current === FIRST_DROPS;
  }

  /** The data of the first drops have changed. When the event is over, the window shows the bounties instead. */
  private onDrops(): void {
    this.tabs.refresh();
    if (this.isShowingFirstExplode() && !FirstExplodeModel.ins().isOn) this.tabs.turnTo(BOUNTY);
  }
}
