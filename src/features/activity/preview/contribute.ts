import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { registries } from '../../../core/registries';
import { CrossServiceView } from './CrossServiceView';

const { WINDOW_MODULE_CROSSSERVICE: PREVIEW } = GConst;

/** Brings the preview of what servers will play together. */
export function contribute(): void {
  const { icons, windows } = registries;
  windows.register(PREVIEW, CrossServiceView);
  // Red until the player has looked once.
  let wasOpened = false;
  icons.add(PREVIEW, {
    hasRed: () => !wasOpened,
    open: ({ mid }) => {
      wasOpened = true;
      ViewOpenManager.ins.openWindow(mid);
    },
  });
}
