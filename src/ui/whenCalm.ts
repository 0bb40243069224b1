import { TimerManager } from '../core/TimerManager';
import { Root } from '../toolkit';

const AGAIN_MS = 1000;

/** Shows something that nobody has asked for, but never over a window that is being read: it waits until that closes. */
export function whenCalm(owner: object, show: () => void): void {
  if (Root.hasModalWindow) TimerManager.once(AGAIN_MS, owner, () => whenCalm(owner, show));
  else show();
}
