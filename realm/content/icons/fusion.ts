/*
 * Paints jade rings, stars, jewels and a paper slip as item pictures, and derives the item numbers
 * from the order of the lists. The shapes set a path and hand it to `fill`, which gives it a
 * gradient and a dark edge. Rings and jewels are then engraved with a letter or a level.
 */
import type { Pen } from '../../../drawing/art';
import { type Painter, type Pictures, SIDE } from '../../../drawing/icons/fit';
import { engraved } from './variants';

const MIDDLE = SIDE / 2;
const EDGE = '#1c0f06';

/**
 * Works on the path that the caller has just made. It leaves its own fill, line colour and line
 * width on the pen, so callers set theirs again afterwards. The light spot lies up and to the left
 * of the middle.
 */
function fill(pen: Pen, [light, body, shade]: readonly string[], radius: number): void {
  const glow = pen.createRadialGradient(MIDDLE - 8, MIDDLE - 10, 2, MIDDLE, MIDDLE, radius);
  glow.addColorStop(0, light);
  glow.addColorStop(0.5, body);
  glow.addColorStop(1, shade);
  pen.fillStyle = glow;
  // With `evenodd` an inner circle becomes a hole, although both circles run in the same
  // direction.
  pen.fill('evenodd');
  pen.strokeStyle = EDGE;
  pen.lineWidth = 1.4;
  pen.stroke();
}

/** A ring of jade on a cord. */
const jade =
  (colors: readonly string[], cord: string): Painter =>
  (pen) => {
    pen.strokeStyle = cord;
    pen.lineWidth = 3;
    pen.beginPath();
    pen.moveTo(MIDDLE, 22);
    pen.bezierCurveTo(20, 8, 26, 2, MIDDLE, 4);
    pen.bezierCurveTo(34, 2, 40, 8, MIDDLE, 22);
    pen.stroke();
    pen.beginPath();
    pen.arc(MIDDLE, 35, 21, 0, Math.PI * 2);
    // Without this move a line would join the outer circle to the inner one, and the edge would
    // show it.
    pen.moveTo(MIDDLE + 7, 35);
    pen.arc(MIDDLE, 35, 7, 0, Math.PI * 2);
    fill(pen, colors, 28);
    pen.strokeStyle = 'rgba(255,255,255,0.45)';
    pen.lineWidth = 1.6;
    for (let i = 0; i < 6; i++) {
      pen.beginPath();
      const angle = (i / 6) * Math.PI * 2;
      // Each curl is centred at 14 units, halfway between the hole at 7 and the rim at 21.
      pen.arc(MIDDLE + Math.cos(angle) * 14, 35 + Math.sin(angle) * 14, 3.4, angle, angle + Math.PI * 1.3);
      pen.stroke();
    }
  };

/** A shining star on a dark disc. `points` is the number of its points. */
const shiningStar =
  (colors: readonly string[], points: number): Painter =>
  (pen) => {
    pen.beginPath();
    pen.arc(MIDDLE, MIDDLE, 26, 0, Math.PI * 2);
    fill(pen, ['#6a5538', '#2c2118', '#120c08'], 28);
    pen.strokeStyle = '#d8ad55';
    pen.lineWidth = 2.4;
    pen.beginPath();
    pen.arc(MIDDLE, MIDDLE, 23.5, 0, Math.PI * 2);
    pen.stroke();
    // The glow applies to everything drawn from here on, so it is switched off again after the
    // star.
    pen.shadowColor = colors[1];
    pen.shadowBlur = 8;
    pen.beginPath();
    for (let i = 0; i < points * 2; i++) {
      const reach = i % 2 ? 8 : 20;
      // Starts at the top. Five points mean ten corners, 36 degrees apart, with reaches of 20 and
      // 8 in turn.
      const angle = (i / points) * Math.PI - Math.PI / 2;
      pen.lineTo(MIDDLE + Math.cos(angle) * reach, MIDDLE + Math.sin(angle) * reach);
    }
    pen.closePath();
    fill(pen, colors, 22);
    pen.shadowBlur = 0;
  };

