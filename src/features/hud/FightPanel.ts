import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { UI_Fight, type UI_MainBtn } from '../../gen/Main';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../model/item/BagModel';
import { BagEvent, ItemEvent } from '../../model/item/events';
import { ownItems } from '../../model/item/ownItems';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { ItemPickUpManager } from '../../play/auto/ItemPickUpManager';
import { OnHookManager } from '../../play/auto/OnHookManager';
import { attackTarget } from '../../play/battle/attackRules';
import { TargetSelectManager } from '../../play/target/TargetSelectManager';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { HuanModel } from '../companion/summon/HuanModel';
import { GuideIDEnum } from '../task/guide/guideTables';
import { TaskGuideManager } from '../task/guide/TaskGuideManager';
import { MainTaskManager } from '../task/MainTaskManager';
import { CompanionSlots } from './CompanionSlots';
import { FunctionMenu } from './FunctionMenu';
import { SystemUpgradeManager } from './improve/SystemUpgradeManager';
import { SystemUpgradeView } from './improve/SystemUpgradeView';
import { PlanTabs } from './PlanTabs';

/** Pages of the layout (`m_c2`): whether the function menu is folded or open. */
const FOLDED = 0;
const UNFOLDED = 1;
/** Id of the animation around the button that lists possible improvements. */
const UPGRADE_EFFECT = 5;
/** The function menu folds this number of milliseconds after the last click on this panel. */
const FOLD_DELAY_MS = 10_000;
/** Tab of the bag that shows summoned beasts. */
const SUMMON_TAB = 2;

/**
 * The lower right corner of the main window: skill bar, buttons for fights, bag, and function menu (icons that open
 * windows).
 */
export class FightPanel extends UI_Fight {
  private menu!: FunctionMenu;
  private plans!: PlanTabs;
  private companions!: CompanionSlots;
  /** Whether the function menu has been folded at least once. */
  private hasFolded = false;
  private readonly upgrades = new SystemUpgradeView();
  /** The animation around the button that lists possible improvements. */
  private upgradeEffect!: UiEffect;

  initPanel(): void {
    this.m_skillCon.initPanel();
    this.upgradeEffect = new UiEffect(this.m_upEff);
    this.menu = new FunctionMenu(this.m_menuSp);
    this.plans = new PlanTabs(this);
    this.companions = new CompanionSlots(this.m_heroSkill);
    this.listenToEvents();
    this.initButtons();

    this.onFold();
    this.upQuickSkill();
    this.showHangup();
    this.onBagRed();
    this.showUpgrades(true);
  }

