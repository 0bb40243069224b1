/*
 * Drives a real task panel through a received task message and the main-task event, with the map's
 * side parts and the guide arrow mocked. The cases share one panel and run in order, because the
 * panel remembers for which task it last opened its list.
 */
import { expect, it, vi } from 'vitest';
import { receive, serveTables } from '../../../../tests/items';
import { addLayouts } from '../../../../tests/markup';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Clock } from '../../../engine';
import { UI_Task } from '../../../gen/Main';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { Commands } from '../../../net/Commands';
import { Packages } from '../../../toolkit';
import { TaskGuideManager } from '../guide/TaskGuideManager';
import { TaskService } from '../TaskService';
import { TaskQuickPanel } from './TaskQuickPanel';

// Pages of the panel: the tabs, and whether it is folded.
const TASKS = 0;
const TEAM = 1;
const BOSSES = 4;
const OPEN = 0;
const FOLDED = 1;

it('lists tasks that have arrived before it, and opens their list to point to the main task, unless it lists bosses', () => {
  const row = { taskId: 1, taskState: 11, taskType: 1, condition: [], nextTaskList: [], arrow: [] };
  serveTables({ TaskDescribe: { 1: { ...row, des: '', title: '', rewardShow: [] } } });
  addLayouts('Common1', 'Main');
  // Without this, choosing the team tab would jump straight back to the tasks.
  vi.spyOn(ViewOpenManager.ins(), 'isOpenByStyle').mockReturnValue(true);
  vi.spyOn(TaskQuickPanel.prototype, 'part').mockReturnValue(null);
  const arrow = vi.spyOn(TaskGuideManager.prototype, 'showGuide').mockReturnValue(null);
  TaskService.ins();
  // No panel listens yet, so `initPanel` must fetch this task from `TaskService`.
  receive(Commands.C2001, (bytes) =>
    bytes.writeUTFString('[{"task_type":1,"task_state":11,"task_param":0}]'),
  );

  Packages.bind(UI_Task.URL, TaskQuickPanel);
  const panel = Packages.create(UI_Task.URL) as TaskQuickPanel;
  panel.initPanel();
  // Passes the 50 ms redraw delay, but not the 1500 ms before the hints.
  Clock.step(100);
  expect(panel.m_taskList.numItems).toBe(1);

  const pointFrom = (tab: number, state: number) => {
    panel.m_c1.selectedIndex = tab;
    panel.m_state.selectedIndex = state;
    arrow.mockClear();
    Observer.ins().notify(TaskEvent.MAIN_TASK_WAITS);
    return [panel.m_c1.selectedIndex, panel.m_state.selectedIndex, arrow.mock.calls.length];
  };
  // The bosses case returns before the panel stores its key, so the team case can still use the
  // single opening for "1 false".
  expect([pointFrom(BOSSES, OPEN), pointFrom(TEAM, OPEN)]).toEqual([
    [BOSSES, OPEN, 0],
    [TASKS, OPEN, 1],
  ]);
  // Afterwards, the player looks at his team again, or folds the panel, until the task can be handed in.
  expect([pointFrom(TEAM, OPEN), pointFrom(TASKS, FOLDED)]).toEqual([
    [TEAM, OPEN, 0],
    [TASKS, FOLDED, 0],
  ]);
  // State 11 now counts as done, so the key becomes "1 true" and permits one more opening.
  TaskTraceModel.ins().canSubmitTask([11]);
  expect(pointFrom(TASKS, FOLDED)).toEqual([TASKS, OPEN, 1]);
});
