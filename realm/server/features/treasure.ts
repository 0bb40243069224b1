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
    /** Treasure points, and the grand prizes that the player has won, newest first. */
    hunt: { points: number; log: TreasureLog[] };
    huntToday: {
      /** Number of today's draws. */
      draws: number;
      /** Ids of the claimed rewards for today's draws. */
      taken: number[];
      /** How often the player has bought each limited good today, by its id. */
      bought: Record<number, number>;
      /** Number of the player's fortune for today, which the window shows. */
      fortune: number;
    };
  }
}

/** Answers to refused requests. The client has a text for each one. */
const Refusal = { cannotPay: 1, treasureBagFull: 3, tooFewPoints: 4, limitReached: 5, bagFull: 6 } as const;
const DONE = 0;
/** Number of slots of the treasure bag. */
const TREASURE_SLOTS = 300;
/** Average number of draws that a player needs to win a grand prize. */
const DRAWS_FOR_PRIZE = 12;
/** Number of prizes in each log. */
const LOG_LENGTH = 30;
/** How often a player can buy a good with one request. */
const MOST_AT_ONCE = 999;

/** The treasure hunt: players draw items, and get points with which they buy others. */
export const treasure: Feature = {
  fields: () => ({ hunt: { points: 0, log: [] } }),
  daily: () => ({
    huntToday: { draws: 0, taken: [], bought: {}, fortune: 1 + Math.floor(Math.random() * FORTUNES.length) },
  }),

  start(game) {
    const hunt = new TreasureHunt(game);
    /** Answers a request only if it is refused. `run` returns a code of `Refusal`, or `DONE`. */
    const answerRefusals = (
      command: Commands,
      run: (client: Client, role: Role, id: number, times: number) => number,
    ) =>
      game.on(command, (client, payload) => {
        const id = payload.readInt32();
        const times = payload.bytesAvailable >= 4 ? payload.readInt32() : 0;
        const code = client.role ? run(client, client.role, id, times) : DONE;
        if (code !== DONE) client.send(Commands.C2823, (bytes) => bytes.writeByte(code));
      });
    answerRefusals(Commands.C2818, (client, role, id) => hunt.draw(client, role, id));
    answerRefusals(Commands.C2819, buy);
    answerRefusals(Commands.C2820, claimDailyReward);
    game.on(Commands.C2816, (client) => {
      if (client.role) takeAllOut(client, client.role);
    });
    game.on(Commands.C2817, (client) => {
      tellState(client);
      hunt.tellPrizes(client);
    });
    game.on(Commands.C2821, (client) => hunt.tellLog(client));
    game.when('newDay', tellState);
  },
};

/** Sends the player's points, his draws and purchases of today, and his fortune. */
function tellState(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { draws: dailyCount, taken, bought, fortune } = role.huntToday;
  const purchases = Object.entries(bought);
  client.send(Commands.C2817, (bytes) => {
    writeFields(bytes, STATE, { integral: role.hunt.points, dailyCount, fortune }).writeInt32(taken.length);
    for (const id of taken) bytes.writeInt32(id);
    bytes.writeInt32(purchases.length);
    for (const [id, times] of purchases) writeFields(bytes, BOUGHT, { id: Number(id), times });
  });
}

// The treasure bag, which receives the drawn items

const itemsInTreasureBag = ({ items }: Role): BagItem[] =>
  items.filter(({ container }) => container === Container.Treasure);

/** Puts an item into a slot of its own. The caller has checked that there is one. */
function putIntoTreasureBag(client: Client, role: Role, [configId, num]: Amount): void {
  const container = Container.Treasure;
  const slot = freeSlot(role, container);
  role.items.push({ id: newId(role), configId, container, slot, num });
  tellSlot(client, container, slot);
}

/** Moves an item from the treasure bag into the ordinary one. Returns false when it has no room. */
export function takeOut(client: Client, item: BagItem): boolean {
  // The item is given anew, because money becomes a number, and stacks may need several slots.
  if (!giveOrSay(client, [[item.configId, item.num]])) return false;
  take(client, item, item.num);
  return true;
}

/** Empties the treasure bag, until the ordinary bag is full. */
function takeAllOut(client: Client, role: Role): void {
  for (const item of itemsInTreasureBag(role)) {
    if (!takeOut(client, item)) return;
  }
}

// Points and daily rewards

/** Buys a good for treasure points. */
function buy(client: Client, role: Role, id: number, times: number): number {
  const good = goods[id - 1];
  if (!good || !Number.isInteger(times) || times < 1 || times > MOST_AT_ONCE) return Refusal.tooFewPoints;
  const { bought } = role.huntToday;
  const timesToday = (bought[id] ?? 0) + times;
  const price = good.price * times;
  const [item, count] = good.goods;
  if (good.limit > 0 && timesToday > good.limit) return Refusal.limitReached;
  if (role.hunt.points < price) return Refusal.tooFewPoints;
  if (!giveAll(client, [[item, count * times]])) return Refusal.bagFull;
  role.hunt.points -= price;
  if (good.limit > 0) bought[id] = timesToday;
  tellState(client);
  return DONE;
}

