import { TimerManager } from '../../../core/TimerManager';
import type { BaseView } from '../../../core/windows/BaseView';

/** Shows a pop-up that was made for this one time: it goes for good when it closes. */
export function showTip(tip: BaseView): void {
  tip.show();
  tip.scope.onRelease(() => TimerManager.frameOnce(1, tip, tip.dispose));
}
