import type { Amount, Creature, Deed } from '../../content/tables/rows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Thing } from '../base/things';

/** What happens in the realm, and who and what it is about. Who strikes is named by his companions' owner. */
export interface GameEvents {
  /** A role is about to come into the game, and must go home first from where it can't come back to. */
  beforeLogin: [role: Role];
  /** A client has read its role, and hears what it doesn't ask for. */
  login: [client: Client];
  /** The session of a client ends. */
  logout: [client: Client];
  /** A day begins for a player who is there; the role's daily fields are new. */
  newDay: [client: Client];
  /** A player comes to a map, also to his first. */
  enterMap: [client: Client];
  /** Something comes into a player's view. */
  appear: [client: Client, id: number];
  /** Something that the realm moves loses hit points. */
  hurt: [target: Thing, lost: number, by: number];
  /** A player's own blow has struck somebody so hard. */
  playerHit: [client: Client, target: number, damage: number];
  /** A player has lost hit points to a blow. */
  playerHurt: [client: Client, by: number, lost: number, isMagic: boolean];
  /** A player has killed a monster, perhaps from afar. */
  kill: [client: Client, killed: Creature, fallen: Thing];
  /** Something has dropped that is a player's. */
  drop: [client: Client, itemId: number];
  /** A player falls; 0 when nobody's blow did it. */
  death: [client: Client, by: number];
  /** A fallen player is about to come to life again at home. */
  reviveInTown: [client: Client];
  /** A captain takes along the players of his team to where it fights, and those whom the realm plays. */
  teamDepart: [captain: Client, others: readonly Client[], mates: readonly Thing[]];
  /** A player has done something that tasks may ask for. */
  deed: [client: Client, deed: Deed];
  /** A player has got his second job. */
  secondJob: [client: Client];
  /** A player has recharged so many ingots, perhaps by buying some goods. */
  recharge: [client: Client, ingots: number, goods: number];
  /** Things are put up for auction: for a guild, for whoever holds the city, or with 0 for everybody. A guild may share. */
  auction: [lots: readonly Amount[], guild: number | 'city', sharedBy?: number];
  /** A player has taken a choice that somebody in the town offers. */
  talkChoice: [client: Client, npc: number, choice: number];
  /** A player has put something on. */
  wear: [client: Client, itemId: number];
  /** A player has made something. */
  craft: [client: Client, itemId: number];
  /** A player has another name; guilds and friends know him by it. */
  rename: [role: Role, before: string];
  /** A player has risen in level. */
  levelUp: [client: Client];
}
