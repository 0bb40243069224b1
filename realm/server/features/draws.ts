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
    /** When the next draw costs nothing. */
    freeDrawAt: number;
  }
}

const SINGLE = 1;
const TIMES: Record<number, number> = { [SINGLE]: 1, 2: 10 };
const FREE_EVERY = 600;
/** One of so many draws brings a companion; of ten, one does for certain. */
const COMPANION_EVERY = 4;

/** The most of each kind that a single draw brings. */
const MOST_FOOD = 5;
const MOST: readonly Amount[] = [
  ...EXPERIENCE.map((food): Amount => [food, MOST_FOOD]),
  cards.map(({ souls }) => souls).reduce((one, other) => (other[1] > one[1] ? other : one)),
];

const oneOf = <T>(all: readonly T[]): T => all[Math.floor(Math.random() * all.length)];
/** The first turn brings free draws. */
const isFree = (role: Role, kind: number): boolean =>
  kind === SINGLE && role.turn.level > 0 && role.freeDrawAt <= unixTime();

/** A companion comes to a player who doesn't have it yet. */
export function addCompanion({ companions }: Role, id: number): boolean {
  if (companions.some((one) => one.id === id)) return false;
  companions.push({ id, star: 0, slot: 0 });
  return true;
}

/** What a single draw brings: mostly food for companions, now and then a companion. */
function draw(isLucky: boolean): Amount {
  if (isLucky || Math.random() * COMPANION_EVERY < 1) return [oneOf(cards).item, 1];
  return [oneOf(EXPERIENCE), MOST_FOOD - Math.floor(Math.random() * 4)];
}

export function tellDraws(client: Client): void {
  const { role } = client;
  if (role) client.sendJson(Commands.C2658, { free_time: role.freeDrawAt, ...offerFields(role) });
}

/** Draws companions; nothing happens when the draw can't be paid. */
export function drawCompanions(client: Client, kind: number): void {
  const { role } = client;
  client.sendJson(Commands.C2651, role ? drawnBy(client, role, kind) : []);
  tellDraws(client);
}

/** What a draw brings; nothing when it is refused. */
function drawnBy(client: Client, role: Role, kind: number): Amount[] {
  const cost = drawCosts[kind];
  if (!cost) return [];
  const times = TIMES[kind];
  const price = isFree(role, kind) ? [] : [cost];
  // Several draws may bring something of each kind.
  const mayCome = times > 1 ? [MOST.map(([id, num]): Amount => [id, num * times])] : MOST.map((one) => [one]);
  if (!mayCome.every((things) => hasRoom(role, things, price))) {
    sayBagFull(client);
    return [];
  }
  if (price.length === 0) role.freeDrawAt = unixTime() + FREE_EVERY;
  else if (!pay(client, price)) return [];
  const rewards = Array.from({ length: times }, (_, i) => draw(times > 1 && i === 0));
  for (const [item, count] of rewards) {
    const card = cards.find((one) => one.item === item);
    if (!card) give(client, item, count);
    else if (addCompanion(role, card.companion))
      client.send(Commands.C2654, (bytes) => bytes.writeInt32(card.companion));
    else give(client, ...card.souls);
  }
  return rewards;
}

/** Draws of companions. Requests come through the commands that they share with the summon slots. */
export const draws: Feature = {
  fields: () => ({ freeDrawAt: 0 }),
  start(game) {
    game.when('login', tellDraws);
  },
};
