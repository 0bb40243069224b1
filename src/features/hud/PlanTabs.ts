import { operationEvents } from '../../core/events/operationEvents';
import { Observer } from '../../core/Observer';
import type { UI_Fight } from '../../gen/Main';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';

/** The tabs with which the player switches between his skill plans (sets of skills for the skill bar). */
export class PlanTabs {
  /** The selected tab. */
  private page = 0;

  constructor(private readonly view: UI_Fight) {
    view.m_c3.listen('change', this, this.onChoice);
    Observer.ins().register(SkillEvent.UP_QUICK_SKILL_PANEL, this, this.showPlan);
    Observer.ins().register(operationEvents.QUICK_SKILL_KEY, this, this.showPlan);
    this.show();
  }

  /** Shows the tabs. They are visible only if the player has enough skills for several plans. */
  show(): void {
    const { m_plan1, m_plan2, m_plan3 } = this.view;
    const model = SkillModel.ins();
    for (const [i, tab] of [m_plan1, m_plan2, m_plan3].entries()) {
      tab.visible = model.learned.canPlan;
      tab.grayed = !model.getIsOpenSkillTab(i);
    }
  }

  /** Selects the tab of the present skill plan. */
  private showPlan(): void {
    this.select(SkillModel.ins().plans.currUseSkillPlan - 1);
    this.show();
  }

  private select(page: number): void {
    this.page = page;
    this.view.m_c3.selectedIndex = page;
  }

  private onChoice(): void {
    const page = this.view.m_c3.selectedIndex;
    if (page === this.page) return;
    const model = SkillModel.ins();
    if (!model.learned.canPlan) {
      this.select(0);
      return;
    }
    const isOpen = model.checkSkillTab(page);
    if (!isOpen) {
      this.select(this.page);
      return;
    }
    // The request does nothing shortly after the last change. So select the tab of the plan that is really used.
    SkillService.ins().onChangePlan(page + 1);
    this.select(model.plans.currUseSkillPlan - 1);
  }
}
