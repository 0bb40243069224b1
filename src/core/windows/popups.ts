import { Root } from '../../toolkit';
import { GConst } from '../GConst';

/**
 * Returns the window that reacts when the player clicks beside all windows: the topmost one that is a pop-up or darkens the
 * game.
 */
const topmost = () =>
  Root.shownWindows.findLast(({ hasDarkBackground, name }) => hasDarkBackground || name === GConst.POPKEY);

/** Closes pop-ups: small windows whose name is `GConst.POPKEY`. */
export const popups = {
  /** Closes the topmost window if it is a pop-up. */
  closeTop(): void {
    const top = topmost();
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },

  /** Runs when the player clicks beside all windows. */
  onClickOutside(): void {
    const top = topmost();
    popups.closeTop();
    top?.onClickOutside();
  },
};

Root.modalLayer.listen('click', popups, popups.onClickOutside);
