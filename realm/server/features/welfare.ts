import { Commands } from '../../../src/net/Commands';
import { dayRewards, levelGifts, onlineGifts, signBoxes, signRewards } from '../../content/features/welfare';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { priceOf } from '../../content/tables/values';
import type { Client } from '../base/Client';
import { today, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { say } from '../base/say';
import type { Feature, Game } from '../world/Game';
import { giveOrSay, sell } from './giveOrSay';

/** The player's progress with the daily rewards. Claims have one bit for each reward. */
interface DailyRewards {
  /** The month in which the sign-ins are counted, such as 2026-05. */
  month: string;
  /** Number of sign-ins in this month. */
  signed: number;
  signedToday: boolean;
  /** Whether the player has claimed today's sign-in reward a second time. He can do that after a recharge. */
  signedTwice: boolean;
  /** Claimed boxes for the number of sign-ins in this month. */
  boxes: number;
  /** Seconds online today, counted up to `seen`. */
  online: number;
  onlineClaims: number;
  levelClaims: number;
  /** Number of days on which the player has been online. */
  days: number;
  /** Claimed rewards for the first seven days on which the player was online. */
  dayClaims: number;
  /** The second up to which the time online was counted; 0 before the first login. */
  seen: number;
  /** Seconds offline for which the player hasn't claimed his reward yet. */
  away: number;
}

declare module '../base/records' {
  interface Role {
    daily: DailyRewards;
  }
}

/** Answers to a claim. */
const DONE = '1';
const REFUSED = '0';
/** Shorter times offline bring no reward. */
const SHORTEST_AWAY = 300;
/** Longer times offline don't increase the reward. */
const LONGEST_AWAY = 86_400;
/** Id of the client's counter for login days. */
const LOGIN_DAYS = 501;

/** Rewards for signing in, for the time online and offline, for levels and for the first days. */
export const welfare: Feature = {
  fields: () => ({
    daily: {
      month: '',
      signed: 0,
      signedToday: false,
      signedTwice: false,
      boxes: 0,
      online: 0,
      onlineClaims: 0,
      levelClaims: 0,
      days: 0,
      dayClaims: 0,
      seen: 0,
      away: 0,
    },
  }),
  daily: ({ daily }) => ({ daily: beginDay(daily) }),

  start(game) {
    addRewards(game, 6, { list: (role) => listOnlineGifts(countOnline(role)), claim: claimOnlineGift });
    addRewards(game, 140, {
      list: ({ daily }) => ({ logindays: daily.days, flag: daily.dayClaims }),
      claim: claimDayReward,
    });
    addRewards(game, 142, { list: ({ daily }) => `${levelGiftFlags(daily)}`, claim: claimLevelGift });
    addRewards(game, 143, { list: ({ daily }) => listAwayReward(daily), claim: claimAwayReward });
    game.answerSigned(29, 1, signIn);
    game.answerSigned(29, 2, (_client, { daily }) => describeSignIns(daily));
    game.answerSigned(29, 3, signInAgain);
    game.answerSigned(29, 4, (_client, { daily }) => listSignInBoxes(daily));
    game.answerSigned(29, 5, (client, role, number) => openSignInBox(client, role, Number(number) - 1));
    game.when('beforeLogin', countAway);
    game.when('login', tellLoginDays);
    game.when('newDay', (client) => {
      if (client.role) client.role.daily.seen = unixTime();
      tellLoginDays(client);
    });
    game.when('logout', ({ role }) => {
      if (role) countOnline(role);
    });
  },
};

/**
 * Answers requests for a list of rewards, and claims of one of them. After a claim the changed list is sent. `claim` gets
 * the reward's index, from 0.
 */
function addRewards(
  game: Game,
  type: number,
  { list, claim }: { list(role: Role): unknown; claim(client: Client, role: Role, i: number): void },
): void {
  game.answerSigned(type, 1, (_client, role) => list(role));
  game.answerSigned(type, 2, (client, role, number) => {
    claim(client, role, Number(number) - 1);
    client.sendSigned(type, 1, list(role));
  });
}

const isClaimed = (claims: number, i: number): boolean => ((claims >>> i) & 1) === 1;

// The beginning of a new day, and the rewards for the first days

/** Resets the values that count for one day only. In a new month the sign-ins begin again, too. */
function beginDay(daily: DailyRewards): DailyRewards {
  const month = today().replace(/-\d+$/, '');
  const signIns = daily.month === month ? {} : { month, signed: 0, boxes: 0 };
  return {
    ...daily,
    ...signIns,
    days: daily.days + 1,
    signedToday: false,
    signedTwice: false,
    online: 0,
    onlineClaims: 0,
  };
}

function tellLoginDays(client: Client): void {
  const days = client.role?.daily.days ?? 0;
  client.send(Commands.C1406, (bytes) => bytes.writeUint16(LOGIN_DAYS).writeUint32(days));
}

function claimDayReward(client: Client, { daily }: Role, i: number): void {
  const reward = dayRewards[i];
  if (!reward) return;
  if (daily.days <= i) say(client, `累计登录${i + 1}天后可领取`);
  else if (isClaimed(daily.dayClaims, i)) say(client, '该奖励已领取');
  else if (giveOrSay(client, [reward])) daily.dayClaims |= 1 << i;
}

// Signing in, once a day

function describeSignIns({ signed, signedToday, signedTwice }: DailyRewards): object {
  const [year, month, day] = today().split('-').map(Number);
  return { again: signedTwice ? 1 : 0, signin: signed, isSignin: signedToday ? 1 : 0, year, month, day };
}

function signIn(client: Client, { daily }: Role): string {
  if (daily.signedToday || !giveOrSay(client, [signRewards[daily.signed]])) return REFUSED;
  daily.signed++;
  daily.signedToday = true;
  return DONE;
}

/** Gives the sign-in reward of today a second time, if the player has recharged today. */
function signInAgain(client: Client, { daily, rechargedToday }: Role): string {
  if (!daily.signedToday || daily.signedTwice || rechargedToday <= 0) return REFUSED;
  if (!giveOrSay(client, [signRewards[daily.signed - 1]])) return REFUSED;
  daily.signedTwice = true;
  return DONE;
}

const listSignInBoxes = ({ boxes }: DailyRewards) =>
  signBoxes.map(({ days, rewards }, i) => ({
    sign_day: days,
    flag: isClaimed(boxes, i) ? 1 : 0,
    items: rewards.map(([itemid, num]) => ({ itemid, num })),
  }));

function openSignInBox(client: Client, { daily }: Role, i: number): string {
  const box = signBoxes[i];
  if (!box || daily.signed < box.days || isClaimed(daily.boxes, i)) return REFUSED;
  if (!giveOrSay(client, box.rewards)) return REFUSED;
  daily.boxes |= 1 << i;
  return DONE;
}

// Gifts for levels and reincarnation levels

/** The claimed gifts as bits, in the order of the list. `levelClaims` has another order: there, `claim` is the gift's bit. */
const levelGiftFlags = ({ levelClaims }: DailyRewards): number =>
  levelGifts.reduce((flags, { claim }, i) => flags | (isClaimed(levelClaims, claim) ? 1 << i : 0), 0);

function claimLevelGift(client: Client, { level, turn, daily }: Role, i: number): void {
  const gift = levelGifts[i];
  const reached = gift?.type === 0 ? level : turn.level;
  if (!gift || reached < gift.need || isClaimed(daily.levelClaims, gift.claim)) return;
  if (giveOrSay(client, gift.rewards)) daily.levelClaims |= 1 << gift.claim;
}

// Gifts for the time online today

/** Adds the time since `seen`, and returns the rewards with the new time. */
function countOnline({ daily }: Role): DailyRewards {
  if (daily.seen > 0) daily.online += Math.max(unixTime() - daily.seen, 0);
  daily.seen = unixTime();
  return daily;
}

function listOnlineGifts({ online, onlineClaims }: DailyRewards): object {
  const price = onlineGifts.map(({ seconds, rewards }, i) => ({
    type: i + 1,
    needtime: seconds,
    items: rewards.map(([id, num]) => ({ id, num })),
  }));
  return { online, flag: onlineClaims, price };
}

function claimOnlineGift(client: Client, role: Role, i: number): void {
  const daily = countOnline(role);
  const gift = onlineGifts[i];
  if (!gift || daily.online < gift.seconds || isClaimed(daily.onlineClaims, i)) return;
  if (giveOrSay(client, gift.rewards)) daily.onlineClaims |= 1 << i;
}

// The reward for the time offline

/** Runs when a player comes back. Adds the time that he was offline to the time for which he gets a reward. */
function countAway({ daily }: Role): void {
  const away = daily.seen > 0 ? unixTime() - daily.seen : 0;
  if (away >= SHORTEST_AWAY) daily.away = Math.min(daily.away + away, LONGEST_AWAY);
  daily.seen = unixTime();
}

function awayRewards({ away }: DailyRewards): Amount[] {
  if (away === 0) return [];
  return [
    [10_038, Math.ceil(away / 1800)],
    [12_001, Math.ceil(away / 7200)],
  ];
}

/** The prices of the single, double and triple reward, in ingots. The single one is free. */
const awayPrices = (daily: DailyRewards): number[] => {
  const more = daily.away > 0 ? priceOf(awayRewards(daily)) : 0;
  return [0, more, more * 2];
};

function listAwayReward(daily: DailyRewards): object {
  const [, double, treble] = awayPrices(daily);
  const items = awayRewards(daily).map(([item_id, item_num]) => ({ item_id, item_num }));
  return { reward_info: { double, treble, leave_time: daily.away, items } };
}

/** Claims the reward once, doubled or trebled: `i` is 0, 1 or 2. */
function claimAwayReward(client: Client, { daily }: Role, i: number): void {
  const price = awayPrices(daily)[i];
  if (price === undefined || daily.away === 0) return;
  const rewards = awayRewards(daily).map(([item, count]): Amount => [item, count * (i + 1)]);
  if (sell(client, rewards, [[INGOTS, price]])) daily.away = 0;
}
