import { Commands } from '../../../src/net/Commands';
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
import type { Feature } from '../world/Game';
import { tellBounties } from './bounties';
import { isBranded } from './branded';
import { isFused } from './fusion';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { timesLearned } from './skills';

/** How far a role is with its tasks. */
interface TaskBook {
  /** Place of the main task in its line. */
  main: number;
  /** Kills and finds, by the key of their task. */
  counts: Record<string, number>;
  /** Place of the task for a second job; −1 before there is one. */
  job: number;
  /** States of the side tasks that are done. */
  sides: number[];
  /** Gifts taken for functions that have opened, a bit for each. */
  gifts: number;
  /** The town's thanks wait to be taken. */
  thanks: boolean;
}

declare module '../base/records' {
  interface Role {
    tasks: TaskBook;
  }
}

interface Open {
  type: number;
  task: Task;
}

const keyOf = ({ type, task }: Open) => `${type}_${task.state}`;

/** The main task, and the side tasks that have come with it. */
function openTasks({ tasks }: Role): Open[] {
  const main = mainTasks[tasks.main];
  const isPast = (state = 0) => mainTasks.findIndex((task) => task.state === state) < tasks.main;
  const sides = sideTasks.filter(({ state, after }) => isPast(after) && !tasks.sides.includes(state));
  const job = jobTasks[tasks.job];
  return [
    ...(main ? [{ type: MAIN, task: main }] : []),
    ...(job ? [{ type: JOB, task: job }] : []),
    ...sides.map((task) => ({ type: SIDE, task })),
  ];
}

/** What a role has done in all, also before somebody asked for it: much can't be done without end. */
const DONE: Partial<Record<Deed, (role: Role) => number>> = {
  strengthen: ({ strengthenings }) => strengthenings,
  learn: timesLearned,
  fuse: ({ items }) => items.filter(isFused).length,
  wake: ({ growth }) => Object.values(growth.souls).reduce((sum, level) => sum + level, 0),
  bounty: ({ hunts }) => hunts.paid.length,
  turn: ({ turn }) => (turn.gifts > 0 ? 1 : 0),
  brand: ({ items }) => items.filter(({ configId }) => isBranded(configId)).length,
};

function progressOf(role: Role, open: Open): number {
  const { goal } = open.task;
  const counted = role.tasks.counts[keyOf(open)] ?? 0;
  const done = goal.kind === 'deed' ? (DONE[goal.deed]?.(role) ?? 0) : 0;
  return Math.min(goal.kind === 'level' ? role.level : Math.max(counted, done), goalCount(open.task));
}

const isDone = (role: Role, open: Open) =>
  open.task.goal.kind !== 'talk' && progressOf(role, open) >= goalCount(open.task);

/** The last task for a second job ends with the merging, and not before. */
const isLastTrial = ({ task }: Open) => task === jobTasks.at(-1);
export const hasDoneTrials = (role: Role): boolean =>
  openTasks(role).some((open) => isLastTrial(open) && isDone(role, open));

/** Gives the player the gift of a function that is open to him, once. */
function claimGift(client: Client, id: number): void {
  const { role } = client;
  const row = functions[id - 1];
  const bit = 1 << (id - 1);
  if (!role || !row || role.level < row.level || role.tasks.gifts & bit) return;
  const [item, count] = row.reward;
  if (giveOrSay(client, [[item, count]])) role.tasks.gifts |= bit;
}

