/*
 * Paints the medals and the signs of the achievement categories, and offers them as item painters
 * (`things`) and as finished pictures (`images`). `medal` turns a level into a painter, so both
 * outputs share one drawing. The helpers split the work: `star` only lays down a path, `edged`
 * fills and outlines whatever path is current, and `strokes` draws outlined lines. Each shape
 * therefore needs its own `beginPath` before `edged`, or earlier shapes would be painted again.
 */
import type { Pen } from '../../../drawing/art';
import { type Painter, type Pictures, picture, SIDE } from '../../../drawing/icons/fit';
import { medals } from '../tables/equipment';
import { engraved } from './variants';

const MIDDLE = SIDE / 2;
/** Light, middle and dark colour of each metal, and the colour of the ribbon. */
const METALS = [
  ['#ffd9a8', '#b8703a', '#5c2f12', '#3f6fae'],
  ['#ffffff', '#a9b6c4', '#4e5a68', '#3c8a54'],
  ['#fff4b8', '#e2a52e', '#7c4c0c', '#b03030'],
  ['#d8ffe4', '#4fb587', '#125a3c', '#7d4fb8'],
  ['#ffd0c0', '#d8402a', '#64100a', '#d9a030'],
];

function star(pen: Pen, x: number, y: number, points: number, outer: number, inner: number): void {
  pen.beginPath();
  for (let i = 0; i < points * 2; i++) {
    // Even steps lie on the outer radius and odd ones on the inner. With 5 points that makes 10
    // corners, 36 degrees apart, starting straight up.
    const reach = i % 2 ? inner : outer;
    const angle = (i / points) * Math.PI - Math.PI / 2;
    pen.lineTo(x + Math.cos(angle) * reach, y + Math.sin(angle) * reach);
  }
  pen.closePath();
}

function edged(pen: Pen, fill: string | CanvasGradient, width = 1): void {
  // The fill goes first, so that the inner half of the dark outline stays visible on top of it.
  pen.fillStyle = fill;
  pen.fill();
  pen.strokeStyle = '#1c0f06';
  pen.lineWidth = width;
  pen.stroke();
}

/** A medal on a ribbon. Every fifth level has a new metal; the levels between add points and stones. */
const medal =
  (level: number): Painter =>
  (pen) => {
    // Level 13 gives metal 2 and step 3. Five metals cover the levels 0 to 24; level 25 would find
    // no row and fail here.
    const [light, body, shade, ribbon] = METALS[Math.floor(level / 5)];
    const step = level % 5;
    pen.lineJoin = 'round';
    // The two ribbon ends mirror each other and overlap at the middle. They come before the star,
    // which hides their upper part.
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.moveTo(MIDDLE + side * 3, 26);
      pen.lineTo(MIDDLE + side * 17, 52);
      pen.lineTo(MIDDLE + side * 10, 50);
      pen.lineTo(MIDDLE + side * 7, 57);
      pen.lineTo(MIDDLE - side * 3, 32);
      pen.closePath();
      edged(pen, ribbon);
    }
    const metal = pen.createLinearGradient(12, 4, 48, 46);
    metal.addColorStop(0, light);
    metal.addColorStop(0.45, body);
    metal.addColorStop(1, shade);
    const centre = 25;
    // The star has from 8 points at step 0 to 16 at step 4.
    star(pen, MIDDLE, centre, 8 + step * 2, 22, 17);
    edged(pen, metal, 1.4);
    pen.beginPath();
    pen.arc(MIDDLE, centre, 14.5, 0, Math.PI * 2);
    edged(pen, shade);
    pen.beginPath();
    pen.arc(MIDDLE, centre, 12.5, 0, Math.PI * 2);
    edged(pen, metal, 0.6);
    star(pen, MIDDLE, centre, 5, 9.5, 4);
    edged(pen, light, 1);
    // Draws `step + 1` stones, 36 degrees apart and centred on the lowest point of the ring, since
    // y grows downwards. Step 2 puts three of them at 54, 90 and 126 degrees.
    for (let i = 0; i <= step; i++) {
      const angle = ((i - step / 2) / 5) * Math.PI + Math.PI / 2;
      pen.beginPath();
      pen.arc(MIDDLE + Math.cos(angle) * 17.5, centre + Math.sin(angle) * 17.5, 2.2, 0, Math.PI * 2);
      edged(pen, ribbon, 0.8);
    }
  };

