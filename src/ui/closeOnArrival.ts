import { GameEvent } from '../core/events/GameEvent';
import type { BaseView } from '../core/windows/BaseView';

/** Closes a window from which the player sets out once he is elsewhere: whoever isn't let in keeps it. */
export function closeOnArrival(window: BaseView | null): void {
  window?.scope.on(GameEvent.CHANGE_MAP, window.hide);
}
