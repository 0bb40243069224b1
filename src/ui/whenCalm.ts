import { TimerManager } from '../core/TimerManager';
import { Stage } from '../engine';
import { Root } from '../toolkit';

const AGAIN_MS = 1000;

/** Some window keeps the player from the map, stands in the middle of it, or hides all of it. */
export const isReading = (): boolean =>
  Root.shownWindows.some(
    ({ modal, through, width, staysCentered }) =>
      modal || staysCentered || (!through && width >= Stage.width),
  );

/** Shows something that nobody has asked for, but never over a window that is being read: it waits until that closes. */
export function whenCalm(owner: object, show: () => void): void {
  if (isReading()) TimerManager.once(AGAIN_MS, owner, () => whenCalm(owner, show));
  else show();
}
