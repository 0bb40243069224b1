/*
 * Paints two wide mountain views, a ring of signs and three icons, and exports them as ready
 * pictures built when the module loads. `view` takes its colours and seed from a `Sky` and calls
 * `ridges` for the mountains. The icon functions only draw in shares of the size they get, and
 * `menuFace` turns them into `Art`. Depth comes from the order of painting, as later shapes cover
 * earlier ones.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, clipped, down, fillStroke, metalEdge, random, rounded, tone } from '../../drawing/paint';
import { glow } from './bag';
import { METAL, menuFace } from './menu';

const TURN = Math.PI * 2;

/** Rows of mountains, from the farthest to the nearest. `colours` has one colour for each row. */
function ridges(pen: Pen, w: number, h: number, colours: readonly string[], seed: number): void {
  const next = random(seed);
  for (const [i, colour] of colours.entries()) {
    // Each row starts lower than the one before, so the rows behind stay visible above it. With
    // height 330 and four colours the levels are about 139, 180, 221 and 262. The sine and the
    // random part are subtracted, which lifts the peaks above the level.
    const level = h * (0.42 + (i * 0.5) / colours.length);
    pen.beginPath();
    pen.moveTo(0, h);
    // The extra 18 carries the last point to the right edge or beyond it. At width 896 the steps
    // end at 900; without it they would end at 882 and leave a slanted gap.
    for (let x = 0; x <= w + 18; x += 18)
      pen.lineTo(x, level - Math.abs(Math.sin(x * 0.009 * (i + 1) + i * 2.3)) * h * 0.2 - next() * 9);
    pen.lineTo(w, h);
    fillStroke(pen, colour);
  }
}

interface Sky {
  sky: readonly string[];
  /**
   * `view` renames this to `colours`, because it also calls the function `ridges`.
   */
  ridges: readonly string[];
  light: string;
  seed: number;
}

/** A wide picture of mountains with coloured light behind them. */
function view(width: number, height: number, { sky, ridges: colours, light, seed }: Sky): Art {
  return art(width, height, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, sky));
    clipped(pen, () => {
      // Each star takes five numbers in a fixed order: strength, x, y, width and height. Adding or
      // moving a call of `next` changes the stars that follow.
      const next = random(seed);
      for (let i = 0; i < 80; i++) {
        pen.fillStyle = `rgba(255,244,220,${0.15 + next() * 0.5})`;
        pen.fillRect(next() * w, next() * h * 0.5, 1 + next(), 1 + next());
      }
      // This light must come after the sky and before the mountains, so that they stand dark
      // against it. The second glow comes after them and lies over their feet.
      glow(pen, w / 2, h * 0.36, w * 0.34, light, '88');
      ridges(pen, w, h, colours, seed);
      glow(pen, w / 2, h * 0.95, w * 0.4, light, '44');
    });
    metalEdge(pen, (inset) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5), h, 1.5);
  });
}

/** A circle of magic signs. */
const rune = (): Art =>
  art(180, 180, (pen, size) => {
    pen.translate(size / 2, size / 2);
    for (const [radius, width, alpha] of [
      [82, 2, 0.8],
      [72, 1, 0.5],
      [46, 2, 0.7],
    ]) {
      pen.beginPath();
      pen.arc(0, 0, radius, 0, TURN);
      fillStroke(pen, null, `rgba(150,240,255,${alpha})`, width);
    }
    for (let i = 0; i < 12; i++) {
      // The turns add up, so the marks stand 30 degrees apart, and after twelve the pen is back at
      // its first angle. Each mark lies between 50 and 70 from the middle, between the rings at 46
      // and 72.
      pen.rotate(TURN / 12);
      pen.beginPath();
      pen.moveTo(0, -70);
      pen.lineTo(i % 2 ? 5 : -5, -62);
      pen.lineTo(0, -54);
      pen.lineTo(i % 3 ? -6 : 6, -50);
      fillStroke(pen, null, 'rgba(190,250,255,0.9)', 2);
    }
    pen.beginPath();
    for (let i = 0; i < 6; i++)
      pen.lineTo(Math.cos((i * TURN * 2) / 6) * 44, Math.sin((i * TURN * 2) / 6) * 44);
    pen.closePath();
    fillStroke(pen, null, 'rgba(150,240,255,0.5)', 1.5);
  });

