import type { Art } from '../../drawing/art';
import * as controls from '../art/controls';
import * as panels from '../art/panels';

export const pictures: Record<string, Art> = {
  panel: panels.windowBody(),
  btn_red: controls.buttonFace('red', 160, 52),
  btn_light: controls.buttonGlow(160, 52),
};
