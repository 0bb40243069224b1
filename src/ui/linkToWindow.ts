import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { registries } from '../core/registries';
import type { UiObject } from '../toolkit';

/** Makes a button open a window; while that window isn't there, neither is the button. */
export function linkToWindow(button: UiObject, window: number): void {
  button.visible = registries.windows.get(window) !== undefined;
  button.onClick(button, () => ViewOpenManager.ins().openWindow(window));
}
