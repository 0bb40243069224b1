import { Commands } from '../../../src/net/Commands';
import { dayRewards, levelGifts, onlineGifts, signBoxes, signRewards } from '../../content/features/welfare';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import { today, unixTime } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature } from '../world/Game';
import { giveOrSay, sell } from './giveOrSay';

/** What a role has had of the daily rewards; claims are one bit each. */
interface DailyRewards {
  /** The month of the sign-ins. */
  month: string;
  signed: number;
  signedToday: boolean;
  /** Who has recharged today gets the reward of the sign-in once more. */
  signedTwice: boolean;
  boxes: number;
  /** Seconds online today, up to when the role was last seen. */
  online: number;
  onlineClaims: number;
  levelClaims: number;
  /** Days on which the role has played, and the claims of the first seven. */
  days: number;
  dayClaims: number;
  seen: number;
  /** Seconds away that are still to be rewarded. */
  away: number;
}

declare module '../base/records' {
  interface Role {
    daily: DailyRewards;
  }
}

const SHORTEST_AWAY = 300;
const LONGEST_AWAY = 86_400;
/** Ingots for twice and three times the reward of time away. */
const PRICES = [0, 20, 50];
const [DONE, REFUSED] = ['1', '0'];

/** The counter of the days on which somebody has come. */
const LOGIN_DAYS = 501;

const isClaimed = (word: number, i: number) => ((word >>> i) & 1) === 1;

const newBook = (): DailyRewards => ({
  ...{ month: '', signed: 0, signedToday: false, signedTwice: false, boxes: 0, online: 0, onlineClaims: 0 },
  ...{ levelClaims: 0, days: 0, dayClaims: 0, seen: 0, away: 0 },
});

/** The book of a new day, and of a new month. */
function turnPage(book: DailyRewards): DailyRewards {
  const month = today().replace(/-\d+$/, '');
  return {
    ...book,
    ...(book.month !== month && { month, signed: 0, boxes: 0 }),
    ...{ days: book.days + 1, signedToday: false, signedTwice: false, online: 0, onlineClaims: 0 },
  };
}

/** What has passed since the last session was time away, however soon this one ends. */
function comeBack({ daily: book }: Role): void {
  const away = book.seen > 0 ? unixTime() - book.seen : 0;
  if (away >= SHORTEST_AWAY) book.away = Math.min(book.away + away, LONGEST_AWAY);
  book.seen = unixTime();
}

/** Counts the time online up to now. */
function countOnline({ daily: book }: Role): DailyRewards {
  if (book.seen > 0) book.online += Math.max(unixTime() - book.seen, 0);
  book.seen = unixTime();
  return book;
}

const awayRewards = ({ away }: DailyRewards): Amount[] =>
  away > 0
    ? [
        [10038, Math.ceil(away / 1800)],
        [12001, Math.ceil(away / 7200)],
      ]
    : [];

function signInfo({ signed, signedToday, signedTwice }: DailyRewards): object {
  const [year, month, day] = today().split('-').map(Number);
  return { again: signedTwice ? 1 : 0, signin: signed, isSignin: signedToday ? 1 : 0, year, month, day };
}

const boxList = ({ boxes }: DailyRewards) =>
  signBoxes.map(({ days, rewards }, i) => ({
    sign_day: days,
    flag: isClaimed(boxes, i) ? 1 : 0,
    items: rewards.map(([itemid, num]) => ({ itemid, num })),
  }));

const onlineInfo = ({ online, onlineClaims }: DailyRewards) => {
  const price = onlineGifts.map(({ seconds, rewards }, i) => ({
    ...{ type: i + 1, needtime: seconds, items: rewards.map(([id, num]) => ({ id, num })) },
  }));
  return { online, flag: onlineClaims, price };
};

const offlineInfo = (book: DailyRewards) => {
  const [, double, treble] = book.away > 0 ? PRICES : [0, 0, 0];
  const items = awayRewards(book).map(([item_id, item_num]) => ({ item_id, item_num }));
  return { reward_info: { double, treble, leave_time: book.away, items } };
};

function sign(client: Client, { daily: book }: Role): string {
  if (book.signedToday || !giveOrSay(client, [signRewards[book.signed]])) return REFUSED;
  book.signed++;
  book.signedToday = true;
  return DONE;
}

