import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { KeyboardManager } from './KeyboardManager';
import { Rocker } from './Rocker';

/**
 * Whether the player steers with a mouse button that he holds on the map. During an automatic fight or walk, a held
 * button has no effect.
 */
const isPointing = (): boolean => lead.isMouseDownHold && !lead.isAutoDoding;

/**
 * Manual control: the joystick, a walking key, or a mouse button that is held on the map. If the player holds
 * several, the first of these counts.
 */
export const manual = {
  get isSteering(): boolean {
    return Rocker.isSteering || KeyboardManager.ins().isSteering || isPointing();
  },

  step(): boolean {
    if (Rocker.isSteering) return Rocker.step();
    if (KeyboardManager.ins().isSteering) return KeyboardManager.ins().step();
    return isPointing() && ActExecuter.ins().stepToPointer();
  },
};
