import type { PointerInfo } from '../../engine';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import { Button, ComboBox, type Component, Slider, UiObject } from '../../toolkit';

// In the layout, the `data` of a control is the name of the setting that the player edits with it.

/** The controls of a page that edit a setting. */
function controlsOf(page: Component): UiObject[] {
  return page.content.children.filter(
    (child): child is UiObject => child instanceof UiObject && typeof child.data === 'string',
  );
}

/** Shows the value of a setting in its control. */
export function showSetting(control: UiObject): void {
  const value = SettingModel.ins().getSettingValue(`${control.data}`);
  if (control instanceof ComboBox) control.selectedIndex = Number(value ?? control.selectedIndex);
  else if (control instanceof Button) control.selected = Boolean(value ?? true);
  else if (value === undefined) return;
  else if (control instanceof Slider) control.value = Number(value);
  else control.text = `${value}`;
}

/** Shows the settings of a page. */
export function showSettings(page: Component): void {
  for (const control of controlsOf(page)) showSetting(control);
}

/** Saves the settings of a page. */
export function saveSettings(page: Component): void {
  for (const control of controlsOf(page)) AssistSettingManager.ins().saveValyeByComponet(control);
}

/**
 * Finds the part of a component that a click has hit: the innermost one that `isWanted` accepts. Returns null if there
 * is none.
 */
export function findClicked(
  { target }: PointerInfo,
  component: Component,
  isWanted: (part: UiObject) => boolean,
): UiObject | null {
  let node: PointerInfo['target'] | null = target;
  while (node && node !== component) {
    if (node instanceof UiObject && isWanted(node)) return node;
    node = node.parent;
  }
  return null;
}

/** Whether a control is a button that edits a setting. */
export const isSettingButton = (control: UiObject): boolean =>
  control instanceof Button && typeof control.data === 'string';
