import { Commands } from '../../../src/net/Commands';
import { PEERLESS } from '../../content/features/peerless';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { canPay, pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Revival, Visit } from '../world/Copies';
import type { Feature } from '../world/Game';
import { TELEPORT } from '../world/World';

declare module '../base/records' {
  interface Role {
    /** How often the player has come to life on the spot today: for ingots, and for nothing in the tower. */
    revivals: { paid: number; free: number };
  }
}

/** Ingots for coming to life on the spot, and how often one may in a day. */
const [FEE, TIMES] = [10, 3];
/** How often the tower lets one do so for nothing. */
const FREE_TIMES = 3;

/** Coming to life again: on the spot for ingots, or where it is safe. */
export const revival: Feature = {
  daily: () => ({ revivals: { paid: 0, free: 0 } }),

  start(game) {
    const { combat, copies, world } = game;
    const killers = new WeakMap<Client, string>();

    /** Opens the window in which one chooses how to come back. */
    const ask = (client: Client) => {
      const { paid, free } = client.role?.revivals ?? { paid: 0, free: 0 };
      client.send(Commands.C1617, (bytes) => {
        for (const value of [0, 0, TIMES, paid, 0]) bytes.writeByte(value);
        bytes.writeUint32(FEE).writeUTFString(killers.get(client) ?? '');
        bytes.writeUint32(0).writeUint32(FREE_TIMES - free);
      });
    };
    game.when('death', (client, by) => {
      killers.set(client, combat.nameOf(by));
      ask(client);
    });

    /** Takes what coming to life costs where a feature has its own rules; or says why it can't be. */
    const settleThere = (
      client: Client,
      visit: Visit,
      { price, takeOne: take }: Revival,
      isHere: boolean,
    ) => {
      const cost: Amount[] = [[INGOTS, isHere ? price : 0]];
      if (!canPay(client, cost)) return '元宝不足';
      if (take && !take(client, visit)) return '复活次数已用完';
      pay(client, cost);
      return undefined;
    };
    /** Takes what coming to life on the spot costs anywhere else. */
    const settle = (client: Client, { revivals, sceneid }: Role) => {
      if (PEERLESS.includes(sceneid) && revivals.free < FREE_TIMES) {
        revivals.free++;
        return undefined;
      }
      if (revivals.paid >= TIMES) return '今日原地复活次数已用完';
      if (!pay(client, [[INGOTS, FEE]])) return '元宝不足';
      revivals.paid++;
      return undefined;
    };
    game.on(Commands.C1614, (client, payload) => {
      const { role } = client;
      const isHere = payload.readUint8() === 1;
      if (!role || role.hp > 0) return;
      const visit = copies.visitOf(client);
      const rules = visit?.plan.revival;
      const refusal =
        visit && rules ? settleThere(client, visit, rules, isHere) : isHere && settle(client, role);
      if (refusal) {
        say(client, refusal);
        ask(client);
        return;
      }
      const refuge = isHere ? undefined : rules?.refuge;
      if (refuge) Object.assign(role, world.freePlace(role.sceneid, { ...refuge, reach: 2 }));
      combat.revive(client, isHere || refuge !== undefined);
      if (refuge) world.tellMove(role.id, role.x, role.y, TELEPORT);
    });
  },
};
