import { Commands } from '../../../../src/net/Commands';
import type { GameByteArray } from '../../../../src/net/GameByteArray';
import {
  BEAST_KING,
  Count,
  HERD,
  WILDS,
  WILDS_SECONDS,
  WILDS_TICKET,
  wildsDeeds,
  wildsMarks,
} from '../../../content/features/cross';
import { creatures } from '../../../content/tables/creatures';
import type { Creature } from '../../../content/tables/rows';
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import { monster, type Thing } from '../../base/things';
import type { Copy, Visit } from '../../world/Copies';
import type { Feature, Game } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrSay } from '../giveOrSay';

/** Numbers by the id of a `Count`, or of an achievement. */
type Numbers = Partial<Record<number, number>>;

declare module '../../base/records' {
  interface Role {
    /**
     * What the player has done on the map for automatic fights in all, and when he claimed each achievement's reward.
     */
    wilds: { counts: Numbers; claimed: Numbers };
    /**
     * What the player has done on this map today, and which of today's rewards he has claimed. `isOpen` is true after
     * the player has paid a ticket.
     */
    wildsToday: { counts: Numbers; claimed: Numbers; isOpen: boolean };
  }
}

/** Number of monsters on the map, without the beast king. */
const HERD_SIZE = 34;
/** Numbers of the computer players who fight on the map for automatic fights. */
const RIVALS = [17, 24];
/** A player who has recharged this many ingots today needs no ticket. */
const FREE_ENTRY_RECHARGE = 1000;
/** Delay after a kill. The server must handle the kill before it knows when the beast king comes back. */
const AFTER_KILL_MS = 100;

/** Answers to a request to enter. */
const Entry = { done: 0, noTimeLeft: 3, noTicket: 4 } as const;
/** Answers to a request for a reward. After `bagFull` the player has already been told why. */
const Claim = { done: 0, unknown: 1, notReached: 2, claimed: 3, bagFull: 5 } as const;
/** Type of the mark that shows where the beast king lives. */
const KING_MARK = 1;

const needsNoTicket = ({ wildsToday, rechargedToday = 0 }: Role): boolean =>
  wildsToday.isOpen || rechargedToday >= FREE_ENTRY_RECHARGE;

/** The record of a player's achievements. The client expects the lists in it as JSON texts. */
function achievementsOf(role: Role): Record<string, unknown> {
  const { wilds, wildsToday } = role;
  const toText = (numbers: Numbers) =>
    JSON.stringify(Object.entries(numbers).map(([id, value]) => [Number(id), value]));
  return {
    type_param_data: toText(wilds.counts),
    daily_type_param_data: toText(wildsToday.counts),
    reward_data: toText({ ...wilds.claimed, ...wildsToday.claimed }),
    can_enter_map: needsNoTicket(role),
  };
}

function tellAchievements(client: Client): void {
  if (client.role) client.sendJson(Commands.C2563, achievementsOf(client.role));
}

function addTo(role: Role, count: number): void {
  for (const { counts } of [role.wilds, role.wildsToday]) counts[count] = (counts[count] ?? 0) + 1;
}

/** Gives the reward of an achievement once. Returns a code of `Claim`. */
function claimReward(client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readInt32();
  const achievement = wildsDeeds.find((one) => one.id === id);
  if (!achievement) return Claim.unknown;
  const { counts, claimed } = achievement.isDaily ? role.wildsToday : role.wilds;
  if (claimed[id]) return Claim.claimed;
  if ((counts[achievement.count] ?? 0) < achievement.times) return Claim.notReached;
  if (!giveOrSay(client, [achievement.reward])) return Claim.bagFull;
  claimed[id] = unixTime();
  tellAchievements(client);
  return Claim.done;
}

/** The map for automatic fights. All players share one copy of it. */
class Wilds {
  private readonly copy: Copy;
  /** The open copy of the map; `undefined` while no player is there. */
  private visit: Visit | undefined;
  /** The beast king; `undefined` before the map was opened for the first time. */
  private king: Thing | undefined;