/** Two mountains under a moon: the icon of the maps that several servers share. */
function peaks(pen: Pen, size: number): void {
  pen.beginPath();
  pen.arc(size * 0.7, size * 0.26, size * 0.18, 0, TURN);
  fillStroke(pen, down(pen, 0, size * 0.5, ['#e6feff', '#5ad0e0']), tone.edge, 1);
  for (const [x, top, colours] of [
    [0.3, 0.24, ['#cfe8d0', '#5a9a72', '#1c4030']],
    [0.66, 0.46, ['#b0d8c0', '#3a7a5a', '#143024']],
  ] as const) {
    // The foot is always at 0.94 and reaches 0.34 to either side, so only the middle and the top
    // differ. The lower mountain comes second and stands in front.
    pen.beginPath();
    pen.moveTo(size * (x - 0.34), size * 0.94);
    pen.lineTo(size * x, size * top);
    pen.lineTo(size * (x + 0.34), size * 0.94);
    pen.closePath();
    fillStroke(pen, down(pen, size * top, size * 0.7, colours), tone.edge, 1.2);
  }
}

/** A horned mask with burning eyes. */
function mask(pen: Pen, size: number): void {
  // `side` mirrors the horn about the middle: 0.2 gives 0.3 on the left and 0.7 on the right. The
  // horns come before the face, which covers their roots.
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * (0.5 + side * 0.2), size * 0.34);
    pen.quadraticCurveTo(size * (0.5 + side * 0.52), size * 0.3, size * (0.5 + side * 0.44), 0);
    pen.quadraticCurveTo(size * (0.5 + side * 0.32), size * 0.2, size * (0.5 + side * 0.06), size * 0.22);
    pen.closePath();
    fillStroke(pen, down(pen, 0, size * 0.4, METAL), tone.edge, 1.2);
  }
  pen.beginPath();
  pen.moveTo(size * 0.18, size * 0.3);
  pen.quadraticCurveTo(size * 0.5, size * 0.14, size * 0.82, size * 0.3);
  pen.quadraticCurveTo(size * 0.82, size * 0.72, size * 0.5, size * 0.98);
  pen.quadraticCurveTo(size * 0.18, size * 0.72, size * 0.18, size * 0.3);
  fillStroke(pen, down(pen, size * 0.2, size * 0.8, ['#c86ae0', '#6a1c8a', '#240836']), tone.edge, 1.4);
  for (const side of [-1, 1]) {
    pen.beginPath();
    pen.moveTo(size * (0.5 + side * 0.06), size * 0.52);
    pen.lineTo(size * (0.5 + side * 0.26), size * 0.42);
    pen.lineTo(size * (0.5 + side * 0.2), size * 0.56);
    pen.closePath();
    fillStroke(pen, '#ffe04a', '#7a2a00', 1);
  }
  pen.beginPath();
  for (let i = 0; i <= 6; i++) pen.lineTo(size * (0.34 + i * 0.053), size * (i % 2 ? 0.68 : 0.76));
  fillStroke(pen, null, '#f4e8ff', 1.6);
}

/** The hammer of the auction. */
function gavel(pen: Pen, size: number): void {
  pen.translate(size / 2, size * 0.46);
  // The handle is drawn upright in the turned space, before the head that covers its upper end.
  // The turn is not undone here, so anything drawn afterwards in this function would be tilted
  // too.
  pen.rotate(-0.7);
  rounded(pen, -size * 0.05, 0, size * 0.1, size * 0.5, 2);
  fillStroke(pen, '#8a5827', tone.edge, 1.2);
  rounded(pen, -size * 0.3, -size * 0.17, size * 0.6, size * 0.28, 4);
  fillStroke(pen, down(pen, -size * 0.2, size * 0.3, METAL), tone.edge, 1.4);
}

export const valley = view(896, 330, {
  sky: ['#07121e', '#123a4a', '#2f7a7c', '#a8c89a'],
  ridges: ['#2f6a68', '#1f4c4c', '#143432', '#0a1e1e'],
  light: '#8af0ff',
  seed: 61,
});
export const abyss = view(716, 336, {
  sky: ['#12061c', '#3a1040', '#7a2450', '#d0643a'],
  ridges: ['#5a1c3c', '#3a1230', '#240a20', '#120612'],
  light: '#ff7a4a',
  seed: 83,
});
export const runes = { rune: rune() };

export const crossIcons: Record<number, Art> = {
  461: menuFace(peaks),
  514: menuFace(gavel),
  518: menuFace(mask),
};