  private listenToEvents(): void {
    const bus = Observer.ins();
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.updateMenuIcon);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.onLevelUp);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.onLevelUp);
    registries.icons.refreshed.add(() => this.checkRed());
    registries.icons.refreshAfter([
      ItemEvent.GET_BAG_GOODS,
      BagEvent.BAG_DATA_UPDATE,
      BagEvent.BAG_FULL_NOTICE,
    ]);
    bus.register(operationEvents.QUICK_SKILL_KEY, this, this.upQuickSkill);
    bus.register(operationEvents.UPDATE_QUICKKEY, this, this.upQuickSkill);
    bus.register(HeroEvent.ON_HERO_ZHENG_INFO, this, this.upQuickSkill);
    bus.register(SkillEvent.UPDATE_CD_SKILL, this, this.upQuickSkill);
    bus.register(SkillEvent.SKILL_PLAN_CHANGE, this, this.onPlanChange);
    bus.register(SkillEvent.SKILL_PLAN_INIT, this, this.onPlansReceived);
    bus.register(MyselfEvent.ONHOOK_CHANGE, this, this.showHangup);
    bus.register(GameEvent.SYSTEM_UP_CHANGED, this, () => this.showUpgrades());
  }

  private initButtons(): void {
    this.m_hangup.onClick(this, this.toggleHangup);
    this.m_pickBtn.onClick(this, this.pickUp);
    this.m_jianBtn.onClick(this, this.attack);
    this.m_selemstBtn.onClick(this, this.selectMonster);
    this.m_seleRoleBtn.onClick(this, this.selectPlayer);
    this.m_bagBtn.onClick(this, this.openBag);
    this.m_btnUp.onClick(this, () => this.upgrades.show());
    this.m_stateBtn.onClick(this, this.toggleMenu);
    this.m_c2.listen('change', this, this.onFold);
    this.listen('click', this, this.foldLater);
  }

  /** The icon in the function menu that opens this window; undefined if there is none. */
  getMenuBtn(window: number): UI_MainBtn | undefined {
    return this.menu?.getIcon(window);
  }

  /** Updates the icons in the function menu after a new function has opened. */
  updateMenuIcon(): void {
    this.menu.arrange(this.isFolded);
    registries.icons.refresh();
  }

  /**
   * Updates the mark for a full bag, and the red dot on the bag's button. The dot also appears if any tab of the bag
   * has one.
   */
  onBagRed(): void {
    const isFull = BagModel.ins().residueGridNum() === 0;
    const isRed =
      isFull ||
      RongHunModel.ins().hasRongRed() ||
      BagModel.ins().checkBagItemRed() ||
      HuanModel.ins().hasRed(false) ||
      YaoShuangEquipModel.ins().hasYaoShuangRed();
    this.m_bagFullImg.visible = isFull;
    this.m_bagBtn.m_isRed.selectedIndex = isRed ? 1 : 0;
  }

  /** Shows the button that lists possible improvements, if there are any. With `refresh`, looks for new ones first. */
  private showUpgrades(refresh = false): void {
    const isShown = SystemUpgradeManager.ins().canShowSysUpBtn(refresh);
    this.m_btnUp.visible = isShown;
    if (isShown) this.upgradeEffect.loop(UPGRADE_EFFECT);
    else this.upgradeEffect.clear();
  }

  /** Opens the bag. During the guide about companion cards, opens its tab with the summoned beasts. */
  private openBag(): void {
    const data = TaskGuideManager.ins().mGuideId === GuideIDEnum.baghuanshen ? { tab: SUMMON_TAB } : null;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, data);
  }

  private onLevelUp(): void {
    this.m_skillCon.upGridLock();
    this.updateMenuIcon();
    this.showHangup();
    this.plans.show();
    this.companions.show();
  }

  private onPlanChange(): void {
    AssistSettingManager.ins().onSava();
    this.upQuickSkill();
  }

  /**
   * Updates the skill bar when the server has sent the player's skill plans. With `refreshesLocks`, also updates
   * which slots are open.
   */
  private onPlansReceived(refreshesLocks = false): void {
    if (refreshesLocks) this.m_skillCon.upGridLock();
    this.upQuickSkill();
  }

  private upQuickSkill(): void {
    this.m_skillCon.upQuickSkill();
    this.plans.show();
    this.companions.show();
  }

  private get isFolded(): boolean {
    return this.m_c2.selectedIndex === FOLDED;
  }

  private toggleMenu(): void {
    this.m_c2.selectedIndex = this.isFolded ? UNFOLDED : FOLDED;
  }

  /** Called when the menu was folded or opened. */
  private onFold(): void {
    if (this.isFolded) {
      TimerManager.clear(this, this.fold);
      this.m_t1.play({ onEnd: () => this.afterFirstFold() });
    } else {
      this.m_t1.playBackwards();
      this.foldLater();
    }
    this.updateMenuIcon();
    this.showFoldRed();
  }

  /**
   * When the menu is folded for the first time, the buttons have reached their final positions. The main window then
   * stores these positions.
   */
  private afterFirstFold(): void {
    if (this.hasFolded) return;
    this.hasFolded = true;
    Observer.ins().notify(GameEvent.FIGHT_EFFECTOVER_UP_POS);
  }

  private foldLater(): void {
    if (!this.isFolded) TimerManager.once(FOLD_DELAY_MS, this, this.fold);
  }

  private fold(): void {
    // Don't fold the menu while a guide is running, because its arrow may point at an icon of the menu.
    if (TaskGuideManager.ins().isForceGuide()) this.foldLater();
    else this.m_c2.selectedIndex = FOLDED;
  }

  /** If an icon in the folded menu has a red dot, the button that opens the menu shows it. */
  private showFoldRed(): void {
    this.m_stateBtnRed.visible = this.isFolded && this.menu.hasRed;
  }

  private checkRed(): void {
    // The job is 0 until the server has sent the player's data.
    if (RoleModel.ins().info.job === 0) return;
    this.onBagRed();
    this.menu.checkRed();
    this.showFoldRed();
  }

  /** Shows the button for automatic fights, and whether such a fight is going on. */
  private showHangup(): void {
    const { m_hangup } = this;
    m_hangup.visible = OnHookManager.ins().checkCanHook();
    m_hangup.m_lit.selectedIndex = OnHookManager.ins().isRunning ? 1 : 0;
  }

  /** Picks up the drops near the player, including drops that appear later. */
  private pickUp(): void {
    const drops = ItemPickUpManager.ins();
    if (!drops.getItem()) notices.tip('附近没有可拾取的物品');
    else if (!ownItems.hasFreeCell()) notices.tip(ZelLang.getLang('pack_err_6'));
    drops.startAutoPick();
  }

  /** Starts or ends the automatic fight. If the player starts it while his next main task waits, he stays here. */
  private toggleHangup(): void {
    if (!OnHookManager.ins().isRunning) {
      OnHookManager.ins().start();
      MainTaskManager.ins().autoDoMainTask(false);
      return;
    }
    ActExecuter.ins().clearQueueAndTarget();
    OnHookManager.ins().stop();
  }

  private selectMonster(): void {
    const hasTarget = TargetSelectManager.ins().autoChangeTarget(true);
    if (!hasTarget) notices.tipSoon('范围内没有可攻击怪物');
  }

  private selectPlayer(): void {
    const hasTarget = TargetSelectManager.ins().autoChangeTarget(false);
    if (!hasTarget) notices.tipSoon('范围内没有可攻击玩家');
  }

  /**
   * Attacks the selected target. If there is none, selects the nearest monster, or the nearest player if there is no
   * monster.
   */
  private attack(): void {
    const targets = TargetSelectManager.ins();
    if (!targets.getLockObj()) {
      const hasMonster = targets.autoChangeTarget(true);
      if (!hasMonster) targets.autoChangeTarget(false);
    }
    const target = targets.getLockObj();
    if (!target) {
      notices.tipSoon('范围内没有可攻击目标');
      return;
    }
    OnHookManager.ins().stop();
    attackTarget(target);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Fight.URL]: FightPanel;
  }
}
