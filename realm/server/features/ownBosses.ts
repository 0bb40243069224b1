import { Commands } from '../../../src/net/Commands';
import { CHALLENGE, LAIR, ownBosses as lords, SWEEP, SWEEP_COST } from '../../content/features/bosses';
import { pay, rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import type { LeaveReason, Visit } from '../world/Copies';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** How often each boss of his own has been beaten, ever and today. */
    ownBossesBeaten: Record<string, number>;
    ownBossesToday: Record<string, number>;
  }
}

const A_DAY = 3;
const EQUIPMENT = 1;
const [LEVEL] = [1];
const MIDDLE = { x: 25, y: 32, reach: 2 };
const [ENTERED, REFUSED] = [0, 1];
const [WON, LOST] = [0, 1];
/** The count before the fight, and what the winner has to look round. */
const [BEFORE, AFTER] = [4, 30];

/** Bosses whom everybody fights alone. */
export const ownBosses: Feature = {
  fields: () => ({ ownBossesBeaten: {} }),
  daily: () => ({ ownBossesToday: {} }),

  start(game) {
    const fights = new Map<Visit, (typeof lords)[number]>();
    const leftOf = (role: Role, id: number) => A_DAY - (role.ownBossesToday[id] ?? 0);
    const tellTimes = (client: Client, role: Role) =>
      client.sendJson(Commands.C2693, [
        lords.map(({ id }) => [id, leftOf(role, id), role.ownBossesBeaten[id] ?? 0]),
      ]);
    const count = (role: Role, id: number) => {
      role.ownBossesToday[id] = (role.ownBossesToday[id] ?? 0) + 1;
      role.ownBossesBeaten[id] = (role.ownBossesBeaten[id] ?? 0) + 1;
    };
    /** Tells once how a fight went. */
    const settle = (client: Client, visit: Visit, result: number): void => {
      const lord = fights.get(visit);
      const { role } = client;
      if (!lord || !role) return;
      fights.delete(visit);
      const rewards = result === WON ? lord.rewards : [];
      if (result === WON) {
        count(role, lord.id);
        giveOrPost(game, client, rewards);
        visit.endsAt = unixTime() + AFTER;
      }
      client.send(Commands.C2695, (bytes) => bytes.writeInt32(result));
      client.send(Commands.C2691, (bytes) => {
        bytes.writeInt32(result).writeInt32(rewards.length);
        for (const [item, num] of rewards) bytes.writeInt32(item).writeInt32(num);
      });
      tellTimes(client, role);
    };

    const lair = game.copy({
      scene: LAIR,
      onKill: (client, visit) => settle(client, visit, WON),
      onLeave(client, visit, how: LeaveReason) {
        if (how === 'timeUp') settle(client, visit, LOST);
        fights.delete(visit);
      },
    });
    game.on(Commands.C2693, (client) => client.role && tellTimes(client, client.role));
    game.on(Commands.C2690, (client, payload) => {
      const { role } = client;
      const id = payload.readInt32();
      const lord = lords.find((one) => one.id === id);
      if (!role) return;
      const [kind, value] = lord?.limit ?? [LEVEL, Infinity];
      const isStrong = (kind === LEVEL ? role.level : role.turn.level) >= value;
      const mayEnter = lord && isStrong && role.hp > 0 && leftOf(role, id) > 0 && !lair.visitOf(client);
      const isEntering = mayEnter && pay(client, [[CHALLENGE, 1]]);
      client.send(Commands.C2690, (bytes) => bytes.writeByte(isEntering ? ENTERED : REFUSED));
      const visit = isEntering ? lair.enter(client) : undefined;
      if (!visit || !lord) return;
      visit.endsAt = visit.began + BEFORE + lord.seconds;
      visit.add(monster(lord.creature, LAIR, MIDDLE));
      fights.set(visit, lord);
    });
    game.on(Commands.C2692, (client, payload) => {
      const { role } = client;
      const id = payload.readInt32();
      const lord = lords.find((one) => one.id === id);
      const maySweep = role && lord && leftOf(role, id) > 0 && (role.ownBossesBeaten[id] ?? 0) > 0;
      const cost = [[CHALLENGE, 1] as const, [SWEEP, SWEEP_COST] as const];
      if (!maySweep || !pay(client, cost)) return;
      const rewards = lord.rewards.filter(([item]) => rowOf(item)?.type !== EQUIPMENT);
      count(role, id);
      giveOrPost(game, client, rewards);
      tellTimes(client, role);
      client.sendJson(Commands.C2692, { sweep_item: rewards });
    });
    game.on(Commands.C2694, (client) => lair.leave(client));
    game.when('death', (client) => {
      const visit = lair.visitOf(client);
      if (visit) settle(client, visit, LOST);
    });
    game.gmCommand('ownbosses', 'gives back all fights with own bosses', ({ client, role }) => {
      role.ownBossesToday = {};
      tellTimes(client, role);
    });
  },
};
