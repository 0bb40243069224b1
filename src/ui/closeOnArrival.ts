import { GameEvent } from '../core/events/GameEvent';
import type { BaseView } from '../core/windows/BaseView';

/** Closes a window when the player arrives on another map. If the server doesn't let him go there, it stays open. */
export function closeOnArrival(window: BaseView | null): void {
  window?.scope.on(GameEvent.CHANGE_MAP, window.hide);
}
