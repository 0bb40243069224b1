import { GameEvent } from '../core/events/GameEvent';
import { Observer } from '../core/Observer';
import type { UiObject } from '../toolkit';

/** What the layout gives a button as its tooltip is long: it shows at a click instead of under the pointer. */
export function helpOnClick(button: UiObject): void {
  const help = button.tooltip;
  button.tooltip = '';
  button.onClick(button, () => Observer.ins().notify(GameEvent.SHOW_BASE_TIPS, help));
}
