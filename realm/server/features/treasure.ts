import {
  BOUGHT,
  OWN_WON,
  STATE,
  type TreasureLog,
  WON,
} from '../../../src/features/activity/treasure/records';
import { Commands } from '../../../src/net/Commands';
import { writeFields } from '../../../src/net/fields';
import {
  dailyTreasures,
  draws,
  FORTUNES,
  goods,
  prizes,
  TOKEN,
  trifles,
} from '../../content/features/treasure';
import type { Amount } from '../../content/tables/rows';
import { freeSlot, giveAll, newId, pay, take, tellSlot } from '../base/bag';
import type { Client } from '../base/Client';
import { type BagItem, Container, type Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    hunt: { points: number; log: TreasureLog[] };
    /** Draws of the day, rewards taken for them, things bought by their row, and the day's fortune. */
    huntToday: { draws: number; taken: number[]; bought: Record<number, number>; fortune: number };
  }
}

const Refusal = { poor: 1, full: 3, points: 4, limit: 5, noRoom: 6 } as const;
/** One of so many draws brings a great prize. */
const PRIZE_EVERY = 12;
const LOGGED = 30;

/** Lays something into the treasure bag, on a pile of its own. */
function stow(client: Client, role: Role, [configId, num]: Amount): void {
  const container = Container.Treasure;
  const slot = freeSlot(role, container);
  const item: BagItem = { id: newId(role), configId, container, slot, num };
  role.items.push(item);
  tellSlot(client, container, slot);
}

/** Takes a pile out of the treasure bag: in the pack it is money, or as many piles as such things make. */
export function takeOut(client: Client, pile: BagItem): boolean {
  const isOut = giveOrSay(client, [[pile.configId, pile.num]]);
  if (isOut) take(client, pile, pile.num);
  return isOut;
}

/** The hoard that all players draw from. */
class Hoard {
  private drawn = 0;
  /** Great prizes that were won, by their row. */
  private won: number[] = [];
  private log: TreasureLog[] = [];

  constructor(private readonly game: Game) {}

  tellAll(client: Client): void {
    this.tellState(client);
    this.tellPrizes(client);
    this.tellLog(client);
  }

  tellState(client: Client): void {
    const { role } = client;
    if (!role) return;
    const { draws: dailyCount, taken, bought, fortune } = role.huntToday;
    client.send(Commands.C2817, (bytes) => {
      writeFields(bytes, STATE, { integral: role.hunt.points, dailyCount, fortune }).writeInt32(taken.length);
      for (const id of taken) bytes.writeInt32(id);
      const rows = Object.entries(bought);
      bytes.writeInt32(rows.length);
      for (const [id, times] of rows) writeFields(bytes, BOUGHT, { id: Number(id), times });
    });
  }

  tellPrizes(client: Client): void {
    client.send(Commands.C2815, (bytes) => {
      bytes.writeInt32(this.drawn).writeInt32(this.won.length);
      for (const id of this.won) bytes.writeInt32(id);
    });
  }

  tellLog(client: Client): void {
    const own = client.role?.hunt.log ?? [];
    client.send(Commands.C2821, (bytes) => {
      bytes.writeInt32(this.log.length);
      for (const entry of this.log) writeFields(bytes, WON, entry);
      bytes.writeInt32(own.length);
      for (const entry of own) writeFields(bytes, OWN_WON, entry);
    });
  }

  /** Draws for a player; returns why not. */
  draw(client: Client, role: Role, row: number): number {
    const { count, price } = draws[row - 1] ?? {};
    if (!count) return Refusal.poor;
    const free = 300 - role.items.filter(({ container }) => container === Container.Treasure).length;
    if (free < 1) return Refusal.full;
    if (!pay(client, [[TOKEN, price]])) return Refusal.poor;
    const found = new Map<number, number>();
    for (let i = 0; i < count; i++) {
      const [item, num] = this.find(role);
      found.set(item, (found.get(item) ?? 0) + num);
    }
    role.hunt.points += count;
    role.huntToday.draws += count;
    const things = [...found];
    for (const one of things.slice(0, free)) stow(client, role, one);
    giveOrPost(this.game, client, things.slice(free));
    client.send(Commands.C2818, (bytes) => {
      bytes.writeInt32(things.length);
      for (const [item, num] of things) bytes.writeInt32(item).writeInt32(num);
    });
    this.tellAll(client);
    for (const other of this.game.players()) {
      const neighbour = this.game.clientOf(other.id);
      if (neighbour && neighbour !== client) this.tellPrizes(neighbour);
    }
    return 0;
  }

