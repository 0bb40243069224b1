import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { CrossServiceView } from './CrossServiceView';

const { WINDOW_MODULE_CROSSSERVICE: PREVIEW } = GConst;

/** Adds the preview of cross-server activities. */
export function contribute(): void {
  const { icons, windows } = registries;
  windows.register(PREVIEW, CrossServiceView);
  icons.add(PREVIEW, { isNew: true });
}
