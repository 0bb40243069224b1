/*
 * Builds a table of named pictures and a table of number fonts. The pictures come from the shared
 * drawing helpers, one small drawing made here, and a loop that adds a tip background for each
 * quality tone. Each set of digits is made once and split: its pictures join the table, its font
 * goes into `fonts`.
 */
import type { Art } from '../../drawing/art';
import { art, tone } from '../../drawing/paint';
import type { FontDef } from '../../src/toolkit/format';
import * as cells from '../art/cells';
import * as controls from '../art/controls';
import { digits } from '../art/digits';
import * as panels from '../art/panels';

const power = digits('power', { size: 28, fill: ['#fffbe0', '#ffd25a', '#e07b14'] });
const gain = digits('gain', { size: 20, fill: ['#eaffd0', '#8ae04a', '#2f8f14'] });

/**
 * The digit pictures are spread first, so a fixed key below with the same name would replace one
 * of them silently.
 */
const pictures: Record<string, Art> = {
  ...power.pictures,
  ...gain.pictures,
  panel: panels.windowBody(6),
  weave: panels.weave(),
  title_plate: panels.titlePlate(),
  title_bar: panels.titleBar(),
  inset: panels.inset(),
  band: panels.band('rgba(140,92,40,0.55)'),
  raised: panels.raised(),
  tip: panels.tipBody(tone.bronze),
  hint: panels.hint(),
  message: panels.notice(),
  itemTip_line: panels.ruler(228),
  btn_red: controls.buttonFace('red'),
  btn_blue: controls.buttonFace('blue'),
  btn_stone: controls.buttonFace('stone'),
  btn_light: controls.buttonGlow(),
  tab_off: controls.tabFace(false),
  tab_on: controls.tabFace(true),
  red_dot: controls.redDot(),
  cell: cells.cellFrame(64),
  icon_star_1: cells.starIcon(18),
  icon_moon_1: cells.moonIcon(18),
  icon_item_higher: cells.compareArrow(true),
  icon_gold: cells.moneyIcon('gold'),
  icon_ingot: cells.moneyIcon('ingot'),
  icon_diamond: cells.moneyIcon('diamond'),
  wait_ring: art(56, 56, (pen, w) => {
    // Twelve dots, 30 degrees apart, on a circle of radius 20. Both size and opacity grow with i:
    // from radius 2 at 0.12 for the first to about 4.4 at 0.93 for the last, which makes a tail
    // when the picture turns.
    for (let i = 0; i < 12; i++) {
      const angle = (i / 12) * Math.PI * 2;
      pen.beginPath();
      pen.arc(w / 2 + Math.cos(angle) * 20, w / 2 + Math.sin(angle) * 20, 2 + (i / 12) * 2.6, 0, Math.PI * 2);
      pen.fillStyle = `rgba(247,213,138,${0.12 + (i / 12) * 0.88})`;
      pen.fill();
    }
  }),
};

// The suffix is the key of the tone, so a tone added to `qualityTones` gets its background here
// without another change.
for (const [quality, color] of cells.qualityTones.entries()) {
  pictures[`itemTip_bg${quality}`] = panels.tipBody(color);
}

const fonts: Record<string, FontDef> = { power: power.font, gain: gain.font };

export { fonts, pictures };
