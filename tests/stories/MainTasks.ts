import { ConfigData } from '../../src/core/ConfigData';
import { TaskEvent } from '../../src/core/events/TaskEvent';
import { AnimaType } from '../../src/core/kinds';
import { Observer } from '../../src/core/Observer';
import { textLinks } from '../../src/core/textLinks';
import { contribute as addLinks } from '../../src/features/links/contribute';
import { MainTaskManager } from '../../src/features/task/MainTaskManager';
import { TrackedTasks } from '../../src/features/task/panel/TrackedTasks';
import type { Cell } from '../../src/grid/AStar';
import { ZelMapUtil } from '../../src/grid/ZelMapUtil';
import { TaskTraceModel } from '../../src/model/task/TaskTraceModel';
import type { TaskRow } from '../../src/model/task/taskRows';
import { ActMyseflManager } from '../../src/play/actions/ActMyseflManager';
import { stopUsingWindows } from '../../src/ui/whenCalm';
import { lead } from '../../src/world/lead';
import type { Story } from './Story';
import { type Figure, MEADOW, WOOD } from './TestServer';

/** A task to kill monsters of the kind `entry` near a cell, or to talk with the NPC `npc` who stands there. */
interface Task extends Cell {
  scene: number;
  kills?: number;
  entry?: number;
  npc?: number;
}

// Kinds of monsters.
const WOLF = 2002;
export const WOLF_KING = 2008;
/** The NPC to whom some main tasks lead. */
const ELDER = 12001;

const TASKS: readonly Task[] = [
  { scene: WOOD, x: 50, y: 80, kills: 2, entry: WOLF },
  { scene: MEADOW, x: 100, y: 70, npc: ELDER },
  { scene: MEADOW, x: 45, y: 90, kills: 1, entry: WOLF_KING },
  { scene: MEADOW, x: 60, y: 88, kills: 2 },
];
/** Type and state of the side task, and its row. */
const SIDE = { taskType: 16, taskState: 1601, taskId: 1601 };
const MAIN_TYPE = 1;
/** Monsters at most this many cells from the task's cell belong to the task. */
const NEAR = 6;

/** The row of a task in the client's table. */
function makeRow({ scene, x, y, entry, npc }: Task, i: number): Partial<TaskRow> {
  const links = npc
    ? `task_track_link_npc,0,0,0,${npc}`
    : `task_track_link_monster,${[scene, x, y, ...(entry ? [entry] : [])]}`;
  const id = i + 1;
  return {
    taskId: id,
    taskType: MAIN_TYPE,
    taskState: id,
    links,
    taskAction: `3000|${links}`,
    Automatictask: 1,
  };
}

/** Puts the tasks and their NPC into the client's tables. Must run before the first map. */
export function addTaskTables(): void {
  const { TaskDescribe, CreatureNpc } = ConfigData.ins();
  const [sample] = Object.values(TaskDescribe);
  const blank = { ...sample, condition: [], openWin: '', jump: '', tagNpcId: 0, timerFun: [], attribute: 0 };
  for (const id of Object.keys(TaskDescribe)) delete TaskDescribe[Number(id)];
  for (const [i, task] of TASKS.entries()) {
    TaskDescribe[i + 1] = { ...blank, ...makeRow(task, i) };
    if (task.npc) Object.assign(CreatureNpc[task.npc], { map: task.scene, x: task.x, y: task.y });
  }
  TaskDescribe[SIDE.taskId] = { ...blank, ...SIDE };
  addLinks();
  TaskTraceModel.ins().visited.add((npc) => MainTasks.current?.talk(npc));
  lead.rests.add(() => MainTaskManager.ins().awakeAutoTask());
  ActMyseflManager.walksToNpc.add(stopUsingWindows);
}

/** The main tasks of a story. The server counts what the player does for them, and goes on with the next one. */
export class MainTasks {
  static current: MainTasks | null = null;

  /** How often the player has done something for his main tasks. */
  progress = 0;
  /** How many tasks the player has finished. */
  finished = 0;
  /**
   * Whether the player has left his main task for something else: since it began, he has turned the automatic fight on, or
   * has gone to a map where the task has no target.
   */
  isLeft = lead.isRunning;
  private kills = 0;
  private readonly tracked = new TrackedTasks();
  private isOver = false;

  constructor(private readonly story: Story) {
    MainTasks.current = this;
    this.finished = story.dice.between(0, TASKS.length - 1);
    story.server.killed = (figure) => this.countKill(figure);
    this.addMonsters();
    this.tell();
  }

  get task(): Task {
    return TASKS[this.finished % TASKS.length];
  }

  /** The player clicks his main task in the list. */
  click(): void {
    this.isLeft = false;
    const row = ConfigData.ins().TaskDescribe[this.id];
    textLinks.follow(row.links);
    MainTaskManager.ins().onFollowed(row);
  }

  /** The player clicks a side task: he shall kill monsters at a cell. */
  clickSideTask({ x, y }: Cell): void {
    textLinks.follow(`task_track_link_monster,${this.story.server.scene},${x},${y}`);
    MainTaskManager.ins().onFollowed(ConfigData.ins().TaskDescribe[SIDE.taskId]);
  }

  endSideTask(): void {
    TaskTraceModel.ins().canSubmitTask([SIDE.taskState]);
    Observer.ins().notify(TaskEvent.TASK_CAN_SUBMIT);
    TaskTraceModel.ins().canSubmitTask([]);
  }

  /** The player has reloaded the page: the client has forgotten his task, and asks for it. */
  reload(): void {
    MainTaskManager.ins().taskId = 0;
    this.tell();
  }

  /** The player has reached an NPC. */
  talk(npc: number): void {
    if (npc === this.task.npc) this.finish();
  }

  end(): void {
    this.isOver = true;
    MainTasks.current = null;
    this.story.server.killed = () => {};
    MainTaskManager.ins().taskId = 0;
  }

  get id(): number {
    return (this.finished % TASKS.length) + 1;
  }

  private tell(): void {
    const { server, dice } = this.story;
    server.after(dice.between(50, 300), () => {
      if (!this.isOver)
        this.tracked.take([{ task_type: MAIN_TYPE, task_state: this.id, task_param: this.kills }]);
    });
  }

  private countKill({ entry }: Figure): void {
    const { kills, entry: wanted = entry } = this.task;
    if (!kills || entry !== wanted) return;
    this.progress++;
    this.kills++;
    if (this.kills === kills) this.finish();
  }

  finish(): void {
    this.story.tell(`His main task ${this.id} is done.`);
    this.progress++;
    this.finished++;
    this.kills = 0;
    this.isLeft = false;
    this.tell();
  }

  /** Adds the monsters of the present task again and again. */
  private addMonsters(): void {
    if (this.isOver) return;
    const { story, task } = this;
    const { server, dice } = story;
    const isThere = server.living.some(
      (figure) => figure.kind === AnimaType.Monster && ZelMapUtil.getDistance(figure, task) <= NEAR,
    );
    if (task.kills && task.scene === server.scene && !isThere) {
      const at = { x: task.x + dice.between(-3, 3), y: task.y + dice.between(-3, 3) };
      const { entry = WOLF } = task;
      if (server.isFree(at)) server.add(AnimaType.Monster, at, { entry, isBoss: entry === WOLF_KING });
    }
    server.after(1000, () => this.addMonsters());
  }
}
