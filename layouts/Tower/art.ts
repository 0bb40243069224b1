/*
 * Paints a five-storey tower between two banks of clouds, and three door pictures in different
 * colours. `sky` layers the scene from back to front: stars, sun glow, mountains, far clouds,
 * tower, near clouds and a dark lower edge, with the frame last. `tower` stacks `storey` and
 * `roof` from the bottom up. The size constants depend on one another, so a change to one has to
 * be checked against the canvas and the steps. Clouds and stars use fixed seeds.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  across,
  art,
  clipped,
  down,
  fillStroke,
  metalEdge,
  plate,
  random,
  rounded,
  tone,
} from '../../drawing/paint';
import { glow } from '../art/bag';

const TURN = Math.PI * 2;
const WIDTH = 540;
const HEIGHT = 520;
const MIDDLE = WIDTH / 2;
/**
 * With five storeys of 76 the highest starts at 374 - 4 * 76 = 70, and the spire ends 58 above
 * that, at y 12. A sixth would push the spire off the canvas.
 */
const STOREYS = 5;
const STOREY_HEIGHT = 76;
/** Upper edge of the lowest storey. */
const LOWEST_Y = 374;
/**
 * The highest storey is 262 - 4 * 22 = 174 wide. `storey` needs more than 140, or its windows have
 * no width left.
 */
const LOWEST_WIDTH = 262;
/** How much narrower each storey is than the one below. */
const NARROWER = 22;

function ellipse(pen: Pen, x: number, y: number, width: number, height: number, color: string): void {
  pen.beginPath();
  pen.ellipse(x, y, width, height, 0, 0, TURN);
  fillStroke(pen, color);
}

/** A roof with raised corners. Its lower edge is at `y`. */
function roof(pen: Pen, y: number, width: number, height: number): void {
  const half = width / 2;
  pen.beginPath();
  pen.moveTo(MIDDLE - half * 0.66, y - height);
  pen.lineTo(MIDDLE + half * 0.66, y - height);
  // The corners rise to y - 9 while the middle of the eave runs at y + 3. The right half is drawn
  // first, then the left as its mirror image.
  pen.quadraticCurveTo(MIDDLE + half * 0.78, y - 4, MIDDLE + half, y - 9);
  pen.quadraticCurveTo(MIDDLE + half * 0.86, y + 3, MIDDLE + half * 0.7, y + 3);
  pen.lineTo(MIDDLE - half * 0.7, y + 3);
  pen.quadraticCurveTo(MIDDLE - half * 0.86, y + 3, MIDDLE - half, y - 9);
  pen.quadraticCurveTo(MIDDLE - half * 0.78, y - 4, MIDDLE - half * 0.66, y - height);
  fillStroke(pen, down(pen, y - height, height + 4, ['#2f7a78', '#1d5458', '#0f3036']), tone.edge, 1.5);
  clipped(pen, () => {
    pen.strokeStyle = 'rgba(170,236,220,0.2)';
    pen.lineWidth = 2;
    // The ridges of the tiles fan out: 12 * 0.055 = 0.66 matches the upper corners, and 12 * 0.085
    // = 1.02 reaches just past the tips. The clip cuts off what sticks out.
    for (let i = -12; i <= 12; i++) {
      pen.beginPath();
      pen.moveTo(MIDDLE + i * half * 0.055, y - height);
      pen.lineTo(MIDDLE + i * half * 0.085, y + 4);
      pen.stroke();
    }
  });
  rounded(pen, MIDDLE - half * 0.68, y - height - 4, half * 1.36, 6, 3);
  fillStroke(pen, down(pen, y - height - 4, 6, ['#ffe9a8', '#b8782c']), tone.edge, 1);
  for (const side of [-1, 1]) {
    ellipse(pen, MIDDLE + side * half, y - 10, 3.5, 3.5, '#ffd97a');
    ellipse(pen, MIDDLE + side * half * 0.86, y + 9, 4, 5.5, '#ff8a4a');
    glow(pen, MIDDLE + side * half * 0.86, y + 9, 20, '#ff9a4a', '66');
  }
}