function strokes(pen: Pen, lines: readonly (readonly number[])[], color: string, width: number): void {
  pen.lineCap = 'round';
  // The dark pass goes over every line before the coloured pass starts, so lines that cross merge
  // into one shape without dark seams. The extra 3 leaves a border of 1.5 on either side.
  for (const [style, extra] of [
    ['#1c0f06', 3],
    [color, 0],
  ] as const) {
    pen.strokeStyle = style;
    pen.lineWidth = width + extra;
    for (const [x, y, toX, toY] of lines) {
      pen.beginPath();
      pen.moveTo(x, y);
      pen.lineTo(toX, toY);
      pen.stroke();
    }
  }
}

/** Signs of the achievements: a calendar, an arrow up, a skull, a hammer, and a sword. */
const categories: readonly Painter[] = [
  (pen) => {
    pen.beginPath();
    pen.roundRect(8, 12, 44, 40, 5);
    edged(pen, '#f4e6c4', 2);
    pen.beginPath();
    pen.roundRect(8, 12, 44, 12, 5);
    edged(pen, '#c8402c', 2);
    // Two rows of three days; number 4, the middle one of the lower row, is green.
    for (let i = 0; i < 6; i++) {
      pen.fillStyle = i === 4 ? '#3c9a48' : '#a88c5c';
      pen.fillRect(14 + (i % 3) * 12, 29 + Math.floor(i / 3) * 11, 8, 7);
    }
  },
  (pen) => {
    pen.beginPath();
    // The first `lineTo` after `beginPath` acts as a `moveTo`, so the list needs no special first
    // point.
    for (const [x, y] of [
      [30, 6],
      [52, 30],
      [39, 30],
      [39, 54],
      [21, 54],
      [21, 30],
      [8, 30],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    edged(pen, '#6cc850', 2.4);
  },
  (pen) => {
    pen.beginPath();
    pen.arc(30, 26, 20, 0, Math.PI * 2);
    edged(pen, '#f0e8d8', 2);
    pen.beginPath();
    pen.roundRect(19, 38, 22, 15, 4);
    edged(pen, '#f0e8d8', 2);
    pen.fillStyle = '#2c1410';
    for (const x of [22, 38]) {
      pen.beginPath();
      pen.arc(x, 27, 5.5, 0, Math.PI * 2);
      pen.fill();
    }
    for (const x of [25, 30, 35]) pen.fillRect(x - 1, 43, 2, 8);
  },
  (pen) => {
    strokes(pen, [[34, 26, 14, 50]], '#a8703c', 6);
    // Moves and turns the pen so that the hammer's head can be drawn as a plain rectangle around
    // the origin, at the upper end of the handle.
    pen.translate(36, 20);
    pen.rotate(0.7);
    pen.beginPath();
    pen.roundRect(-16, -9, 32, 18, 3);
    edged(pen, '#b4c0cc', 2);
  },
  (pen) => {
    strokes(pen, [[14, 46, 50, 10]], '#dfe8f0', 6);
    // Guard and grip come after the blade and cover its lower end.
    strokes(
      pen,
      [
        [14, 34, 26, 46],
        [10, 50, 17, 43],
      ],
      '#d6a23c',
      5,
    );
  },
];

/**
 * The row at position `i` gets the medal of level `i`, so the order of the table sets the look,
 * and more than 25 rows would run out of metals.
 */
export const medalPictures: Pictures = {
  things: {
    // The item "honour".
    61: engraved(medal(4), '荣', 17, 25),
    ...Object.fromEntries(medals.map(({ displayId }, i) => [displayId, medal(i)])),
  },
  // Medals are numbered from 0 to 24, the signs of the categories from 1 to 5.
  images: () => [
    ...Array.from({ length: 25 }, (_, i) => [`ui/medal/logo_${i}`, picture(medal(i), 96)] as const),
    ...categories.map((paint, i) => [`ui/medal/s_${i + 1}`, picture(paint, 96)] as const),
  ],
};
