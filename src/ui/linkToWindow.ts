import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { registries } from '../core/registries';
import type { UiObject } from '../toolkit';

/** Makes a button open a window. The button is hidden if no feature has registered that window. */
export function linkToWindow(button: UiObject, window: number): void {
  button.visible = registries.windows.get(window) !== undefined;
  button.onClick(button, () => ViewOpenManager.ins().openWindow(window));
}
