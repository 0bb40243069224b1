import type { TaskTrace } from '../../../core/events/TaskEvent';
import type { UiObject } from '../../../toolkit';

/**
 * Parts of the task panel that other features provide, by their names in the layout. If a feature is missing, its
 * part is missing, too.
 */
export interface SidePanels {
  /** The members of the player's team. */
  viewTeam: UiObject & { onAdd(): void; onRemove(): void };
  /** The list of bosses for a bounty. `type` is the id of their group. */
  awardBossList: UiObject & { type: number; show(): void; hide(): void };
  /** A list of ways to get stronger, for players who are too weak for a task. */
  upgradeList: UiObject & { data: [task: TaskTrace]; show(): void; hide(): void };
  /** The list of monsters and players nearby whom the player can attack. */
  attView: UiObject & { initPanel(isActive?: boolean): void; upAttType(kind: number): void };
  /** The list of bosses on this map. */
  bossView: UiObject & { show(): void; hide(): void };
  /** The panel about the dungeon in which the player is. */
  copy: UiObject & {
    /** Type of the dungeon that is shown, see `CopyType`; 0 for none. */
    cType: number;
    /** Whether the panel can show dungeons of this type. */
    covers(type: number): boolean;
    updatePanel(copy: { type: number }): void;
    /** Shows or hides the button for the automatic fight. */
    showAutoButton(): void;
    closeTime(): void;
  };
}
