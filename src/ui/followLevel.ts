import { GameEvent } from '../core/events/GameEvent';
import { operationEvents } from '../core/events/operationEvents';
import type { Scope } from '../core/Scope';

/** Calls `handler` when the player has reached a new level or a new reincarnation level. */
export function followLevel(scope: Scope, handler: () => void): void {
  scope.on(operationEvents.PLAYER_LEVEL_UP, handler);
  scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, handler);
}
