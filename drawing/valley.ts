/*
 * Paints a landscape of 640 by 360 units from the back to the front, so that each layer hides the
 * feet of the one behind it. Skylines are functions from x to y: `rough` supplies the unevenness,
 * `skyline` lays it over a list of peaks, and `mountains` fills the area below the result. The
 * same function also tells where trees and the figure stand. Each random part starts its own
 * generator from a seed given in the code, so a change in one part leaves the numbers of the
 * others alone.
 */
import type { Pen } from './art';
import { down, random } from './paint';

/** The size of the drawing. Callers scale the pen for other sizes. */
const WIDTH = 640;
const HEIGHT = 360;
/**
 * In canvas units. The town is centred on the same x, 320, so that it stands before the disc.
 */
const MOON = { x: 320, y: 122, radius: 58 };

/**
 * From `rough` the result is a height around 0; from `skyline` it is a canvas y, where a smaller
 * number is higher up.
 */
type Line = (x: number) => number;

/** A rough line with heights from -1 to 1. It adds up waves that get shorter and flatter. */
function rough(seed: number, length: number): Line {
  // The five waves take their knots from this one generator in turn, so another number of knots in
  // one wave changes all waves after it.
  const next = random(seed);
  const octaves = [1, 0.5, 0.25, 0.13, 0.07].map((weight, i) => {
    const step = length / 2 ** i;
    // The two extra knots cover the right end. A step of 46 needs 14 knots for 640 units and gets
    // 16.
    const knots = Array.from({ length: Math.ceil(WIDTH / step) + 2 }, () => next() * 2 - 1);
    return { weight, step, knots };
  });
  // The weights add up to 1.95, so the division brings the sum back to the range from -1 to 1.
  // Change both together.
  return (x) =>
    octaves.reduce((sum, { weight, step, knots }) => {
      // An x left of the picture counts as 0, which keeps the index into the knots from going
      // negative.
      const at = Math.max(x, 0) / step;
      const i = Math.floor(at);
      const part = at - i;
      // Eases between two knots with a slope of 0 at both, so the waves have no corners. A quarter
      // of the way gives 0.156 instead of 0.25.
      const soft = part * part * (3 - 2 * part);
      // The remainder lets the line repeat when x runs past the last knot, as it does in
      // `skyline`, which asks for values up to x * 3.
      return sum + weight * (knots[i % knots.length] * (1 - soft) + knots[(i + 1) % knots.length] * soft);
    }, 0) / 1.95;
}

/**
 * `x` is the middle, `width` the full width at the foot, and `height` the rise above the base of
 * the skyline.
 */
interface Peak {
  x: number;
  width: number;
  height: number;
  /** A higher number makes a flatter top. */
  flat?: number;
}

/** The outline of mountains that stand side by side on the height `base`. */
function skyline(peaks: readonly Peak[], base: number, seed: number, roughness: number): Line {
  const edge = rough(seed, 46);
  const rise = ({ x: middle, width, height, flat = 2.4 }: Peak, x: number) => {
    // 0 in the middle of the peak and 1 at its foot on either side.
    const off = Math.abs(x - middle) / (width / 2);
    // Outside its width a peak adds nothing; without this check a negative number would get a
    // fractional power and give NaN. Halfway to the foot a peak with the usual 2.4 still has about
    // 85% of its height, one with 7 about 99%.
    return off >= 1 ? 0 : height * (1 - off ** flat) ** 0.8;
  };
  // The tallest peak at x wins, so overlapping peaks do not add up. The rough line is used twice:
  // it shifts x by up to 4 units, which bends the slopes, and moves the result by up to
  // `roughness`. The list needs at least one peak, as the maximum of nothing is -Infinity.
  return (x) =>
    base - Math.max(...peaks.map((peak) => rise(peak, x + edge(x * 3) * 4))) - edge(x) * roughness;
}

/**
 * Gives each peak its own slot of equal width, so that they spread over the whole picture yet look
 * irregular. With 15 peaks a slot is 42.7 wide, and for random numbers from 0 to 1 the first
 * middle lies between 6.4 and 36.3.
 */
