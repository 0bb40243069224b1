/*
 * Draws the small signs of the interface: ribbons above heads, status icons and badges. They share
 * a set of emblems, each drawn around the origin, and the caller moves and scales the pen before
 * it calls one. Most shapes go through `polygon`, which fills and outlines a list of points.
 * `ribbon` and `buffIcons` first paint a background and then put the emblem on top. `titles` holds
 * functions, so a sign is painted when its entry is called, on a new canvas each time.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { tone } from '../../../drawing/figures/brush';
import { lettering } from '../../../drawing/letters';
import { glow, shine, TURN } from '../../../drawing/light';

/**
 * An emblem draws around (0, 0) and reaches about 18 units at most, so the caller must put the
 * origin where the middle should be.
 */
type Emblem = (pen: Pen) => void;

const GOLD = '#f4cc66';
const INK = '#2a1206';

/**
 * The first `lineTo` starts the path, so the points need no `moveTo`. The colours, the width of
 * 1.4 and the round joins stay set on the pen, and later strokes use them unless they set their
 * own.
 */
function polygon(pen: Pen, points: readonly (readonly [number, number])[], color: string, line = INK): void {
  pen.beginPath();
  for (const [x, y] of points) pen.lineTo(x, y);
  pen.closePath();
  pen.fillStyle = color;
  pen.fill();
  pen.strokeStyle = line;
  pen.lineWidth = 1.4;
  pen.lineJoin = 'round';
  pen.stroke();
}

const star =
  (color: string, size = 12): Emblem =>
  (pen) =>
    polygon(
      pen,
      Array.from({ length: 10 }, (_, i) => {
        // Even points are tips and odd ones are notches, so ten points make five tips, the first
        // straight up. Size 12 puts the tips at 12 and the notches at 5.28 from the centre.
        const reach = i % 2 ? size * 0.44 : size;
        const angle = (i / 10) * TURN - TURN / 4;
        return [Math.cos(angle) * reach, Math.sin(angle) * reach] as const;
      }),
      color,
    );

/** The guard between the handle and the blade of a sword. */
const guard = (pen: Pen) =>
  polygon(
    pen,
    [
      [-7, 4],
      [7, 4],
      [7, 7],
      [-7, 7],
    ],
    GOLD,
  );

/**
 * The blade points up and the handle down, with the guard near the origin. Turning the pen
 * therefore swings the sword around a point just above its guard.
 */
const sword = (pen: Pen) => {
  polygon(
    pen,
    [
      [-2.4, 4],
      [-2.4, -13],
      [0, -18],
      [2.4, -13],
      [2.4, 4],
    ],
    '#e8f0fa',
  );
  guard(pen);
  polygon(
    pen,
    [
      [-1.8, 7],
      [1.8, 7],
      [1.8, 14],
      [-1.8, 14],
    ],
    '#6a3a20',
  );
};

const swords: Emblem = (pen) => {
  // A turn of 0.8 radians is about 46 degrees, so the two swords cross almost at right angles.
  // Saving and restoring keeps the second turn from adding to the first.
  for (const turn of [-0.8, 0.8]) {
    pen.save();
    pen.rotate(turn);
    sword(pen);
    pen.restore();
  }
};

const brokenSword: Emblem = (pen) => {
  pen.save();
  pen.rotate(0.7);
  polygon(
    pen,
    [
      [-2.4, 4],
      [-2.4, -4],
      [0.4, -6],
      [2.4, -2],
      [2.4, 4],
    ],
    '#e8f0fa',
  );
  guard(pen);
  // The loose tip ends at y -7 and the stump at y -6, which leaves a jagged gap between them. Both
  // are drawn under the same turn, so they still lie in one line.
  polygon(
    pen,
    [
      [-2.4, -9],
      [1, -7],
      [2.4, -11],
      [0, -18],
      [-2.4, -14],
    ],
    '#e8f0fa',
  );
  pen.restore();
  shine(pen, 'rgba(255,80,60,A)', 2.4, 1, (path) => path.arc(0, 0, 17, 0, TURN));
};

