import { ColorConst } from '../../../core/ColorConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_VipTaskCell } from '../../../gen/Vip';
import { showButtonLight } from '../../../ui/exhibits/buttonLight';
import { showRewards } from '../../../ui/rewards';
import { TaskState, type VipTaskItem } from './VipModel';
import { VipService } from './VipService';

/** A row with a task that leads to a VIP level. */
export class VipTaskCell extends UI_VipTaskCell {
  private task!: VipTaskItem;

  protected override onConstruct(): void {
    this.m_getBtn.onClick(this, () => VipService.ins().claimTask(this.task.index));
    this.m_goBtn.onClick(this, () => this.openTaskWindow());
  }

  /** Shows a task. The buttons are visible only if the task is for the player's next VIP level. */
  setData(task: VipTaskItem, isForNextLevel: boolean): void {
    this.task = task;
    const { taskNum, taskNeedNum } = task;
    const isClaimable = task.state === TaskState.claimable;
    this.m_desTxt.text = task.des;
    this.m_numTxt.text = `${Math.min(taskNum, taskNeedNum)}/${taskNeedNum}`;
    this.m_numTxt.color = taskNum >= taskNeedNum ? ColorConst.GREEN : ColorConst.RED;
    this.m_c1.selectedIndex = isClaimable && !isForNextLevel ? TaskState.unfinished : task.state;
    this.m_goBtn.visible = isForNextLevel && task.taskOpen.length > 0;
    this.m_goBtn.title = task.taskStr;
    this.m_later.visible = !isForNextLevel;
    showRewards(this.m_list, task.awardArr);
    showButtonLight(this.m_getBtn, isClaimable && isForNextLevel);
  }

  /** Opens the window in which the player can work on the task. */
  private openTaskWindow(): void {
    const [window, tab = 0] = this.task.taskOpen;
    ViewOpenManager.ins().openWindow(window, tab > 0 ? { tab } : null);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_VipTaskCell.URL]: VipTaskCell;
  }
}
