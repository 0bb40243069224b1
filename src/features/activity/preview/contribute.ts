/*
 * Registers the window class of the cross-server preview, and an icon for it, under one and the
 * same window id.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { CrossServiceView } from './CrossServiceView';

const PREVIEW = GConst.WINDOW_MODULE_CROSSSERVICE;

/** Adds the preview of cross-server activities. */
export function contribute(): void {
  const { icons, windows } = registries;
  windows.register(PREVIEW, CrossServiceView);
  icons.add(PREVIEW, { isNew: true });
}