const horns: Emblem = (pen) => {
  // `side` changes the sign of each x, so one list of points gives both horns. The face follows
  // and covers their roots.
  for (const side of [-1, 1]) {
    polygon(
      pen,
      [
        [side * 4, 3],
        [side * 13, -2],
        [side * 16, -15],
        [side * 7, -7],
      ],
      '#f0e4c4',
    );
  }
  polygon(
    pen,
    [
      [-9, -4],
      [9, -4],
      [7, 8],
      [0, 14],
      [-7, 8],
    ],
    '#c8301c',
  );
  for (const x of [-4, 4]) {
    pen.fillStyle = '#ffe480';
    pen.fillRect(x - 2, 0, 4, 2.6);
  }
};

/**
 * The width of the outlines is not set here but taken from the pen: inside a ribbon it is the 2.4
 * of the golden circle.
 */
const paw: Emblem = (pen) => {
  pen.fillStyle = '#e4e8f0';
  pen.strokeStyle = INK;
  for (const [x, y, rx, ry] of [
    [0, 6, 8, 6.5],
    [-10, -2, 3.6, 5],
    [-3.8, -8, 3.6, 5.4],
    [3.8, -8, 3.6, 5.4],
    [10, -2, 3.6, 5],
  ]) {
    pen.beginPath();
    pen.ellipse(x, y, rx, ry, 0, 0, TURN);
    pen.fill();
    pen.stroke();
  }
};

const hammer: Emblem = (pen) => {
  pen.save();
  pen.rotate(0.6);
  polygon(
    pen,
    [
      [-1.8, -6],
      [1.8, -6],
      [1.8, 16],
      [-1.8, 16],
    ],
    '#8a5a30',
  );
  // The head reaches down to y -5 and the handle starts at y -6, so the head must come second to
  // hide the joint.
  polygon(
    pen,
    [
      [-10, -15],
      [10, -15],
      [10, -5],
      [-10, -5],
    ],
    '#b4bcc8',
  );
  pen.restore();
};

const chest: Emblem = (pen) => {
  polygon(
    pen,
    [
      [-13, -3],
      [-11, -11],
      [11, -11],
      [13, -3],
      [13, 11],
      [-13, 11],
    ],
    '#a06a36',
  );
  polygon(
    pen,
    [
      [-13, -3],
      [13, -3],
      [13, 0],
      [-13, 0],
    ],
    GOLD,
  );
  // The lock lies across the golden band between lid and box, so it is painted last.
  polygon(
    pen,
    [
      [-3, -5],
      [3, -5],
      [3, 4],
      [-3, 4],
    ],
    GOLD,
  );
};

const scroll: Emblem = (pen) => {
  polygon(
    pen,
    [
      [-10, -10],
      [10, -10],
      [10, 10],
      [-10, 10],
    ],
    '#f4e6bc',
  );
  // The rods cover y -12 to -8 and 9 to 13, which hides the upper and lower edges of the sheet at
  // -10 and 10.
  for (const y of [-12, 9]) {
    polygon(
      pen,
      [
        [-13, y],
        [13, y],
        [13, y + 4],
        [-13, y + 4],
      ],
      '#a8723c',
    );
  }
  pen.fillStyle = '#8a6a48';
  for (const y of [-5, 0, 5]) pen.fillRect(-6, y, 12, 1.4);
};

const leaf: Emblem = (pen) => {
  polygon(
    pen,
    [
      [0, 14],
      [-9, 4],
      [-9, -6],
      [0, -16],
      [9, -6],
      [9, 4],
    ],
    '#6cc05a',
  );
  // The outline has the same green as the filling, so the narrow vein shows no dark border.
  polygon(
    pen,
    [
      [-0.8, 14],
      [-0.4, -12],
      [0.4, -12],
      [0.8, 14],
    ],
    '#2c6a2c',
    '#2c6a2c',
  );
};

