import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { SoulLevelRow } from '../../../figures/records/ScenePlayerPro';
import { type UI_SkillDragItem, UI_SoulView, type UI_StarNode } from '../../../gen/Grow';
import { firstMissing } from '../../../model/item/cost';
import { BagEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { canPay, showNeed } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { askedPlace } from './openData';
import { costsOf, SOUL_STATE, SoulModel } from './SoulModel';
import { SoulService } from './SoulService';
import { Upgrade } from './Upgrade';

const STARS = 10;
const FIRST_SOUL = 1;
/** The soul that speeds up attacks; the others raise a skill. */
const SWIFT_SOUL = 3;
/** Rows of `CommonParams`: levels of its skill that each level of the first soul, and of the others, adds. */
const SKILL_GAINS = [58, 60];
/** Where each soul floats. */
const PLACES = [
  { x: 90, y: 0 },
  { x: 40, y: 0, scaleX: 0.8 },
  { x: 60, y: 55 },
];
/** Where what is paid stands: alone, or beside the gold. */
const [ALONE, BESIDE_GOLD] = [906, 860];

/** How many of ten stars shine: they begin anew after each ten levels. */
export function starsOf(level: number, state: number): number {
  if (state === SOUL_STATE.UN_ACT) return 0;
  return state === SOUL_STATE.MAX ? STARS : level % STARS || STARS;
}

/** Speed is told with the skill, not among the attributes. */
const withoutSpeed = (row: SoulLevelRow | undefined) => row && { ...row, attackSpeed: 0 };

/** Wakes and raises three war souls, lights their skills, and has one of them follow the player. */
export class SoulPanel extends Panel(UI_SoulView) {
  /** The chosen soul; 0 before there is one. */
  private seleId = 0;
  private currStarLv = 0;
  private modeff!: UiEffect;
  private upgrade!: Upgrade;

  protected override onConstruct(): void {
    this.modeff = new UiEffect(this.m_model);
    this.upgrade = new Upgrade(this);
    (this.m_icon2 as ItemGrid).setData(itemOf(ItemConst.JIN_BI));
    this.m_starList.itemRenderer = (i, cell) => {
      (cell as UI_StarNode).m_c1.selectedIndex = i < this.currStarLv ? 1 : 0;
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

  private get curSkillId(): readonly number[] {
    return SoulModel.ins().skillIds[this.seleId - 1];
  }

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

  /** What the soul does for the player's own skill. */
  private showSkillGain(level: number, now: SoulLevelRow | undefined, next: SoulLevelRow | undefined): void {
    const { seleId } = this;
    const params = ConfigData.ins().CommonParams[SKILL_GAINS[seleId === FIRST_SOUL ? 0 : 1]]?.Params;
    const gain = params?.[0] ?? 0;
    const lit = this.curSkillId.filter((skill) => SoulModel.ins().getSkillIsAct(skill));
    const column = seleId === FIRST_SOUL ? 'monsterParalysisLv' : 'monsterSubRecoveryLv';
    const bySkills = lit.reduce((sum, id) => sum + (SoulModel.ins().getSkillCfgById(id)?.[column] ?? 0), 0);
    const valueAt = (row: SoulLevelRow | undefined, at: number) =>
      seleId === SWIFT_SOUL
        ? `${(row?.attackSpeed ?? 0) / 100}`
        : `${RoleModel.ins().info.level}+${at * gain + bySkills}`;
    const coming = valueAt(next, level + 1);
    this.m_skilTips.setVar('z', `${gain}`);
    this.m_curSkillLab.setVar('x', valueAt(now, level));
    this.m_nextSkillLab.setVar('y', coming);
    this.m_skillNotAcitiveLab.setVar('y', coming);
  }

  private showCosts(next: SoulLevelRow | undefined): void {
    const hasItem = next !== undefined && next.cost1[1] > 0;
    const hasGold = next !== undefined && next.cost2 > 0;
    this.m_icon1.visible = this.m_tcost1.visible = hasItem;
    this.m_icon2.visible = this.m_tcost2.visible = hasGold;
    this.m_icon1.x = this.m_tcost1.x = hasGold ? BESIDE_GOLD : ALONE;
    if (!next) return;
    (this.m_icon1 as ItemGrid).setData(itemOf(next.cost1[0]));
    showNeed(this.m_tcost1, next.cost1, { needOnly: true });
    showNeed(this.m_tcost2, [ItemConst.JIN_BI, next.cost2], { needOnly: true });
  }

  // Skills

  private showSkills(): void {
    const model = SoulModel.ins();
    const ready = model.skillsToLight(this.seleId).filter(({ cost }) => firstMissing([cost]) === undefined);
    for (const [i, button] of this.skillButtons.entries()) {
      const id = this.curSkillId[i];
      const row = model.getSkillCfgById(id);
      if (!row) continue;
      const icon = button.m_skillIcon as UI_SkillDragItem;
      icon.m_iconImg.url = ResUrl.getUiImageUrl(`${row.pic}`, 'skill');
      icon.m_iconImg.grayed = !model.getSkillIsAct(id);
      button.m_isred.selectedIndex = model.isOpen(FIRST_SOUL) && ready.includes(row) ? 1 : 0;
    }
  }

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

  // What the buttons do

  private onUpBtn(): void {
    const { seleId, next } = this;
    if (!SoulModel.ins().isOpen(seleId, true) || !next || !canPay(costsOf(next))) return;
    SoulModel.ins().upSeleId = seleId;
    SoulService.ins().raise(next.id);
  }

  private showSoul(): void {
    if (SoulModel.ins().getState(this.seleId) === SOUL_STATE.UN_ACT) notices.tip('未激活');
    else SoulService.ins().follow(this.seleId);
  }
}
