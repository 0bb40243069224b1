import { GameEvent } from '../../../core/events/GameEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { PoolAnimation } from '../../../figures/PoolAnimation';
import { UI_SkillQuickView } from '../../../gen/Main';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { mergeRow } from '../../../model/role/merging';
import { RoleModel } from '../../../model/role/RoleModel';
import { Held } from '../../../model/skill/LQuickKey';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SkillService } from '../../../model/skill/SkillService';
import { NewSkillManager } from '../../../play/skill/NewSkillManager';
import type { SkillGrid } from './SkillGrid';

const LOCKED = 1;
/** Turns around the slot whose skill waits for a place on the ground. */
const WAITING_EFFECT = 130;

/** Whether the player may take a second job. */
const canMerge = () =>
  registries.windows.get(GConst.WINDOW_JOB_MERGE) !== undefined &&
  ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_JOB_MERGE);

/** The skill bar: five slots for the skills of the plan in use, and those of rebirth and of a merged job. */
export class SkillQuickView extends UI_SkillQuickView {
  /** The own player has another form: every slot casts the skill of that form. */
  isMoShenState = false;
  private isDaZhao1Vis = false;
  private isZhuan2Vis = false;
  private isJobShow = false;
  private waitingEffect: UIMovie | null = null;

  private get grids(): SkillGrid[] {
    return [this.m_skill1, this.m_skill2, this.m_skill3, this.m_skill4, this.m_skill5] as SkillGrid[];
  }

  initPanel(): void {
    const bus = Observer.ins();
    bus.register(SkillEvent.ACT_SKILL_CHANGE, this, this.showWaiting);
    bus.register(SkillEvent.UP_QUICK_SKILL_PANEL, this, this.upSkillSet);
    bus.register(SkillEvent.ADD_MOSHEN_UPDATE, this, this.setForm);
    bus.register(MyselfEvent.MORPHOLOGYCHANGE, this, this.setForm);
    bus.register(MergeJobEvent.MergeJobUpdate, this, this.upZhuan2);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.upZhuan);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.upZhuan);
    this.m_jobMergeBtn.onClick(this, () => bus.notify(MergeJobEvent.SHOW_MERGING));
    this.setForm(false);
  }

  /** Skills or plans have changed. */
  upQuickSkill(): void {
    this.upMainSkill();
    this.upZhuan();
  }

  upMainSkill(): void {
    if (this.isMoShenState) this.showForm();
    else this.upSkillSet();
  }

  /** Fills the slots from the plan in use. */
  upSkillSet(): void {
    const model = SkillModel.ins();
    // The first list of keys comes before the skills are known.
    if (this.isMoShenState || SkillService.ins().quickKeyLists <= 1) return;
    const { inUse } = model.plans;
    for (const [index, grid] of this.grids.entries()) {
      const id = inUse[index] ?? 0;
      grid.sKey = index;
      grid.setData({ index, id, data: id > 0 ? Held.skill : Held.nothing }, false);
    }
    this.upGridLock();
  }

  /** Of the empty slots only the next one to fill shows. */
  upGridLock(): void {
    const model = SkillModel.ins();
    for (const [i, grid] of this.grids.entries()) {
      const isLocked = model.isOpenGrid(i);
      grid.m_c2.selectedIndex = isLocked ? LOCKED : 0;
      grid.visible = grid.currDataId > 0 || (model.theGridIsShow(i) && !isLocked);
    }
  }

  override dispose(): void {
    Observer.ins().offAllCaller(this);
    this.waitingEffect?.recycle();
    super.dispose();
  }

  private setForm(on: boolean): void {
    this.isMoShenState = SkillModel.ins().isMoShenState = on;
    if (on) NewSkillManager.ins().activeSkill = 0;
    this.upMainSkill();
    this.showSpecial();
  }

  private showForm(): void {
    const skill = SkillModel.ins().getMoShenSkillId();
    if (skill > 0) for (const grid of this.grids) grid.setMoShengState(skill);
  }

  private upZhuan(): void {
    const { level, zslevel } = RoleModel.ins().info;
    const { zhuan1Lv, zhuan1Turn, zhuanSkillId1 } = SkillModel.ins().learned;
    this.isDaZhao1Vis = zhuanSkillId1 > 0 && level >= zhuan1Lv && zslevel >= zhuan1Turn;
    if (this.isDaZhao1Vis) (this.m_zhuan1 as SkillGrid).setZhuanId(zhuanSkillId1);
    this.upZhuan2();
  }

  private upZhuan2(): void {
    const { job_blend: second } = RoleModel.ins().info;
    const row = second > 0 ? mergeRow(second) : undefined;
    this.isJobShow = second === 0 && canMerge();
    this.isZhuan2Vis = row !== undefined;
    if (row) {
      const skill = SkillModel.ins().learned.getZhuanSkillId(row.mergeSkill);
      SkillModel.ins().learned.zhuanSkillId2 = skill;
      (this.m_zhuan2 as SkillGrid).setZhuanId(skill);
    }
    this.showSpecial();
  }

  private showSpecial(): void {
    this.m_zhuan1.visible = this.isDaZhao1Vis && !this.isMoShenState;
    this.m_zhuan2.visible = this.isZhuan2Vis && !this.isMoShenState;
    this.m_jobMergeBtn.visible = this.isJobShow && !this.isMoShenState;
  }

  private showWaiting(): void {
    const { activeSkill } = NewSkillManager.ins();
    const grid =
      activeSkill > 0 ? this.grids.find(({ currDataId }) => currDataId === activeSkill) : undefined;
    if (!grid) {
      this.waitingEffect?.removeSelf();
      return;
    }
    this.waitingEffect ??= PoolAnimation.createUIMovie();
    this.waitingEffect.play(WAITING_EFFECT, MovieUIType.EffUI, true);
    this.waitingEffect.moveTo(grid.width / 2, grid.height / 2);
    grid.addChild(this.waitingEffect);
  }
}
