import type { Amount } from '../../content/tables/items';
import { dayRewards, levelGifts, onlineGifts, signBoxes, signRewards } from '../../content/tables/welfare';
import { giveAll } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/unixTime';

/** What a role has had of the daily rewards; claims are one bit each. */
export interface DailyRewards {
  /** The day and month that the counts belong to. */
  day: string;
  month: string;
  signed: number;
  signedToday: boolean;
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

export const newDailyRewards = (): DailyRewards => ({
  ...{ day: '', month: '', signed: 0, signedToday: false, boxes: 0 },
  ...{ online: 0, onlineClaims: 0, levelClaims: 0, days: 0, dayClaims: 0, seen: 0, away: 0 },
});

const SHORTEST_AWAY = 300;
const LONGEST_AWAY = 86_400;
/** Ingots for twice and three times the reward of time away. */
const PRICES = [0, 20, 50];
const [DONE, REFUSED] = ['1', '0'];

const isClaimed = (word: number, i: number) => ((word >>> i) & 1) === 1;

/** The role's book, with today's counts. */
function bookOf({ role }: Client): DailyRewards {
  const book = role?.daily ?? newDailyRewards();
  const date = new Date();
  const month = `${date.getFullYear()}-${date.getMonth() + 1}`;
  const day = `${month}-${date.getDate()}`;
  if (book.month !== month) Object.assign(book, { month, signed: 0, boxes: 0 });
  if (book.day !== day) {
    const days = book.days + 1;
    Object.assign(book, { day, days, signedToday: false, online: 0, onlineClaims: 0 });
  }
  return book;
}

/** The first question of a session: what has passed since the last one was time away. */
function comeBack(client: Client): void {
  const book = bookOf(client);
  const away = book.seen > 0 ? unixTime() - book.seen : 0;
  if (away >= SHORTEST_AWAY) book.away = Math.min(book.away + away, LONGEST_AWAY);
  book.seen = unixTime();
}

/** Counts the time online up to now. */
export function countOnline(client: Client): DailyRewards {
  const book = bookOf(client);
  if (book.seen > 0) book.online += unixTime() - book.seen;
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

const signInfo = (client: Client) => {
  const { signed, signedToday } = bookOf(client);
  const date = new Date();
  return {
    ...{ again: 0, signin: signed, isSignin: signedToday ? 1 : 0 },
    ...{ year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() },
  };
};

const boxList = (client: Client) =>
  signBoxes.map(({ days, rewards }, i) => ({
    sign_day: days,
    flag: isClaimed(bookOf(client).boxes, i) ? 1 : 0,
    items: rewards.map(([itemid, num]) => ({ itemid, num })),
  }));

const onlineInfo = (client: Client) => {
  const { online, onlineClaims } = countOnline(client);
  const price = onlineGifts.map(({ seconds, rewards }, i) => ({
    ...{ type: i + 1, needtime: seconds, items: rewards.map(([id, num]) => ({ id, num })) },
  }));
  return { online, flag: onlineClaims, price };
};

const offlineInfo = (client: Client) => {
  const book = bookOf(client);
  const [, double, treble] = book.away > 0 ? PRICES : [0, 0, 0];
  const items = awayRewards(book).map(([item_id, item_num]) => ({ item_id, item_num }));
  return { reward_info: { double, treble, leave_time: book.away, items } };
};

function sign(client: Client): string {
  const book = bookOf(client);
  if (book.signedToday || !giveAll(client, [signRewards[book.signed]])) return REFUSED;
  book.signed++;
  book.signedToday = true;
  return DONE;
}

function openBox(client: Client, i: number): string {
  const book = bookOf(client);
  const box = signBoxes[i];
  if (!box || book.signed < box.days || isClaimed(book.boxes, i) || !giveAll(client, box.rewards))
    return REFUSED;
  book.boxes |= 1 << i;
  return DONE;
}

function claimLevel(client: Client, i: number): void {
  const book = bookOf(client);
  const gift = levelGifts[i];
  const reached = gift?.type === 0 ? (client.role?.level ?? 0) : 0;
  if (!gift || reached < gift.need || isClaimed(book.levelClaims, i)) return;
  if (giveAll(client, gift.rewards)) book.levelClaims |= 1 << i;
}

function claimOnline(client: Client, i: number): void {
  const book = countOnline(client);
  const gift = onlineGifts[i];
  if (!gift || book.online < gift.seconds || isClaimed(book.onlineClaims, i)) return;
  if (giveAll(client, gift.rewards)) book.onlineClaims |= 1 << i;
}

function claimDay(client: Client, i: number): void {
  const book = bookOf(client);
  const reward = dayRewards[i];
  if (!reward || book.days <= i || isClaimed(book.dayClaims, i)) return;
  if (giveAll(client, [reward])) book.dayClaims |= 1 << i;
}

function claimAway(client: Client, times: number): void {
  const { role } = client;
  const book = bookOf(client);
  const price = PRICES[times - 1];
  if (!role || price === undefined || book.away === 0 || role.ingot < price) return;
  if (
    !giveAll(
      client,
      awayRewards(book).map(([item, count]) => [item, count * times]),
    )
  )
    return;
  role.ingot -= price;
  book.away = 0;
  client.tellRole(['ingot']);
}

/** Answers on the signed channel. A claim is answered with the state after it. */
export const welfareAnswers: Record<string, (client: Client, text: string) => unknown> = {
  '144/2': comeBack,
  '6/1': onlineInfo,
  '29/1': sign,
  '29/2': signInfo,
  '29/3': () => REFUSED,
  '29/4': boxList,
  '29/5': (client, text) => openBox(client, Number(text) - 1),
  '140/1': (client) => ({ logindays: bookOf(client).days, flag: bookOf(client).dayClaims }),
  '142/1': (client) => `${bookOf(client).levelClaims}`,
  '143/1': offlineInfo,
};

/** Claims without an answer of their own: the list that they change is sent again. */
export const welfareClaims: Record<string, (client: Client, value: number) => void> = {
  '6/2': (client, type) => claimOnline(client, type - 1),
  '140/2': (client, day) => claimDay(client, day - 1),
  '142/2': (client, index) => claimLevel(client, index - 1),
  '143/2': claimAway,
};
