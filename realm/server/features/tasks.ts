import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { functions } from '../../content/tables/opening';
import type { Creature, Deed, Task } from '../../content/tables/rows';
import {
  goalCount,
  JOB,
  jobTasks,
  MAIN,
  mainTasks,
  SIDE,
  sideTasks,
  THANKS,
} from '../../content/tables/tasks';
import { townspeople } from '../../content/tables/townspeople';
import { give, takeAway } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { tellBounties } from './bounties';
import { isBranded } from './branded';
import { isFused } from './fusedItems';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { timesLearned } from './skills';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    tasks: {
      /** Index of the main task in `mainTasks`. */
      main: number;
      /**
       * Kills, found items and deeds for each task, by `keyOf` the task. If the task asks for one monster of each kind, also
       * 1 for each kind that was killed, by this key and the monster's entry.
       */
      counts: Record<string, number>;
      /** Index of the task for a second profession in `jobTasks`; −1 before the player has chosen one. */
      job: number;
      /** The finished side tasks, by their `state`. */
      sides: number[];
      /** Claimed gifts for functions that have opened, one bit each. */
      gifts: number;
      /** Whether the player can claim the town's thanks (a reward that some tasks bring). */
      thanks: boolean;
    };
  }
}

/** A task that the player can do now. `type` is `MAIN`, `SIDE` or `JOB`. */
interface OpenTask {
  type: number;
  task: Task;
}

/** Main tasks, side tasks, and the tasks for a second profession. */
export const tasks: Feature = {
  fields: () => ({
    tasks: { main: 0, counts: {}, job: -1, sides: [], gifts: 0, thanks: false },
  }),

  start(game) {
    const tracker = new TaskTracker(game);
    game.when('levelUp', (client) => tracker.update(client));
    whenKillCounts(game, (client, killed) => {
      if (client.role) countKill(client, client.role, killed);
      tracker.update(client);
    });
    game.when('deed', (client, deed) => {
      if (client.role) countDeed(client.role, deed);
      tracker.update(client);
    });
    game.when('secondJob', (client) => tracker.finishLastTrial(client));
    game.on(Commands.C2001, (client) => tracker.sendAll(client));
    game.on(Commands.C2800, (client, payload) => tracker.claimReward(client, payload.readInt32()));
    game.on(Commands.C2002, (client) => tracker.claimThanks(client));
    game.on(Commands.C1982, (client, payload) => tracker.answerTalk(client, payload));
    game.answerSigned(16, 2, (_client, role) => `${role.tasks.gifts}`);
    game.answerSigned(16, 1, (client, role, id) => {
      claimGift(client, role, Number(id));
      client.sendSigned(16, 2, `${role.tasks.gifts}`);
    });
    game.gmCommand('task_[N]', 'goes to the Nth main task', ({ client, role }, number = 1) => {
      role.tasks.main = number - 1;
      role.tasks.counts = {};
      role.tasks.sides = [];
      tracker.update(client);
    });
  },
};

// Open tasks and their progress

const keyOf = ({ type, task }: OpenTask): string => `${type}_${task.state}`;

/** The player's open tasks: first the main task, then the one for a second profession, then the side tasks. */
function openTasks({ tasks }: Role): OpenTask[] {
  const open: OpenTask[] = [];
  const main = mainTasks[tasks.main];
  if (main) open.push({ type: MAIN, task: main });
  const job = jobTasks[tasks.job];
  if (job) open.push({ type: JOB, task: job });
  // A side task opens when the main task `after` is finished.
  const isFinished = (state = 0) => mainTasks.findIndex((task) => task.state === state) < tasks.main;
  for (const task of sideTasks) {
    if (isFinished(task.after) && !tasks.sides.includes(task.state)) open.push({ type: SIDE, task });
  }
  return open;
}

/**
 * How often the player has ever done something that tasks ask for. It counts also if he did it before he got the task,
 * because he can't do some of these things again.
 */
