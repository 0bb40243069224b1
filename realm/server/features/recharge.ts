import { RECHARGED } from '../../../src/model/day/dayData';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import type { Client } from '../base/Client';
import type { Feature, GameMaster } from '../world/Game';

declare module '../base/records' {
  interface Role {
    recharged: {
      /** Ingots that the player has ever recharged. */
      total: number;
      /** Claimed gifts for the first recharge of each amount, one bit each. */
      first: number;
      /** Claimed rewards for the total, one bit each. */
      rewards: number;
    };
    /** Ingots that the player has recharged today. */
    rechargedToday: number;
  }
}

/** Recharging ingots. Nobody pays here: a command of game masters is enough. */
export const recharge: Feature = {
  fields: () => ({ recharged: { total: 0, first: 0, rewards: 0 } }),
  daily: () => ({ rechargedToday: 0 }),

  start(game) {
    game.on(Commands.C2505, tellRecharged);
    game.when('newDay', tellRecharged);
    game.dayData.todayMoney = ({ rechargedToday }) => rechargedToday;
    game.gmCommand('cash_yb_N_[GOODS]', 'recharges so many ingots', addRecharge);
  },
};

export function tellRecharged(client: Client): void {
  const { recharged, rechargedToday: today = 0 } = client.role ?? {};
  const { total: money = 0, first = 0, rewards = 0 } = recharged ?? {};
  client.send(Commands.C2505, (bytes) => writeFields(bytes, RECHARGED, { money, today, first, rewards }));
}

/** Recharges ingots for a player. With `goods`, he pays for the goods with this id instead, and gets no ingots. */
function addRecharge({ client, role, game }: GameMaster, ingots = 0, goods = 0): void {
  if (!Number.isInteger(ingots) || ingots < 1) return;
  if (goods === 0) role.ingot += ingots;
  role.recharged.total += ingots;
  role.rechargedToday += ingots;
  client.tellRole(['ingot']);
  tellRecharged(client);
  game.world.events.emit('recharge', client, ingots, goods);
}
