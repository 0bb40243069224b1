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
/** The page of the dragon soul among the rules of what opens, and where its tab stands: below the other, or in its place. */
const DRAGON_RULE = 2;
const [BELOW, FIRST] = [223, 98];
/** The shop's page for those who recharge. */
const RECHARGE = [2];
/** The player looks at what has become of him before the next turn begins. */
const AFTER_REBIRTH_MS = 600;

/** Gives the parts of the window their behaviour. */
export const ZhuanShengBinderEx = {
  bindAll(): void {
    Packages.bind(UI_DragonSoulPanel.URL, DragonSoulPanel);
    Packages.bind(UI_ZhuanNode.URL, ZhuanTaskNode);
    Packages.bind(UI_ZhuanShengBenefitComp.URL, ZhuanShengBenefitComp);
  },
};

/** Where the player is born again, and feeds the dragon soul. */
export class ZhuanShengWin extends BaseView<UI_ZhuanShengView> {
  /** The page, from 1, and the turn to look at. */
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
    const { scope, turns } = this;
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, () => this.onTurnPage(() => turns.playUpEffect()));
    scope.on(GameEvent.PLAYER_TURN_GET_REWARD_UP, this.onZhuanRewardBack);
    scope.on(GameEvent.TURN_GIFTS_CHANGED, () => {
      if (TurnModel.ins().isHasTrun()) this.onTurnPage(() => turns.onUpPanel());
      else this.turnTo(Tab.dragon);
      this.upRed();
    });
    scope.on(GameEvent.UPDATE_ZS_REWARD_BACK, () => {
      this.onTurnPage(() => turns.onLightStart());
      this.upRed();
    });
    for (const event of TURN_EVENTS)
      scope.on(event, () => {
        this.onTurnPage(() => turns.onUpPanel());
        this.upRed();
      });
    scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, () => {
      if (this.tabs.current === Tab.dragon) this.dragons.upDargonPanel();
      this.upRed();
    });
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
    return this.view.m_dargPanel as DragonSoulPanel;
  }

  /** Once the last gift of the last turn is taken, only the dragon soul is left. */
  private get askedTab(): number {
    return TurnModel.ins().isHasTrun() ? (askedTab(this.data) ?? Tab.turn) : Tab.dragon;
  }

  /** Shows the turns anew after one of them was made or its gift taken. */
  private refreshTurns(): void {
    if (!TurnModel.ins().isHasTrun()) this.turnTo(Tab.dragon);
    else if (this.tabs.current === Tab.turn) this.turns.show();
    this.upRed();
  }

  private onTurnPage(run: () => void): void {
    if (this.tabs.current === Tab.turn) run();
  }

  /** Shows a page, anew when it is seen already. */
  private turnTo(tab: number, data: unknown = null): void {
    if (tab !== this.tabs.current) this.tabs.reopen(data, tab);
    else if (tab === Tab.turn) this.turns.show(data);
  }

  private onZhuanOk(): void {
    this.refreshTurns();
    const { info } = RoleModel.ins();
    if (TurnModel.ins().getReardList(info.zslevel)?.length) this.notify(GameEvent.UPDATE_ZHUANSHENG_BACK);
  }

  private onZhuanRewardBack(turn: number): void {
    this.turns.showGift(turn);
    this.refreshTurns();
  }

  /** Which tabs there are, and what waits behind them. */
  private upRed(): void {
    const { m_tab1, m_tab2 } = this.view;
    const hasTurns = TurnModel.ins().isHasTrun();
    m_tab1.visible = hasTurns;
    m_tab2.y = hasTurns ? BELOW : FIRST;
    m_tab2.visible = byRule(GConst.WINDOW_ZHUANSHENG, DRAGON_RULE)(false);
    this.tabs.refresh();
  }

  private showBenefits(isShown: boolean): void {
    const benefits = this.view.m_benefitTips as ZhuanShengBenefitComp;
    this.view.m_touch.visible = isShown;
    if (isShown) benefits.show();
    else benefits.hide();
  }

  private forgetClaim(): void {
    if (this.view.m_c4.selectedIndex === Tab.dragon) this.forget();
  }

  /** The turn that was just made needn't be looked at any longer. */
  private forget(): void {
    const turn = TurnModel.ins();
    turn.isClickReward = turn.isStopRefReward = false;
  }
}