function strewn(
  seed: number,
  count: number,
  width: readonly [number, number],
  height: readonly [number, number],
): Peak[] {
  const next = random(seed);
  const between = ([low, high]: readonly [number, number]) => low + next() * (high - low);
  return Array.from({ length: count }, (_, i) => ({
    x: ((i + 0.15 + next() * 0.7) / count) * WIDTH,
    width: between(width),
    height: between(height),
  }));
}

/** Fills the picture below a skyline, adds dark and light cracks in the rock, and a bright line along the top. */
function mountains(pen: Pen, line: Line, colors: readonly string[], light: string, seed: number): void {
  const next = random(seed);
  // Pairs with the restore at the end, which removes the clip, the alpha and the line style again.
  pen.save();
  pen.beginPath();
  pen.moveTo(0, HEIGHT);
  // Half steps keep fine roughness visible when the pen is scaled up. The two bottom corners close
  // the area.
  for (let x = 0; x <= WIDTH; x += 0.5) pen.lineTo(x, line(x));
  pen.lineTo(WIDTH, HEIGHT);
  pen.closePath();
  // The smallest of 64 samples, taken every 10 units, stands for the summit, so the colours start
  // there whatever the base of the range is.
  const top = Math.min(...Array.from({ length: 64 }, (_, i) => line(i * 10)));
  pen.fillStyle = down(pen, top, 150, colors);
  pen.fill();
  // Keeps the cracks inside the rock. It uses the path just filled, so it must come before the
  // next `beginPath`.
  pen.clip();
  for (let i = 0; i < 420; i++) {
    const x = next() * WIDTH;
    // The square gathers cracks near the ridge: a random 0.5 puts one 17.5 below the line, not 35.
    const y = line(x) + next() ** 2 * 70;
    const length = 5 + next() * 22;
    const lean = (next() - 0.5) * 5;
    pen.globalAlpha = 0.05 + next() * 0.12;
    pen.strokeStyle = next() > 0.3 ? '#0a0614' : light;
    pen.lineWidth = 0.4 + next() * 1.3;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.quadraticCurveTo(x + lean, y + length * 0.5, x + lean * 0.4, y + length);
    pen.stroke();
  }
  pen.globalAlpha = 0.5;
  pen.strokeStyle = light;
  pen.lineWidth = 0.9;
  pen.beginPath();
  for (let x = 0; x <= WIDTH; x += 0.5) pen.lineTo(x, line(x) + 0.4);
  pen.stroke();
  pen.restore();
}

/** A band of mist with uneven clouds. */
function mist(pen: Pen, y: number, height: number, color: string, strength: number, seed: number): void {
  const next = random(seed);
  // Clear at both edges and thickest in the middle. `color` must have the form #rrggbb, because
  // two digits for alpha are appended.
  pen.fillStyle = down(pen, y - height / 2, height, [
    `${color}00`,
    `${color}${alphaOf(strength * 0.75)}`,
    `${color}00`,
  ]);
  pen.fillRect(0, y - height / 2, WIDTH, height);
  for (let i = 0; i < 26; i++) {
    const x = next() * WIDTH;
    const reach = 50 + next() * 110;
    const thick = 3 + next() * height * 0.16;
    const at = y + (next() - 0.5) * height * 0.7;
    // The gradient is a circle around the origin. Moving and squeezing the pen afterwards makes it
    // a flat ellipse: a reach of 100 and a thickness of 8 give a cloud 200 wide and 16 high.
    const cloud = pen.createRadialGradient(0, 0, 0, 0, 0, reach);
    cloud.addColorStop(0, `${color}${alphaOf(strength * 0.32 * next())}`);
    cloud.addColorStop(1, `${color}00`);
    pen.save();
    pen.translate(x, at);
    pen.scale(1, thick / reach);
    pen.fillStyle = cloud;
    pen.fillRect(-reach, -reach, reach * 2, reach * 2);
    pen.restore();
  }
}

/**
 * Turns a share from 0 to 1 into two hex digits, clamping what lies outside: 0.5 gives 80. The
 * padding matters for small values, as 0.02 would otherwise be the single digit 5.
 */
