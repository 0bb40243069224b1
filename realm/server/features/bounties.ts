import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { BOUNTIES_A_DAY, bountyRewards, TOKEN } from '../../content/features/bounties';
import { bosses } from '../../content/tables/creatures';
import type { Creature } from '../../content/tables/rows';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { say } from '../base/say';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';
import { whenKillCounts } from './whenKillCounts';

const BountyState = { free: 0, taken: 1, finished: 2 } as const;
/** Number of bounties that are offered at the same time. */
const OFFERED = 4;
const HIGHEST_STAR = 5;

/** A task to kill a boss several times. */
interface Bounty {
  /** Entry of the boss. */
  boss: number;
  /** Stars of the bounty, from 1 to 5. More stars bring a higher reward. */
  star: number;
  /** How often the boss must be killed. */
  num: number;
  /** A value of `BountyState`. */
  state: number;
}

/** The bounties that a role has today. */
interface BountyBook {
  offers: Bounty[];
  /** Number of the taken bounty, counted from 1; 0 for none. */
  taken: number;
  /** How often the player has killed the boss of the taken bounty. */
  kills: number;
  /** Number of rewards that the player can still get today. */
  left: number;
}

declare module '../base/records' {
  interface Role {
    bounties: BountyBook;
  }
}

/** The bosses that are listed in the hall of bosses: players can find the way to them. */
const listedBosses = bosses.filter(({ boss }) => boss.group);

const drawOffers = (): Bounty[] =>
  Array.from({ length: OFFERED }, (_, i) => {
    const star = 1 + Math.floor(Math.random() * HIGHEST_STAR);
    const boss = listedBosses[i % listedBosses.length].entry;
    return { boss, star, num: Math.ceil(star / 2), state: BountyState.free };
  });

/** The bounties of a new day. The player keeps the one that he has taken, and its kills. */
function newBountyBook(old?: BountyBook): BountyBook {
  const offers = drawOffers();
  const book = { offers, taken: 0, kills: 0, left: BOUNTIES_A_DAY };
  const kept = old?.offers[old.taken - 1];
  if (!old || !kept) return book;
  offers[old.taken - 1] = kept;
  return { ...book, taken: old.taken, kills: old.kills };
}

/** Sends the player's bounties. The client never asks for them: the server sends them together with the tasks. */
export function tellBounties(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { offers, taken, kills, left } = role.bounties;
  client.sendJson(Commands.C2764, {
    token: offers.map(({ boss, star, num, state }) => [boss, star, num, state]),
    pickup_task: taken,
    kill_num: kills,
    reward_count: left,
  });
}

/** Returns whether the player can still get a reward today. Tells him when he can't. */
function checkRewardsLeft(client: Client, { left }: BountyBook): boolean {
  if (left > 0) return true;
  say(client, '今日诏令奖励已领完，请明日再来');
  return false;
}

/** Replaces all bounties by new ones, for a token. */
function renewOffers(client: Client): void {
  const book = client.role?.bounties;
  if (!book || !checkRewardsLeft(client, book)) return;
  const taken = book.offers[book.taken - 1];
  if (taken && book.kills >= taken.num) {
    say(client, '请先领取奖励');
    return;
  }
  if (pay(client, [[TOKEN, 1]])) {
    book.offers = drawOffers();
    book.taken = 0;
    book.kills = 0;
  }
}

/** Takes a bounty. The one that was taken before is free again, and its kills are lost. */
function takeBounty(client: Client, payload: GameByteArray): void {
  const book = client.role?.bounties;
  const number = payload.readInt32();
  const bounty = book?.offers[number - 1];
  if (!book || bounty?.state !== BountyState.free || !checkRewardsLeft(client, book)) return;
  const takenBefore = book.offers[book.taken - 1];
  if (takenBefore?.state === BountyState.taken) takenBefore.state = BountyState.free;
  bounty.state = BountyState.taken;
  book.taken = number;
  book.kills = 0;
}

/** Gives the reward for a bounty, if its boss was killed often enough. */
function claimReward(client: Client, payload: GameByteArray): void {
  const book = client.role?.bounties;
  const bounty = book?.offers[payload.readInt32() - 1];
  if (!book || bounty?.state !== BountyState.taken || book.kills < bounty.num) return;
  if (!checkRewardsLeft(client, book) || !giveOrSay(client, bountyRewards[bounty.star])) return;
  bounty.state = BountyState.finished;
  book.taken = 0;
  book.kills = 0;
  book.left -= 1;
}

function countKill(client: Client, { entry }: Creature): void {
  const book = client.role?.bounties;
  if (!book || book.offers[book.taken - 1]?.boss !== entry) return;
  book.kills++;
  client.send(Commands.C2765, (bytes) => bytes.writeInt32(book.taken).writeInt32(book.kills));
}

/** Offers bounties on bosses. A player can take one at a time, and gets a limited number of rewards each day. */
export const bounties: Feature = {
  daily: ({ bounties: old }) => ({ bounties: newBountyBook(old) }),

  start(game) {
    game.when('newDay', tellBounties);
    whenKillCounts(game, countKill);
    game.on(Commands.C2761, renewOffers, tellBounties);
    game.on(Commands.C2762, claimReward, tellBounties);
    game.on(Commands.C2763, takeBounty, tellBounties);
  },
};
