import type { Cell } from './table';

/** So many of a thing. */
export type Amount = readonly [itemId: number, count: number];

/** What a box holds: its row tells the player, and the realm gives it. */
export interface Box {
  text: string;
  rewards: readonly Amount[];
}

/** The badge of something on sale: 1 limited, 2 a good deal, 3 rare. */
export type Badge = 0 | 1 | 2 | 3;

/** Something to sell: its price, how many a player may buy, and its badge. */
export type Good = readonly [entry: number, cost: number, limitBuy?: number, itemType?: Badge];

/** Something that is made, on the furnace's page of things (1) or of equipment (2), or only in a window of its own. */
export interface Recipe {
  target: number;
  page?: 1 | 2;
  /** Its group: the first level, and the one within it. */
  group: readonly [level: number, within: number];
  /** What a feature calls its groups. */
  groupName?: readonly [level: string, within: string];
  materials: readonly Amount[];
  gold: number;
  diamonds?: number;
  /** The turn that it asks for. */
  turn?: number;
  next?: number;
}

/** A kind of monster, with what it may leave behind. */
export interface Creature {
  entry: number;
  name: string;
  look: number;
  weapon?: number;
  level: number;
  hp: number;
  attack: number;
  drops: readonly number[];
  /** A boss that only copies put up: its class (see `BossKind`), and health bars. */
  lord?: { type: number; bars: number };
  /** Attacks who comes near, not only who hurt it. */
  isWild?: boolean;
  boss?: {
    /** Class as the client tells them apart, and health bars. */
    type: number;
    bars: number;
    /** How strong a branded shield is; only the suit breaks it. */
    shield?: number;
    hasTitle?: boolean;
    /** Shows the mark of those whom no single blow can finish. */
    isProof?: boolean;
    hasFootLight?: boolean;
    scene: number;
    x: number;
    y: number;
    /** Its group in the hall of bosses, if it is shown there, and its place among the four of a branded group. */
    group?: number;
    place?: number;
  };
}

/** Somebody of the realm who stands at his place, and what he says when no task leads to him. */
export interface Townsperson {
  id: number;
  scene: number;
  x: number;
  y: number;
  name: string;
  look: number;
  /** Height of the name over the feet. */
  height?: number;
  /** Name of the picture over his head. */
  title?: string;
  talk?: string;
  /** A button, with its choice or the way on which it sends the player. */
  button?: string;
  choice?: number;
  transfer?: number;
  /** Rewards that the talk shows, when it has a button. */
  rewards?: readonly Amount[];
  /** Opens in place of a talk. */
  window?: number;
}

/** A place of its own on the ground of a map; it names only what differs from others. */
export interface Scene {
  [column: string]: Cell;
  entry: number;
  /** The map whose pictures and ground it has: 101 the town, 102 the forest, 103 an arena, 104 a hot spring. */
  screenId: number;
  areaName: string;
  /** Where one comes to. */
  repopX: number;
  repopY: number;
}

/** A place to go to. */
export type Place = readonly [scene: number, x: number, y: number];

/** What a task asks for. */
type Goal =
  /** A talk, to which something may have to be brought. */
  | { kind: 'talk'; npc: number; brings?: Amount }
  /** Monsters of these kinds, and where they live. */
  | { kind: 'kill'; entries: readonly number[]; count: number; at: Place }
  /** Things that these monsters have. */
  | { kind: 'collect'; item: number; entries: readonly number[]; count: number; at: Place }
  | { kind: 'level'; count: number; at: Place }
  /** Something that he does in a window, `9_4` for its fourth page: the task opens it, or leads to somebody who does. */
  | { kind: 'deed'; deed: Deed; count: number; opens: string; npc?: number };

/** What tasks may ask for besides fights. */
export type Deed =
  'strengthen' | 'learn' | 'fuse' | 'wake' | 'turn' | 'brand' | 'merge' | 'mirror' | 'bounty' | 'ownBoss';

export interface Task {
  /** Also across types no two tasks share one: what can be handed in is told by state alone. */
  state: number;
  name: string;
  /** {0} is how far it is, {1} what it asks for. */
  text: string;
  goal: Goal;
  /** What is said when it is handed in. */
  talk?: string;
  exp: number;
  rewards?: readonly Amount[];
  /** Main tasks: the player goes there without a click; and the reward waits for one. */
  runs?: boolean;
  claims?: boolean;
  /** The town's thanks follow. */
  thanked?: boolean;
  /** What the player needs before he can do it: kinds 1 and 2 are a level and a reincarnation level. */
  condition?: readonly (readonly [kind: number, value: number])[];
  /** Side tasks: the main task with which it comes. */
  after?: number;
  /** A group of bosses, all of whom it asks for: a row of `BossRewardView`. */
  bounty?: number;
}

/** Something that takes place at a time of the day. */
export interface Activity {
  id: number;
  name: string;
  text: string;
  /** What announces it. */
  notice: string;
  rewards: readonly (readonly [itemId: number, count: number, bind?: number])[];
  /** Its picture below `image/ui/activity/`. */
  pic: string;
  /** How the client joins it; its id unless said otherwise. */
  route?: number;
  /** Its weekdays, 0 for Sunday; all unless said otherwise. */
  weekdays?: readonly number[];
  time: readonly [hour: number, minute: number, endHour: number, endMinute: number];
  level?: number;
  /** Where one fights, when the way there is no route of its own. */
  scene?: number;
  cell?: readonly [x: number, y: number];
}
