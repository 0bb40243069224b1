import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { TimerManager } from '../../core/TimerManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { rowOfState, type TaskRow } from './taskRows';

/** A way to grow stronger. */
export interface UpgradeWay {
  id: number;
  /** The window that it leads to, and its tabs. */
  way: readonly number[];
  title: string;
  icon: string;
}

const REINCARNATION_STATES = 24_000;
/** Progress that is made within a stage of its own: there the task changes without a word. */
const SILENT_STATE = 220;
const SILENT_SCENE = 815;
const COMPANION_IN_PLACE = 230;
/** Bounties can be claimed. */
const BOUNTY_STATE = 240;
const GUIDE_FRAMES = 10;
const [BOUNTY, BOUNTY_LIST] = [85, 94];

/** What the player has to do, and whom it is talking to. */
export class TaskTraceModel extends BaseClass {
  /** Stands for a main line that has come to its end. */
  static readonly MAX_TASK = 99_999;
  readonly mainTaskType = 10;
  readonly zhixianTaskType = 16;
  readonly jobType = 17;
  readonly ReincarnaType = 24;

  /** The main task has changed; a bounty can be claimed while the window of bounties shows. */
  readonly newTask = new Hook();
  readonly bountyReady = new Hook();
  /** The player has come to somebody. */
  readonly visited = new Hook<[npc: number]>();

  /** State of the current main task. */
  taskState = 0;
  zhiXianTaskId = 0;
  jobTaskId = 0;
  /** The task of merged jobs can be handed in. */
  isjobTaskFinish = false;
  /** Free healings that are left. */
  zhiLiaoNum = 0;
  /** Whose talk or window is open; −1 for nobody. */
  theNpcId = -1;
  /** Cells from which one can talk to somebody whose table doesn't say. */
  theNpcDis = 2;
  /** Who bears the mark of the task. */
  currTagNpdId = 0;
  /** The look at a later item is on the screen. */
  isGetPreView = false;

  private currentId = 0;
  private submittable: readonly number[] = [];
  private readonly ways = new Map<number, readonly UpgradeWay[]>();

  get taskId(): number {
    return this.currentId;
  }

  set taskId(id: number) {
    if (id < 1 || id === this.currentId) return;
    this.currentId = id;
    const row = this.getTaskVoById(id);
    if (!row || (row.taskState === SILENT_STATE && GConst.curSceneId === SILENT_SCENE)) return;
    this.taskState = row.taskState;
    // It has only begun, whatever was said of an earlier one in the same state.
    this.submittable = this.submittable.filter((state) => state !== row.taskState);
    TimerManager.frameOnce(GUIDE_FRAMES, this, this.tellNewTask);
  }

  /** States whose tasks can be handed in, as the server last said. */
  get submitTask(): readonly number[] {
    return this.submittable;
  }

  canSubmitTask(states: readonly number[]): void {
    this.submittable = states;
    if (states.includes(BOUNTY_STATE) && WindowManager.ins().isShow(GConst.WINDOW_OFFER_REWARD))
      this.bountyReady.run();
  }

  isMainTask({ taskType }: TaskRow): boolean {
    return taskType < this.mainTaskType;
  }

  isBranchTask({ taskType }: TaskRow): boolean {
    return taskType === this.zhixianTaskType;
  }

  isJobTask({ taskType }: TaskRow): boolean {
    return taskType === this.jobType;
  }

  isAwardTask(row: TaskRow | undefined): boolean {
    return row?.attribute === BOUNTY;
  }

  isContainAwarTask({ attribute }: TaskRow): boolean {
    return attribute === BOUNTY || attribute === BOUNTY_LIST;
  }

  isTaskFinished(task: number): boolean {
    return this.jobTaskId > task;
  }

  isHeroShangZhen(): boolean {
    return this.getTaskVoById(this.currentId)?.taskState === COMPANION_IN_PLACE;
  }

  getTaskVo(type: number, state: number): TaskRow | undefined {
    return rowOfState(type, state);
  }

  getTaskVoById(id = 0): TaskRow | undefined {
    return ConfigData.ins().TaskDescribe[id];
  }

  getNpcTalk(npc: number): ConfigTables['CreatureNpc'][number] | undefined {
    return ConfigData.ins().CreatureNpc[npc];
  }

  /** The ways to grow of a `channel` row; built once. */
  getUpgradeArr(channel: number): readonly UpgradeWay[] {
    const row = ConfigData.ins().channel[channel];
    if (!row) return [];
    let ways = this.ways.get(channel);
    if (!ways) {
      const titles = row.des.split('|');
      ways = row.way.map((way, i) => ({
        id: row.id,
        way,
        title: titles[i] ?? '',
        icon: row.icon[i]?.[0] ?? '',
      }));
      this.ways.set(channel, ways);
    }
    return ways;
  }

  /** The player has come to somebody, or clicked one who can be talked to from afar. */
  clickNpc(npc: number): void {
    this.theNpcId = npc;
    this.visited.run(npc);
  }

  getReincarnationIndexByTaskState(state: number): number {
    return state - REINCARNATION_STATES;
  }

  getTaskStateByReincarnationIndex(index: number): number {
    return index + REINCARNATION_STATES;
  }

  private tellNewTask(): void {
    this.newTask.run();
  }
}
