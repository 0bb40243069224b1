import type { CopyType } from '../../core/enums';
import type { Page } from '../../core/windows/Panel';
import type { UiObject } from '../../toolkit';

/** The button over the map that leads out of where the player is. */
export interface WayOut {
  /** What stands on it; 退出 unless said otherwise. */
  title?: string;
  /** A light runs round it. */
  isLit?: boolean;
  /** The second until which the player may stay: the button counts down to it. */
  endsAt?: number;
  /** Further buttons beside it. */
  more?: UiObject & Page;
  /** A click: asks the player where it has to, and asks the server. */
  quit(): void;
}

/** What a feature says of its copies; each may be left out. */
interface CopyKind {
  /** Its page beside the tasks, made when it first shows. */
  page?(): UiObject & Page;
  /** Whether the player begins to fight by himself there, or stops it. */
  fights?: boolean;
  /** Only players are there now: nobody fights by himself. */
  hasNoMonsters?(): boolean;
  /** The icons beside the small map are folded there. */
  foldsIcons?: boolean;
  wayOut?(): WayOut | undefined;
}

/** The copies by their type. */
class CopyKinds {
  private readonly kinds = new Map<CopyType, CopyKind>();

  /** Adds to what is said of a copy; the latest word counts. */
  add(type: CopyType, kind: CopyKind): void {
    this.kinds.set(type, { ...this.kinds.get(type), ...kind });
  }

  get(type: CopyType): CopyKind {
    return this.kinds.get(type) ?? {};
  }
}

export const copyKinds = new CopyKinds();

/**
 * Ways out of places that are no copies: the first that fits counts. They are asked again on every map, and after
 * `WAY_OUT_UPDATE`.
 */
export const waysOut: ((scene: number) => WayOut | undefined)[] = [];
