import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { TimerManager } from '../../core/TimerManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { rowOfState, type TaskRow } from './taskRows';

/** A way in which the player can grow stronger, for players who are too weak for a task. */
export interface UpgradeWay {
  id: number;
  /** The window that it opens, followed by its tabs. */
  way: readonly number[];
  title: string;
  icon: string;
}

/** States of reincarnation tasks are this number plus the task's index. */
const REINCARNATION_STATES = 24_000;
/** A task with this state isn't announced on the map `SILENT_SCENE`. Its progress is part of what happens there. */
const SILENT_STATE = 220;
const SILENT_SCENE = 815;
/** State of the task to put a companion into the formation. */
const COMPANION_IN_PLACE = 230;
/** State of the task to claim a bounty. */
const BOUNTY_STATE = 240;
/** Frames between a new task and its announcement. */
const GUIDE_FRAMES = 10;
/** `attribute` of tasks about bounties. */
const BOUNTY = 85;
/** `attribute` of tasks about the list of bounties. */
const BOUNTY_LIST = 94;

/** The player's tasks, and the NPC to whom he is talking. */
export class TaskTraceModel extends BaseClass {
  /** Id of the main task after the last one. */
  static readonly MAX_TASK = 99_999;
  /** Main tasks have a `taskType` below this number. */
  readonly mainTaskType = 10;
  /** `taskType` of side tasks. */
  readonly zhixianTaskType = 16;
  /** `taskType` of tasks for merged jobs. */
  readonly jobType = 17;
  /** `taskType` of reincarnation tasks. */
  readonly ReincarnaType = 24;

  /** The player has a new main task. */
  readonly newTask = new Hook();
  /** A bounty can be claimed while the player looks at the window of bounties. */
  readonly bountyReady = new Hook();
  /** The player has reached an NPC. */
  readonly visited = new Hook<[npc: number]>();

  /** State of the present main task. */
  taskState = 0;
  /** Id of the present side task. */
  zhiXianTaskId = 0;
  /** Id of the present task for a merged job. */
  jobTaskId = 0;
  /** Whether the task for a merged job can be completed. */
  isjobTaskFinish = false;
  /** How often the player can still be healed for free today. */
  zhiLiaoNum = 0;
  /** Id of the NPC whose window is open; −1 for none. */
  theNpcId = -1;
  /** At most this many cells may be between the player and an NPC, if the NPC's row has no distance. */
  theNpcDis = 2;
  /** Id of the NPC who bears the mark of the present task. */
  currTagNpdId = 0;
  /** Whether the preview of an item that the player will get later is open. */
  isGetPreView = false;

  private currentId = 0;
  private submittable: readonly number[] = [];
  /** Cached results of `getUpgradeArr`, by the id of the row. */
  private readonly ways = new Map<number, readonly UpgradeWay[]>();

  /** Id of the present main task. */
  get taskId(): number {
    return this.currentId;
  }

  set taskId(id: number) {
    if (id < 1 || id === this.currentId) return;
    this.currentId = id;
    const row = this.getTaskVoById(id);
    if (!row || (row.taskState === SILENT_STATE && GConst.curSceneId === SILENT_SCENE)) return;
    this.taskState = row.taskState;
    TimerManager.frameOnce(GUIDE_FRAMES, this, this.announceTask);
  }

  /** States of the tasks that can be completed, as the server has sent them. */
  get submitTask(): readonly number[] {
    return this.submittable;
  }

  /** Sets the states of the tasks that can be completed. */
  canSubmitTask(states: readonly number[]): void {
    this.submittable = states;
    const canClaimBounty = states.includes(BOUNTY_STATE);
    if (canClaimBounty && WindowManager.ins().isShow(GConst.WINDOW_OFFER_REWARD)) this.bountyReady.run();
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

  /** Whether a task is about bounties. */
  isAwardTask(row: TaskRow | undefined): boolean {
    return row?.attribute === BOUNTY;
  }

  /** Whether a task is about bounties or their list. */
  isContainAwarTask({ attribute }: TaskRow): boolean {
    return attribute === BOUNTY || attribute === BOUNTY_LIST;
  }

  /** Whether a task for a merged job is completed. These tasks have ascending ids. */
  isTaskFinished(task: number): boolean {
    return this.jobTaskId > task;
  }

  /** Whether the player's main task is to put a companion into the formation. */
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

  /** The ways to grow stronger that a row of `channel` contains. */
  getUpgradeArr(channel: number): readonly UpgradeWay[] {
    const row = ConfigData.ins().channel[channel];
    if (!row) return [];
    const known = this.ways.get(channel);
    if (known) return known;
    const titles = row.des.split('|');
    const ways = row.way.map((way, i) => ({
      id: row.id,
      way,
      title: titles[i] ?? '',
      icon: row.icon[i]?.[0] ?? '',
    }));
    this.ways.set(channel, ways);
    return ways;
  }

  /** The player has reached an NPC, or has clicked one to whom he can talk from any distance. */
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

  private announceTask(): void {
    this.newTask.run();
  }
}
