import { ColorConst } from '../../../core/ColorConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_VipTaskCell } from '../../../gen/Vip';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showRewards } from '../../../ui/rewards';
import { TaskState, type VipTaskItem } from './VipModel';
import { VipService } from './VipService';

const WAITING = 1;

/** A task that leads to a rank. */
export class VipTaskCell extends UI_VipTaskCell {
  private task!: VipTaskItem;

  protected override onConstruct(): void {
    const claim = () => VipService.ins().claimTask(this.task.index);
    const go = () => {
      const [window, tab = 0] = this.task.taskOpen;
      ViewOpenManager.ins().openWindow(window, tab > 0 ? { tab } : null);
    };
    this.m_getBtn.onClick(this, claim);
    this.m_goBtn.onClick(this, go);
  }

  /** What leads to a later rank can only be looked at. */
  setData(task: VipTaskItem, isNext: boolean): void {
    this.task = task;
    const { des, state, taskNum, taskNeedNum, taskOpen, taskStr, awardArr } = task;
    const isDue = isNext && state === TaskState.due;
    this.m_desTxt.text = des;
    this.m_numTxt.text = `${Math.min(taskNum, taskNeedNum)}/${taskNeedNum}`;
    this.m_numTxt.color = taskNum >= taskNeedNum ? ColorConst.GREEN : ColorConst.RED;
    this.m_c1.selectedIndex = state === TaskState.due && !isNext ? TaskState.open : state;
    this.m_goBtn.visible = isNext && taskOpen.length > 0;
    this.m_goBtn.title = taskStr;
    this.m_later.visible = !isNext;
    showRewards(this.m_list, awardArr);
    const { m_getBtn } = this;
    if (isDue) UiEffect.at(m_getBtn).loop(WAITING, { x: m_getBtn.width / 2, y: m_getBtn.height / 2 });
    else UiEffect.at(m_getBtn).clear();
  }
}