const alphaOf = (part: number) =>
  Math.round(Math.min(Math.max(part, 0), 1) * 255)
    .toString(16)
    .padStart(2, '0');

function sky(pen: Pen): void {
  const next = random(5);
  pen.fillStyle = down(pen, 0, 250, ['#0b1030', '#1f2150', '#4a3168', '#8a4a6c', '#d07a5c', '#f5b56a']);
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  // The powers favour small stars and the upper sky. A random 0.5 gives a size of 0.44, while the
  // largest is 1.4.
  for (let i = 0; i < 210; i++) {
    const size = 0.3 + next() ** 3 * 1.1;
    pen.fillStyle = `rgba(255,246,226,${(0.25 + next() * 0.65).toFixed(2)})`;
    pen.beginPath();
    pen.arc(next() * WIDTH, next() ** 1.4 * 150, size, 0, Math.PI * 2);
    pen.fill();
  }
}

function moon(pen: Pen): void {
  const { x, y, radius } = MOON;
  const next = random(9);
  // Begins inside the disc, at 46.4 of its radius of 58, so that no gap shows between the disc and
  // its glow. The disc is painted over it.
  const glow = pen.createRadialGradient(x, y, radius * 0.8, x, y, radius * 4);
  glow.addColorStop(0, 'rgba(255,226,176,0.6)');
  glow.addColorStop(0.2, 'rgba(236,150,130,0.24)');
  glow.addColorStop(0.55, 'rgba(150,80,150,0.1)');
  glow.addColorStop(1, 'rgba(120,70,160,0)');
  pen.fillStyle = glow;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.save();
  pen.beginPath();
  pen.arc(x, y, radius, 0, Math.PI * 2);
  // The inner circle sits up and to the left of the centre, which puts the brightest spot there
  // and makes the disc look round.
  const face = pen.createRadialGradient(x - 16, y - 18, 6, x, y, radius);
  face.addColorStop(0, '#fffbec');
  face.addColorStop(0.7, '#ffe9bd');
  face.addColorStop(1, '#f7c886');
  pen.fillStyle = face;
  pen.fill();
  // Spots may start 52 units from the centre on each axis and be 18 wide, so some would stick out
  // over the edge.
  pen.clip();
  for (let i = 0; i < 22; i++) {
    pen.fillStyle = `rgba(196,140,92,${(0.05 + next() * 0.1).toFixed(3)})`;
    pen.beginPath();
    const size = 3 + next() * 15;
    pen.ellipse(
      x + (next() - 0.5) * 104,
      y + (next() - 0.5) * 104,
      size,
      size * 0.75,
      next() * 3,
      0,
      Math.PI * 2,
    );
    pen.fill();
  }
  pen.restore();
}

/** A roof with raised corners and a line of lantern light at its lower edge. */
function roof(pen: Pen, x: number, y: number, half: number, height: number, color: string): void {
  // `y` is the level of the eaves: the ridge lies `height` above it, the tips of the corners half
  // as high. The tips reach 1.16 times `half` to each side.
  pen.beginPath();
  pen.moveTo(x - half * 1.16, y - height * 0.5);
  pen.quadraticCurveTo(x - half * 0.86, y - height * 0.1, x - half * 0.4, y - height);
  pen.lineTo(x + half * 0.4, y - height);
  pen.quadraticCurveTo(x + half * 0.86, y - height * 0.1, x + half * 1.16, y - height * 0.5);
  pen.quadraticCurveTo(x + half * 0.7, y + height * 0.16, x, y + height * 0.1);
  pen.quadraticCurveTo(x - half * 0.7, y + height * 0.16, x - half * 1.16, y - height * 0.5);
  pen.fillStyle = color;
  pen.fill();
  pen.strokeStyle = 'rgba(255,196,120,0.55)';
  pen.lineWidth = 0.5;
  pen.beginPath();
  pen.moveTo(x - half * 1.12, y - height * 0.42);
  pen.quadraticCurveTo(x - half * 0.7, y + height * 0.18, x, y + height * 0.12);
  pen.quadraticCurveTo(x + half * 0.7, y + height * 0.18, x + half * 1.12, y - height * 0.42);
  pen.stroke();
}

