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

/** What the button does next. */
const Step = { go: 0, begin: 1, merge: 2 } as const;
const READY = 2;
/** How full the way is with each task that is done. */
const PROGRESS = [0, 0.5, 1, 1];

/** The way to a second job: its three tasks, and the skills at its end. */
export class JobMergeTaskView extends Popup<UI_JobMergeTaskView, number> {
  private light!: UiEffect;

  constructor() {
    super(UI_JobMergeTaskView, { modal: false });
    JobMergeBinder.bindAll();
  }

  override InitUI(): void {
    const { view } = this;
    this.light = new UiEffect(view.m_btnmode);
    view.m_backBtn.onClick(this, () => {
      this.hide();
      WindowManager.ins().openWindowEx(GConst.WINDOW_JOB_MERGE);
    });
    view.m_sureBtn.onClick(this, this.goOn);
  }

  override onShown(): void {
    this.scope.on(MergeJobEvent.MergeJobTaskUpdate, this.fill);
  }

  override onHide(): void {
    this.light.clear();
  }

  /** Whoever has begun the way to a job goes on with it, whichever he looks at. */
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
    const hasBegun = JobMergeService.ins().selectJob !== 0;
    view.m_c3.selectedIndex = !hasBegun ? Step.begin : done.length < rows.length ? Step.go : Step.merge;
    if (view.m_c3.selectedIndex === Step.merge) this.light.loop(READY);
    else this.light.clear();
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
      const model = TaskTraceModel.ins();
      const last = model.getTaskVoById(model.jobTaskId);
      if (last) TaskService.ins().handIn(last.taskState);
      service.merge(job);
    }
    this.hide();
  }
}

/** Tasks are done once a later one is there; after the last comes none. */
function isDone({ taskType: [type, state] }: MergeTaskRow, isLast: boolean): boolean {
  const model = TaskTraceModel.ins();
  const task = model.getTaskVo(type, state);
  return (task !== undefined && model.isTaskFinished(task.taskId)) || (isLast && model.isjobTaskFinish);
}

function showSkills(list: List, skills: readonly number[]): void {
  list.itemRenderer = (i, cell) => {
    const { m_icon, m_title } = cell as UI_JobMergeTaskSkillItem;
    m_icon.url = ResUrl.getUiImageUrl(skills[i], 'skill');
    m_title.text = ConfigData.ins().Skills[skills[i]]?.name ?? '';
    cell.setClick(list, () => TipManager.ins().showSkillTip(skills[i]));
  };
  list.numItems = skills.length;
}
