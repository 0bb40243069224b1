import type { Amount, Creature, Deed } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Thing } from '../base/things';

/**
 * The events that features listen to with `game.when`, and their arguments. When a companion or a summoned beast
 * attacks, the attacker is its owner.
 */
export interface GameEvents {
  /** A role is about to enter the game. Moves it home if it was saved on a map to which it can't return. */
  beforeLogin: [role: Role];
  /** The client has received its role. Send it here what it doesn't ask for. */
  login: [client: Client];
  /** The player has left the game, or has lost the connection. */
  logout: [client: Client];
  /** A new day has begun for a connected player; the daily fields of the role are already reset. */
  newDay: [client: Client];
  /** The player has entered a map. Also sent for the first map after the login. */
  enterMap: [client: Client];
  /** A player, monster or other object has come into the player's view. */
  appear: [client: Client, id: number];
  /** A monster or computer player has lost health. */
  hurt: [target: Thing, damage: number, attackerId: number];
  /** An attack of the player has hit a target. */
  playerHit: [client: Client, targetId: number, damage: number];
  /** The player has lost health through an attack, and is still alive. */
  playerHurt: [client: Client, attackerId: number, damage: number, isMagic: boolean];
  /**
   * The player has killed a monster, perhaps from another map: with poison, for example. Use `whenKillCounts` to count
   * kills: a boss also counts for his team.
   */
  kill: [client: Client, creature: Creature, killed: Thing];
  /** An item that belongs to the player has dropped. */
  drop: [client: Client, itemId: number];
  /** The player has died; `killerId` is 0 when nobody killed him. */
  death: [client: Client, killerId: number];
  /** A dead player is about to revive in the town, or at the entrance of another map. */
  reviveInTown: [client: Client];
  /** A team leaves for a dungeon: its captain, its other players, and its computer players. */
  teamDepart: [captain: Client, players: readonly Client[], computerPlayers: readonly Thing[]];
  /** The player has done something that a task may count. */
  deed: [client: Client, deed: Deed];
  /** The player has got his second job. */
  secondJob: [client: Client];
  /** The player has recharged some ingots. `goods` is the id of the goods that he has paid for directly; 0 for none. */
  recharge: [client: Client, ingots: number, goods: number];
  /**
   * Items are put up for auction. `guild` is the id of the guild that may bid, 'city' for the guild that holds the
   * city, or 0 for everybody. The members of the guild `sharedBy` divide a part of the proceeds.
   */
  auction: [lots: readonly Amount[], guild: number | 'city', sharedBy?: number];
  /** The player has chosen an answer in the talk with an NPC. */
  talkChoice: [client: Client, npc: number, choice: number];
  /** The player has put on a piece of equipment. */
  wear: [client: Client, itemId: number];
  /** The player has made an item. */
  craft: [client: Client, itemId: number];
  /** A player has a new name. Lists that contain his old name must be changed. */
  rename: [role: Role, oldName: string];
  /** The player has reached a higher level. */
  levelUp: [client: Client];
}
