import { Commands } from '../../../src/net/Commands';
import { PEERLESS } from '../../content/features/peerless';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { canPay, pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Revival, Visit } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { TELEPORT } from '../world/World';

declare module '../base/records' {
  interface Role {
    /** Today's revivals on the spot: those for ingots, and the free ones in the tower of Wushuang. */
    revivals: { paid: number; free: number };
  }
}

/** Price in ingots of a revival on the spot. */
const PRICE = 10;
/** Number of revivals for ingots that a player can have in a day. */
const PAID_REVIVALS = 3;
/** Number of free revivals that a player can have in the tower of Wushuang in a day. */
const FREE_REVIVALS = 3;
/** In a request: the player wants to revive on the spot, not at a safe place. */
const ON_THE_SPOT = 1;

/** Dead players revive on the spot for ingots, or free at a safe place. Dungeons can have their own rules. */
export const revival: Feature = {
  daily: () => ({ revivals: { paid: 0, free: 0 } }),

  start(game) {
    /** The name of the player or monster that has killed each player last. */
    const killers = new WeakMap<Client, string>();
    game.when('death', (client, killerId) => {
      killers.set(client, game.combat.nameOf(killerId));
      offerRevival(client, killers.get(client));
    });
    game.on(Commands.C1614, (client, payload) => {
      const { role } = client;
      const isOnTheSpot = payload.readUint8() === ON_THE_SPOT;
      if (!role || role.hp > 0) return;
      const refusal = payRevival(game, client, role, isOnTheSpot);
      if (refusal === undefined) {
        revive(game, client, role, isOnTheSpot);
        return;
      }
      say(client, refusal);
      offerRevival(client, killers.get(client));
    });
  },
};

/** Opens the window in which a dead player chooses how to revive. */
function offerRevival(client: Client, killer = ''): void {
  const { paid, free } = client.role?.revivals ?? { paid: 0, free: 0 };
  client.send(Commands.C1617, (bytes) => {
    for (const value of [0, 0, PAID_REVIVALS, paid, 0]) bytes.writeByte(value);
    bytes.writeUint32(PRICE).writeUTFString(killer);
    bytes.writeUint32(0).writeUint32(FREE_REVIVALS - free);
  });
}

/** Takes the price of a revival. Returns the reason if the player can't revive in this way. */
function payRevival(game: Game, client: Client, role: Role, isOnTheSpot: boolean): string | undefined {
  const visit = game.copies.visitOf(client);
  const rules = visit?.plan.revival;
  if (visit && rules) return payInDungeon(client, visit, rules, isOnTheSpot);
  return isOnTheSpot ? payOnTheSpot(client, role) : undefined;
}

function payInDungeon(
  client: Client,
  visit: Visit,
  rules: Revival,
  isOnTheSpot: boolean,
): string | undefined {
  const price: Amount[] = [[INGOTS, isOnTheSpot ? rules.price : 0]];
  // The dungeon counts the revival, so it is asked only when the player can pay.
  if (!canPay(client, price)) return '元宝不足';
  if (rules.takeOne && !rules.takeOne(client, visit)) return '复活次数已用完';
  pay(client, price);
  return undefined;
}

function payOnTheSpot(client: Client, { revivals, sceneid }: Role): string | undefined {
  if (PEERLESS.includes(sceneid) && revivals.free < FREE_REVIVALS) {
    revivals.free++;
    return undefined;
  }
  if (revivals.paid >= PAID_REVIVALS) return '今日原地复活次数已用完';
  if (!pay(client, [[INGOTS, PRICE]])) return '元宝不足';
  revivals.paid++;
  return undefined;
}

/** Revives a player on the spot, at the safe place of his dungeon, or in the town. */
function revive({ combat, copies, world }: Game, client: Client, role: Role, isOnTheSpot: boolean): void {
  const refuge = copies.visitOf(client)?.plan.revival?.refuge;
  if (isOnTheSpot || !refuge) {
    combat.revive(client, isOnTheSpot);
    return;
  }
  Object.assign(role, world.freePlace(role.sceneid, { ...refuge, reach: 2 }));
  combat.revive(client, true);
  world.tellMove(role.id, role.x, role.y, TELEPORT);
}
