import { Root } from '../toolkit';
import { GConst } from './GConst';

/** Small windows over all others, known by their name. A click beside the topmost closes it. */
export const popups = {
  closeTop(): void {
    const top = Root.topWindow;
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },
};

Root.modalLayer.listen('click', popups, popups.closeTop);