/** A ribbon with a round sign in its middle, and golden leaves above it if `branches` is set. */
function ribbon(color: string, emblem: Emblem, branches = true): Canvas {
  const canvas = createCanvas(102, 40);
  const pen = canvas.getContext('2d');
  // From here on the origin is the middle of the canvas. At scale 0.77 the ribbon's ends at 60
  // land about 46 pixels from the middle, inside the 51 that are there.
  pen.translate(51, 20);
  pen.scale(0.77, 0.77);
  glow(pen, 0, 0, 40, 'rgba(255,220,140,A)', 0.55);
  // The tails start at 34 while the band reaches to 42, so the band, painted later, covers where
  // they join.
  for (const side of [-1, 1]) {
    polygon(
      pen,
      [
        [side * 34, -3],
        [side * 60, -7],
        [side * 52, 2],
        [side * 60, 11],
        [side * 34, 13],
      ],
      tone(color, 0.62),
    );
    if (!branches) continue;
    for (let i = 0; i < 6; i++) {
      pen.save();
      // The six leaves climb outwards from (18, -9) to (41, -17), and each one leans further than
      // the one before, from 0.5 to 1.1 radians.
      pen.translate(side * (18 + i * 4.6), -9 - i * 1.6);
      pen.rotate(side * (0.5 + i * 0.12));
      pen.fillStyle = i % 2 ? GOLD : '#fff0b4';
      pen.beginPath();
      pen.ellipse(0, 0, 2.4, 5.6, 0, 0, TURN);
      pen.fill();
      pen.restore();
    }
  }
  const cloth = pen.createLinearGradient(0, -8, 0, 14);
  cloth.addColorStop(0, tone(color, 1.3));
  cloth.addColorStop(1, tone(color, 0.8));
  polygon(
    pen,
    [
      [-42, -7],
      [42, -7],
      [42, 10],
      [-42, 10],
    ],
    color,
  );
  // The polygon has set the dark outline. The gradient fills a rectangle one unit smaller on each
  // side, so it covers the plain colour but keeps that edge.
  pen.fillStyle = cloth;
  pen.fillRect(-41, -6, 82, 15);
  pen.fillStyle = GOLD;
  pen.fillRect(-41, -5, 82, 1.4);
  pen.fillRect(-41, 6.6, 82, 1.4);
  pen.beginPath();
  pen.arc(0, 1, 18, 0, TURN);
  pen.fillStyle = tone(color, 0.5);
  pen.fill();
  pen.strokeStyle = GOLD;
  pen.lineWidth = 2.4;
  pen.stroke();
  pen.translate(0, 1);
  // An emblem that reaches 18 units shrinks to about 15 and so stays inside the golden circle of
  // radius 18. This scale comes on top of the 0.77 set above.
  pen.scale(0.84, 0.84);
  emblem(pen);
  return canvas;
}

/** A smaller sign, for the line between a title and a name. */
function small(sign: Canvas): Canvas {
  const canvas = createCanvas(56, 22);
  // Both directions shrink by nearly the same factor, 56 / 102 and 22 / 40, about 0.55, so the
  // sign keeps its shape.
  canvas.getContext('2d').drawImage(sign, 0, 0, 56, 22);
  return canvas;
}

/** Titles and signs above heads, by their path below `res/image/`. */
export const titles: Record<string, () => Canvas> = {
  'title/player/301': () => ribbon('#4a7a3a', leaf),
  'title/player/302': () => ribbon('#b8442c', star(GOLD, 15)),
  'title/player/303': () => ribbon('#2f5c94', scroll),
  'title/player/304': () => ribbon('#8a2f2f', swords),
  'title/monster/2007': () => ribbon('#6a1414', horns),
  'title/monster/2008': () => ribbon('#3c4658', paw),
  'title/monster/title_zhansha': () => small(ribbon('#5a1c1c', brokenSword, false)),
  'title/npc/elder': () => ribbon('#5c3c74', scroll),
  'title/npc/smith': () => ribbon('#7a4a2a', hammer),
  'title/npc/store': () => ribbon('#8a6a24', chest),
  'title/npc/bg_tmzz_img9': () => ribbon('#2f5c94', star('#dff0ff')),
};

