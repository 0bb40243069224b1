import { Commands } from '../../../src/net/Commands';
import { demons, livelyBoxes, realms, TRIAL, liveness as tasks } from '../../content/features/copies';
import { grounds } from '../../content/features/days';
import { FLAGS } from '../../content/features/flagFight';
import { BOSS_SCENE } from '../../content/features/guilds';
import type { Client } from '../base/Client';
import { minuteOfDay } from '../base/clock';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    /** What was done today, by its row, and a bit for each box that was taken. */
    lively: { done: Record<number, number>; boxes: number };
  }
}

const [TRIALS, BOSSES, MONSTERS, DEMONS, ACTIVITIES, REALMS, FUSIONS, HOURS, GUILD] = [
  1, 2, 3, 4, 5, 6, 7, 8, 9,
];

/** What coming to a scene counts for. */
const VISITS = new Map<number, readonly number[]>([
  [TRIAL, [TRIALS]],
  [BOSS_SCENE, [GUILD, ACTIVITIES]],
  [FLAGS, [ACTIVITIES]],
  ...realms.map(({ scene }) => [scene, [REALMS]] as const),
  ...Object.values(grounds).map(([scene]) => [scene, [ACTIVITIES]] as const),
]);

/** The clock as tasks write their hours. */
function isOpen(open: readonly (readonly [number, number])[]): boolean {
  const minutes = minuteOfDay();
  const clock = Math.floor(minutes / 60) * 10_000 + (minutes % 60) * 100;
  return open.length === 0 || open.some(([start, end]) => start <= clock && clock <= end);
}

/** Gives points for what a player does each day, and boxes for the points. */
export const liveness: Feature = {
  daily: () => ({ lively: { done: {}, boxes: 0 } }),

  start(game) {
    const pointsOf = ({ done }: Role['lively']) =>
      tasks.reduce((sum, { id, points }) => sum + points * (done[id] ?? 0), 0);
    const stateOf = ({ lively }: Role) => ({
      current: pointsOf(lively),
      drawflag: lively.boxes,
      tasks: tasks.map(({ id }) => ({ id, num: lively.done[id] ?? 0 })),
    });
    const tell = (client: Client): void => {
      if (client.role) client.sendJson(Commands.C2634, stateOf(client.role));
    };
    game.dayData.liveness = (role) => JSON.stringify(stateOf(role));
    const count = (client: Client, id: number): void => {
      const { done } = client.role?.lively ?? {};
      const task = tasks.find((one) => one.id === id);
      if (!done || !task || (done[id] ?? 0) >= task.times || !isOpen(task.open ?? [])) return;
      done[id] = (done[id] ?? 0) + 1;
      // What a task promises comes with its last time.
      if (done[id] === task.times) giveOrPost(game, client, [task.reward], `${task.name}奖励`);
      tell(client);
    };
    game.on(Commands.C2634, tell);
    game.on(
      Commands.C2635,
      (client, payload) => {
        const { lively } = client.role ?? {};
        const id = payload.readInt32();
        const [, points = Infinity, award = []] = livelyBoxes.find(([box]) => box === id) ?? [];
        const bit = 1 << (id - 1);
        if (!lively || lively.boxes & bit || pointsOf(lively) < points || !giveOrSay(client, award)) return;
        lively.boxes |= bit;
      },
      tell,
    );
    game.when('enterMap', (client) => {
      for (const task of VISITS.get(client.role?.sceneid ?? 0) ?? []) count(client, task);
    });
    game.when('kill', (client, killed) => {
      count(client, isBoss(killed) ? BOSSES : MONSTERS);
      if (isBoss(killed)) count(client, HOURS);
      if (demons.some(({ monster }) => monster === killed.entry)) count(client, DEMONS);
    });
    game.when('deed', (client, deed) => {
      if (deed === 'fuse') count(client, FUSIONS);
    });
    game.gmCommand('lively', 'does all that gives points today', ({ client, role }) => {
      role.lively.done = Object.fromEntries(tasks.map(({ id, times }) => [id, times]));
      tell(client);
    });
  },
};
