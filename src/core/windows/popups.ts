import { Root } from '../../toolkit';
import { GConst } from '../GConst';

/** The window that a click beside all windows concerns: the topmost one that is modal or a pop-up. */
const topmost = () => Root.shownWindows.findLast(({ modal, name }) => modal || name === GConst.POPKEY);

/** Closes pop-ups: small windows whose name is `GConst.POPKEY`. */
export const popups = {
  /** Closes the topmost window if it is a pop-up. */
  closeTop(): void {
    const top = topmost();
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },

  /** The player has clicked beside all windows. */
  onClickOutside(): void {
    const top = topmost();
    popups.closeTop();
    top?.onClickOutside();
  },
};

Root.modalLayer.listen('click', popups, popups.onClickOutside);
