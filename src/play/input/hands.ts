import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { KeyboardManager } from './KeyboardManager';
import { Rocker } from './Rocker';

/** A button that is held on the map leads, unless the player follows a path or fights by himself. */
const isPointing = (): boolean => lead.isMouseDownHold && !lead.isAutoDoding;

/** The one place that knows whether somebody steers. Of several things that are held the first leads. */
export const hands = {
  get isSteering(): boolean {
    return Rocker.isSteering || KeyboardManager.ins().isSteering || isPointing();
  },

  step(): boolean {
    if (Rocker.isSteering) return Rocker.goOn();
    if (KeyboardManager.ins().isSteering) return KeyboardManager.ins().goOn();
    return isPointing() && ActExecuter.ins().stepToPointer();
  },
};
