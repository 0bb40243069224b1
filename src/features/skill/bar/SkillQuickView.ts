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

/** Page of a slot that shows a lock. */
const LOCKED = 1;
/** Effect around the slot of a skill for which the player has to click a place on the ground. */
const WAITING_EFFECT = 130;

/** Whether the player may choose a second job. */
const canMerge = () =>
  registries.windows.get(GConst.WINDOW_JOB_MERGE) !== undefined &&
  ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_JOB_MERGE);

/**
 * The skill bar. It has five slots for the plan in use, one for the skill of reincarnation, and one for the skill of
 * the second job.
 */
export class SkillQuickView extends UI_SkillQuickView {
  /** Whether the player is transformed. Then all five slots cast the same special skill. */
  isMoShenState = false;
  /** Whether the player has the skill of reincarnation. */
  private isDaZhao1Vis = false;
  /** Whether the player has a second job, whose skill has a slot, too. */
  private isZhuan2Vis = false;
  /** Whether the bar shows a button that leads to the choice of a second job. */
  private isJobShow = false;
  private waitingEffect: UIMovie | null = null;

  private get grids(): SkillGrid[] {
    return [this.m_skill1, this.m_skill2, this.m_skill3, this.m_skill4, this.m_skill5];
  }

  initPanel(): void {
    const bus = Observer.ins();
    bus.register(SkillEvent.ACT_SKILL_CHANGE, this, this.showWaiting);
    bus.register(SkillEvent.UP_QUICK_SKILL_PANEL, this, this.upSkillSet);
    bus.register(SkillEvent.ADD_MOSHEN_UPDATE, this, this.setTransformed);
    bus.register(MyselfEvent.MORPHOLOGYCHANGE, this, this.setTransformed);
    bus.register(MergeJobEvent.MergeJobUpdate, this, this.upZhuan2);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.upZhuan);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.upZhuan);
    this.m_jobMergeBtn.onClick(this, () => bus.notify(MergeJobEvent.SHOW_MERGING));
    this.setTransformed(false);
  }

  /** Updates all slots after skills or plans have changed. */
  upQuickSkill(): void {
    this.upMainSkill();
    this.upZhuan();
  }

  upMainSkill(): void {
    if (this.isMoShenState) this.showSpecialSkill();
    else this.upSkillSet();
  }

  /** Fills the slots from the plan in use. */
  upSkillSet(): void {
    const model = SkillModel.ins();
    // The server sends the first list of quick keys before the learned skills.
    if (this.isMoShenState || SkillService.ins().quickKeyLists <= 1) return;
    const { inUse } = model.plans;
    for (const [index, grid] of this.grids.entries()) {
      const id = inUse[index] ?? 0;
      grid.sKey = index;
      grid.setData({ index, id, data: id > 0 ? Held.skill : Held.nothing }, false);
    }
    this.upGridLock();
  }

  /** Shows the locks. Of the empty slots, only the one that the player should fill next is visible. */
  upGridLock(): void {
    const model = SkillModel.ins();
    for (const [i, grid] of this.grids.entries()) {
      // In spite of its name, `isOpenGrid` returns true for a locked slot.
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

  private setTransformed(isTransformed: boolean): void {
    this.isMoShenState = isTransformed;
    SkillModel.ins().isMoShenState = isTransformed;
    if (isTransformed) NewSkillManager.ins().activeSkill = 0;
    this.upMainSkill();
    this.showOtherParts();
  }

  /** Shows the skill of the transformed player in all slots. */
  private showSpecialSkill(): void {
    const skill = SkillModel.ins().getMoShenSkillId();
    if (skill > 0) {
      for (const grid of this.grids) grid.setMoShengState(skill);
    }
  }

  /** Shows the skill of reincarnation when the player's level is high enough. */
  private upZhuan(): void {
    const { level, zslevel } = RoleModel.ins().info;
    const { zhuan1Lv, zhuan1Turn, zhuanSkillId1 } = SkillModel.ins().learned;
    this.isDaZhao1Vis = zhuanSkillId1 > 0 && level >= zhuan1Lv && zslevel >= zhuan1Turn;
    if (this.isDaZhao1Vis) this.m_zhuan1.setZhuanId(zhuanSkillId1);
    this.upZhuan2();
  }

  /** Shows the skill of the second job. Without a second job, a button leads to it. */
  private upZhuan2(): void {
    const second = RoleModel.ins().info.job_blend;
    const row = second > 0 ? mergeRow(second) : undefined;
    this.isJobShow = second === 0 && canMerge();
    this.isZhuan2Vis = row !== undefined;
    if (row) {
      const skill = SkillModel.ins().learned.getZhuanSkillId(row.mergeSkill);
      SkillModel.ins().learned.zhuanSkillId2 = skill;
      this.m_zhuan2.setZhuanId(skill);
    }
    this.showOtherParts();
  }

  /** Shows the slots and the button beside the five main slots. They are hidden while the player is transformed. */
  private showOtherParts(): void {
    this.m_zhuan1.visible = this.isDaZhao1Vis && !this.isMoShenState;
    this.m_zhuan2.visible = this.isZhuan2Vis && !this.isMoShenState;
    this.m_jobMergeBtn.visible = this.isJobShow && !this.isMoShenState;
  }

  /** Plays an effect on the slot of the skill that waits for a click on the ground. */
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

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_SkillQuickView.URL]: SkillQuickView;
  }
}
