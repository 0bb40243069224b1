import { Root } from '../../toolkit';
import { GConst } from '../GConst';

/** What a click beside all windows is meant for, also while a notice that leaves the rest within reach lies above. */
const topmost = () => Root.shownWindows.findLast(({ modal, name }) => modal || name === GConst.POPKEY);

/** Small windows over all others, known by their name. A click beside the topmost closes it. */
export const popups = {
  closeTop(): void {
    const top = topmost();
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },

  onClickOutside(): void {
    const top = topmost();
    popups.closeTop();
    top?.onClickOutside();
  },
};

Root.modalLayer.listen('click', popups, popups.onClickOutside);