const TIMES_DONE: Partial<Record<Deed, (role: Role) => number>> = {
  strengthen: ({ strengthenings }) => strengthenings,
  learn: timesLearned,
  fuse: ({ items }) => items.filter(isFused).length,
  wake: ({ growth }) => Object.values(growth.souls).reduce((sum, level) => sum + level, 0),
  bounty: ({ hunts }) => hunts.paid.length,
  turn: ({ turn }) => turn.level,
  brand: ({ items }) => items.filter(({ configId }) => isBranded(configId)).length,
};

/** How often the player has ever done what a task asks for; 0 for tasks that count only from their beginning. */
function timesDone(role: Role, { goal, bounty }: Task): number {
  if (goal.kind === 'deed') return TIMES_DONE[goal.deed]?.(role) ?? 0;
  // The client shows the way only to those bosses of a bounty that the player has never killed.
  if (goal.kind === 'kill' && bounty)
    return goal.entries.filter((one) => role.hunts.killed.includes(one)).length;
  return 0;
}

/** The player's progress with a task, at most the number that it asks for. */
function progressOf(role: Role, open: OpenTask): number {
  const { goal } = open.task;
  const needed = goalCount(open.task);
  if (goal.kind === 'level') return Math.min(role.level, needed);
  const counted = role.tasks.counts[keyOf(open)] ?? 0;
  return Math.min(Math.max(counted, timesDone(role, open.task)), needed);
}

/**
 * Whether the player has done what a task asks for. Never true for a talk, because the task ends with the talk itself.
 */
const isDone = (role: Role, open: OpenTask): boolean =>
  open.task.goal.kind !== 'talk' && progressOf(role, open) >= goalCount(open.task);

/**
 * Puts the side tasks that the player hasn't done after all other tasks. The main window shows only four tasks without
 * scrolling, and they should include the rewards that the player can claim.
 */
function sortForList(role: Role, open: readonly OpenTask[]): OpenTask[] {
  const isLater = (one: OpenTask) => one.type === SIDE && !isDone(role, one);
  return [...open.filter((one) => !isLater(one)), ...open.filter(isLater)];
}

/**
 * Counts a kill for all tasks that ask for this monster, except bounties, which `timesDone` counts. If a task asks for an
 * item, the player gets it.
 */
function countKill(client: Client, role: Role, { entry }: Creature): void {
  for (const open of openTasks(role)) {
    const { goal, bounty } = open.task;
    if (bounty || !('entries' in goal) || !goal.entries.includes(entry)) continue;
    const progress = progressOf(role, open);
    if (progress >= goal.count) continue;
    const { counts } = role.tasks;
    const key = keyOf(open);
    if (goal.kind === 'kill' && goal.each) {
      const kindKey = `${key}_${entry}`;
      if (counts[kindKey]) continue;
      counts[kindKey] = 1;
    }
    counts[key] = progress + 1;
    // The kill counts even if the bag has no room for the item.
    if (goal.kind === 'collect') give(client, goal.item, 1);
  }
}

function countDeed(role: Role, deed: Deed): void {
  const { counts } = role.tasks;
  for (const open of openTasks(role)) {
    const { goal } = open.task;
    if (goal.kind === 'deed' && goal.deed === deed) counts[keyOf(open)] = (counts[keyOf(open)] ?? 0) + 1;
  }
}

// The last task for a second profession ends only when the player gets that profession.

const isLastTrial = ({ task }: OpenTask): boolean => task === jobTasks.at(-1);

/** Whether a player has done all tasks for a second profession. */
export const hasDoneTrials = (role: Role): boolean =>
  openTasks(role).some((open) => isLastTrial(open) && isDone(role, open));

/** Gives the gift for a function that has opened, once. */
function claimGift(client: Client, role: Role, id: number): void {
  const row = functions[id - 1];
  const bit = 1 << (id - 1);
  if (!row || role.level < row.level || role.tasks.gifts & bit) return;
  const [item, count] = row.reward;
  if (giveOrSay(client, [[item, count]])) role.tasks.gifts |= bit;
}

/** Tells clients of their tasks, and ends the tasks that are done. */
class TaskTracker {
  /** The list of tasks that was last sent to each client, as JSON. */
  private readonly sent = new WeakMap<Client, string>();

  constructor(private readonly game: Game) {}