/** A tower of several storeys with lit windows. */
function pagoda(pen: Pen, x: number, ground: number, half: number, storeys: number, color: string): void {
  // Climbs from storey to storey and is always the foot of the next part.
  let y = ground;
  for (let i = 0; i < storeys; i++) {
    // Each storey is 13% of `half` narrower than the one below. From the ninth storey on the width
    // would be negative.
    const reach = half * (1 - i * 0.13);
    const height = half * (0.74 - i * 0.04);
    pen.fillStyle = color;
    pen.fillRect(x - reach * 0.72, y - height, reach * 1.44, height + 0.5);
    // A reach of 14 gives five windows, and the narrowest storey still gets one.
    const windows = Math.max(Math.round(reach / 2.6), 1);
    for (let w = 0; w < windows; w++) {
      const at = x + ((w + 0.5) / windows - 0.5) * reach * 1.2;
      pen.fillStyle = (w + i) % 3 === 1 ? '#ffb54f' : '#ffd98a';
      pen.fillRect(at - 0.7, y - height * 0.62, 1.4, height * 0.42);
    }
    // The roof is drawn from the top of the wall. The next wall then starts 0.2 of `half` higher,
    // inside the roof, which is 0.42 high, so no sky shows between them.
    y -= height;
    roof(pen, x, y, reach * 1.04, half * 0.42, color);
    y -= half * 0.2;
  }
  pen.fillStyle = color;
  pen.fillRect(x - 0.6, y - half * 0.9, 1.2, half * 0.8);
  pen.beginPath();
  pen.arc(x, y - half * 0.86, 1.3, 0, Math.PI * 2);
  pen.fill();
}

/** The town on its rock: a wall, five towers, and light around them. */
function town(pen: Pen, ground: number): void {
  const color = '#1d1330';
  pen.fillStyle = color;
  pen.fillRect(258, ground - 7, 124, 16);
  // Battlements 3 wide with gaps of 2. They reach half a unit into the wall, so no seam appears.
  for (let x = 258; x < 382; x += 5) pen.fillRect(x, ground - 9.5, 3, 3);
  for (const [x, half, storeys] of [
    [276, 8, 2],
    [364, 8, 2],
    [296, 6.5, 3],
    [345, 6.5, 3],
  ]) {
    pagoda(pen, x, ground - 6, half, storeys, color);
  }
  // The tall tower comes after the small ones and stands in front of them; the warm light then
  // falls over all five.
  pagoda(pen, 320, ground - 4, 14, 5, color);
  const warmth = pen.createRadialGradient(320, ground - 8, 2, 320, ground - 8, 70);
  warmth.addColorStop(0, 'rgba(255,176,84,0.42)');
  warmth.addColorStop(1, 'rgba(255,150,70,0)');
  pen.fillStyle = warmth;
  pen.fillRect(240, ground - 80, 160, 120);
}

