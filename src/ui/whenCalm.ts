import { TimerManager } from '../core/TimerManager';
import { Stage } from '../engine';
import { Root } from '../toolkit';

const AGAIN_MS = 1000;

/** Some window keeps the player from the map, or hides all of it. */
const isReading = () =>
  Root.shownWindows.some(({ modal, through, width }) => modal || (!through && width >= Stage.width));

/** Shows something that nobody has asked for, but never over a window that is being read: it waits until that closes. */
export function whenCalm(owner: object, show: () => void): void {
  if (isReading()) TimerManager.once(AGAIN_MS, owner, () => whenCalm(owner, show));
  else show();
}