  /** Tells the player's progress if it has changed. Ends the main task if it is done and needs no click. */
  update(client: Client): void {
    const { role } = client;
    if (!role) return;
    const [first] = openTasks(role);
    this.tellChanges(client, role);
    if (first?.type === MAIN && !first.task.claims && isDone(role, first)) this.finish(client, role, first);
  }

  /** Sends all tasks, also if nothing has changed. */
  sendAll(client: Client): void {
    this.tellAgain(client);
    tellBounties(client);
    // Opens the window of the town's thanks again, in case that the player has closed it.
    if (client.role?.tasks.thanks) client.send(Commands.C2002);
  }

  private tellAgain(client: Client): void {
    this.sent.delete(client);
    if (client.role) this.tellChanges(client, client.role);
  }

  private tellChanges(client: Client, role: Role): void {
    const open = openTasks(role);
    const list = sortForList(role, open).map((one) => ({
      task_type: one.type,
      task_state: one.task.state,
      task_param: progressOf(role, one),
    }));
    const text = JSON.stringify(list);
    if (this.sent.get(client) === text) return;
    this.sent.set(client, text);
    client.sendJson(Commands.C2001, list);
    const [first] = open;
    if (first?.type === MAIN)
      client.sendJson(Commands.C1984, [{ id: MAIN, type: first.task.state, status: 0 }]);
    const done = open.filter((one) => isDone(role, one));
    client.send(Commands.C2800, (bytes) => {
      bytes.writeInt32(0);
      for (const { task } of done) bytes.writeInt32(task.state);
    });
  }

  /** Ends a task: takes the items that it asks for, gives its reward, and goes on with the next one. */
  private finish(client: Client, role: Role, { type, task }: OpenTask): void {
    const { goal, exp, rewards = [] } = task;
    if (goal.kind === 'talk' && goal.brings) takeAway(client, ...goal.brings);
    if (goal.kind === 'collect' && type === SIDE) takeAway(client, goal.item, goal.count);
    if (type === MAIN) role.tasks.main++;
    else if (type === JOB) role.tasks.job++;
    else role.tasks.sides.push(task.state);
    giveOrPost(this.game, client, rewards, '任务奖励');
    this.game.combat.giveExperience(client, exp, { isGift: true });
    // The next main task may be done already, and ends at once then.
    this.update(client);
    if (!task.thanked) return;
    role.tasks.thanks = true;
    client.send(Commands.C2002);
  }

  /** Gives the player the reward of a task that he has done. `state` is the number of the task. */
  claimReward(client: Client, state: number): void {
    const { role } = client;
    const done = role && openTasks(role).find((open) => open.task.state === state && isDone(role, open));
    if (role && done && !isLastTrial(done)) this.finish(client, role, done);
    else this.tellAgain(client);
  }

  /** Ends the last task for a second profession when the player has got that profession. */
  finishLastTrial(client: Client): void {
    const { role } = client;
    const last = role && openTasks(role).find(isLastTrial);
    if (role && last) this.finish(client, role, last);
  }

  /** Gives the town's thanks, which some tasks bring besides their reward. */
  claimThanks(client: Client): void {
    const { role } = client;
    if (role?.tasks.thanks) {
      role.tasks.thanks = false;
      giveOrPost(this.game, client, THANKS, '城中谢礼');
    }
    this.tellAgain(client);
  }

  /** The player has chosen an answer in a talk with an NPC. This ends a main task that asks for a talk with him. */
  answerTalk(client: Client, payload: GameByteArray): void {
    const npc = payload.readUint32();
    const choice = payload.readUint32();
    const { role } = client;
    if (!role) return;
    const [first] = openTasks(role);
    client.send(Commands.C1982, (bytes) => bytes.writeByte(1));
    this.game.world.events.emit('talkChoice', client, npc, choice);
    const isGoal = first?.type === MAIN && first.task.goal.kind === 'talk' && first.task.goal.npc === npc;
    if (isGoal) this.finish(client, role, first);
    else if (choice > 0 && townspeople.some((one) => one.id === npc && one.choice === choice))
      client.sendJson(Commands.C1981, { type: 1, npcId: npc });
  }
}
