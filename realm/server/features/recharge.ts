import { RECHARGED } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Ingots recharged, and what was taken for it: a bit for each. */
    recharged: { total: number; first: number; rewards: number };
    rechargedToday: number;
  }
}

export function tellRecharged(client: Client): void {
  const { recharged, rechargedToday: today = 0 } = client.role ?? {};
  const { total: money = 0, first = 0, rewards = 0 } = recharged ?? {};
  client.send(Commands.C2505, (bytes) => writeFields(bytes, RECHARGED, { money, today, first, rewards }));
}

/** Lets players recharge: here a line of the game masters is enough. */
export const recharge: Feature = {
  fields: () => ({ recharged: { total: 0, first: 0, rewards: 0 } }),
  daily: () => ({ rechargedToday: 0 }),

  start(game) {
    game.on(Commands.C2505, tellRecharged);
    game.when('newDay', tellRecharged);
    game.dayData.todayMoney = ({ rechargedToday }) => rechargedToday;
    game.gmCommand(
      'cash_yb_N_[GOODS]',
      'recharges so many ingots',
      ({ client, role }, ingots = 0, goods = 0) => {
        if (!Number.isInteger(ingots) || ingots < 1) return;
        // Who buys goods has paid with them.
        if (goods === 0) role.ingot += ingots;
        role.recharged.total += ingots;
        role.rechargedToday += ingots;
        client.tellRole(['ingot']);
        tellRecharged(client);
        game.world.events.emit('recharge', client, ingots, goods);
      },
    );
  },
};
