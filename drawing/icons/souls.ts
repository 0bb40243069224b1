/*
 * Paints the icons of war souls, their artifacts, materials and skills, with canvas paths instead
 * of the brush. `shape` and `tongue` only lay out a path; `fill` then paints whatever path is
 * current, with a gradient and a dark edge. A set of three tones goes through the painters, so one
 * drawing serves fire, ice and wind. The order of `SOUL_TONES` decides the order of the icons as
 * well as the item ids and skill numbers.
 */
import type { Pen } from '../art';
import { type Painter, type Pictures, picture, SIDE } from './fit';

const MIDDLE = SIDE / 2;
const TURN = Math.PI * 2;
const EDGE = '#140a10';

/** Light, middle and dark colour of the souls of fire, ice and wind. */
const SOUL_TONES = [
  ['#fff0b8', '#f0642c', '#701408'],
  ['#eefaff', '#4f9cf0', '#123070'],
  ['#f0ffe4', '#48c888', '#0c5040'],
] as const;
type Tones = readonly [light: string, body: string, shade: string];
const STEEL: Tones = ['#ffffff', '#a8b4c4', '#3c4658'];
const BRONZE: Tones = ['#ffe6a8', '#c98a3c', '#4c2808'];

/**
 * Needs a finished path and leaves it in place. The light sits at (x, y) in the pen's current
 * coordinates, so it moves and turns with the shape. The outer circle is shifted by (4, 6), which
 * stretches the shading down and to the right. Afterwards the pen holds this gradient and edge, so
 * callers must set their own colours after the call, not before.
 */
function fill(pen: Pen, [light, body, shade]: Tones, x = MIDDLE - 7, y = MIDDLE - 10, radius = 32): void {
  const glow = pen.createRadialGradient(x, y, 1, x + 4, y + 6, radius);
  glow.addColorStop(0, light);
  glow.addColorStop(0.45, body);
  glow.addColorStop(1, shade);
  pen.fillStyle = glow;
  pen.fill('evenodd');
  pen.strokeStyle = EDGE;
  pen.lineWidth = 1.4;
  pen.stroke();
}

function shape(pen: Pen, points: readonly (readonly [x: number, y: number])[]): void {
  pen.beginPath();
  // On an empty path the first `lineTo` only sets the starting point, so no `moveTo` is needed.
  for (const point of points) pen.lineTo(...point);
  pen.closePath();
}

/** Three crystals that grow from one point. */
const crystals =
  (tones: Tones): Painter =>
  (pen) => {
    // The middle crystal is the tallest and comes last, so it stands in front of the other two.
    for (const [x, angle, tall, wide] of [
      [17, -0.42, 34, 8],
      [43, 0.42, 30, 7],
      [30, 0, 48, 10],
    ]) {
      pen.save();
      pen.translate(x, 54);
      pen.rotate(angle);
      // The height at which the sides turn towards the tip. For the middle crystal it is -48 + 12
      // = -36, so the point takes up the last 12.
      const top = -tall + wide * 1.2;
      shape(pen, [
        [-wide, 0],
        [-wide, top],
        [0, -tall],
        [wide, top],
        [wide, 0],
      ]);
      fill(pen, tones, -wide / 2, -tall * 0.7, tall);
      // A pale layer over the left side makes it look like a facet turned to the light. It has no
      // edge of its own.
      shape(pen, [
        [-wide * 0.3, 0],
        [-wide * 0.3, top + 3],
        [0, -tall],
        [-wide, top],
        [-wide, 0],
      ]);
      pen.fillStyle = 'rgba(255,255,255,0.28)';
      pen.fill();
      pen.restore();
    }
  };

/** The outline of a flame that points up. `size` is about half its height. */
function tongue(pen: Pen, x: number, y: number, size: number): void {
  pen.beginPath();
  pen.moveTo(x, y - size);
  pen.bezierCurveTo(
    x + size * 0.15,
    y - size * 0.4,
    x + size * 0.7,
    y - size * 0.2,
    x + size * 0.56,
    y + size * 0.4,
  );
  pen.bezierCurveTo(
    x + size * 0.4,
    y + size * 0.9,
    x - size * 0.5,
    y + size * 0.9,
    x - size * 0.56,
    y + size * 0.3,
  );
  pen.bezierCurveTo(x - size * 0.6, y - size * 0.1, x - size * 0.1, y - size * 0.3, x, y - size);
  pen.closePath();
}

