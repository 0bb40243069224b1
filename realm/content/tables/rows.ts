import type { Cell } from './table';

/** An item and how many of it. */
export type Amount = readonly [itemId: number, count: number];

/** The contents of a box. The player gets all of them. */
export interface Box {
  /** The text above the contents in the tip of the box. */
  text: string;
  rewards: readonly Amount[];
}

/** The badge of goods in the shop: 0 none, 1 limited, 2 a good deal, 3 rare. */
export type Badge = 0 | 1 | 2 | 3;

/** Goods of the shop. `limitBuy` is how many a player can buy, without a limit if it is missing. */
export type Good = readonly [entry: number, cost: number, limitBuy?: number, itemType?: Badge];

/** Something that players can buy outside the shop. The price can also consist of items. */
export interface Sale {
  goods: readonly Amount[];
  price: readonly Amount[];
}

/** A recipe: materials and money that become an item. */
export interface Recipe {
  /** The item that is made. */
  target: number;
  /** The furnace's page: 1 for items, 2 for equipment. Recipes without a page are only in a window of their own. */
  page?: 1 | 2;
  /** The recipe's place in the two levels of the list: the number of its group, and of its group within that one. */
  group: readonly [level: number, within: number];
  /** The names of the two groups, if the furnace doesn't have them. */
  groupName?: readonly [level: string, within: string];
  materials: readonly Amount[];
  gold: number;
  diamonds?: number;
  /** The reincarnation level that a player needs. */
  turn?: number;
  /** The item that can be made from `target`. */
  next?: number;
}

/** A kind of monster. */
export interface Creature {
  entry: number;
  name: string;
  /** The id of its sprite sheet. */
  look: number;
  weapon?: number;
  level: number;
  hp: number;
  attack: number;
  /** The items that it can drop. An item that is listed twice can drop twice. */
  drops: readonly number[];
  /** For bosses that stand only in dungeons: the kind (see `BossKind`) and the number of health bars. */
  lord?: { type: number; bars: number };
  /** Whether it attacks players who come near. Other monsters attack only players who have hurt them. */
  isWild?: boolean;
  /** For bosses that stand at a fixed place of a map. */
  boss?: {
    /** The kind, see `BossKind`. */
    type: number;
    /** The number of health bars. */
    bars: number;
    /** The strength of its shield, which only the branded suit can break. */
    shield?: number;
    hasTitle?: boolean;
    /** Whether it shows the mark against instant kills. */
    isProof?: boolean;
    hasFootLight?: boolean;
    scene: number;
    x: number;
    y: number;
    /** Its group in the window of bosses. Bosses without a group aren't listed there. */
    group?: number;
    /** Its position among the four bosses with a branded shield. */
    place?: number;
  };
}

/** An NPC. */
export interface Townsperson {
  id: number;
  scene: number;
  x: number;
  y: number;
  name: string;
  look: number;
  /** The height of the name over the feet, in pixels. */
  height?: number;
  /** The name of the picture over the head. */
  title?: string;
  /** The NPC's words if no task leads the player to him. */
  talk?: string;
  /** The text of the button in the talk. */
  button?: string;
  /** The choice that the button sends to the server. */
  choice?: number;
  /** The row of `PlayerPanelTrans` with the place to which the button takes the player. */
  transfer?: number;
  /** The rewards that the talk shows. Without a `button`, it doesn't show them. */
  rewards?: readonly Amount[];
  /** The window that opens instead of a talk. */
  window?: number;
}

/** A row of the table of scenes. It contains only the columns that differ from the defaults. */
export interface Scene {
  [column: string]: Cell;
  entry: number;
  /** The map that the scene shows: 101 the town, 102 the forest, 103 an arena, 104 a hot spring. */
  screenId: number;
  areaName: string;
  /** The cell at which players arrive. */
  repopX: number;
  repopY: number;
}

/** A cell of a scene. */
export type Place = readonly [scene: number, x: number, y: number];

/** The goal of a task, which the player must reach. */
type Goal =
  /** Talk to an NPC, and bring him items if `brings` is given. */
  | { kind: 'talk'; npc: number; brings?: Amount }
  /** Kill monsters of these kinds, which live at `at`. With `each`, only the first one of each kind counts. */
  | { kind: 'kill'; entries: readonly number[]; count: number; at: Place; each?: true }
  /** Collect items that these monsters drop. */
  | { kind: 'collect'; item: number; entries: readonly number[]; count: number; at: Place }
  /** Reach a level; `at` is a good place to fight for it. */
  | { kind: 'level'; count: number; at: Place }
  /**
   * Do something in a window. `opens` names the window and its page: `9_4` is page 4 of window 9. The task opens it, or
   * leads to `npc`, who does.
   */
  | { kind: 'deed'; deed: Deed; count: number; opens: string; npc?: number };

/** The deeds that a task of the kind `deed` can count. */
export type Deed =
  'strengthen' | 'learn' | 'fuse' | 'wake' | 'turn' | 'brand' | 'merge' | 'mirror' | 'bounty' | 'ownBoss';

/** A task. */
export interface Task {
  /** Identifies the task. No two tasks have the same state, whatever their types are. */
  state: number;
  name: string;
  /** The description. {0} is the player's progress, {1} the number that he needs. */
  text: string;
  goal: Goal;
  /** The NPC's words when the player hands in the task. */
  talk?: string;
  exp: number;
  rewards?: readonly Amount[];
  /** For main tasks: whether the player sets out without a click. `once`: only when the task begins. */
  runs?: boolean | 'once';
  /** For main tasks: whether the player must click to get the reward. */
  claims?: boolean;
  /** Whether a gift from the town follows the task. */
  thanked?: boolean;
  /** The conditions for the task. Kind 1 is a level, kind 2 a reincarnation level. */
  condition?: readonly (readonly [kind: number, value: number])[];
  /** For side tasks: the state of the main task after which it appears. */
  after?: number;
  /** The row of `BossRewardView` with the bosses that the player must kill. */
  bounty?: number;
}

/** An activity that is held at a time of the day. */
export interface Activity {
  /** Must be below 256 if there is no `route`. */
  id: number;
  name: string;
  text: string;
  /** The text that announces the activity. */
  notice: string;
  rewards: readonly (readonly [itemId: number, count: number, bind?: number])[];
  /** The name of its picture in `image/ui/activity/`. */
  pic: string;
  /**
   * How the client joins the activity. The activity's id if it is missing. The server announces this number in one byte,
   * so it must be below 256.
   */
  route?: number;
  /** The weekdays, 0 for Sunday. Every day if they are missing. */
  weekdays?: readonly number[];
  time: readonly [hour: number, minute: number, endHour: number, endMinute: number];
  /** The level that players need. */
  level?: number;
  /** The scene and the cell at which players fight, if the client joins the activity by going there. */
  scene?: number;
  cell?: readonly [x: number, y: number];
}
