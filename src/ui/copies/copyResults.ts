import type { CopyResultType, CopyType } from '../../core/enums';
import type { Reward } from '../../model/item/SItem';

/** The result of a dungeon, which the server sends. The result window is opened with it. */
export interface CopyRecord {
  type?: CopyResultType;
  /** 1 for a victory, 2 for a defeat. A missing value is a victory, too. */
  isSuccess?: number;
  /** The highest floor that the player has reached. */
  num?: number;
  dropItem?: readonly Reward[];
  /** Whether the player got the rewards without entering the dungeon. Then there is no time to show. */
  isSwept?: boolean;
}

/** A suggestion after a defeat: a button that opens a window in which the player can get stronger. */
export interface Way {
  icon: string;
  name: string;
  open(): void;
}

/** What the result window shows. */
export interface Summary {
  text?: string;
  /** Lines with a label and a value, such as the time that the player needed. */
  facts?: readonly (readonly [label: string, value: string])[];
  rewards?: readonly Reward[];
  /** Whether the first reward is rare and gets a frame of light. */
  isRare?: boolean;
  /** Suggestions, which are shown in place of rewards. */
  ways?: readonly Way[];
  /** Whether the window stays open when the player clicks a suggestion. */
  staysOpen?: boolean;
}

/** What the result window shows and does for one kind of result. */
interface ResultKind {
  /** The dungeon that ends with this result. */
  copy: CopyType;
  won(record: CopyRecord): Summary;
  /** What the window shows after a defeat. By default these are the usual suggestions how to get stronger. */
  lost?(record: CopyRecord): Summary;
  /** Called once when the window closes. Takes the player out of the dungeon if he is still there. */
  closed?(record: CopyRecord): void;
}

/** The kinds of results, by their `CopyResultType`. Features add theirs. */
export const copyResults: Record<number, ResultKind> = {};