/** A flame in a glass ball. */
const core =
  (tones: Tones): Painter =>
  (pen) => {
    pen.beginPath();
    pen.arc(MIDDLE, MIDDLE, 26, 0, TURN);
    // Moves the tones one step darker: the body becomes the light. That gives the bright flame a
    // dark ground.
    fill(pen, [tones[1], tones[2], '#0c0810'], MIDDLE, MIDDLE, 30);
    // Set after the ball, so that only the flame glows. It must be off again before the reflection
    // and the golden rim.
    pen.shadowColor = tones[0];
    pen.shadowBlur = 9;
    tongue(pen, MIDDLE, MIDDLE + 1, 18);
    fill(pen, tones, MIDDLE, MIDDLE + 8, 24);
    pen.shadowBlur = 0;
    pen.beginPath();
    pen.ellipse(21, 17, 9, 4.5, -0.7, 0, TURN);
    pen.fillStyle = 'rgba(255,255,255,0.5)';
    pen.fill();
    pen.strokeStyle = '#d8ad55';
    pen.lineWidth = 2.6;
    pen.beginPath();
    // The rim spans 25.7 to 28.3 from the middle, which covers most of the ball's dark edge and
    // still fits the square.
    pen.arc(MIDDLE, MIDDLE, 27, 0, TURN);
    pen.stroke();
  };

/** A mask of flames with two eyes. */
const soul =
  (tones: Tones): Painter =>
  (pen) => {
    pen.shadowColor = tones[1];
    pen.shadowBlur = 12;
    for (const [x, y, size] of [
      [15, 32, 15],
      [45, 32, 15],
      [30, 31, 27],
    ]) {
      tongue(pen, x, y, size);
      // The light lies low in the flame. For the large one it is at y = 31 + 16.2, near the mouth,
      // and the tip fades to the dark tone.
      fill(pen, tones, x, y + size * 0.6, size * 1.7);
    }
    pen.shadowBlur = 0;
    // One colour serves both eyes and the mouth, because `shape` doesn't touch the fill. It has to
    // follow the flames, whose `fill` would replace it.
    pen.fillStyle = '#12060c';
    for (const side of [-1, 1]) {
      shape(pen, [
        [MIDDLE + side * 3, 37],
        [MIDDLE + side * 12, 31],
        [MIDDLE + side * 10, 38],
      ]);
      pen.fill();
    }
    shape(pen, [
      [25, 45],
      [30, 43],
      [35, 45],
      [30, 50],
    ]);
    pen.fill();
  };

const page: Painter = (pen) => {
  shape(pen, [
    [14, 8],
    [44, 5],
    [48, 40],
    [40, 44],
    [42, 54],
    [18, 56],
    [16, 40],
    [11, 34],
  ]);
  fill(pen, ['#fff6d8', '#dcc28a', '#8a6230']);
  pen.strokeStyle = '#7c2c50';
  pen.lineWidth = 2;
  for (const y of [16, 23, 30, 37]) {
    pen.beginPath();
    pen.moveTo(20, y);
    // The remainder varies the length, so the lines look like writing: they end at x = 35, 31, 39
    // and 35.
    pen.lineTo(39 - (y % 3) * 4, y - 1);
    pen.stroke();
  }
};

const shard =
  (tones: Tones): Painter =>
  (pen) => {
    shape(pen, [
      [22, 6],
      [42, 10],
      [52, 28],
      [38, 34],
      [40, 52],
      [20, 54],
      [8, 34],
      [19, 26],
    ]);
    fill(pen, tones);
    pen.strokeStyle = 'rgba(255,250,220,0.65)';
    pen.lineWidth = 1.6;
    pen.beginPath();
    pen.arc(30, 30, 12, 0.4, TURN * 0.7);
    // Starts a separate line; without it, the end of the arc would be joined to this point. The
    // line links two corners of the outline.
    pen.moveTo(19, 26);
    pen.lineTo(38, 34);
    pen.stroke();
  };

/** A round bronze mirror with blue stones, on a foot. */
const mirror: Painter = (pen) => {
  pen.beginPath();
  pen.ellipse(MIDDLE, 52, 17, 5, 0, 0, TURN);
  fill(pen, BRONZE);
  pen.beginPath();
  pen.arc(MIDDLE, 26, 23, 0, TURN);
  fill(pen, BRONZE);
  for (let i = 0; i < 8; i++) {
    pen.beginPath();
    // The stones are 45 degrees apart and reach from 18 to 22, between the glass (16) and the edge
    // of the disc (23).
    pen.arc(MIDDLE + Math.cos((i / 8) * TURN) * 20, 26 + Math.sin((i / 8) * TURN) * 20, 2, 0, TURN);
    fill(pen, ['#ffffff', '#58c8f0', '#104878'], MIDDLE, 26);
  }
  pen.beginPath();
  pen.arc(MIDDLE, 26, 16, 0, TURN);
  fill(pen, ['#ffffff', '#8cdcf8', '#1c4c80'], 25, 18, 26);
  pen.beginPath();
  pen.ellipse(25, 19, 7, 3, -0.7, 0, TURN);
  pen.fillStyle = 'rgba(255,255,255,0.7)';
  pen.fill();
};

