import type { AnimaType as Kind } from '../../../src/core/kinds';
import type { Entry } from '../../content/tables/entries';
import type { Clock } from './clock';

/** A role as it is kept; the keys are those of the client's role record. Features merge theirs into it. */
export interface Role {
  id: number;
  account: string;
  name: string;
  job: number;
  sex: number;
  level: number;
  exp: number;
  gold: number;
  ingot: number;
  diamond: number;
  sceneid: number;
  x: number;
  y: number;
  hp: number;
  items: BagItem[];
  /** The number of the latest thing or letter that it got: none is given twice, whatever becomes of them. */
  lastId: number;
  /** What game masters dressed it in, over what it wears. */
  looks: Partial<Looks>;
  /** The day whose counts it has. */
  day: string;
}

/** What is kept of the realm itself, beside its roles. Features merge theirs into it. */
export interface RealmData {
  clock: Clock;
}

/** What a feature adds to every role. It declares its fields by merging them into `Role`. */
export interface RolePart {
  /** Its fields as they begin; roles that were saved before the feature came get them too. */
  fields?(role: Role): Partial<Role>;
  /** Fields that begin anew each day. */
  daily?(role: Role): Partial<Role>;
  /** What it adds to an attribute, by its column. */
  bonus?(role: Role, column: string): number;
  /** Gives a new thing what chance wills. */
  finishItem?(item: BagItem): void;
  /** What others see of it. */
  looks?(role: Role): Partial<Looks>;
  /** Further keys of the client's role record. */
  record?(role: Role): Record<string, unknown>;
}

export enum Container {
  Worn = 0,
  Pack = 1,
  Storage = 2,
  JewelBag = 4,
  Treasure = 5,
}

export interface BagItem {
  id: number;
  configId: number;
  container: Container;
  /** Counted from 1. */
  slot: number;
  num: number;
  /** Bound to the role. */
  bind?: number;
  /** Seconds that a timed thing lasts. */
  left?: number;
  /** Extra attributes. */
  entries?: Entry[];
  /** What was melted into it, what a new casting would make of that, and the fate item that it came from. */
  merged?: string;
  recast?: string;
  fate?: number;
  isInsured?: boolean;
  /** Where and from whom it dropped, and who won it. */
  origin?: { time: number; map: number; monster: string; owner: string };
}

/** What may be seen of somebody besides name, place and strength; the keys are those of the client's records. */
export interface Looks {
  clothtid: number;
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
  /** Merged second job. */
  job_blend: number;
  /** Index of the name's colour. */
  color: number;
  /** 1 for who leads a team. */
  group: number;
  groupid: number;
  faction: string;
  guildid: number;
  flagteam: number;
  job: number;
  sex: number;
  state: number;
  /** Bits of the states that keep somebody from acting. */
  moveState: number;
  movespeed: number;
  attackSpeed: number;
  /** Row of the table of creatures or collectables. */
  entry: number;
  ownerId: number;
  belongId: number;
  bosstype: number;
  monsterhealthnum: number;
  /** Branded shield, and the second until which it is broken. */
  yaoShuangDunId: number;
  yaoShuangDunTime: number;
  heroEnId: number;
  heroStar: number;
  resID: number;
  digtime: number;
}

export interface Appearance extends Partial<Looks> {
  id: number;
  kind: Kind;
  x: number;
  y: number;
  dir: number;
  name: string;
  level: number;
  hp: number;
  maxhp: number;
}