/** A pine tree, bent to one side by the wind. */
function pine(pen: Pen, x: number, ground: number, size: number, lean: number): void {
  pen.strokeStyle = pen.fillStyle = '#06040c';
  // The cap stays set after the call, so the strokes of `wanderer`, which follows, have round ends
  // too.
  pen.lineCap = 'round';
  // The point at a share of the height, 0 at the root and 1 at the tip. The power bends the trunk
  // little at the bottom and more towards the top: with size 96 and lean -1 the tip lies 52.8 to
  // the left.
  const trunk = (part: number) => ({ x: x + lean * size * part ** 1.6 * 0.55, y: ground - size * part });
  // A single stroke has one width, so the trunk consists of 14 short ones, from about 5.5 down to
  // 1.1 wide at size 96.
  for (let i = 0; i < 14; i++) {
    const from = trunk(i / 14);
    const to = trunk((i + 1) / 14);
    pen.lineWidth = size * 0.05 * (1.15 - i / 14);
    pen.beginPath();
    pen.moveTo(from.x, from.y);
    pen.lineTo(to.x, to.y);
    pen.stroke();
  }
  // The seed comes from place and size, so each tree gets other needles.
  const next = random(Math.round(x * 7 + size));
  for (const [part, reach] of [
    [0.42, 0.34],
    [0.58, 0.46],
    [0.72, 0.4],
    [0.86, 0.32],
    [1, 0.24],
  ]) {
    const root = trunk(part);
    const middle = root.x + lean * size * reach * 0.55;
    pen.lineWidth = size * 0.022;
    pen.beginPath();
    pen.moveTo(root.x - lean * size * 0.02, root.y + size * 0.05);
    pen.quadraticCurveTo(root.x, root.y - size * 0.02, middle, root.y - size * 0.04);
    pen.stroke();
    for (let i = 0; i < 60; i++) {
      // Runs from -1 to 1 across the branch. As 1 - off * off is 0 at the ends, the needles pile
      // up into a dome over the middle.
      const off = (next() - 0.5) * 2;
      const px = middle + off * size * reach * 0.85;
      const py = root.y - (1 - off * off) * size * 0.09 * next() - size * 0.03;
      pen.beginPath();
      pen.ellipse(px, py, size * 0.05, size * 0.018, off * 0.2, 0, Math.PI * 2);
      pen.fill();
    }
  }
}

/** A person on a cliff, with a hat, a sword on his back and a cloak in the wind. */
function wanderer(pen: Pen, x: number, ground: number, size: number): void {
  // The figure has its own coordinates: 0, 0 between the feet, y upwards, 1 for `size`. At size 40
  // the head's centre is 36 above the ground.
  const at = (px: number, py: number): [number, number] => [x + px * size, ground - py * size];
  // The first entry is the starting point; each later one holds a control point and an end point.
  const shape = (points: number[][], color = '#06040c') => {
    pen.fillStyle = color;
    pen.beginPath();
    pen.moveTo(...at(points[0][0], points[0][1]));
    for (const [cx, cy, px, py] of points.slice(1)) pen.quadraticCurveTo(...at(cx, cy), ...at(px, py));
    pen.fill();
  };
  shape([
    [-0.06, 0.8],
    [-0.3, 0.62, -0.62, 0.42],
    [-0.5, 0.3, -0.7, 0.16],
    [-0.36, 0.12, -0.2, 0.04],
    [0.02, 0.3, 0.1, 0.78],
  ]);
  shape([
    [-0.1, 0.8],
    [-0.16, 0.4, -0.14, 0],
    [0, 0.04, 0.16, 0],
    [0.14, 0.4, 0.12, 0.8],
  ]);
  // The head uses the fill colour that the last shape left behind.
  pen.beginPath();
  pen.arc(...at(0.02, 0.9), size * 0.085, 0, Math.PI * 2);
  pen.fill();
  shape([
    [-0.2, 0.93],
    [0.02, 1.08, 0.24, 0.93],
    [0.02, 0.98, -0.2, 0.93],
  ]);
  pen.strokeStyle = '#06040c';
  pen.lineWidth = size * 0.035;
  pen.beginPath();
  pen.moveTo(...at(-0.26, 1.06));
  pen.lineTo(...at(0.26, 0.38));
  pen.stroke();
  // A thin light along the right side, which faces the moon.
  pen.strokeStyle = 'rgba(255,206,150,0.75)';
  pen.lineWidth = 0.7;
  pen.beginPath();
  pen.moveTo(...at(0.13, 0.78));
  pen.quadraticCurveTo(...at(0.15, 0.4), ...at(0.16, 0.03));
  pen.stroke();
}

function birds(pen: Pen): void {
  pen.strokeStyle = '#241736';
  pen.lineWidth = 0.9;
  for (const [x, y, size] of [
    [236, 96, 5],
    [248, 90, 4],
    [258, 99, 4.4],
    [226, 88, 3.4],
    [402, 72, 4],
    [413, 78, 3.4],
  ]) {
    // Two curves meet at the body in x, y. For size 5 the wing tips are 5 to each side and 1.75
    // higher.
    pen.beginPath();
    pen.moveTo(x - size, y - size * 0.35);
    pen.quadraticCurveTo(x - size * 0.4, y - size * 0.5, x, y);
    pen.quadraticCurveTo(x + size * 0.4, y - size * 0.5, x + size, y - size * 0.35);
    pen.stroke();
  }
}

