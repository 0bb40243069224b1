import { Commands } from '../../../src/net/Commands';
import { cards, drawCosts } from '../../content/features/draws';
import { EXPERIENCE } from '../../content/tables/companions';
import type { Amount } from '../../content/tables/rows';
import { give, hasRoom, pay } from '../base/bag';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { sayBagFull } from '../base/say';
import type { Feature } from '../world/Game';
import { offerFields } from './heroOffers';

declare module '../base/records' {
  interface Role {
    /** The second from which the next single draw is free. */
    freeDrawAt: number;
  }
}

/** The kind of draw that yields one item. */
const SINGLE = 1;
/** Number of items that each kind of draw yields. */
const ITEMS_PER_DRAW: Record<number, number> = { [SINGLE]: 1, 2: 10 };
/** Seconds from a free draw to the next one. */
const FREE_EVERY = 600;
/** On average, one item of this many is the card of a companion. If several are drawn, the first one always is. */
const ITEMS_PER_CARD = 4;

/** The most pieces of companion food that come at once. */
const MOST_FOOD = 5;
/** The most souls that a player gets for the card of a companion that he already has. */
const MOST_SOULS = cards
  .map(({ souls }) => souls)
  .reduce((most, souls) => (souls[1] > most[1] ? souls : most));
/** The largest amount of each item that a single draw can put into the bag. */
const LARGEST_GAINS: readonly Amount[] = [...EXPERIENCE.map((food): Amount => [food, MOST_FOOD]), MOST_SOULS];

const pick = <Item>(list: readonly Item[]): Item => list[Math.floor(Math.random() * list.length)];

/** Free draws begin with the first reincarnation. */
const isFree = (role: Role, kind: number): boolean =>
  kind === SINGLE && role.turn.level > 0 && role.freeDrawAt <= unixTime();

/** Gives a player a new companion, which makes him stronger. Returns false when he already has it. */
export function addCompanion(client: Client, { companions }: Role, id: number): boolean {
  if (companions.some((one) => one.id === id)) return false;
  companions.push({ id, star: 0, slot: 0 });
  client.tellWholeRole();
  return true;
}

/** Draws one item: food for companions, or the card of one. */
function drawItem({ isCardSure }: { isCardSure: boolean }): Amount {
  if (isCardSure || Math.random() * ITEMS_PER_CARD < 1) return [pick(cards).item, 1];
  return [pick(EXPERIENCE), MOST_FOOD - Math.floor(Math.random() * 4)];
}

/** Whether the bag has room for everything that a draw may yield, after its price is paid. */
function hasRoomForDraw(role: Role, count: number, price: readonly Amount[]): boolean {
  if (count === 1) return LARGEST_GAINS.every((gain) => hasRoom(role, [gain], price));
  // Each drawn item can be of another kind, so the bag must have room for all kinds.
  const allKinds = LARGEST_GAINS.map(([id, num]): Amount => [id, num * count]);
  return hasRoom(role, allKinds, price);
}

/** Gives a drawn item. A card brings its companion, or souls if the player already has the companion. */
function giveDrawn(client: Client, role: Role, [item, count]: Amount): void {
  const card = cards.find((one) => one.item === item);
  if (!card) {
    give(client, item, count);
  } else if (addCompanion(client, role, card.companion)) {
    client.send(Commands.C2654, (bytes) => bytes.writeInt32(card.companion));
  } else {
    give(client, ...card.souls);
  }
}

/** Pays for a draw, and gives what it yields. Returns nothing when the player can't pay or his bag is too full. */
function draw(client: Client, role: Role, kind: number): Amount[] {
  const cost = drawCosts[kind];
  if (!cost) return [];
  const count = ITEMS_PER_DRAW[kind];
  const price = isFree(role, kind) ? [] : [cost];
  if (!hasRoomForDraw(role, count, price)) {
    sayBagFull(client);
    return [];
  }
  if (price.length === 0) role.freeDrawAt = unixTime() + FREE_EVERY;
  else if (!pay(client, price)) return [];
  const drawn = Array.from({ length: count }, (_, i) => drawItem({ isCardSure: count > 1 && i === 0 }));
  for (const one of drawn) giveDrawn(client, role, one);
  return drawn;
}

/** Sends when the next draw is free, and the offers of the companions' shop, which are a part of the same message. */
export function tellDraws(client: Client): void {
  const { role } = client;
  if (role) client.sendJson(Commands.C2658, { free_time: role.freeDrawAt, ...offerFields(role) });
}

/** Answers a request to draw with the drawn items. The list is empty when nothing was drawn. */
export function drawCompanions(client: Client, kind: number): void {
  const { role } = client;
  client.sendJson(Commands.C2651, role ? draw(client, role, kind) : []);
  tellDraws(client);
}

/** The draws that bring companions. Their requests have the same number as those of the summon slots: see `hatching`. */
export const draws: Feature = {
  fields: () => ({ freeDrawAt: 0 }),
  start(game) {
    game.when('login', tellDraws);
  },
};
