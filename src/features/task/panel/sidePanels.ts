import type { TaskTrace } from '../../../core/events/TaskEvent';
import type { UiObject } from '../../../toolkit';

/** Lists of other features that share the panel's room, by the names of their places; each when it is there. */
export interface SidePanels {
  /** Members of the own team. */
  viewTeam: UiObject & { onAdd(): void; onRemove(): void };
  /** Bosses of a bounty. */
  awardBossList: UiObject & { type: number; show(): void; hide(): void };
  /** Ways to grow strong enough for a task. */
  upgradeList: UiObject & { data: [task: TaskTrace]; show(): void; hide(): void };
  /** Whom the player can attack here. */
  attView: UiObject & { initPanel(isActive?: boolean): void; upAttType(kind: number): void };
  /** Bosses of the map. */
  bossView: UiObject & { show(): void; hide(): void };
  /** How a stage of its own goes. */
  copy: UiObject & {
    cType: number;
    covers(type: number): boolean;
    updatePanel(copy: { type: number }): void;
    closeTime(): void;
  };
}
