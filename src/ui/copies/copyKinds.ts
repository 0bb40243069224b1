import type { CopyType } from '../../core/enums';
import type { Page } from '../../core/windows/Panel';
import type { UiObject } from '../../toolkit';

/** The button over the map with which the player leaves a dungeon or another special map. */
export interface WayOut {
  /** Label of the button; 退出 by default. */
  title?: string;
  /** Whether a light runs around the button. */
  isLit?: boolean;
  /** Server time in seconds until which the player may stay. The button shows the remaining time. */
  endsAt?: number;
  /** More buttons, which are shown beside this one. */
  more?: UiObject & Page;
  /**
   * Runs when the player clicks the button: sends the request to leave. If the player would lose something, it asks him
   * first.
   */
  quit(): void;
}

/** What is special about a kind of dungeon. */
interface CopyKind {
  /** Creates the page that is shown beside the list of tasks. */
  page?(): UiObject & Page;
  /** Whether an automatic fight starts (true) or ends (false) when the player arrives. By default nothing changes. */
  fights?: boolean;
  /**
   * Whether the dungeon has no monsters at the moment, so that an automatic fight is impossible. It is called again after
   * the event `AUTO_FIGHT_UPDATE`.
   */
  hasNoMonsters?(): boolean;
  /** Whether the icons beside the small map are hidden in the dungeon. */
  foldsIcons?: boolean;
  wayOut?(): WayOut | undefined;
}

/** The kinds of dungeons, by their type. */
class CopyKinds {
  private readonly kinds = new Map<CopyType, CopyKind>();

  /** Adds to the description of a kind. Later values replace earlier ones. */
  add(type: CopyType, kind: CopyKind): void {
    this.kinds.set(type, { ...this.kinds.get(type), ...kind });
  }

  get(type: CopyType): CopyKind {
    return this.kinds.get(type) ?? {};
  }
}

export const copyKinds = new CopyKinds();

/**
 * Functions that return the exit button for maps that aren't dungeons. The first button that one of them returns is
 * shown. They are called again on every map, and after the event `WAY_OUT_UPDATE`.
 */
export const waysOut: ((scene: number) => WayOut | undefined)[] = [];