  constructor(private readonly game: Game) {
    this.copy = game.copy({
      scene: WILDS,
      revival: { price: 0 },
      onOpen: (visit) => this.open(visit),
      onKill: (client, visit, killed) => this.countKill(client, visit, killed),
      onLeave: (_client, visit) => {
        if (visit.guests.size === 0) this.visit = undefined;
      },
    });
  }

  /** Lets a player in for a ticket a day. Returns a code of `Entry`. */
  enter(client: Client, role: Role): number {
    if ((role.wildsToday.counts[Count.seconds] ?? 0) >= WILDS_SECONDS) return Entry.noTimeLeft;
    if (!needsNoTicket(role)) {
      if (!pay(client, [[WILDS_TICKET, 1]])) return Entry.noTicket;
      role.wildsToday.isOpen = true;
    }
    this.copy.enter(client, this.visit);
    this.tellMarks(client);
    return Entry.done;
  }

  leave(client: Client): void {
    this.copy.leave(client);
  }

  /** Every second: counts the time of each player, and sends home those who have used up today's time. */
  countTime(): void {
    for (const client of this.visit?.guests ?? []) {
      const counts = client.role?.wildsToday?.counts;
      if (!counts) continue;
      const seconds = (counts[Count.seconds] ?? 0) + 1;
      counts[Count.seconds] = seconds;
      if (seconds < WILDS_SECONDS) continue;
      say(client, '今日停留时间已用完，您已离开');
      this.copy.leave(client, 'timeUp');
    }
  }

  private open(visit: Visit): void {
    this.visit = visit;
    for (const creature of creatures) {
      if (creature.entry === HERD) this.addHerd(visit, creature);
      if (creature.entry === BEAST_KING) this.king = this.addKing(visit, creature);
    }
    for (const [i, number] of RIVALS.entries()) {
      const home = { x: 56 - i * 8, y: 72 - i * 6, reach: 10 };
      const rival = { ...townsman(number, home), mount: 0, level: 40, hp: 4000 };
      visit.add({ ...rival, mind: 'adventure' }, { respawns: true });
    }
  }

  private addHerd(visit: Visit, creature: Creature): void {
    for (let i = 0; i < HERD_SIZE; i++)
      visit.add(monster(creature, WILDS, { x: 52, y: 64, reach: 22 }), { respawns: true });
  }

  private addKing(visit: Visit, creature: Creature): Thing {
    const [{ x, y }] = wildsMarks;
    return visit.add(monster(creature, WILDS, { x, y, reach: 3 }), { respawns: true });
  }

  private countKill(client: Client, { guests }: Visit, { entry }: Creature): void {
    const { role } = client;
    if (!role) return;
    addTo(role, Count.kills);
    this.game.world.after(AFTER_KILL_MS, () => tellAchievements(client));
    if (entry !== BEAST_KING) return;
    addTo(role, Count.kings);
    for (const guest of guests) this.game.world.after(AFTER_KILL_MS, () => this.tellMarks(guest));
  }

  /** Tells a player the marks of the small map, and when a dead beast king comes back. */
  private tellMarks(client: Client): void {
    const isKingDead = this.king !== undefined && this.king.hp <= 0;
    const time = this.king?.lastDeath?.returnsAt ?? 0;
    const marks = wildsMarks.map(({ id, type }) => {
      const state = type === KING_MARK && isKingDead ? 1 : 0;
      return { id, type, state, time };
    });
    client.sendJson(Commands.C2560, marks);
  }
}

/** A map between the servers on which players can leave their character fighting for some hours a day. */
export const hangUp: Feature = {
  fields: () => ({ wilds: { counts: {}, claimed: {} } }),
  daily: () => ({ wildsToday: { counts: {}, claimed: {}, isOpen: false } }),

  start(game) {
    const wilds = new Wilds(game);
    game.answer(Commands.C2561, (client, role) => wilds.enter(client, role));
    game.on(Commands.C2562, (client) => wilds.leave(client));
    game.on(Commands.C2563, tellAchievements);
    game.answer(Commands.C2564, claimReward);
    game.every(1000, () => wilds.countTime());
    game.dayData.achievements = (role) => JSON.stringify(achievementsOf(role));
  },
};