/** The wall of a storey, with columns, and a lit window on each side of the middle. */
function storey(pen: Pen, y: number, width: number): void {
  const left = MIDDLE - width / 2;
  pen.fillStyle = across(pen, left, width, ['#4a1c18', '#8c3a2a', '#a84a32', '#8c3a2a', '#3c1614']);
  pen.fillRect(left, y, width, STOREY_HEIGHT - 14);
  // Shadow that the roof casts on the wall.
  pen.fillStyle = down(pen, y, 16, ['rgba(10,4,8,0.7)', 'rgba(10,4,8,0)']);
  pen.fillRect(left, y, width, 16);
  // The gap between the windows is 124 at every width, more than the 96 of a door picture. The
  // windows take the rest: 61 in the lowest storey, 17 in the highest.
  const window = (width - 116) / 2 - 12;
  for (const x of [left + 8, left + width - 8 - window]) {
    pen.fillStyle = down(pen, y + 14, 32, ['#ffe2a0', '#e8983c']);
    pen.fillRect(x, y + 14, window, 32);
    pen.strokeStyle = '#4a1c10';
    pen.lineWidth = 2;
    pen.strokeRect(x, y + 14, window, 32);
    for (let i = 1; i * 9 < window; i++) pen.strokeRect(x + i * 9 - 0.5, y + 14, 0.5, 32);
    pen.strokeRect(x, y + 29, window, 0.5);
  }
  // The balustrade.
  pen.fillStyle = down(pen, y + 52, 12, ['#e8c48a', '#8a5a30']);
  pen.fillRect(left - 8, y + 54, width + 16, 4);
  for (let x = left - 6; x < left + width + 6; x += 11) pen.fillRect(x, y + 56, 3, 9);
}

function tower(pen: Pen): void {
  const top = LOWEST_Y - (STOREYS - 1) * STOREY_HEIGHT;
  glow(pen, MIDDLE, top - 44, 150, '#fff2c0', '77');
  // Goes from the lowest storey up, so that each wall and balustrade covers the ridge of the roof
  // below. Within a storey the roof comes second and hides the top of the wall. Its extra 56 gives
  // an overhang of 28 on both sides.
  for (let i = 0; i < STOREYS; i++) {
    const y = LOWEST_Y - i * STOREY_HEIGHT;
    const width = LOWEST_WIDTH - i * NARROWER;
    storey(pen, y - 4, width);
    roof(pen, y - 2, width + 56, 17);
  }
  // The spire, with a shining pearl.
  pen.beginPath();
  pen.moveTo(MIDDLE - 9, top - 22);
  pen.quadraticCurveTo(MIDDLE - 2, top - 34, MIDDLE, top - 58);
  pen.quadraticCurveTo(MIDDLE + 2, top - 34, MIDDLE + 9, top - 22);
  fillStroke(pen, across(pen, MIDDLE - 9, 18, ['#8a5a1c', '#ffe9a0', '#a8702c']), tone.edge, 1.2);
  for (const [y, size] of [
    [30, 9],
    [38, 6],
  ])
    ellipse(pen, MIDDLE, top - y, size, 2.5, '#e8b45a');
  glow(pen, MIDDLE, top - 54, 34, '#bff4ff', 'cc');
  ellipse(pen, MIDDLE, top - 54, 5, 5, '#f0feff');
  // The steps below the tower.
  const base = LOWEST_Y + STOREY_HEIGHT - 18;
  // The steps start at y 432, exactly where the lowest wall ends: 374 - 4 + 62. Each is 13 high
  // and wider than the one above.
  for (const [i, width] of [300, 340, 384].entries()) {
    pen.fillStyle = down(pen, base + i * 13, 13, ['#c8b8a8', '#7a6a64', '#4a3e40']);
    pen.fillRect(MIDDLE - width / 2, base + i * 13, width, 13);
  }
}

