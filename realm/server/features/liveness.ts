import { Commands } from '../../../src/net/Commands';
import { demons, livelyBoxes, TRIAL, liveness as tasks } from '../../content/features/copies';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/roles';
import type { Feature } from '../world/Game';

declare module '../base/roles' {
  interface Role {
    /** What was done today, by its row, and a bit for each box that was taken. */
    lively: { done: Record<number, number>; boxes: number };
  }
}

const [TRIALS, BOSSES, MONSTERS, DEMONS] = [1, 2, 3, 4];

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
      const most = tasks.find((one) => one.id === id)?.times ?? 0;
      if (!done || (done[id] ?? 0) >= most) return;
      done[id] = (done[id] ?? 0) + 1;
      tell(client);
    };
    game.on(Commands.C2634, tell);
    game.on(Commands.C2635, (client, payload) => {
      const { lively } = client.role ?? {};
      const id = payload.readInt32();
      const [, points = Infinity, award = []] = livelyBoxes.find(([box]) => box === id) ?? [];
      const bit = 1 << (id - 1);
      if (!lively || lively.boxes & bit || pointsOf(lively) < points || !giveAll(client, award)) return;
      lively.boxes |= bit;
      tell(client);
    });
    game.when('enter', (client) => {
      if (client.role?.sceneid === TRIAL) count(client, TRIALS);
    });
    game.when('kill', (client, { entry, boss }) => {
      count(client, boss ? BOSSES : MONSTERS);
      if (demons.some(({ monster }) => monster === entry)) count(client, DEMONS);
    });
  },
};
