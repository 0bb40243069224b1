/*
 * Merges the picture sets of many parts of the screen into one table and adds a portrait ring, a
 * badge, bars, money icons and buttons of its own. `ring` and `badge` are drawn here; the rest
 * comes from shared modules. All sets share one space of names, so a new picture in any of them
 * must not reuse a name from another.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';
import { moneyIcon } from '../art/cells';
import * as controls from '../art/controls';
import { fightPictures } from '../art/fight';
import { turnSigns } from '../art/growth';
import { hudPictures } from '../art/hud';
import { requestIcons } from '../art/mail';
import { minimapPictures } from '../art/minimap';
import { newsPictures } from '../art/news';
import { notice } from '../art/panels';
import { rockerPictures } from '../art/rocker';
import { slotPictures } from '../art/slots';
import { taskPictures } from '../art/tasks';
import { windowIcons } from '../art/windowIcons';

/** The round frame around the player's portrait. */
function ring(size: number): Art {
  return art(size, size, (pen, w) => {
    // A larger inset gives a smaller circle: for size 84 and inset 4 the radius is 38.
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - inset, 0, Math.PI * 2);
    };
    circle(4);
    // The dark stroke is 6 wide and covers radius 35 to 41. It has to come before the metal edge,
    // which then lies on top of it.
    fillStroke(pen, null, tone.edge, 6);
    metalEdge(pen, circle, w, 4);
  });
}

function badge(): Art {
  return art(34, 22, (pen, w, h) => {
    // Staying 1 away from the border leaves room for the stroke. The remaining height is 20, so a
    // corner radius of 10 makes both ends full half circles.
    rounded(pen, 1, 1, w - 2, h - 2, 10);
    fillStroke(pen, down(pen, 0, h, ['#6a2a18', '#3a130a']), tone.bronzeLight, 1.5);
  });
}

/**
 * Order decides when names meet: entries written here replace those of `requestIcons`, but the
 * sets spread after them would replace the entries written here.
 */
export const pictures: Record<string, Art> = {
  ...requestIcons,
  ring: ring(84),
  badge: badge(),
  marquee: notice(),
  bar_back: controls.barBack(16),
  bar_thin: controls.barBack(12),
  bar_red: controls.barFill('red', 10),
  bar_blue: controls.barFill('blue', 10),
  bar_gold: controls.barFill('gold', 6),
  gold: moneyIcon('gold'),
  ingot: moneyIcon('ingot'),
  btn_stone: controls.buttonFace('stone', 64, 34),
  btn_light: controls.buttonGlow(64, 34),
  ...fightPictures,
  ...hudPictures,
  ...windowIcons,
  ...minimapPictures,
  ...newsPictures,
  ...rockerPictures,
  ...slotPictures,
  ...turnSigns,
  ...taskPictures,
};
