/*
 * Paints a valley and builds a window body and two button pictures.
 */
import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';
import { paintValley } from '../../drawing/valley';
import * as controls from '../art/controls';
import * as panels from '../art/panels';

export const pictures: Record<string, Art> = {
  valley: art(692, 260, (pen, w) => {
    // The shift comes before the scale, so it stays 50 pixels instead of about 54.
    pen.translate(0, -50);
    pen.scale(w / 640, w / 640);
    paintValley(pen);
  }),
  panel: panels.windowBody(),
  btn_red: controls.buttonFace('red', 160, 52),
  btn_light: controls.buttonGlow(160, 52),
};
