import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { WindowManager } from '../../../core/windows/WindowManager';
import { JobMergeBinder, type UI_JobMergeTaskSkillItem, UI_JobMergeTaskView } from '../../../gen/JobMerge';
import { jobNames } from '../../../model/role/jobs';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { mergeRow } from '../../../model/role/merging';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import type { List } from '../../../toolkit';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showPictureOrText } from '../../../ui/showPictureOrText';
import { TipManager } from '../../../ui/tips/TipManager';
import { GuideIDEnum } from '../../task/guide/guideTables';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { TaskService } from '../../task/TaskService';
import { JobMergeService } from './JobMergeService';
import { type MergeTaskRow, otherJobs } from './mergeTables';

/** The next step, which the button of the window starts. */
const Step = {
  /** The button leads the player to the next task. */
  go: 0,
  /** The button starts the tasks. */
  begin: 1,
  /** The button asks for the second job. */
  merge: 2,
} as const;
/** Effect on the button when the player can get the second job. */
const READY = 2;
/** How full the progress bar is, by the number of finished tasks. */
const PROGRESS = [0, 0.5, 1, 1];

/** Shows the three tasks for a second job, and the skills that the job gives. */
export class JobMergeTaskView extends Popup<UI_JobMergeTaskView, number> {
  private light!: UiEffect;

  constructor() {
    super(UI_JobMergeTaskView, { modal: false });
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.light = new UiEffect(view.m_btnmode);
    view.m_backBtn.onClick(this, this.goBack);
    view.m_sureBtn.onClick(this, this.goOn);
  }

  override onShown(): void {
    this.scope.on(MergeJobEvent.MergeJobTaskUpdate, this.fill);
  }

  override onHide(): void {
    this.light.clear();
  }

  /** The job whose tasks the player has started, or else the one that he has clicked. */
  private get job(): number {
    return JobMergeService.ins().selectJob || this.data;
  }

  protected override fill(): void {
    const { job, view } = this;
    if (job === 0) return;
    const own = RoleModel.ins().info.job;
    view.m_c1.selectedIndex = job - 1;
    view.m_c2.selectedIndex = 2 * (own - 1) + otherJobs().indexOf(job);
    this.showTasks();
    const row = mergeRow(job);
    if (!row) return;
    showSkills(view.m_skillList1, row.mergePreview);
    showSkills(view.m_skillList2, row.awakeningPreview);
  }

  private showTasks(): void {
    const { view } = this;
    const nodes = [view.m_task1, view.m_task2, view.m_task3];
    const rows = Object.values(ConfigData.ins().MergeTask).filter(({ id }) => nodes[id - 1]);
    const done = rows.filter((row) => isDone(row, row === rows.at(-1)));
    const latest = done.at(-1)?.id ?? 1;
    for (const { id, pic, taskName } of rows) {
      const node = nodes[id - 1];
      showPictureOrText(node.m_icon, `ui://JobMerge/${pic}`, `${id}`);
      node.m_title.text = taskName;
      node.m_c1.selectedIndex = id === latest ? 1 : 0;
    }
    view.m_taskProgress.max = 1;
    view.m_taskProgress.value = PROGRESS[done.length];
    const step = this.findStep(done.length === rows.length);
    view.m_c3.selectedIndex = step;
    if (step === Step.merge) this.light.loop(READY);
    else this.light.clear();
  }

  private findStep(hasFinishedAll: boolean): number {
    if (JobMergeService.ins().selectJob === 0) return Step.begin;
    return hasFinishedAll ? Step.merge : Step.go;
  }

  /** Returns to the choice between the jobs. */
  private goBack(): void {
    this.hide();
    WindowManager.ins().openWindowEx(GConst.WINDOW_JOB_MERGE);
  }

  private goOn(): void {
    const { job } = this;
    const service = JobMergeService.ins();
    const step = this.view.m_c3.selectedIndex;
    if (step === Step.begin) {
      const text = Lang.get('jobmerge_tips', jobNames[job]);
      notices.confirm(text, this, () => service.begin(job));
      return;
    }
    if (step === Step.go) TaskGuideManager.ins().showGuideId(GuideIDEnum.taskType17, 0, true);
    else {
      handInLastTask();
      service.merge(job);
    }
    this.hide();
  }
}

function handInLastTask(): void {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVoById(model.jobTaskId);
  if (task) TaskService.ins().handIn(task.taskState);
}

/** A task counts as finished when the player has the next one. Only the last task has a flag for that. */
function isDone({ taskType: [type, state] }: MergeTaskRow, isLast: boolean): boolean {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVo(type, state);
  return (task !== undefined && model.isTaskFinished(task.taskId)) || (isLast && model.isjobTaskFinish);
}

function showSkills(list: List<UI_JobMergeTaskSkillItem>, skills: readonly number[]): void {
  list.itemRenderer = (i, cell) => {
    const { m_icon, m_title } = cell;
    m_icon.url = ResUrl.getUiImageUrl(skills[i], 'skill');
    m_title.text = ConfigData.ins().Skills[skills[i]]?.name ?? '';
    cell.setClick(list, () => TipManager.ins().showSkillTip(skills[i]));
  };
  list.numItems = skills.length;
}
