import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { burstNeeds, DRAGON_TOP, dragonGift, dragonNeeds } from '../../content/features/turns';
import type { Amount, Creature } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Game, GameMaster } from '../world/Game';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';

declare module '../base/records' {
  interface Role {
    dragon: {
      level: number;
      /** The gifts for the dragon soul's levels that the player has claimed, one bit for each. */
      gifts: number;
      /** Experience towards the next level. */
      value: number;
      /** Energy towards the next burst (a killed boss that drops more items). */
      energy: number;
      /** Whether bursts happen automatically. */
      isAuto: boolean;
      /** Number of super bursts that the player still has. */
      supers: number;
      /** The rare items that super bursts have dropped. */
      won: Amount[];
    };
    /** Today's bursts: how many are left, and how many there were. */
    bursts: { left: number; made: number };
  }
}

const DONE = 0;
const REFUSED = 1;
/** Experience and energy for killing a boss. */
const GAIN_BY_BOSS = 20;
/** Experience and energy for killing an ordinary monster. */
const GAIN_BY_MONSTER = 2;
/** The items that each burst drops. */
const BURST_DROPS: readonly Amount[] = [
  [1_019_000, 2000],
  [12_002, 1],
  [12_003, 1],
  [15_201, 1],
  [1_019_095, 10],
];
/** A super burst drops one more item. These come one after the other, and then again from the first. */
const SUPER_DROPS: readonly Amount[] = [
  [12_004, 2],
  [13_026, 1],
  [13_003, 2],
  [15_201, 10],
  [14_002, 20],
];

/**
 * The dragon soul, which awakes with the first reincarnation. Kills give it experience and energy. With enough energy, a
 * killed boss bursts: it drops more items.
 */
export function addDragonSoul(game: Game): void {
  game.on(Commands.C2725, tellOwnDragon);
  game.when('newDay', tellOwnDragon);
  game.on(Commands.C2727, (client, payload) => claimGift(client, payload.readInt32()), tellOwnDragon);
  game.on(Commands.C2728, setAutomatic, tellOwnDragon);
  game.on(Commands.C2729, tellRareDrops);
  game.when('login', tellRareDrops);
  game.gmCommand('burst', 'readies a burst of the dragon soul', addEnergy);
}

export function tellDragon(client: Client, { dragon, bursts }: Role): void {
  const { level, gifts, value, energy, isAuto, supers } = dragon;
  const fields = [level, gifts, value, energy, bursts.left, isAuto ? 1 : 0, bursts.made, supers];
  client.send(Commands.C2725, (bytes) => {
    for (const field of fields) bytes.writeInt32(field);
  });
}

function tellOwnDragon(client: Client): void {
  if (client.role) tellDragon(client, client.role);
}

function claimGift(client: Client, level: number): void {
  const dragon = client.role?.dragon;
  const bit = 1 << (level - 1);
  const isReached = dragon !== undefined && level >= 1 && level <= dragon.level;
  const isGiven = isReached && (dragon.gifts & bit) === 0 && giveOrSay(client, dragonGift(level));
  if (isGiven) dragon.gifts |= bit;
  client.send(Commands.C2727, (bytes) => bytes.writeUint8(isGiven ? DONE : REFUSED));
}

function setAutomatic(client: Client, payload: GameByteArray): void {
  if (client.role) client.role.dragon.isAuto = payload.readInt32() === 1;
  client.send(Commands.C2728, (bytes) => bytes.writeUint8(DONE));
}

function addEnergy({ client, role }: GameMaster): void {
  role.dragon.energy += 200;
  tellDragon(client, role);
}

// Experience and energy that the dragon soul gets for kills

/**
 * Gives experience and energy for a kill to the player's team, except to those who haven't reincarnated yet. `team` includes
 * the player himself.
 */
export function feedDragons(game: Game, client: Client, team: readonly Client[], killed: Creature): void {
  for (const member of team) {
    const { role } = member;
    if (!role || role.turn.level === 0) continue;
    feedDragon(role, killed);
    if (member === client && isBoss(killed)) burstIfReady(game, client, role);
    tellDragon(member, role);
  }
}

function feedDragon({ dragon }: Role, killed: Creature): void {
  const gain = isBoss(killed) ? GAIN_BY_BOSS : GAIN_BY_MONSTER;
  dragon.value += gain;
  dragon.energy += gain;
  while (dragon.level < DRAGON_TOP && dragon.value >= dragonNeeds(dragon.level + 1)) {
    dragon.level++;
    dragon.value -= dragonNeeds(dragon.level);
  }
}

// Bursts, in which a killed boss drops more items

/** Makes a burst if the player has enough energy. Each burst of a day needs more than the one before. */
function burstIfReady(game: Game, client: Client, role: Role): void {
  const { dragon, bursts } = role;
  const needs = burstNeeds(dragon.level);
  const need = needs[Math.min(bursts.made, needs.length - 1)];
  if (!dragon.isAuto || bursts.left < 1 || dragon.energy < need) return;
  dragon.energy -= need;
  bursts.left--;
  bursts.made++;
  burst(game, client, role);
}

/** Drops the items of a burst beside the player. */
function burst(game: Game, client: Client, { dragon }: Role): void {
  client.send(Commands.C2726);
  const drops = [...BURST_DROPS];
  if (dragon.supers > 0) {
    dragon.supers--;
    const rareItem = SUPER_DROPS[dragon.won.length % SUPER_DROPS.length];
    dragon.won.push(rareItem);
    drops.push(rareItem);
    tellRareDrops(client);
  }
  // Drops in a dungeon would be lost when the player goes home, so he gets the items at once.
  if (game.copies.visitOf(client)) giveOrPost(game, client, drops, '龙魂奖励');
  else {
    for (const [item, num] of drops) game.world.dropFor(client, item, num);
  }
}

function tellRareDrops(client: Client): void {
  const won = client.role?.dragon.won ?? [];
  client.send(Commands.C2729, (bytes) => {
    bytes.writeInt32(won.length);
    for (const [item, num] of won) bytes.writeInt32(item).writeInt32(num);
  });
}