/** Gives the reward for a number of draws, once a day. */
function claimDailyReward(client: Client, role: Role, id: number): number {
  const { taken, draws: drawsToday } = role.huntToday;
  const row = dailyTreasures[id - 1];
  if (!row || row.draws > drawsToday || taken.includes(id)) return Refusal.limitReached;
  if (!giveAll(client, [row.reward])) return Refusal.bagFull;
  taken.push(id);
  tellState(client);
  return DONE;
}

// Drawing items and grand prizes

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];

/** The draws of all players. There is a limited number of each grand prize for all of them together. */
class TreasureHunt {
  private draws = 0;
  /** Ids of the grand prizes that were won. */
  private won: number[] = [];
  /** The latest winners, newest first. */
  private log: TreasureLog[] = [];

  constructor(private readonly game: Game) {}

  /**
   * Draws items when the player has pressed one of the buttons. `id` is the number of the button. Returns a code of
   * `Refusal`, or `DONE`.
   */
  draw(client: Client, role: Role, id: number): number {
    const button = draws[id - 1];
    if (!button) return Refusal.cannotPay;
    const freeSlots = TREASURE_SLOTS - itemsInTreasureBag(role).length;
    if (freeSlots < 1) return Refusal.treasureBagFull;
    if (!pay(client, [[TOKEN, button.price]])) return Refusal.cannotPay;
    const oldLog = this.log;
    const items = this.drawItems(role, button.count);
    role.hunt.points += button.count;
    role.huntToday.draws += button.count;
    for (const item of items.slice(0, freeSlots)) putIntoTreasureBag(client, role, item);
    giveOrPost(this.game, client, items.slice(freeSlots));
    client.send(Commands.C2818, (bytes) => {
      bytes.writeInt32(items.length);
      for (const [item, num] of items) bytes.writeInt32(item).writeInt32(num);
    });
    tellState(client);
    this.tellPrizes(client);
    this.tellLog(client);
    this.tellOthers(client, { hasNewWinner: this.log !== oldLog });
    return DONE;
  }

  /** Draws `count` times, and adds up equal items. */
  private drawItems(role: Role, count: number): Amount[] {
    const sums = new Map<number, number>();
    for (let i = 0; i < count; i++) {
      const [item, num] = this.drawItem(role);
      sums.set(item, (sums.get(item) ?? 0) + num);
    }
    return [...sums];
  }

  /** Most draws bring an ordinary item, and a few of them a grand prize that is still left. */
  private drawItem(role: Role): Amount {
    this.draws++;
    if (Math.random() * DRAWS_FOR_PRIZE >= 1) return pick(trifles);
    const prizesLeft = this.listPrizesLeft();
    if (prizesLeft.length === 0) return pick(trifles);
    const id = pick(prizesLeft);
    this.won.push(id);
    const entry = { name: role.name, itemId: prizes[id - 1].item, num: 1 };
    this.log = [entry, ...this.log].slice(0, LOG_LENGTH);
    role.hunt.log = [entry, ...role.hunt.log].slice(0, LOG_LENGTH);
    return [entry.itemId, 1];
  }

  /** The ids of the grand prizes that nobody has won, each as often as it is left. */
  private listPrizesLeft(): number[] {
    return prizes.flatMap(({ number }, i) => {
      const id = i + 1;
      const timesWon = this.won.filter((one) => one === id).length;
      return Array.from({ length: Math.max(number - timesWon, 0) }, () => id);
    });
  }

  /** Tells how often all players have drawn, and which grand prizes were won. */
  tellPrizes(client: Client): void {
    client.send(Commands.C2815, (bytes) => {
      bytes.writeInt32(this.draws).writeInt32(this.won.length);
      for (const id of this.won) bytes.writeInt32(id);
    });
  }

  /** Tells all players except the one who has drawn. */
  private tellOthers(client: Client, { hasNewWinner }: { hasNewWinner: boolean }): void {
    for (const { id } of this.game.players()) {
      const other = this.game.clientOf(id);
      if (!other || other === client) continue;
      this.tellPrizes(other);
      if (hasNewWinner) this.tellLog(other);
    }
  }

  /** Sends the latest winners of grand prizes, and the player's own ones. */
  tellLog(client: Client): void {
    const own = client.role?.hunt.log ?? [];
    client.send(Commands.C2821, (bytes) => {
      bytes.writeInt32(this.log.length);
      for (const entry of this.log) writeFields(bytes, WON, entry);
      bytes.writeInt32(own.length);
      for (const entry of own) writeFields(bytes, OWN_WON, entry);
    });
  }
}
