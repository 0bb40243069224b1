import type { UiObject } from '../../toolkit';
import { UiEffect } from './UiEffect';

/** Effects that run around a button, by the size of the button. */
export const ButtonLight = { small: 1, large: 2 } as const;

/** Lets a light run around a button while the player can claim something with it. */
export function showButtonLight(
  button: UiObject,
  isClaimable: boolean,
  light: number = ButtonLight.small,
): void {
  const effect = UiEffect.at(button);
  if (isClaimable) effect.loop(light, { x: button.width / 2, y: button.height / 2 });
  else effect.clear();
}
