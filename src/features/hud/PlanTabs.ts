import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import type { UI_Fight } from '../../gen/Main';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';

/** Lets the player choose among its plans of skills. */
export class PlanTabs {
  private page = 0;

  constructor(private readonly view: UI_Fight) {
    view.m_c3.listen('change', this, this.onChoice);
    Observer.ins().register(SkillEvent.UP_QUICK_SKILL_PANEL, this, this.follow);
    Observer.ins().register(operationEvents.QUICK_SKILL_KEY, this, this.follow);
    this.show();
  }

  /** Plans are worth showing once there are skills to choose from. */
  show(): void {
    const { m_plan1, m_plan2, m_plan3 } = this.view;
    const model = SkillModel.ins();
    for (const [i, tab] of [m_plan1, m_plan2, m_plan3].entries()) {
      tab.visible = model.learned.canPlan;
      tab.grayed = !model.getIsOpenSkillTab(i);
    }
  }

  /** Turns to the plan in use. */
  private follow(): void {
    this.turnTo(SkillModel.ins().plans.currUseSkillPlan - 1);
    this.show();
  }

  private turnTo(page: number): void {
    this.page = page;
    this.view.m_c3.selectedIndex = page;
  }

  private onChoice(): void {
    const { selectedIndex: page } = this.view.m_c3;
    if (page === this.page) return;
    if (!SkillModel.ins().learned.canPlan) this.turnTo(0);
    else if (!SkillModel.ins().checkSkillTab(page)) this.turnTo(this.page);
    else {
      SkillService.ins().onChangePlan(page + 1);
      this.turnTo(SkillModel.ins().plans.currUseSkillPlan - 1);
    }
  }
}
