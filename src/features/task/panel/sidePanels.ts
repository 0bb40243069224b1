import type { TaskTrace } from '../../../core/events/TaskEvent';
import type { UiObject } from '../../../toolkit';

/**
 * Parts of the task panel that belong to other features, by their names in the layout. A part is missing when its
 * feature isn't there.
 */
export interface SidePanels {
  /** The members of the player's team. */
  viewTeam: UiObject & { onAdd(): void; onRemove(): void };
  /** The bosses of a bounty. `type` is the id of their group. */
  awardBossList: UiObject & { type: number; show(): void; hide(): void };
  /** Ways in which the player can get strong enough for a task. */
  upgradeList: UiObject & { data: [task: TaskTrace]; show(): void; hide(): void };
  /** Monsters and players near the player, whom he can attack. */
  attView: UiObject & { initPanel(isActive?: boolean): void; upAttType(kind: number): void };
  /** The bosses of the map. */
  bossView: UiObject & { show(): void; hide(): void };
  /** The state of the dungeon that the player is in. */
  copy: UiObject & {
    /** The `CopyType` of the dungeon that is shown; 0 for none. */
    cType: number;
    /** Whether the panel shows dungeons of this type. */
    covers(type: number): boolean;
    updatePanel(copy: { type: number }): void;
    closeTime(): void;
  };
}
