import { GameEvent } from '../core/events/GameEvent';
import { Observer } from '../core/Observer';
import type { UiObject } from '../toolkit';

/** Shows the tooltip of a button in a pop-up after a click, instead of beside the pointer. For long texts. */
export function helpOnClick(button: UiObject): void {
  const help = button.tooltip;
  button.tooltip = '';
  button.onClick(button, () => Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, help));
}
