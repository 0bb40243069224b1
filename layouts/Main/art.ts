import type { Art } from '../art';
import { moneyIcon } from '../art/cells';
import * as controls from '../art/controls';
import { fightPictures } from '../art/fight';
import { newsPictures } from '../art/news';
import { art, down, fillStroke, metalEdge, plate, rounded, tone } from '../art/paint';
import { rockerPictures } from '../art/rocker';
import { slotPictures } from '../art/slots';

/** A dark, see-through plate with a metal edge: what lies on the map stays out of its way. */
function glass(): Art {
  return art(
    80,
    60,
    (pen, w, h) => {
      plate(pen, 1, 1, w - 2, h - 2, 8);
      fillStroke(pen, down(pen, 0, h, ['rgba(44,36,29,0.86)', 'rgba(20,16,13,0.82)']));
      metalEdge(pen, (inset) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8), h, 1.5);
    },
    14,
  );
}

/** The round frame around the role's face. */
function ring(size: number): Art {
  return art(size, size, (pen, w) => {
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - inset, 0, Math.PI * 2);
    };
    circle(4);
    fillStroke(pen, null, tone.edge, 6);
    metalEdge(pen, circle, w, 4);
  });
}

function badge(): Art {
  return art(34, 22, (pen, w, h) => {
    rounded(pen, 1, 1, w - 2, h - 2, 10);
    fillStroke(pen, down(pen, 0, h, ['#6a2a18', '#3a130a']), tone.bronzeLight, 1.5);
  });
}

export const pictures: Record<string, Art> = {
  glass: glass(),
  ring: ring(84),
  badge: badge(),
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
  ...newsPictures,
  ...rockerPictures,
  ...slotPictures,
};
