import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { SoulLevelRow } from '../../../figures/records/ScenePlayerPro';
import { UI_SoulView } from '../../../gen/Grow';
import { firstMissing } from '../../../model/item/cost';
import { BagEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { canPay, showNeed } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { askedPlace } from './openData';
import { costsOf, SOUL_STATE, SoulModel } from './SoulModel';
import { SoulService } from './SoulService';
import { Upgrade } from './Upgrade';

/** Number of stars. */
const STARS = 10;
const FIRST_SOUL = 1;
/** The soul that makes attacks faster. The others strengthen a skill of the player. */
const SWIFT_SOUL = 3;
/** Row of `CommonParams`: how many skill levels one level of the first soul adds. */
const FIRST_SOUL_GAIN = 58;
/** Row of `CommonParams`: how many skill levels one level of another soul adds. */
const OTHER_SOUL_GAIN = 60;
/** Position and size of each soul's effect. */
const PLACES = [
  { x: 90, y: 0 },
  { x: 40, y: 0, scaleX: 0.8 },
  { x: 60, y: 55 },
];
/** Horizontal position of the needed item when no gold is needed. */
const ITEM_ALONE_X = 906;
/** Horizontal position of the needed item beside the gold. */
const ITEM_BESIDE_GOLD_X = 860;

/** The number of lit stars. After every ten levels, they start again with one. */
export function starsOf(level: number, state: number): number {
  if (state === SOUL_STATE.UN_ACT) return 0;
  return state === SOUL_STATE.MAX ? STARS : level % STARS || STARS;
}

/** The row without its attack speed, which the window shows among the effects, not among the attributes. */
const withoutSpeed = (row: SoulLevelRow | undefined) => row && { ...row, attackSpeed: 0 };

/** The page on which the player raises three war souls, unlocks their skills, and chooses the one that follows him. */
export class SoulPanel extends Panel(UI_SoulView) {
  /** The chosen soul; 0 before the player has chosen one. */
  private seleId = 0;
  /** Number of lit stars. */
  private currStarLv = 0;
  private modeff!: UiEffect;
  private upgrade!: Upgrade;

  protected override onConstruct(): void {
    this.modeff = new UiEffect(this.m_model);
    this.upgrade = new Upgrade(this);
    this.m_icon2.setData(itemOf(ItemConst.JIN_BI));
    this.m_starList.itemRenderer = (i, cell) => {
      cell.m_c1.selectedIndex = i < this.currStarLv ? 1 : 0;
    };
    this.m_activationBtn.onClick(this, this.onUpBtn);
    this.m_btnUp.onClick(this, this.showSoul);
    this.m_cancelBtn.onClick(this, () => SoulService.ins().follow(0));
    for (const [i, button] of this.skillButtons.entries()) button.onClick(this, () => this.openSkill(i));
    this.m_c2.listen('change', this, this.choose);
  }

  override onShown(data?: unknown): void {
    const { scope } = this;
    scope.on(ZhanHunEvent.LEVEL_UPDATE, () => this.upgrade.celebrate());
    for (const event of [ZhanHunEvent.DATA_REFRESH, ZhanHunEvent.ACT_SKILL]) scope.on(event, this.redraw);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.redraw);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.redraw);
    this.m_c2.selectedIndex = askedPlace(data);
    this.choose();
    SoulService.ins().askForSouls();
  }

  override onHide(): void {
    this.modeff.clear();
    this.upgrade.stop();
  }

  private get skillButtons() {
    return [this.m_skillBtn1, this.m_skillBtn2, this.m_skillBtn3, this.m_skillBtn4];
  }

  /** Ids of the chosen soul's skills. */
  private get curSkillId(): readonly number[] {
    return SoulModel.ins().skillIds[this.seleId - 1];
  }

  /** The next level of the chosen soul; `undefined` if there is none. */
  private get next(): SoulLevelRow | undefined {
    return SoulModel.ins().getConfig(this.seleId, SoulModel.ins().getLvById(this.seleId) + 1);
  }

  private choose(): void {
    this.seleId = this.m_c2.selectedIndex + 1;
    if (this.isShown) this.redraw();
  }

  private redraw(): void {
    const { seleId, next } = this;
    const model = SoulModel.ins();
    const level = model.getLvById(seleId);
    const state = model.getState(seleId);
    const now = model.getConfig(seleId, level);
    this.upgrade.showMarks((soul) => model.hasRed(soul), model.canRaise(seleId));
    this.showSkills();
    this.m_c4.selectedIndex = model._skinId === seleId ? 1 : 0;
    this.m_c1.selectedIndex = state;
    this.currStarLv = starsOf(level, state);
    this.m_starList.numItems = STARS;
    this.m_lvLab.text = level > 0 ? `${level}级` : '未解锁';
    const row = next ?? now;
    if (!row) return;
    this.modeff.loop(row.ghostId, PLACES[seleId - 1]);
    this.showSkillGain(level, now, next);
    this.showCosts(next);
    this.upgrade.showAttributes(withoutSpeed(now), withoutSpeed(next));
  }

  /** Shows the effect of the chosen soul, now and at the next level. */
  private showSkillGain(level: number, now: SoulLevelRow | undefined, next: SoulLevelRow | undefined): void {
    const row = this.seleId === FIRST_SOUL ? FIRST_SOUL_GAIN : OTHER_SOUL_GAIN;
    const gainPerLevel = ConfigData.ins().CommonParams[row]?.Params?.[0] ?? 0;
    const levelsBySkills = this.sumSkillLevels();
    const effectAt = (soulLevel: number, soulRow: SoulLevelRow | undefined) =>
      this.seleId === SWIFT_SOUL
        ? `${(soulRow?.attackSpeed ?? 0) / 100}`
        : `${RoleModel.ins().info.level}+${soulLevel * gainPerLevel + levelsBySkills}`;
    const nextEffect = effectAt(level + 1, next);
    this.m_skilTips.setVar('z', `${gainPerLevel}`);
    this.m_curSkillLab.setVar('x', effectAt(level, now));
    this.m_nextSkillLab.setVar('y', nextEffect);
    this.m_skillNotAcitiveLab.setVar('y', nextEffect);
  }

  /** Levels that the unlocked skills of the chosen soul add to its effect. */
  private sumSkillLevels(): number {
    const model = SoulModel.ins();
    const column = this.seleId === FIRST_SOUL ? 'monsterParalysisLv' : 'monsterSubRecoveryLv';
    return this.curSkillId
      .filter((skill) => model.getSkillIsAct(skill))
      .reduce((sum, skill) => sum + (model.getSkillCfgById(skill)?.[column] ?? 0), 0);
  }

  /** Shows the item and the gold that the next level costs. */
  private showCosts(next: SoulLevelRow | undefined): void {
    const hasItem = next !== undefined && next.cost1[1] > 0;
    const hasGold = next !== undefined && next.cost2 > 0;
    const itemX = hasGold ? ITEM_BESIDE_GOLD_X : ITEM_ALONE_X;
    this.m_icon1.visible = hasItem;
    this.m_tcost1.visible = hasItem;
    this.m_icon2.visible = hasGold;
    this.m_tcost2.visible = hasGold;
    this.m_icon1.x = itemX;
    this.m_tcost1.x = itemX;
    if (!next) return;
    this.m_icon1.setData(itemOf(next.cost1[0]));
    showNeed(this.m_tcost1, next.cost1, { needOnly: true });
    showNeed(this.m_tcost2, [ItemConst.JIN_BI, next.cost2], { needOnly: true });
  }

  private showSkills(): void {
    const model = SoulModel.ins();
    const payable = model.skillsToLight(this.seleId).filter(({ cost }) => firstMissing([cost]) === undefined);
    for (const [i, button] of this.skillButtons.entries()) {
      const id = this.curSkillId[i];
      const row = model.getSkillCfgById(id);
      if (!row) continue;
      const icon = button.m_skillIcon;
      icon.m_iconImg.url = ResUrl.getUiImageUrl(`${row.pic}`, 'skill');
      icon.m_iconImg.grayed = !model.getSkillIsAct(id);
      button.m_isred.selectedIndex = model.isOpen(FIRST_SOUL) && payable.includes(row) ? 1 : 0;
    }
  }

  /** Opens the pop-up of a skill, or tells the player from which day on he can unlock it. */
  private openSkill(slot: number): void {
    if (slot === this.skillButtons.length - 1) {
      notices.tip('暂未开放');
      return;
    }
    const skill = this.curSkillId[slot];
    const row = SoulModel.ins().getSkillCfgById(skill);
    if (!row) return;
    if (row.openDay <= 0) notices.tip('敬请期待');
    else if (GConst.MY_LOGIN_INFO.openToday < row.openDay) notices.tip(`开服第${row.openDay}天开启`);
    else WindowManager.ins().openWindow(GConst.WINDOW_MODULE_SOUL_SKILL_ALERT, [skill, this.seleId]);
  }

  private onUpBtn(): void {
    const { seleId, next } = this;
    if (!SoulModel.ins().isOpen(seleId, true) || !next || !canPay(costsOf(next))) return;
    SoulModel.ins().upSeleId = seleId;
    SoulService.ins().raise(next.id);
  }

  /** Makes the chosen soul follow the player. */
  private showSoul(): void {
    if (SoulModel.ins().getState(this.seleId) === SOUL_STATE.UN_ACT) notices.tip('未激活');
    else SoulService.ins().follow(this.seleId);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_SoulView.URL]: SoulPanel;
  }
}