/** The tasks of a new player: talks, hunts, things to find, and what they bring. */
export const tasks: Feature = {
  fields: () => ({
    tasks: { main: 0, counts: {}, job: -1, sides: [], gifts: 0, thanks: false },
  }),

  start(game) {
    const { world, combat } = game;

    /** What each client knows. */
    const told = new WeakMap<Client, string>();

    const tell = (client: Client) => {
      const { role } = client;
      if (!role) return;
      const open = openTasks(role);
      const list = open.map((one) => ({
        task_type: one.type,
        task_state: one.task.state,
        task_param: progressOf(role, one),
      }));
      if (told.get(client) === JSON.stringify(list)) return;
      told.set(client, JSON.stringify(list));
      client.sendJson(Commands.C2001, list);
      const [first] = open;
      if (first?.type === MAIN)
        client.sendJson(Commands.C1984, [{ id: MAIN, type: first.task.state, status: 0 }]);
      client.send(Commands.C2800, (bytes) => {
        bytes.writeInt32(0);
        for (const one of open) if (isDone(role, one)) bytes.writeInt32(one.task.state);
      });
    };

    const finish = (client: Client, role: Role, { type, task }: Open) => {
      const { goal, exp, rewards = [] } = task;
      if (goal.kind === 'talk' && goal.brings) takeAway(client, ...goal.brings);
      if (goal.kind === 'collect' && type === SIDE) takeAway(client, goal.item, goal.count);
      if (type === MAIN) role.tasks.main++;
      else if (type === JOB) role.tasks.job++;
      else role.tasks.sides.push(task.state);
      giveOrPost(game, client, rewards, '任务奖励');
      combat.giveExperience(client, exp, { isGift: true });
      // The next one may be done already.
      check(client);
      if (!task.thanked) return;
      role.tasks.thanks = true;
      client.send(Commands.C2002);
    };

    /** Tells how far the tasks are, and ends the main task when that needs no click. */
    const check = (client: Client) => {
      const { role } = client;
      if (!role) return;
      const [main] = openTasks(role);
      tell(client);
      if (main?.type === MAIN && !main.task.claims && isDone(role, main)) finish(client, role, main);
    };
    game.when('levelUp', check);
    game.when('kill', (client, killed) => {
      const { role } = client;
      for (const one of role ? openTasks(role) : []) if (role) count(client, role, one, killed);
      check(client);
    });
    game.when('deed', (client, deed) => {
      const { role } = client;
      for (const one of role ? openTasks(role) : []) {
        const { goal } = one.task;
        if (!role || goal.kind !== 'deed' || goal.deed !== deed) continue;
        const { counts } = role.tasks;
        counts[keyOf(one)] = (counts[keyOf(one)] ?? 0) + 1;
      }
      check(client);
    });
    game.gmCommand('task_[N]', 'goes to the Nth main task', ({ client, role }, place = 1) => {
      Object.assign(role.tasks, { main: place - 1, counts: {}, sides: [] });
      check(client);
    });

    game.answerSigned(16, 2, (_client, role) => `${role.tasks.gifts}`);
    game.answerSigned(16, 1, (client, role, id) => {
      claimGift(client, Number(id));
      client.sendSigned(16, 2, `${role.tasks.gifts}`);
    });

    /** A kill counts, and brings what the player is looking for: also when its bag has no room for that. */
    const count = (client: Client, role: Role, one: Open, { entry }: Creature) => {
      const { goal } = one.task;
      if (!('entries' in goal) || !goal.entries.includes(entry)) return;
      const progress = progressOf(role, one);
      if (progress >= goal.count) return;
      role.tasks.counts[keyOf(one)] = progress + 1;
      if (goal.kind === 'collect') give(client, goal.item, 1);
    };

    const tellAnew = (client: Client) => {
      told.delete(client);
      tell(client);
    };
    game.on(Commands.C2001, (client) => {
      tellAnew(client);
      tellBounties(client);
      // Whoever has closed the window of the town's thanks sees it again.
      if (client.role?.tasks.thanks) client.send(Commands.C2002);
    });
    game.on(
      Commands.C2002,
      (client) => {
        const { role } = client;
        if (!role?.tasks.thanks) return;
        role.tasks.thanks = false;
        giveOrPost(game, client, THANKS, '城中谢礼');
      },
      tellAnew,
    );
    game.on(Commands.C2800, (client, payload) => {
      const state = payload.readInt32();
      const { role } = client;
      const one = role && openTasks(role).find((open) => open.task.state === state && isDone(role, open));
      if (role && one && !isLastTrial(one)) finish(client, role, one);
      else tellAnew(client);
    });
    game.when('secondJob', (client) => {
      const { role } = client;
      const last = role && openTasks(role).find(isLastTrial);
      if (role && last) finish(client, role, last);
    });
    game.on(Commands.C1982, (client, payload) => {
      const [npc, choice] = [payload.readUint32(), payload.readUint32()];
      const { role } = client;
      if (!role) return;
      const [main] = openTasks(role);
      const goal = main?.type === MAIN ? main.task.goal : null;
      client.send(Commands.C1982, (bytes) => bytes.writeByte(1));
      world.events.emit('talkChoice', client, npc, choice);
      if (goal?.kind === 'talk' && goal.npc === npc) finish(client, role, main);
      else if (choice > 0 && townspeople.some((one) => one.id === npc && one.choice === choice)) {
        client.sendJson(Commands.C1981, { type: 1, npcId: npc });
      }
    });
  },
};