/** The picture behind the login: a town on a rock before the moon, between mountains in the mist. */
export function paintValley(pen: Pen): void {
  // The order is the depth of the picture. The bases of the ranges go down from 226 to 352 as they
  // come nearer, and the mist between them covers their feet.
  sky(pen);
  moon(pen);
  mist(pen, 150, 34, '#f2a888', 0.3, 3);
  mountains(
    pen,
    skyline(strewn(21, 15, [46, 86], [24, 78]), 226, 4, 7),
    ['#77507a', '#b06a72', '#e09a72'],
    '#ffc48e',
    31,
  );
  mist(pen, 208, 70, '#f0a878', 0.75, 12);
  birds(pen);
  mountains(
    pen,
    skyline(strewn(64, 10, [60, 112], [36, 112]), 262, 8, 9),
    ['#45315f', '#7a4a6a', '#b86f68'],
    '#f0a680',
    32,
  );
  mist(pen, 246, 74, '#d98a78', 0.7, 17);
  // The first peak is the plateau for the town: its flat top lies near y = 173, since 286 - 113 =
  // 173.
  const rock: Peak[] = [
    { x: 320, width: 170, height: 113, flat: 7 },
    { x: 270, width: 96, height: 78 },
    { x: 374, width: 92, height: 84 },
    { x: 232, width: 74, height: 46 },
    { x: 414, width: 82, height: 52 },
  ];
  // Painted before its rock, which then covers the foot of the wall.
  town(pen, 176);
  mountains(pen, skyline(rock, 286, 15, 4), ['#2a1c42', '#432c52', '#70445c'], '#e89c80', 33);
  mist(pen, 282, 80, '#a8647a', 0.72, 23);
  mountains(
    pen,
    skyline(strewn(97, 7, [90, 170], [14, 58]), 322, 12, 8),
    ['#1d1330', '#2e1d3e', '#4a2c48'],
    '#b06a74',
    34,
  );
  mist(pen, 318, 60, '#5e3a5c', 0.6, 29);
  const cliffs: Peak[] = [
    { x: 26, width: 250, height: 74 },
    { x: 96, width: 150, height: 42 },
    { x: 622, width: 240, height: 66 },
    { x: 540, width: 140, height: 32 },
  ];
  // Kept in a variable because the trees and the figure need its height before the cliffs are
  // painted.
  const near = skyline(cliffs, 352, 19, 3.4);
  // Feet go a little below the outline, and the cliffs are painted over them afterwards, so
  // nothing floats above the uneven ground.
  pine(pen, 588, near(588) + 3, 96, -1);
  pine(pen, 624, near(624) + 3, 62, 0.6);
  pine(pen, 14, near(14) + 3, 58, 0.7);
  wanderer(pen, 84, near(84) + 1.5, 40);
  mountains(pen, near, ['#0a0612', '#06040b', '#040308'], '#6a4050', 35);
  const next = random(77);
  for (let i = 0; i < 46; i++) {
    const x = next() * WIDTH;
    const y = 190 + next() * 160;
    const size = 0.5 + next() * 1.1;
    const ember = pen.createRadialGradient(x, y, 0, x, y, size * 3);
    ember.addColorStop(0, 'rgba(255,222,150,0.85)');
    ember.addColorStop(1, 'rgba(255,170,80,0)');
    pen.fillStyle = ember;
    pen.fillRect(x - size * 3, y - size * 3, size * 6, size * 6);
  }
  // Darkens the edges last, over everything. Within 150 units of the centre the picture stays as
  // it is.
  const shade = pen.createRadialGradient(320, 170, 150, 320, 180, 400);
  shade.addColorStop(0, 'rgba(6,4,16,0)');
  shade.addColorStop(1, 'rgba(6,4,16,0.7)');
  pen.fillStyle = shade;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
}
