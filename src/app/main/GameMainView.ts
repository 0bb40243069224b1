/*
 * Keeps the permanent display in step with the player's data. The events serve as signals: the
 * methods they call read the present values from RoleModel or GConst and write them into the view,
 * so a method can run at any time and as often as needed. The skill bar and the fight buttons are
 * components of their own, which this view sets up, places and refreshes.
 */
import { BossBloodEvent } from '../../combat/battle/BossBloodEvent';
import { bindSkillBar, type SkillQuickView } from '../../combat/skill/bar/SkillQuickView';
import { BaseView } from '../../core/BaseView';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import { GOperation } from '../../core/GOperation';
import { ResUrl } from '../../core/ResUrl';
import { WindowManager } from '../../core/WindowManager';
import { MainBinder, UI_Fight, UI_GameMainView } from '../../gen/Main';
import { M2666Server } from '../../net/M2666Server';
import { MyDetailService } from '../../role/MyDetailService';
import { RoleModel } from '../../role/RoleModel';
import { Packages } from '../../toolkit';
import { SceneObjEvent } from '../../world/events';
import { FightPanel } from './FightPanel';

/** What always shows over the map: who the player is, where, and what it has. */
export class GameMainView extends BaseView<UI_GameMainView> {
  constructor() {
    super(UI_GameMainView);
    this.isEsc = false;
    this.through = true;
    MainBinder.bindAll();
    bindSkillBar();
    // The getter for the fight panel casts without a check at run time, so it relies on this
    // binding.
    Packages.bind(UI_Fight.URL, FightPanel);
  }

  private get skillBar(): SkillQuickView {
    return this.view.m_skillCon as SkillQuickView;
  }

  private get fight(): FightPanel {
    return this.view.m_fight as FightPanel;
  }

  override InitUI(): void {
    this.skillBar.initPanel();
    this.fight.initPanel();
    this.view.m_gmBtn.onClick(this, () => WindowManager.ins().openWindow(GConst.WINDOW_MODULE_GM));
    this.onResize();
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.showRole);
    scope.on(MyselfEvent.MYPRO_UPDATE, this.showRole);
    scope.on(MyDetailService.UPDATE_EXP, this.showExperience);
    // Everybody's health is told; the bars are the own player's.
    scope.on(BossBloodEvent.UPDATE_MONSTER_HP, (...[id]) => {
      if (id === GConst.MYID) this.showRole();
    });
    // showRole() also sets whether m_gmBtn is visible, from GConst.opengm.
    scope.on(M2666Server.GM_OPENED, this.showRole);
    scope.on(GameEvent.CHANGE_MAP, this.showPlace);
    scope.on(SceneObjEvent.MAINPLAYER_UPDATE_POS, this.showPlace);
    scope.on(GOperation.QUICK_SKILL_KEY, this.showSkills);
    scope.on(GOperation.UPDATE_QUICKKEY, this.showSkills);
    scope.on(GOperation.PLAYER_LEVEL_UP, this.showLocks);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.showLocks);
    // Draws everything once, because the events report only what changes from now on.
    this.showRole();
    this.showExperience();
    this.showPlace();
    this.showSkills();
    this.fight.follow(scope);
  }

  override onResize(): void {
    this.fillStage();
    this.skillBar.updatePlaces();
    const { m_jianBtn } = this.fight;
    // The middle of the attack button in stage coordinates. It is worked out after fillStage(),
    // and again with each resize, because the button may have moved.
    GConst.DEF_POS = m_jianBtn.toStage(m_jianBtn.width / 2, m_jianBtn.height / 2);
  }

  private showSkills(): void {
    this.skillBar.upQuickSkill();
  }

  private showLocks(): void {
    this.skillBar.upGridLock();
  }

  private showRole(): void {
    const { view } = this;
    const { info } = RoleModel.ins();
    // Without a job the picture stays as it is. Sex 1 and job 2 give the picture name "1_2".
    if (info.job) view.m_head.url = ResUrl.getUiImageUrl(`${info.sex}_${info.job}`, 'main');
    view.m_nameTxt.text = info.name;
    view.m_levelTxt.text = `${info.level}`;
    view.m_powerTxt.text = `战力 ${info.power}`;
    // At least 1, so that the bar has a valid range even while the maximum is 0.
    view.m_hpBar.max = Math.max(info.maxhp, 1);
    view.m_hpBar.value = info.hp;
    view.m_mpBar.max = Math.max(info.maxmp, 1);
    view.m_mpBar.value = info.mp;
    view.m_goldTxt.text = short(info.gold);
    view.m_ingotTxt.text = short(info.ingot);
    view.m_gmBtn.visible = GConst.opengm;
  }

  private showExperience(): void {
    const { exp, needexp } = RoleModel.ins().info;
    this.view.m_expBar.max = Math.max(needexp, 1);
    // Experience beyond the need shows as a full bar: 1500 of 1200 becomes 1200 of 1200. A need of
    // 0 gives 0 of 1, an empty bar.
    this.view.m_expBar.value = Math.min(exp, needexp);
  }

  private showPlace(): void {
    this.view.m_mapTxt.text = GConst.curSceneName;
    this.view.m_posTxt.text = `${GConst.curSceneX}，${GConst.curSceneY}`;
  }
}

/** Large amounts in units of ten thousand. */
function short(amount: number): string {
  // Rounds down to one decimal, so the text never shows more than the player has: 99999 stays as
  // it is, 123456 becomes 123 thousands and then 12.3万.
  return amount < 100_000 ? `${amount}` : `${Math.floor(amount / 1000) / 10}万`;
}