/** Status icons in the order of their numbers: background colour and sign. */
const BUFFS: readonly [ground: string, emblem: Emblem][] = [
  ['#2c5a24', leaf],
  ['#5a5a5a', brokenSword],
  ['#24507a', star('#c8ecff', 14)],
  ['#8a6416', star(GOLD, 15)],
  [
    '#2a6a3c',
    (pen) =>
      polygon(
        pen,
        [
          [-4, -13],
          [4, -13],
          [4, -4],
          [13, -4],
          [13, 4],
          [4, 4],
          [4, 13],
          [-4, 13],
          [-4, 4],
          [-13, 4],
          [-13, -4],
          [-4, -4],
        ],
        '#b8ffc0',
      ),
  ],
  ['#7a6a1c', star('#fff4b0', 11)],
  ['#4a3a5a', scroll],
  ['#6a2a10', horns],
  [
    '#1c4a74',
    (pen) =>
      polygon(
        pen,
        [
          [0, -15],
          [13, -9],
          [11, 6],
          [0, 15],
          [-11, 6],
          [-13, -9],
        ],
        '#a8dcff',
      ),
  ],
  ['#7a2a1c', swords],
  ['#6a1c5a', star('#ffd8f0', 14)],
];

/**
 * The place of a canvas in the result is its place in `BUFFS`, so inserting a row in the middle
 * shifts the icons of the numbers after it.
 */
export const buffIcons = (size: number): Canvas[] =>
  BUFFS.map(([ground, emblem]) => {
    const canvas = createCanvas(size, size);
    const pen = canvas.getContext('2d');
    // The icon is laid out in a square of 40 units whatever its size: at size 20 everything is
    // drawn half as large, lines included.
    pen.scale(size / 40, size / 40);
    const light = pen.createRadialGradient(20, 16, 2, 20, 20, 26);
    light.addColorStop(0, tone(ground, 1.35));
    light.addColorStop(1, tone(ground, 0.55));
    pen.fillStyle = light;
    pen.beginPath();
    pen.roundRect(1, 1, 38, 38, 6);
    pen.fill();
    pen.strokeStyle = GOLD;
    pen.lineWidth = 1.6;
    pen.stroke();
    // The emblem draws around the origin, which lay in the upper left corner until now.
    pen.translate(20, 20);
    emblem(pen);
    return canvas;
  });

/** Colours of the first five VIP badges: green, blue and purple. All higher ones are golden. */
const BADGES = ['#3c8a34', '#3c8a34', '#3f6ad0', '#3f6ad0', '#a43ad0'];

/** The badge of a VIP level. */
export function vipBadge(level: number): Canvas {
  const canvas = createCanvas(30, 18);
  const pen = canvas.getContext('2d');
  // Level 1 takes the first colour and level 5 the last. Any level outside that range, 0 as well
  // as 6, finds no entry and gets the golden colour.
  const color = BADGES[level - 1] ?? '#d8861c';
  polygon(
    pen,
    [
      [4, 1.5],
      [26, 1.5],
      [28.5, 9],
      [26, 16.5],
      [4, 16.5],
      [1.5, 9],
    ],
    color,
    GOLD,
  );
  pen.font = lettering(13, 'italic bold');
  pen.textAlign = 'center';
  pen.lineWidth = 2.6;
  pen.strokeStyle = INK;
  // The outline is drawn before the filling, so the filling covers the inner half of the line and
  // the thin letters stay readable.
  pen.strokeText(`V${level}`, 14.4, 13.6);
  pen.fillStyle = '#fff2c0';
  pen.fillText(`V${level}`, 14.4, 13.6);
  return canvas;
}

/** The badge of a member. */
export function memberBadge(): Canvas {
  const canvas = createCanvas(30, 20);
  const pen = canvas.getContext('2d');
  pen.translate(15, 10);
  polygon(
    pen,
    [
      [0, -9],
      [9, 0],
      [0, 9],
      [-9, 0],
    ],
    '#2f8ac8',
    GOLD,
  );
  // Halving the pen makes the star of size 12 reach 6 pixels, which fits in the diamond of 9. Its
  // outline shrinks too, from 1.4 to 0.7.
  pen.scale(0.5, 0.5);
  star('#fff6d0', 12)(pen);
  return canvas;
}
