import { TimerManager } from '../../../core/TimerManager';
import type { BaseView } from '../../../core/windows/BaseView';

/** Shows a new pop-up, and disposes of it after it has closed. */
export function showOnce(popup: BaseView): void {
  popup.show();
  popup.scope.onRelease(() => TimerManager.frameOnce(1, popup, popup.dispose));
}
