import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { demons, livelyBoxes, realms, TRIAL, liveness as tasks } from '../../content/features/copies';
import { grounds } from '../../content/features/days';
import { FLAGS } from '../../content/features/flagFight';
import { BOSS_SCENE } from '../../content/features/guilds';
import type { Creature } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { minuteOfDay, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    /** `done` counts how often each task was done today. `boxes` has a bit for each box that was claimed today. */
    lively: { done: Record<number, number>; boxes: number };
  }
}

/** Ids of the tasks. */
const Task = {
  trial: 1,
  bosses: 2,
  monsters: 3,
  demons: 4,
  activity: 5,
  illusion: 6,
  fusion: 7,
  /** A boss that must be killed at certain times of the day. */
  bossInTime: 8,
  guildBoss: 9,
} as const;

/** A player who reloads the page is back within this number of seconds. */
const RELOAD_SECONDS = 60;

/** The tasks that the player does by entering a map, by the map's id. */
const TASKS_OF_MAPS = new Map<number, readonly number[]>([
  [TRIAL, [Task.trial]],
  [BOSS_SCENE, [Task.guildBoss, Task.activity]],
  [FLAGS, [Task.activity]],
  ...realms.map(({ scene }) => [scene, [Task.illusion]] as const),
  ...Object.values(grounds).map(([scene]) => [scene, [Task.activity]] as const),
]);

/** Gives points for what a player does each day, and boxes with rewards for the points. */
export const liveness: Feature = {
  daily: () => ({ lively: { done: {}, boxes: 0 } }),

  start(game) {
    game.dayData.liveness = (role) => JSON.stringify(stateOf(role));
    game.on(Commands.C2634, tellState);
    game.on(Commands.C2635, claimBox, tellState);
    countMaps(game);
    whenKillCounts(game, (client, killed) => countKill(game, client, killed));
    game.when('deed', (client, deed) => {
      if (deed === 'fuse') countTask(game, client, Task.fusion);
    });
    game.gmCommand('lively', 'does all that gives points today', ({ client, role }) => {
      role.lively.done = Object.fromEntries(tasks.map(({ id, times }) => [id, times]));
      tellState(client);
    });
  },
};

/** The points of today. */
const pointsOf = ({ lively }: Role): number =>
  tasks.reduce((sum, { id, points }) => sum + points * (lively.done[id] ?? 0), 0);

const stateOf = (role: Role) => ({
  current: pointsOf(role),
  drawflag: role.lively.boxes,
  tasks: tasks.map(({ id }) => ({ id, num: role.lively.done[id] ?? 0 })),
});

function tellState(client: Client): void {
  if (client.role) client.sendJson(Commands.C2634, stateOf(client.role));
}

/** Counts the tasks of a map when a player enters it, but not when he reloads the page there. */
function countMaps(game: Game): void {
  /** The map on which each player left the game, and the second, by the player's id. */
  const exits = new Map<number, { map: number; at: number }>();
  game.when('logout', ({ role, isReady }) => {
    if (role && isReady) exits.set(role.id, { map: role.sceneid, at: unixTime() });
  });
  game.when('enterMap', (client) => {
    const { id = 0, sceneid = 0 } = client.role ?? {};
    const exit = exits.get(id);
    if (exit?.map === sceneid && unixTime() < exit.at + RELOAD_SECONDS) return;
    exits.delete(id);
    for (const task of TASKS_OF_MAPS.get(sceneid) ?? []) countTask(game, client, task);
  });
}

function countKill(game: Game, client: Client, killed: Creature): void {
  countTask(game, client, isBoss(killed) ? Task.bosses : Task.monsters);
  if (isBoss(killed)) countTask(game, client, Task.bossInTime);
  if (demons.some(({ monster }) => monster === killed.entry)) countTask(game, client, Task.demons);
}

/** Counts that the player has done a task once. Gives its reward when he has done it as often as it asks for. */
function countTask(game: Game, client: Client, id: number): void {
  const { role } = client;
  const task = tasks.find((one) => one.id === id);
  if (!role || !task) return;
  const { done } = role.lively;
  const timesBefore = done[id] ?? 0;
  if (timesBefore >= task.times || !isOpenNow(task.open)) return;
  done[id] = timesBefore + 1;
  if (done[id] === task.times) giveOrPost(game, client, [task.reward], `${task.name}奖励`);
  tellState(client);
}

/** Whether the present time is in one of some periods, which are written as HHMMSS. A task without periods is always open. */
function isOpenNow(periods: readonly (readonly [start: number, end: number])[] = []): boolean {
  if (periods.length === 0) return true;
  const minutes = minuteOfDay();
  const clock = Math.floor(minutes / 60) * 10_000 + (minutes % 60) * 100;
  return periods.some(([start, end]) => start <= clock && clock <= end);
}

/** Gives the content of a box, once a day, if the player has enough points for it. */
function claimBox(client: Client, payload: GameByteArray): void {
  const { role } = client;
  const id = payload.readInt32();
  const box = livelyBoxes.find(([one]) => one === id);
  if (!role || !box) return;
  const [, points, rewards] = box;
  const bit = 1 << (id - 1);
  if (role.lively.boxes & bit || pointsOf(role) < points) return;
  if (giveOrSay(client, rewards)) role.lively.boxes |= bit;
}
