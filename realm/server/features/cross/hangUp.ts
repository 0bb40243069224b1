import { Commands } from '../../../../src/net/Commands';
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
import { pay } from '../../base/bag';
import type { Client } from '../../base/Client';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import { say } from '../../base/say';
import { monster, type Thing } from '../../base/things';
import type { Visit } from '../../world/Copies';
import type { Feature } from '../../world/Game';
import { townsman } from '../../world/inhabitants';
import { giveOrSay } from '../giveOrSay';

type Counts = Partial<Record<number, number>>;

declare module '../../base/records' {
  interface Role {
    /** What the player has done on the hang-up maps in all; claimed rewards with their time. */
    wilds: { counts: Counts; claimed: Counts };
    /** The same of today; a ticket opens the maps for the day. */
    wildsToday: { counts: Counts; claimed: Counts; isOpen: boolean };
  }
}

const [HERD_SIZE, RIVALS] = [34, [17, 24]];
/** Recharged so much today, in hundredths, nobody needs a ticket. */
const RECHARGED = 1000;
const Refusal = { time: 3, ticket: 4 } as const;
const Claim = { done: 0, unknown: 1, open: 2, taken: 3, saidWhy: 5 } as const;

/** What the client is told of it: lists within the text are texts themselves. */
function achievementsOf({ wilds, wildsToday, rechargedToday = 0 }: Role): Record<string, unknown> {
  const pairs = (counts: Counts) =>
    JSON.stringify(Object.entries(counts).map(([id, count]) => [Number(id), count]));
  return {
    type_param_data: pairs(wilds.counts),
    daily_type_param_data: pairs(wildsToday.counts),
    reward_data: pairs({ ...wilds.claimed, ...wildsToday.claimed }),
    can_enter_map: wildsToday.isOpen || rechargedToday >= RECHARGED,
  };
}

/** Maps between servers on which one may hang up for some hours a day. */
export const hangUp: Feature = {
  fields: () => ({ wilds: { counts: {}, claimed: {} } }),
  daily: () => ({ wildsToday: { counts: {}, claimed: {}, isOpen: false } }),

  start(game) {
    let visit: Visit | undefined;
    let king: Thing | undefined;
    const tell = (client: Client): void => {
      if (client.role) client.sendJson(Commands.C2563, achievementsOf(client.role));
    };
    const tellMarks = (client: Client): void => {
      const isDead = king !== undefined && king.hp <= 0;
      const time = king?.lastDeath?.returnsAt ?? 0;
      const marks = wildsMarks.map(({ id, type }) => ({
        id,
        type,
        state: type === 1 && isDead ? 1 : 0,
        time,
      }));
      client.sendJson(Commands.C2560, marks);
    };
    const count = (role: Role, what: number, more = 1): void => {
      for (const { counts } of [role.wilds, role.wildsToday]) counts[what] = (counts[what] ?? 0) + more;
    };
    const copy = game.copy({
      scene: WILDS,
      revival: { price: 0 },
      onOpen(opened) {
        visit = opened;
        for (const creature of creatures) {
          const isKing = creature.entry === BEAST_KING;
          const [{ x, y }] = wildsMarks;
          for (let i = 0; creature.entry === HERD && i < HERD_SIZE; i++)
            opened.add(monster(creature, WILDS, { x: 52, y: 64, reach: 22 }), { respawns: true });
          if (isKing) king = opened.add(monster(creature, WILDS, { x, y, reach: 3 }), { respawns: true });
        }
        for (const [i, number] of RIVALS.entries()) {
          const home = { x: 56 - i * 8, y: 72 - i * 6, reach: 10 };
          opened.add(
            { ...townsman(number, home), mount: 0, mind: 'adventure', level: 40, hp: 4000 },
            { respawns: true },
          );
        }
      },
      onKill(client, { guests }, { entry }) {
        if (!client.role) return;
        count(client.role, Count.kills);
        game.world.after(100, () => tell(client));
        if (entry !== BEAST_KING) return;
        count(client.role, Count.kings);
        for (const guest of guests) game.world.after(100, () => tellMarks(guest));
      },
      onLeave(_client, left) {
        if (left.guests.size === 0) visit = undefined;
      },
    });

    game.answer(Commands.C2561, (client, role) => {
      if ((role.wildsToday.counts[Count.seconds] ?? 0) >= WILDS_SECONDS) return Refusal.time;
      if (!achievementsOf(role).can_enter_map) {
        if (!pay(client, [[WILDS_TICKET, 1]])) return Refusal.ticket;
        role.wildsToday.isOpen = true;
      }
      copy.enter(client, visit);
      tellMarks(client);
      return 0;
    });
    game.on(Commands.C2562, (client) => void copy.leave(client));
    game.on(Commands.C2563, tell);
    game.answer(Commands.C2564, (client, role, payload) => {
      const id = payload.readInt32();
      const deed = wildsDeeds.find((one) => one.id === id);
      const book = deed?.isDaily ? role.wildsToday : role.wilds;
      if (!deed) return Claim.unknown;
      if (book.claimed[id]) return Claim.taken;
      if ((book.counts[deed.count] ?? 0) < deed.times) return Claim.open;
      if (!giveOrSay(client, [deed.reward])) return Claim.saidWhy;
      book.claimed[id] = unixTime();
      tell(client);
      return Claim.done;
    });
    game.every(1000, () => {
      for (const client of visit?.guests ?? []) {
        const { counts } = client.role?.wildsToday ?? {};
        if (!counts) continue;
        const seconds = (counts[Count.seconds] ?? 0) + 1;
        counts[Count.seconds] = seconds;
        if (seconds < WILDS_SECONDS) continue;
        say(client, '今日停留时间已用完，您已离开');
        copy.leave(client, 'timeUp');
      }
    });
    game.dayData.achievements = (role) => JSON.stringify(achievementsOf(role));
  },
};
