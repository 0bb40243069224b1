import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import {
  companions as companionTable,
  EXPERIENCE,
  experienceOf,
  FIRST_COMPANIONS,
  HIGHEST_LEVEL,
  HIGHEST_STAR,
  levelNeeds,
  places,
  starCost,
} from '../../content/tables/companions';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { addCompanion } from './draws';
import { addFormation, tellFormation } from './formation';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { addSummonSlots } from './hatching';

interface Companion {
  id: number;
  star: number;
  /** The place beside the player; 0 when the companion stays at home. */
  slot: number;
  /** The star of the companion's card; `undefined` until the card is active. */
  card?: number;
}

declare module '../base/records' {
  interface Role {
    companions: Companion[];
    /** The data that all companions share. */
    formation: {
      level: number;
      exp: number;
      /** How companions fight: 0 attacks, 1 only follows, 2 guards. Old files have a `mode` with other meanings. */
      state: number;
      /** Places that the player has unlocked with an item. */
      unlocked: number[];
    };
  }
}

/** Sub-type of the items that bring a companion. */
const CONTRACT = 19;
/** Tables give shares in ten-thousandths. */
const WHOLE = 10_000;

/** Id of a row in the tables `HeroStar` and `HeroCard`. */
const keyOf = (id: number, star: number) => id * 100 + star;

function powerOf(role: Role, { id, star }: Companion): number {
  const quality = companionTable.find((one) => one.id === id)?.quality ?? 1;
  return quality * (400 + star * 260) + role.formation.level * 35;
}

/** The power of all companions together, for the ranking. */
export const companionsPower = (role: Role): number =>
  role.companions.reduce((sum, one) => sum + powerOf(role, one), 0);

/**
 * What one companion adds to an attribute of the player. The companion's star and card always count. How much the
 * shared level adds depends on the companion's place beside the player. At home it adds nothing.
 */
function bonusFrom(role: Role, companion: Companion, column: string): number {
  if (column === 'power') return companion.slot > 0 ? powerOf(role, companion) : 0;
  const star = keyOf(companion.id, companion.star);
  const growth = bonusFromRows('HeroStar', [star], 'grow') / WHOLE;
  const placeShare = places.find(({ slot }) => slot === companion.slot)?.share ?? 0;
  // The damage that companions add to a hit is the same on every place.
  const share = column === 'hurt' && placeShare > 0 ? 1 : placeShare / WHOLE;
  const byLevel = Math.floor(bonusFromRows('HeroLevel', [role.formation.level], column) * growth * share);
  const byStar = bonusFromRows('HeroStar', [star], column);
  if (companion.card === undefined) return byLevel + byStar;
  return byLevel + byStar + bonusFromRows('HeroCard', [keyOf(companion.id, companion.card)], column);
}

/** Gives the companions experience. Their level can rise only as far as the player's own level allows. */
function addExperience({ level: playerLevel, formation }: Role, gain: number): void {
  formation.exp += gain;
  while (formation.level < HIGHEST_LEVEL) {
    const needs = levelNeeds(formation.level);
    if (formation.exp < needs.exp || playerLevel < needs.player) return;
    formation.exp -= needs.exp;
    formation.level++;
  }
}

/** All experience that the companions have got since the first level. */
function totalExperience({ formation }: Role): number {
  let total = formation.exp;
  for (let level = 1; level < formation.level; level++) total += levelNeeds(level).exp;
  return total;
}

/** The food that is worth this much experience, with as few pieces as possible. A remainder is lost. */
function toFood(experience: number): Amount[] {
  const food: Amount[] = [];
  let left = experience;
  for (const item of [...EXPERIENCE].reverse()) {
    const count = Math.floor(left / experienceOf(item));
    left -= count * experienceOf(item);
    if (count > 0) food.push([item, count]);
  }
  return food;
}

function tellStars(client: Client): void {
  const { role } = client;
  const star = role?.companions.map((one) => [one.id, one.star, powerOf(role, one)]) ?? [];
  client.sendJson(Commands.C2640, { star });
}

function tellLevel(client: Client): void {
  const { level = 1, exp = 0 } = client.role?.formation ?? {};
  client.send(Commands.C2646, (bytes) => bytes.writeInt32(level).writeInt32(exp));
}

function tellCards(client: Client): void {
  const active = client.role?.companions.filter(({ card }) => card !== undefined);
  client.sendJson(Commands.C2642, { card: active?.map(({ id, card }) => [id, card]) });
}

