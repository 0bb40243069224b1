import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import {
  UI_DragonSoulPanel,
  UI_ZhuanNode,
  UI_ZhuanShengBenefitComp,
  UI_ZhuanShengView,
  ZhuanShengBinder,
} from '../../../gen/ZhuanSheng';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import { TURN_EVENTS } from '../../../model/role/turnEvents';
import { Packages } from '../../../toolkit';
import { helpOnClick } from '../../../ui/helpOnClick';
import { askedTab, byRule, Tabs } from '../../../ui/Tabs';
import { DragonSoulModel } from '../dragon/DragonSoulModel';
import { DragonSoulPanel } from '../dragon/DragonSoulPanel';
import { TurnPage } from './TurnPage';
import { ZhuanShengBenefitComp } from './ZhuanShengBenefitComp';
import { ZhuanTaskNode } from './ZhuanTaskNode';

const Tab = { turn: 0, dragon: 1 } as const;
/** The number of the dragon soul's tab in the opening rules of this window. */
const DRAGON_RULE = 2;
/** Vertical position of the dragon soul's tab below the tab for reincarnations. */
const BELOW = 223;
/** Vertical position of the dragon soul's tab when it is the only one. */
const FIRST = 98;
/** Data with which the shop opens on its page for recharges. */
const RECHARGE = [2];
/** Milliseconds between the celebration of a reincarnation and the next level. */
const AFTER_REBIRTH_MS = 600;

/** Binds our own classes to the components of this window. */
export const ZhuanShengBinderEx = {
  bindAll(): void {
    Packages.bind(UI_DragonSoulPanel.URL, DragonSoulPanel);
    Packages.bind(UI_ZhuanNode.URL, ZhuanTaskNode);
    Packages.bind(UI_ZhuanShengBenefitComp.URL, ZhuanShengBenefitComp);
  },
};

/** The window of reincarnations and of the dragon soul. */
export class ZhuanShengWin extends BaseView<UI_ZhuanShengView> {
  /** `tab` is the number of the tab, from 1. `zhuan` is the reincarnation level to show. */
  declare data: { tab?: number; zhuan?: number } | null;
  private tabs!: Tabs;
  private turns!: TurnPage;

  constructor() {
    super(UI_ZhuanShengView);
    this.modal = true;
    ZhuanShengBinder.bindAll();
    ZhuanShengBinderEx.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.setCloseButton(view.m_frame.getChild('closeButton'));
    this.turns = new TurnPage(view, () => this.scope.once(AFTER_REBIRTH_MS, this.onZhuanOk));
    this.tabs = new Tabs(view.m_c4, [
      { page: this.turns, button: view.m_tab1, red: () => TurnModel.ins().hasTurnRed() },
      { page: this.dragons, button: view.m_tab2, red: () => DragonSoulModel.ins().hasRed() },
    ]);
    view.m_c4.listen('change', this, this.forgetClaim);
    helpOnClick(view.m_tipBtn);
    view.m_benefitBtn.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_SHOP, RECHARGE));
    view.m_upBtn.onClick(this, () => this.showBenefits(true));
    view.m_touch.onClick(this, () => this.showBenefits(false));
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.celebrate);
    scope.on(GameEvent.PLAYER_TURN_GET_REWARD_UP, this.onZhuanRewardBack);
    scope.on(GameEvent.TURN_GIFTS_CHANGED, this.onGiftsChanged);
    scope.on(GameEvent.UPDATE_ZS_REWARD_BACK, this.onTaskClaimed);
    for (const event of TURN_EVENTS) scope.on(event, this.onProgress);
    scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, this.onDragonSoul);
    this.showBenefits(false);
    this.upRed();
    this.tabs.open(scope, this.data, this.askedTab);
  }

  override onReopened(): void {
    this.turnTo(this.askedTab, this.data);
  }

  override onHide(): void {
    this.forget();
  }

  private get dragons(): DragonSoulPanel {
    return this.view.m_dargPanel;
  }

  /** The tab to open. When the player has claimed the last gift of the last level, only the dragon soul is left. */
  private get askedTab(): number {
    return TurnModel.ins().isHasTrun() ? (askedTab(this.data) ?? Tab.turn) : Tab.dragon;
  }

  private get isOnTurnPage(): boolean {
    return this.tabs.current === Tab.turn;
  }

  private celebrate(): void {
    if (this.isOnTurnPage) this.turns.playUpEffect();
  }

  private onGiftsChanged(): void {
    if (!TurnModel.ins().isHasTrun()) this.turnTo(Tab.dragon);
    else if (this.isOnTurnPage) this.turns.onUpPanel();
    this.upRed();
  }

  private onTaskClaimed(): void {
    if (this.isOnTurnPage) this.turns.onLightStart();
    this.upRed();
  }

  /** Updates the visible tasks, because the player may have made progress. */
  private onProgress(): void {
    if (this.isOnTurnPage) this.turns.onUpPanel();
    this.upRed();
  }

  private onDragonSoul(): void {
    if (this.tabs.current === Tab.dragon) this.dragons.upDargonPanel();
    this.upRed();
  }

  /** Shows the next level after the player has reached one or claimed its gift. */
  private refreshTurns(): void {
    if (!TurnModel.ins().isHasTrun()) this.turnTo(Tab.dragon);
    else if (this.isOnTurnPage) this.turns.show();
    this.upRed();
  }

  /** Opens a tab. If it is open already, the page of reincarnations starts again with the new data. */
  private turnTo(tab: number, data: unknown = null): void {
    if (tab !== this.tabs.current) this.tabs.reopen(data, tab);
    else if (tab === Tab.turn) this.turns.show(data);
  }

  /** After the celebration of a new level, shows what the player can use from now on. */
  private onZhuanOk(): void {
    this.refreshTurns();
    const { info } = RoleModel.ins();
    if (TurnModel.ins().getReardList(info.zslevel)?.length) this.notify(GameEvent.UPDATE_ZHUANSHENG_BACK);
  }

  /** Shows the gift of a level that the player has received, and then the next level. */
  private onZhuanRewardBack(turn: number): void {
    this.turns.showGift(turn);
    this.refreshTurns();
  }

  /** Updates which tabs are visible, and their red dots. */
  private upRed(): void {
    const { m_tab1, m_tab2 } = this.view;
    const hasTurns = TurnModel.ins().isHasTrun();
    m_tab1.visible = hasTurns;
    m_tab2.y = hasTurns ? BELOW : FIRST;
    m_tab2.visible = byRule(GConst.WINDOW_ZHUANSHENG, DRAGON_RULE)(false);
    this.tabs.refresh();
  }

  private showBenefits(isShown: boolean): void {
    const benefits = this.view.m_benefitTips;
    this.view.m_touch.visible = isShown;
    if (isShown) benefits.show();
    else benefits.hide();
  }

  private forgetClaim(): void {
    if (this.view.m_c4.selectedIndex === Tab.dragon) this.forget();
  }

  /** Makes the page show the next level again, not the one that the player has just reached. */
  private forget(): void {
    const turn = TurnModel.ins();
    turn.isClickReward = false;
    turn.isStopRefReward = false;
  }
}
