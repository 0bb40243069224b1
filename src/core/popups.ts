import { Root, type UiWindow } from '../toolkit';
import { GConst } from './GConst';

/** Small windows over all others. A click beside the topmost closes it when it bears the name of pop-ups. */
export const popups = {
  show(window: UiWindow): void {
    Root.modalLayer.listen('click', popups, popups.closeTop);
    window.show();
  },

  closeTop(): void {
    const top = Root.topWindow;
    if (top?.name === GConst.POPKEY) top.hideImmediately();
  },
};
