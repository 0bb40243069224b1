import type { PointerInfo } from '../../engine';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import { Button, ComboBox, type Component, Slider, UiObject } from '../../toolkit';

/** The parts of a page that name a setting in its layout. */
function boundControls(page: Component): UiObject[] {
  return page.content.children.filter(
    (child): child is UiObject => child instanceof UiObject && typeof child.data === 'string',
  );
}

/** Shows a setting on the control that names it. */
export function showSetting(control: UiObject): void {
  const value = SettingModel.ins().getSettingValue(`${control.data}`);
  if (control instanceof ComboBox) control.selectedIndex = Number(value ?? control.selectedIndex);
  else if (control instanceof Button) control.selected = Boolean(value ?? true);
  else if (value === undefined) return;
  else if (control instanceof Slider) control.value = Number(value);
  else control.text = `${value}`;
}

export function showSettings(page: Component): void {
  for (const control of boundControls(page)) showSetting(control);
}

export function saveSettings(page: Component): void {
  for (const control of boundControls(page)) AssistSettingManager.ins().saveValyeByComponet(control);
}

/** The innermost part around a click that fits, within a component. */
export function clicked(
  { target }: PointerInfo,
  within: Component,
  fits: (part: UiObject) => boolean,
): UiObject | null {
  let node: PointerInfo['target'] | null = target;
  while (node && node !== within) {
    if (node instanceof UiObject && fits(node)) return node;
    node = node.parent;
  }
  return null;
}

/** Whether a part is a button that edits a setting. */
export const isSwitch = (part: UiObject): boolean => part instanceof Button && typeof part.data === 'string';