  buy(client: Client, role: Role, row: number, times: number): number {
    const good = goods[row - 1];
    if (!good || !Number.isInteger(times) || times < 1 || times > 999) return Refusal.points;
    const { bought } = role.huntToday;
    const after = (bought[row] ?? 0) + times;
    if (good.limit > 0 && after > good.limit) return Refusal.limit;
    if (role.hunt.points < good.price * times) return Refusal.points;
    if (!giveAll(client, [[good.goods[0], good.goods[1] * times]])) return Refusal.noRoom;
    role.hunt.points -= good.price * times;
    if (good.limit > 0) bought[row] = after;
    this.tellState(client);
    return 0;
  }

  claim(client: Client, role: Role, id: number): number {
    const { taken, draws: made } = role.huntToday;
    const daily = dailyTreasures[id - 1];
    if (!daily || daily.draws > made || taken.includes(id)) return Refusal.limit;
    if (!giveAll(client, [daily.reward])) return Refusal.noRoom;
    taken.push(id);
    this.tellState(client);
    return 0;
  }

  /** Empties the treasure bag into the pack, as far as there is room. */
  takeAllOut(client: Client, role: Role): void {
    for (const item of role.items.filter(({ container }) => container === Container.Treasure))
      if (!takeOut(client, item)) return;
  }

  /** What a single draw brings: mostly trifles, now and then a great prize that is still there. */
  private find(role: Role): Amount {
    this.drawn++;
    const oneOf = <T>(all: readonly T[]): T => all[Math.floor(Math.random() * all.length)];
    if (Math.random() * PRIZE_EVERY >= 1) return oneOf(trifles);
    const left = prizes.flatMap(({ number }, i) => {
      const taken = this.won.filter((id) => id === i + 1).length;
      return Array.from({ length: Math.max(number - taken, 0) }, () => i + 1);
    });
    if (left.length === 0) return oneOf(trifles);
    const id = oneOf(left);
    this.won.push(id);
    const entry = { name: role.name, itemId: prizes[id - 1].item, num: 1 };
    this.log = [entry, ...this.log].slice(0, LOGGED);
    role.hunt.log = [entry, ...role.hunt.log].slice(0, LOGGED);
    return [entry.itemId, 1];
  }
}

/** The hunt for treasure. */
export const treasure: Feature = {
  fields: () => ({ hunt: { points: 0, log: [] } }),
  daily: () => ({
    huntToday: { draws: 0, taken: [], bought: {}, fortune: 1 + Math.floor(Math.random() * FORTUNES.length) },
  }),

  start(game) {
    const hoard = new Hoard(game);
    /** Only refusals are told: what was done shows by itself. */
    const answer = (
      command: Commands,
      run: (client: Client, role: Role, one: number, two: number) => number,
    ) =>
      game.on(command, (client, payload) => {
        const one = payload.readInt32();
        const two = payload.bytesAvailable >= 4 ? payload.readInt32() : 0;
        const code = client.role ? run(client, client.role, one, two) : 0;
        if (code) client.send(Commands.C2823, (bytes) => bytes.writeByte(code));
      });
    answer(Commands.C2818, (client, role, row) => hoard.draw(client, role, row));
    answer(Commands.C2819, (client, role, row, times) => hoard.buy(client, role, row, times));
    answer(Commands.C2820, (client, role, id) => hoard.claim(client, role, id));
    game.on(Commands.C2816, (client) => client.role && hoard.takeAllOut(client, client.role));
    game.on(Commands.C2817, (client) => {
      hoard.tellState(client);
      hoard.tellPrizes(client);
    });
    game.on(Commands.C2821, (client) => hoard.tellLog(client));
    game.when('newDay', (client) => hoard.tellState(client));
  },
};
