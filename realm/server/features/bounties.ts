import { Commands } from '../../../src/net/Commands';
import { BOUNTIES_A_DAY, bountyRewards, TOKEN } from '../../content/features/bounties';
import { bosses } from '../../content/tables/creatures';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { say } from '../base/say';
import type { Feature } from '../world/Game';
import { giveOrSay } from './giveOrSay';

const [FREE, TAKEN, FINISHED] = [0, 1, 2];
const OFFERED = 4;

interface Bounty {
  boss: number;
  star: number;
  num: number;
  state: number;
}

/** The day's bounties on bosses as a role has them. */
interface BountyBook {
  offers: Bounty[];
  /** Place of the taken one, from 1. */
  taken: number;
  kills: number;
  left: number;
}

declare module '../base/records' {
  interface Role {
    bounties: BountyBook;
  }
}

/** Those whom the hall of bosses shows the way to. */
const wanted = bosses.filter(({ boss }) => boss.group);

const draw = (): Bounty[] =>
  Array.from({ length: OFFERED }, (_, i) => {
    const star = 1 + Math.floor(Math.random() * 5);
    return { boss: wanted[i % wanted.length].entry, star, num: Math.ceil(star / 2), state: FREE };
  });

const newBountyBook = (): BountyBook => ({ offers: draw(), taken: 0, kills: 0, left: BOUNTIES_A_DAY });

/** The client never asks: what there is comes with its tasks. */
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

/** Whether there is still a reward today; the player hears it when there is none. */
function pays(client: Client, { left }: BountyBook): boolean {
  if (left <= 0) say(client, '今日诏令奖励已领完，请明日再来');
  return left > 0;
}

/** Offers bounties on bosses; one can be taken at a time, and only some pay. */
export const bounties: Feature = {
  daily: () => ({ bounties: newBountyBook() }),

  start(game) {
    game.when('newDay', tellBounties);
    game.on(
      Commands.C2761,
      (client) => {
        if (!client.role || !pay(client, [[TOKEN, 1]])) return;
        Object.assign(client.role.bounties, { offers: draw(), taken: 0, kills: 0 });
      },
      tellBounties,
    );
    game.on(
      Commands.C2763,
      (client, payload) => {
        const book = client.role?.bounties;
        const place = payload.readInt32();
        const wanted = book?.offers[place - 1];
        if (!book || wanted?.state !== FREE || !pays(client, book)) return;
        const before = book.offers[book.taken - 1];
        if (before?.state === TAKEN) before.state = FREE;
        wanted.state = TAKEN;
        Object.assign(book, { taken: place, kills: 0 });
      },
      tellBounties,
    );
    game.on(Commands.C2762, (client, payload) => {
      const book = client.role?.bounties;
      const bounty = book?.offers[payload.readInt32() - 1];
      const isDue = book && bounty?.state === TAKEN && book.kills >= bounty.num && pays(client, book);
      if (isDue && giveOrSay(client, bountyRewards[bounty.star])) {
        bounty.state = FINISHED;
        Object.assign(book, { taken: 0, kills: 0, left: book.left - 1 });
      }
      tellBounties(client);
    });
    game.when('kill', (client, killed) => {
      const book = client.role?.bounties;
      if (!book || book.offers[book.taken - 1]?.boss !== killed.entry) return;
      book.kills++;
      client.send(Commands.C2765, (bytes) => bytes.writeInt32(book.taken).writeInt32(book.kills));
    });
  },
};
