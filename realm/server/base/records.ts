import type { AnimaType as Kind } from '../../../src/core/kinds';
import type { Entry } from '../../content/tables/entries';
import type { Clock } from './clock';

/** A saved role. The names of its fields are those of the client's role record. Features add fields by merging. */
export interface Role {
  id: number;
  account: string;
  name: string;
  /** Profession: 1 warrior, 2 mage, 3 taoist. */
  job: number;
  /** 1 for men, 2 for women. */
  sex: number;
  level: number;
  exp: number;
  gold: number;
  ingot: number;
  diamond: number;
  /** The map on which the role stands, and its cell. */
  sceneid: number;
  x: number;
  y: number;
  /** 0 when the role is dead. */
  hp: number;
  items: BagItem[];
  /** Id of the newest item or letter of this role. Ids are never used again, also not those of lost items. */
  lastId: number;
  /** Looks that replace those of the equipment, set by game masters and features. */
  looks: Partial<Looks>;
  /** The date for which the daily fields are valid. */
  day: string;
}

/** Saved data of the server itself, not of one role. Features add fields by merging. */
export interface RealmData {
  clock: Clock;
}

/** What a feature adds to every role. */
export interface RolePart {
  /** The first values of the feature's fields. Roles that were saved without these fields get them, too. */
  fields?(role: Role): Partial<Role>;
  /** Fields that are reset each day, with their first values. */
  daily?(role: Role): Partial<Role>;
  /** What the feature adds to an attribute of the role. `column` is the attribute's name. */
  bonus?(role: Role, column: string): number;
  /** Completes a new item of a player, for example with random attributes. */
  finishItem?(item: BagItem, role: Role): void;
  /** What the feature changes in the looks of the role. */
  looks?(role: Role): Partial<Looks>;
  /** Further fields of the record that the client gets of its own role. */
  record?(role: Role): Record<string, unknown>;
}

/** The parts of a role's inventory. */
export enum Container {
  Worn = 0,
  Pack = 1,
  Storage = 2,
  JewelBag = 4,
  /** Prizes of the treasure hunt that the player hasn't taken into his bag. */
  Treasure = 5,
}

export interface BagItem {
  id: number;
  /** Id of the item's row in the table of items. */
  configId: number;
  container: Container;
  /** Counted from 1. */
  slot: number;
  num: number;
  /** 1 for an item that can't be traded. */
  bind?: number;
  /** Seconds until an item with a time limit disappears. */
  left?: number;
  /** Extra attributes. */
  entries?: Entry[];
  /** Attributes from a fusion, as JSON. */
  merged?: string;
  /** The attributes that the last recasting offers in place of `merged`, as JSON. */
  recast?: string;
  /** Id of the fate item from which the fused attributes come. */
  fate?: number;
  isInsured?: boolean;
  /** For equipment of monsters: when, where and from which monster it dropped, and who got it. */
  origin?: { time: number; map: number; monster: string; owner: string };
}

/**
 * What the client shows of a player or object besides name, place and health. The names of the fields are those of the
 * client's records.
 */
export interface Looks {
  /** Body, with the dress. */
  clothtid: number;
  /** Weapon. */
  swordid: number;
  shieldid: number;
  hatid: number;
  titleId: number;
  /** Effect of the wardrobe. */
  dragonid: number;
  /** Soul card. */
  cardid: number;
  mount: number;
  /** Official rank, shown over the name. */
  meritorious: number;
  viplevel: number;
  sardo: number;
  /** Second profession; 0 for none. */
  job_blend: number;
  /** Index of the name's colour. */
  color: number;
  /** 1 for the captain of a team. */
  group: number;
  /** Id of the team; 0 for none. */
  groupid: number;
  /** Name of the guild. */
  faction: string;
  guildid: number;
  /** Side in the fight for flags: 1 red, 2 blue, 0 none. */
  flagteam: number;
  job: number;
  sex: number;
  /** 0 alive, 2 dead. */
  state: number;
  /** Bits of the states, such as dizzy, that keep the player from acting. */
  moveState: number;
  movespeed: number;
  attackSpeed: number;
  /** Id of a monster or collectable in its table. */
  entry: number;
  ownerId: number;
  /** Id of the player to whom a boss belongs; 0 for none. */
  belongId: number;
  bosstype: number;
  /** Number of health bars of a boss. */
  monsterhealthnum: number;
  /** Branded shield; 0 for none. */
  yaoShuangDunId: number;
  /** The second until which the shield is broken. */
  yaoShuangDunTime: number;
  /** Id of a companion in its table. */
  heroEnId: number;
  heroStar: number;
  /** Sprite sheet of an effect. */
  resID: number;
  digtime: number;
}

/** A player or object as the client first sees it on a map. */
export interface Appearance extends Partial<Looks> {
  id: number;
  kind: Kind;
  x: number;
  y: number;
  /** Direction in which it looks, from 0 to 7. */
  dir: number;
  name: string;
  level: number;
  hp: number;
  maxhp: number;
}