/** A bronze cauldron on three legs, with a green liquid. */
const cauldron: Painter = (pen) => {
  // Legs and handles come before the belly, which overlaps them. The middle leg starts at 38,
  // while the belly reaches down to 43.5.
  for (const x of [15, 30, 45]) {
    shape(pen, [
      [x - 4, 38],
      [x + 4, 38],
      [x + 2, 57],
      [x - 2, 57],
    ]);
    fill(pen, BRONZE);
  }
  for (const x of [12, 48]) {
    pen.beginPath();
    pen.rect(x - 4, 6, 8, 14);
    fill(pen, BRONZE);
  }
  pen.beginPath();
  pen.moveTo(7, 18);
  pen.bezierCurveTo(5, 52, 55, 52, 53, 18);
  pen.closePath();
  fill(pen, BRONZE);
  pen.beginPath();
  // As wide as the opening, from 7 to 53. It covers the belly's straight upper edge and the lower
  // ends of the handles.
  pen.ellipse(MIDDLE, 18, 23, 6.5, 0, 0, TURN);
  fill(pen, ['#f0ffd8', '#58d878', '#0c5830'], MIDDLE, 18, 24);
  pen.strokeStyle = 'rgba(255,236,170,0.7)';
  pen.lineWidth = 1.8;
  for (const x of [20, 30, 40]) {
    pen.beginPath();
    pen.arc(x, 32, 4, 0, TURN * 0.75);
    pen.stroke();
  }
};

/** A broad sword with a golden guard. It points up. */
const sword: Painter = (pen) => {
  pen.translate(MIDDLE, MIDDLE);
  // Upright, the sword would be too long, from -1 to 62.4. Tilted, it spans about 3 to 59. The
  // turn isn't undone, so the painter needs a pen of its own, such as the one from `picture`.
  pen.rotate(0.5);
  shape(pen, [
    [0, -31],
    [5, -23],
    [5, 12],
    [-5, 12],
    [-5, -23],
  ]);
  fill(pen, STEEL, -3, -14, 40);
  pen.strokeStyle = '#f0c050';
  pen.lineWidth = 1.6;
  pen.beginPath();
  pen.moveTo(0, -24);
  pen.lineTo(0, 10);
  pen.stroke();
  shape(pen, [
    [-14, 9],
    [-4, 13],
    [4, 13],
    [14, 9],
    [11, 17],
    [-11, 17],
  ]);
  fill(pen, BRONZE, -4, 10, 20);
  pen.beginPath();
  pen.rect(-2.6, 17, 5.2, 11);
  fill(pen, ['#d07048', '#7c2818', '#380c08'], 0, 20, 12);
  pen.beginPath();
  pen.arc(0, 29, 3.4, 0, TURN);
  fill(pen, BRONZE, -1, 28, 6);
};

/**
 * The order matters to users that choose by position, here as in `soulIcons`.
 */
export const artifactIcons: readonly Painter[] = [mirror, cauldron, sword];
export const soulIcons: readonly Painter[] = SOUL_TONES.map(soul);

/** A skill of a war soul: one to five flames in the soul's colour. `kind` is the skill's number, from 0. */
const skill =
  (tones: Tones, kind: number): Painter =>
  (pen) => {
    // The radius of 42 reaches almost to the corners, which are 42.4 from the middle.
    const ground = pen.createRadialGradient(MIDDLE, MIDDLE, 3, MIDDLE, MIDDLE, 42);
    ground.addColorStop(0, tones[1]);
    ground.addColorStop(1, '#08060c');
    pen.fillStyle = ground;
    pen.fillRect(0, 0, SIDE, SIDE);
    pen.shadowColor = tones[0];
    pen.shadowBlur = 7;
    // `kind` must be 0 to 3. For any other number the count is undefined, the loop doesn't run,
    // and only the ground is painted.
    const count = [1, 3, 5, 2][kind];
    for (let i = 0; i < count; i++) {
      pen.save();
      pen.translate(MIDDLE, MIDDLE);
      pen.rotate((i / count) * TURN);
      // Several flames point outwards like petals: each spans about 2 to 25 from the middle. A
      // single one is larger and sits near the centre.
      tongue(pen, 0, count > 1 ? -12 : 2, count > 1 ? 13 : 22);
      fill(pen, tones, 0, count > 1 ? -6 : 10, count > 1 ? 18 : 30);
      pen.restore();
    }
  };

export const soulPictures: Pictures = {
  things: Object.fromEntries([
    ...SOUL_TONES.flatMap((tones, i) => [
      [721 + i, crystals(tones)],
      [724 + i, core(tones)],
    ]),
    ...Object.entries({ 727: page, 728: shard(BRONZE), 729: shard(['#ffffff', '#b07cf0', '#3c1070']) }),
  ]),
  // The canvases are made anew on each call. Every soul takes four numbers in a row, so the factor
  // 4 must match the number of kinds: soul 2 with kind 3 gives 5001 + 8 + 3 = 5012.
  images: () =>
    SOUL_TONES.flatMap((tones, soulIndex) =>
      [0, 1, 2, 3].map(
        (kind) => [`ui/skill/${5001 + soulIndex * 4 + kind}`, picture(skill(tones, kind), SIDE)] as const,
      ),
    ),
};