/** A cut stone in a golden frame with this number of corners. */
const jewel =
  (colors: readonly string[], corners: number): Painter =>
  (pen) => {
    const corner = (i: number, reach: number): [number, number] => {
      // The half step puts an edge rather than a corner at the top: four corners give a level
      // square, and three a triangle pointing down.
      const angle = ((i + 0.5) / corners) * Math.PI * 2 - Math.PI / 2;
      return [MIDDLE + Math.cos(angle) * reach, MIDDLE + Math.sin(angle) * reach];
    };
    const ring = (reach: number) => {
      pen.beginPath();
      for (let i = 0; i < corners; i++) pen.lineTo(...corner(i, reach));
      pen.closePath();
    };
    ring(27);
    fill(pen, ['#fff0b0', '#c98f35', '#5c3508'], 30);
    // The stone covers all but the outer 5 units of the gold, which remain as the frame.
    ring(22);
    fill(pen, colors, 26);
    pen.strokeStyle = 'rgba(255,255,255,0.5)';
    pen.lineWidth = 1.2;
    for (let i = 0; i < corners; i++) {
      pen.beginPath();
      pen.moveTo(...corner(i, 22));
      pen.lineTo(...corner(i, 11));
      pen.stroke();
    }
    ring(11);
    pen.fillStyle = 'rgba(255,255,255,0.28)';
    pen.fill();
    // Uses the white line still set for the facets, as this path is not passed to `fill`.
    pen.stroke();
  };

/** A slip of yellow paper with red magic signs. */
const rune: Painter = (pen) => {
  // Moves the origin to the middle and back, so that the slip tilts around its centre. The tilt
  // stays on the pen when the painter ends.
  pen.translate(MIDDLE, MIDDLE);
  pen.rotate(0.12);
  pen.translate(-MIDDLE, -MIDDLE);
  pen.beginPath();
  pen.rect(16, 4, 28, 52);
  fill(pen, ['#fff3c0', '#e9c766', '#b98a30'], 40);
  pen.strokeStyle = '#a82216';
  pen.lineWidth = 2.4;
  pen.lineCap = 'round';
  pen.beginPath();
  // All strokes go into one path, so crossings are painted once.
  for (const [x1, y1, x2, y2] of [
    [22, 13, 38, 13],
    [30, 9, 30, 36],
    [22, 21, 38, 21],
    [23, 30, 37, 30],
    [30, 36, 23, 44],
    [30, 36, 37, 44],
  ]) {
    pen.moveTo(x1, y1);
    pen.lineTo(x2, y2);
  }
  pen.stroke();
  pen.strokeRect(25, 46, 10, 6);
};

// Light, middle and dark colour of the stones.
const RED = ['#ffd0c0', '#e0382c', '#6a0c10'];
/**
 * Every colour list keeps the order light, middle, dark, because `fill` reads it by position.
 */
const BLUE = ['#d4ecff', '#3f8be0', '#123a78'];
const GREEN = ['#dcffd8', '#3fb864', '#0e5230'];
const GOLD = ['#fffbd0', '#f0b432', '#7c4c0c'];
const PURPLE = ['#f4d8ff', '#a04fe0', '#401070'];
const CYAN = ['#e0ffff', '#38c4c8', '#0c5060'];

/**
 * The position sets the item numbers: the first jewel has 70601 to 70605 and the last 71101 to
 * 71105. A new one in between would shift those after it.
 */
const jewels = [
  jewel(RED, 6),
  jewel(BLUE, 4),
  jewel(GREEN, 8),
  jewel(GOLD, 5),
  jewel(PURPLE, 6),
  jewel(CYAN, 3),
];

/**
 * The rings take 70101 to 70110 and 70201 to 70210, one for each letter in the row.
 */
export const fusionPictures: Pictures = {
  things: {
    ...Object.fromEntries(
      [jade(GREEN, '#b03030'), jade(PURPLE, '#d8ad55')].flatMap((paint, kind) =>
        [...'武衣盔链镯护戒环带靴'].map((slot, i) => [
          (701 + kind) * 100 + i + 1,
          engraved(paint, slot, 19, 36),
        ]),
      ),
    ),
    703: shiningStar(RED, 5),
    704: shiningStar(GREEN, 8),
    705: shiningStar(GOLD, 6),
    712: rune,
    ...Object.fromEntries(
      jewels.flatMap((paint, kind) =>
        [1, 2, 3, 4, 5].map((level) => [(706 + kind) * 100 + level, engraved(paint, `${level}`, 22)]),
      ),
    ),
  },
};
