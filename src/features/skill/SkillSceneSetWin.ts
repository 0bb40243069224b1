/*
 * Lists the scenes with a box each, in which the player picks one of the open plans. Showing the
 * window collects the open plans first, and the row renderer then builds the boxes from them. A
 * choice goes into the shared skill model, is saved through the service and is then announced to
 * observers.
 */
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { BaseView } from '../../core/windows/BaseView';
import { type UI_SceneSetNode, UI_SkillSceneSet } from '../../gen/Skill';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { bindSkillWindows } from './SkillBinderEx';

/** Numbers of the plans. */
const PLANS = [1, 2, 3];

/** The window in which the player chooses a skill plan for each kind of map. */
export class SkillSceneSetWin extends BaseView<UI_SkillSceneSet> {
  /** The plans that are open. */
  private plans: number[] = [];

  constructor() {
    super(UI_SkillSceneSet);
    this.modal = true;
    this.isClearRes = false;
    bindSkillWindows();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_list.renderOwner = this;
    this.view.m_list.itemRenderer = this.showScene;
    this.center(true);
  }

  override onShown(): void {
    // Plans count from 1 but tabs from 0, so plan 3 is checked as tab 2. This must come before the
    // list is filled, because the rows read `plans`.
    this.plans = PLANS.filter((plan) => SkillModel.ins().getIsOpenSkillTab(plan - 1));
    this.view.m_list.numItems = SkillModel.ins().plans.getScenList().length;
  }

  private showScene(index: number, cell: UI_SceneSetNode): void {
    const { m_nameTxt, m_box } = cell;
    const { id, name } = SkillModel.ins().plans.getScenList()[index];
    m_nameTxt.text = name;
    m_box.items = this.plans.map((plan) => `第${GConst.numArray[plan]}页`);
    m_box.values = this.plans;
    // The index is a position among the open plans: with plans 1 and 3 open, plan 3 gives 1. A
    // stored plan that isn't open gives −1.
    m_box.selectedIndex = this.plans.indexOf(SkillModel.ins().plans.getScenePlan(id));
    // `onPlan` serves all rows and learns from this id which scene to save.
    m_box.data = id;
    // The list reuses its rows, so this row may have the listener already.
    m_box.unlisten('change', this, this.onPlan).listen('change', this, this.onPlan);
  }

  private onPlan(box: UI_SceneSetNode['m_box']): void {
    SkillModel.ins().plans.saveScenePlan(Number(box.data), Number(box.value));
    SkillService.ins().savePlans();
    Observer.ins().notify(SkillEvent.UP_SKILL_SCENE_PLAN);
  }
}
