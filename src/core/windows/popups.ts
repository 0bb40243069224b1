import { Root } from '../../toolkit';
import { GConst } from '../GConst';

/**
 * Small windows over all others, known by their name. A click beside the topmost closes it, also
 * while a notice that leaves the rest within reach lies above.
 */
export const popups = {
  closeTop(): void {
    const top = Root.shownWindows.findLast(({ modal, name }) => modal || name === GConst.POPKEY);
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },
};

Root.modalLayer.listen('click', popups, popups.closeTop);
