import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { UI_HeroShangZhenPanel } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';

import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { FormationSlots } from './FormationSlots';
import { AttKind, HeroAttTips } from './HeroAttTips';
import { moveSkillInPlan } from './moveSkillInPlan';

/** Step of the companions' guide that lets the player fill the formation. */
const FORMATION_STEP = 3;
/** Number of the second slot. */
const SECOND_SLOT = 2;

/** The page with the formation, its power and its damage. */
export class HeroShangZhenPanel extends UI_HeroShangZhenPanel {
  private slots!: FormationSlots;
  private attTips: HeroAttTips | null = null;

  initPanel(open = true): void {
    if (open) {
      this.upPanel();
      if (TaskGuideManager.ins().getGuideBySubIdx(GConst.WINDOW_HUANGSHENG, FORMATION_STEP))
        this.startGuide();
      return;
    }
    this.slots.close();
    this.attTips?.dispose();
    this.attTips = null;
  }

  upPanel(): void {
    this.slots.show();
    this.m_fight.text = `${HeroModel.ins().getZhengFight()}`;
    this.m_heroHurt.text = `${HeroModel.ins().hurtValue}`;
  }

  /** Updates the formation. `slot` is the slot that has got a companion, or −1 after any other change. */
  upZhengBack(slot: number): void {
    this.slots.onPlaced(slot);
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.slots = new FormationSlots([this.m_main1, this.m_main2, this.m_main3]);
    this.m_attrBtn.onClick(this, this.showAttributes);
  }

  private showAttributes(): void {
    this.attTips ??= new HeroAttTips();
    this.attTips.upAttData(AttKind.formation);
    this.attTips.show();
  }

  /** Points at the first slot. The guide needs it empty, so its companion moves to the second slot if that is empty. */
  private startGuide(): void {
    const model = HeroModel.ins();
    const first = model.getZhengInfo(1);
    const isSecondFree = model.getIsOpenZhen(SECOND_SLOT) && !model.getZhengInfo(SECOND_SLOT);
    if (first && isSecondFree) {
      HeroService.ins().onReqShangZheng(SECOND_SLOT, first.id);
      moveSkillInPlan(SECOND_SLOT, first.skillId);
    }
    TaskGuideManager.ins().showGuide(this.m_main1, Direction.bottom, '', 4, -180);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroShangZhenPanel.URL]: HeroShangZhenPanel;
  }
}