/** A bank of clouds across the picture. Below it, everything is covered. */
function clouds(pen: Pen, level: number, color: string, seed: number): void {
  const next = random(seed);
  // Starts and ends outside the picture so that the edges are covered. Centres are at most 46
  // apart and half widths at least 38, so neighbouring puffs overlap.
  for (let x = -30; x < WIDTH + 30; x += 26)
    ellipse(pen, x + next() * 20, level + next() * 18, 38 + next() * 34, 16 + next() * 14, color);
  pen.fillStyle = color;
  // Reaches below the canvas on purpose; the surplus is cut off.
  pen.fillRect(0, level + 14, WIDTH, HEIGHT);
}

/** The tower above the clouds, at daybreak. */
const sky = art(WIDTH, HEIGHT, (pen, w, h) => {
  rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
  fillStroke(pen, down(pen, 0, h, ['#0b1836', '#1f3d6c', '#5579a4', '#e0a67c', '#8a5a5c']));
  clipped(pen, () => {
    // Stars and streaks of cloud share this sequence, so changing the number of stars or the order
    // of the calls also moves the streaks.
    const next = random(41);
    for (let i = 0; i < 70; i++) {
      pen.fillStyle = `rgba(255,250,230,${0.15 + next() * 0.5})`;
      pen.fillRect(next() * w, next() * h * 0.32, 1 + next(), 1 + next());
    }
    glow(pen, w * 0.84, h * 0.66, 190, '#ffd9a0', '99');
    for (let i = 0; i < 12; i++) {
      ellipse(
        pen,
        next() * w,
        h * (0.16 + next() * 0.46),
        50 + next() * 80,
        3 + next() * 7,
        'rgba(255,232,214,0.13)',
      );
    }
    // The third mountain is the darkest and is painted last, over the foot of the first.
    for (const [x, top, half, color] of [
      [60, 300, 120, '#4a6488'],
      [486, 330, 130, '#5a6482'],
      [136, 372, 110, '#384c6c'],
    ] as const) {
      pen.beginPath();
      pen.moveTo(x - half, h);
      pen.quadraticCurveTo(x - half * 0.3, top + 40, x, top);
      pen.quadraticCurveTo(x + half * 0.34, top + 54, x + half, h);
      fillStroke(pen, color);
    }
    // This bank lies behind the tower. The one at 462 comes after it and veils the lower steps.
    clouds(pen, 408, 'rgba(206,196,214,0.5)', 5);
    tower(pen);
    clouds(pen, 462, 'rgba(226,214,222,0.42)', 17);
    pen.fillStyle = down(pen, 440, 80, ['rgba(20,16,34,0)', 'rgba(20,16,34,0.74)', 'rgba(20,16,34,0.9)']);
    pen.fillRect(0, 440, w, 80);
  });
  // The scene has replaced the path, so the outline is built again for the frame, which no layer
  // covers now.
  rounded(pen, 1, 1, w - 2, h - 2, 5);
  fillStroke(pen, null, down(pen, 0, h, [tone.bronzeLight, tone.bronzeDark, tone.bronze]), 1.5);
});

/** Colours of the doors: storeys that are still ahead, the current storey, and those that the player has passed. */
const DOORS = {
  ahead: ['#3a3034', '#241c20', '#171214'],
  current: ['#ffb84a', '#c8641c', '#7a2c0c'],
  passed: ['#3f8a5c', '#24583c', '#123020'],
};

/** The door of a storey, with room for its number. */
const door = (stops: readonly string[]): Art =>
  art(96, 56, (pen: Pen, w, h) => {
    // Builds the outline at a given inset, once for the fill and again for the metal edge.
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 8);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, stops));
    metalEdge(pen, shape, h, 2);
  });

/**
 * The keys of `DOORS` become the picture names `floor_ahead`, `floor_current` and `floor_passed`,
 * so renaming a key renames its picture.
 */
export const pictures: Record<string, Art> = {
  sky,
  ...Object.fromEntries(Object.entries(DOORS).map(([name, stops]) => [`floor_${name}`, door(stops)])),
};