function signAgain(client: Client, { daily: book, rechargedToday }: Role): string {
  const isDue = book.signedToday && !book.signedTwice && rechargedToday > 0;
  if (!isDue || !giveOrSay(client, [signRewards[book.signed - 1]])) return REFUSED;
  book.signedTwice = true;
  return DONE;
}

function openBox(client: Client, { daily: book }: Role, i: number): string {
  const box = signBoxes[i];
  if (!box || book.signed < box.days || isClaimed(book.boxes, i) || !giveOrSay(client, box.rewards))
    return REFUSED;
  book.boxes |= 1 << i;
  return DONE;
}

/** The gifts that were claimed, one bit each, in the order of their list. */
const levelFlags = ({ levelClaims }: DailyRewards): number =>
  levelGifts.reduce((flags, { claim }, i) => flags | (isClaimed(levelClaims, claim) ? 1 << i : 0), 0);

function claimLevel(client: Client, { level, turn, daily: book }: Role, i: number): void {
  const gift = levelGifts[i];
  const reached = gift?.type === 0 ? level : turn.level;
  if (!gift || reached < gift.need || isClaimed(book.levelClaims, gift.claim)) return;
  if (giveOrSay(client, gift.rewards)) book.levelClaims |= 1 << gift.claim;
}

function claimOnline(client: Client, role: Role, i: number): void {
  const book = countOnline(role);
  const gift = onlineGifts[i];
  if (!gift || book.online < gift.seconds || isClaimed(book.onlineClaims, i)) return;
  if (giveOrSay(client, gift.rewards)) book.onlineClaims |= 1 << i;
}

function claimDay(client: Client, { daily: book }: Role, i: number): void {
  const reward = dayRewards[i];
  if (!reward || book.days <= i || isClaimed(book.dayClaims, i)) return;
  if (giveOrSay(client, [reward])) book.dayClaims |= 1 << i;
}

function claimAway(client: Client, { daily: book }: Role, i: number): void {
  const price = PRICES[i];
  if (price === undefined || book.away === 0) return;
  const rewards = awayRewards(book).map(([item, count]): Amount => [item, count * (i + 1)]);
  if (sell(client, rewards, [[INGOTS, price]])) book.away = 0;
}

/** Signing in, and gifts for levels, days and time. */
export const welfare: Feature = {
  fields: () => ({ daily: newBook() }),
  daily: ({ daily }) => ({ daily: turnPage(daily) }),

  start(game) {
    /** A list of gifts; a claim, counted from 1, is answered with the list that it changes. */
    const gifts = (
      type: number,
      list: (role: Role) => unknown,
      claim: (client: Client, role: Role, i: number) => void,
    ) => {
      game.answerSigned(type, 1, (_client, role) => list(role));
      game.answerSigned(type, 2, (client, role, place) => {
        claim(client, role, Number(place) - 1);
        client.sendSigned(type, 1, list(role));
      });
    };
    gifts(6, (role) => onlineInfo(countOnline(role)), claimOnline);
    gifts(140, ({ daily }) => ({ logindays: daily.days, flag: daily.dayClaims }), claimDay);
    gifts(142, ({ daily }) => `${levelFlags(daily)}`, claimLevel);
    gifts(143, ({ daily }) => offlineInfo(daily), claimAway);
    game.answerSigned(29, 1, sign);
    game.answerSigned(29, 2, (_client, { daily }) => signInfo(daily));
    game.answerSigned(29, 3, signAgain);
    game.answerSigned(29, 4, (_client, { daily }) => boxList(daily));
    game.answerSigned(29, 5, (client, role, place) => openBox(client, role, Number(place) - 1));
    game.when('beforeLogin', comeBack);
    const tellDays = (client: Client) =>
      client.send(Commands.C1406, (bytes) =>
        bytes.writeUint16(LOGIN_DAYS).writeUint32(client.role?.daily.days ?? 0),
      );
    game.when('newDay', (client) => {
      if (client.role) client.role.daily.seen = unixTime();
      tellDays(client);
    });
    game.when('login', tellDays);
    game.when('logout', ({ role }) => {
      if (role) countOnline(role);
    });
  },
};
