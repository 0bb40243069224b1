import type { CopyResultType, CopyType } from '../../core/enums';
import type { Reward } from '../../model/item/SItem';

/** What a copy has brought, as the window of results is opened with it. */
export interface CopyRecord {
  type?: CopyResultType;
  /** 1 won, also when it isn't said; 2 lost. */
  isSuccess?: number;
  /** The floor that was reached. */
  num?: number;
  dropItem?: readonly Reward[];
  /** It was cleared from afar: there is no time to tell, and nobody was in it. */
  isSwept?: boolean;
}

/** A way to do better next time. */
export interface Way {
  icon: string;
  name: string;
  open(): void;
}

export interface Summary {
  text?: string;
  facts?: readonly (readonly [label: string, value: string])[];
  rewards?: readonly Reward[];
  /** The first reward is one that few get: it is lit. */
  isRare?: boolean;
  /** Shown in the place of rewards. */
  ways?: readonly Way[];
  /** The window stays beside what a way opens. */
  staysOpen?: boolean;
}

interface ResultKind {
  /** The copy that is over with it. */
  copy: CopyType;
  won(record: CopyRecord): Summary;
  /** Without it the player is shown where he can grow. */
  lost?(record: CopyRecord): Summary;
  /** Runs once, whichever way the window closes: leads out of the copy if the player is still there. */
  closed?(record: CopyRecord): void;
}

/** Results by their kind; features add theirs. */
export const copyResults: Record<number, ResultKind> = {};
