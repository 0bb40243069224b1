/*
 * Lists ways to meet the condition of a task and hides itself once an update of the player's
 * details shows that it is met. The trace record in `data` leads to the task's row, whose
 * `strongerchannel` selects the ways. Rows and clicks look these up by index, so `ways` must be
 * filled before `numItems` is set.
 */
import type { TaskTrace } from '../../../../core/events/TaskEvent';
import { ViewOpenManager } from '../../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../../core/ResUrl';
import { Panel } from '../../../../core/windows/Panel';
import { UI_UpGradeList } from '../../../../gen/Main';
import { MyDetailService } from '../../../../model/role/MyDetailService';
import { TaskTraceModel, type UpgradeWay } from '../../../../model/task/TaskTraceModel';
import type { TaskRow } from '../../../../model/task/taskRows';
import { isConditionCanDo } from '../../../task/conditions';

/** Suggests how the player gets strong enough for a task. The list closes when he is strong enough. */
export class UpGradeListView extends Panel(UI_UpGradeList) {
  override data: [task: TaskTrace] | undefined;
  private ways: readonly UpgradeWay[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => {
      const { title, icon } = this.ways[i];
      cell.m_funcName.text = title;
      cell.m_uiicon.url = ResUrl.getUiImageUrl(icon, 'itemWay');
    };
    this.m_list.listen('clickItem', this, ({ index }) => this.open(this.ways[index]));
    this.m_closeBtn.onClick(this, this.hide);
  }

  /** Opens the window in which the player can get stronger. */
  private open({ way }: UpgradeWay): void {
    // The first entry is the window and the rest are its tabs: [603, 2] opens 603 with [2].
    const [window, ...tabs] = way;
    ViewOpenManager.ins().openWindow(window, tabs);
  }

  override onShown(): void {
    const { task } = this;
    this.visible = true;
    this.ways = task ? TaskTraceModel.ins().getUpgradeArr(task.strongerchannel) : [];
    this.m_list.numItems = this.ways.length;
    // The handler keeps the task found at opening. Without a task, it does nothing.
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, () => {
      if (task && isConditionCanDo(task)) this.hide();
    });
  }

  override onHide(): void {
    this.visible = false;
  }

  /**
   * Undefined without `data`, which leaves the list empty.
   */
  private get task(): TaskRow | undefined {
    const [record] = this.data ?? [];
    return record && TaskTraceModel.ins().getTaskVo(record.task_type, record.task_state);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_UpGradeList.URL]: UpGradeListView;
  }
}
