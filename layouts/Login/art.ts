/*
 * Gathers the scene, the title and the parts of a window from shared helpers. The inset is
 * slightly translucent, and `row_light` is the brighter variant of `row`.
 */
import type { Art } from '../../drawing/art';
import { tone } from '../../drawing/paint';
import * as controls from '../art/controls';
import { word } from '../art/digits';
import * as panels from '../art/panels';
import { valley } from '../art/scenery';

/**
 * `btn_red` and `btn_light` have to keep the same size, 160 by 52, for the glow to fit over the
 * button.
 */
export const pictures: Record<string, Art> = {
  valley,
  logo: word('雾岭英雄', 84, ['#fffbe6', '#ffd676', '#c8781e', '#ffdf8a'], '#2a0f04'),
  panel: panels.windowBody(),
  title_bar: panels.titleBar(),
  inset: panels.inset(['rgba(12,10,9,0.9)', 'rgba(24,20,17,0.9)']),
  row: panels.raised(),
  row_light: panels.raised(['#7d5830', '#573a1d', '#432b14']),
  tip: panels.tipBody(tone.bronze),
  btn_red: controls.buttonFace('red', 160, 52),
  btn_stone: controls.buttonFace('stone'),
  btn_light: controls.buttonGlow(160, 52),
  close: controls.signButton(32, 'red', controls.signs.cross),
};
