import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { UI_HeroShangZhenPanel } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { FormationSlots } from './FormationSlots';
import { AttKind, HeroAttTips } from './HeroAttTips';
import type { HeroZhenWei } from './HeroZhenWei';

const GUIDE_TAB = 3;
const SECOND = 2;

/** The formation alone, with its damage and power. */
export class HeroShangZhenPanel extends UI_HeroShangZhenPanel {
  private slots!: FormationSlots;
  private attTips: HeroAttTips | null = null;

  initPanel(open = true): void {
    if (open) {
      this.upPanel();
      if (TaskGuideManager.ins().getGuideBySubIdx(GConst.WINDOW_HUANGSHENG, GUIDE_TAB)) this.lead();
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

  upZhengBack(slot: number): void {
    this.slots.onPlaced(slot);
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.slots = new FormationSlots([this.m_main1, this.m_main2, this.m_main3] as HeroZhenWei[]);
    this.m_attrBtn.onClick(this, () => {
      this.attTips ??= new HeroAttTips();
      this.attTips.upAttData(AttKind.formation);
      this.attTips.show();
    });
  }

  /** The guide wants the first slot free: who stands there moves to the second. */
  private lead(): void {
    const model = HeroModel.ins();
    const first = model.getZhengInfo(1);
    if (first && model.getIsOpenZhen(SECOND) && !model.getZhengInfo(SECOND)) {
      const skills = SkillModel.ins();
      HeroService.ins().onReqShangZheng(SECOND, first.id);
      skills.plans.clearHeroSkillByType(skills.plans.currUseSkillPlan, first.skillId);
      skills.plans.saveHeroSkillSet(skills.plans.currUseSkillPlan, SECOND - 1, first.skillId);
    }
    TaskGuideManager.ins().showGuide(this.m_main1, Direction.bottom, '', 4, -180);
  }
}