/** Sends everything that depends on the shared level. */
function tellGrowth(client: Client): void {
  client.tellWholeRole();
  tellLevel(client);
  tellStars(client);
}

const tellResult = (client: Client, command: Commands, isDone: boolean) =>
  client.send(command, (bytes) => bytes.writeByte(isDone ? 0 : 1));

/** Runs when the player levels up. If the companions have enough experience, their level rises, too. */
function followLevelUp(client: Client): void {
  const { role } = client;
  if (!role) return;
  const levelBefore = role.formation.level;
  addExperience(role, 0);
  if (role.formation.level > levelBefore) tellGrowth(client);
}

function feed(client: Client, payload: GameByteArray): void {
  // The request begins with a companion, but all of them share the experience.
  payload.readInt32();
  const item = payload.readInt32();
  const count = payload.readInt32();
  const { role } = client;
  const gain = experienceOf(item) * count;
  const canEat = role !== null && role.formation.level < HIGHEST_LEVEL && count > 0 && gain > 0;
  const isFed = canEat && pay(client, [[item, count]]);
  if (isFed) addExperience(role, gain);
  tellResult(client, Commands.C2647, isFed);
  if (isFed) tellGrowth(client);
}

/** Gives a companion the next star. */
function addStar(game: Game, client: Client, payload: GameByteArray): void {
  const id = payload.readInt32();
  const companion = client.role?.companions.find((one) => one.id === id);
  const canRise = companion !== undefined && companion.star < HIGHEST_STAR;
  const isRaised = canRise && pay(client, starCost(companion.star));
  if (isRaised) companion.star++;
  client.send(Commands.C2641, (bytes) => bytes.writeInt32(isRaised ? 0 : 1));
  if (!isRaised) return;
  client.tellWholeRole();
  tellStars(client);
  tellFormation(game, client);
}

/** Activates the card of a companion, or raises its star. It can't have more stars than the companion. */
function raiseCard(client: Client, payload: GameByteArray): void {
  const id = payload.readInt32();
  const companion = client.role?.companions.find((one) => one.id === id);
  const next = (companion?.card ?? -1) + 1;
  const isRaised = companion !== undefined && next <= companion.star;
  if (isRaised) {
    companion.card = next;
    client.tellWholeRole();
  }
  // The cards must arrive before the answer: then the client's dialog shows the next step.
  tellCards(client);
  tellResult(client, Commands.C2643, isRaised);
}

/**
 * Sets the shared level back to 1, and gives the food back. The request names a companion of the player, who must be at
 * home.
 */
function resetLevel(game: Game, client: Client, payload: GameByteArray): void {
  const wanted = payload.readInt32();
  const { role } = client;
  const isAtHome = role?.companions.some(({ id, slot }) => id === wanted && slot === 0) ?? false;
  tellResult(client, Commands.C2649, isAtHome);
  if (!role || !isAtHome) return;
  giveOrPost(game, client, toFood(totalExperience(role)));
  role.formation.level = 1;
  role.formation.exp = 0;
  tellGrowth(client);
}

/**
 * The first contract for a companion brings him. Each further one brings souls. Returns the number of contracts that were
 * used.
 */
function useContracts(
  client: Client,
  role: Role,
  [id, soul, souls]: readonly number[],
  count: number,
): number {
  const used = addCompanion(client, role, id) ? 1 : 0;
  const left = count - used;
  return left === 0 || giveOrSay(client, [[soul, souls * left]]) ? count : used;
}

/** The companions: their level, stars and cards, their places beside the player, and the summon slots. */
export const companions: Feature = {
  fields: () => ({
    companions: companionTable.slice(0, FIRST_COMPANIONS).map(({ id }) => ({ id, star: 0, slot: 0 })),
    formation: { level: 1, exp: 0, state: 0, unlocked: [] },
    hatching: [],
  }),
  bonus: (role, column) => role.companions.reduce((sum, one) => sum + bonusFrom(role, one, column), 0),

  start(game) {
    game.onItemUse(CONTRACT, useContracts);
    game.when('levelUp', followLevelUp);
    game.on(Commands.C2640, tellStars);
    game.on(Commands.C2641, (client, payload) => addStar(game, client, payload));
    game.on(Commands.C2642, tellCards);
    game.on(Commands.C2643, raiseCard);
    game.on(Commands.C2646, tellLevel);
    game.on(Commands.C2647, feed);
    game.on(Commands.C2649, (client, payload) => resetLevel(game, client, payload));
    addFormation(game);
    addSummonSlots(game);
  },
};
