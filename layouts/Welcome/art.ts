import type { Art } from '../art';
import * as controls from '../art/controls';
import * as panels from '../art/panels';
import { duskValley } from '../art/scenery';

export const pictures: Record<string, Art> = {
  valley: duskValley(),
  panel: panels.windowBody(),
  btn_red: controls.buttonFace('red', 160, 52),
  btn_light: controls.buttonGlow(160, 52),
};
