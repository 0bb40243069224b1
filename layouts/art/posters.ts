/*
 * Supplies painted panels and the small pictures that go on them or on icons. `poster` takes a
 * `Mood`, lays its ground, adds rays, grain and specks in its light, and then runs the caller's
 * `draw` inside the same clip, before the metal edge closes the panel. The small pictures share
 * the form of a pen and a size and draw from 0 to that size, so `drawCentred` can place them
 * anywhere. `card` returns such a function for a pair of colour lists.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, clipped, down, fillStroke, grain, metalEdge, random, rounded, tone } from '../../drawing/paint';
import { METAL } from './menu';

/** Colours of a poster: its background from top to bottom, and its light as "red,green,blue". */
export interface Mood {
  ground: readonly string[];
  /**
   * Kept as bare numbers because `rays` and `poster` put it into `rgba(...)` with opacities of
   * their own. A hexadecimal colour would not work here.
   */
  light: string;
}

/**
 * `satisfies` checks each entry against `Mood` but keeps the exact keys, so a misspelt mood name
 * is a type error.
 */
export const moods = {
  gold: { ground: ['#7a4a16', '#4a2610', '#1e1009'], light: '255,206,110' },
  red: { ground: ['#8c2418', '#54120e', '#200806'], light: '255,150,90' },
  blue: { ground: ['#2c5a86', '#17304e', '#0a1422'], light: '140,206,255' },
  violet: { ground: ['#5c3088', '#331a52', '#140a22'], light: '214,160,255' },
  green: { ground: ['#3c7040', '#1e4026', '#0c1c10'], light: '170,240,150' },
} satisfies Record<string, Mood>;

/** Rays that shine from a point. `light` is a colour as "red,green,blue". */
export function rays(pen: Pen, x: number, y: number, reach: number, light: string, strength = 0.3): void {
  const shine = pen.createRadialGradient(x, y, 2, x, y, reach);
  // The middle gets twice `strength`: 0.3 gives 0.6 there. Values above 0.5 add nothing at the
  // centre, because opacity ends at 1.
  shine.addColorStop(0, `rgba(${light},${strength * 2})`);
  shine.addColorStop(0.3, `rgba(${light},${strength})`);
  shine.addColorStop(1, `rgba(${light},0)`);
  pen.fillStyle = shine;
  pen.beginPath();
  pen.arc(x, y, reach, 0, Math.PI * 2);
  pen.fill();
  // The rays are filled with the same radial gradient, so they fade out together with the glow.
  // Wide and narrow ones alternate, with half angles of 0.09 and 0.05.
  for (let i = 0; i < 16; i++) {
    const angle = (i / 16) * Math.PI * 2 + 0.1;
    const half = i % 2 ? 0.05 : 0.09;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + Math.cos(angle - half) * reach, y + Math.sin(angle - half) * reach);
    pen.lineTo(x + Math.cos(angle + half) * reach, y + Math.sin(angle + half) * reach);
    pen.fill();
  }
}

/**
 * A painted panel with rays. They start at the point `[x, y]`, given as shares of the size; `draw` paints over them.
 */
export function poster(
  width: number,
  height: number,
  { ground, light }: Mood,
  draw: (pen: Pen, width: number, height: number) => void = () => {},
  [x, y] = [0.5, 0.45],
): Art {
  return art(width, height, (pen, w, h) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 4);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, ground));
    shape(0.5);
    // `draw` runs inside this clip, so a picture may reach past the border without leaving the
    // rounded panel.
    clipped(pen, () => {
      rays(pen, w * x, h * y, Math.max(w, h) * 0.8, light, 0.16);
      grain(pen, w, h, 0.06);
      const next = random(width);
      for (let i = 0; i < 26; i++) {
        // For values of `next` from 0 to 1, the opacity lies between 0.2 and 0.7 and the radius
        // below between 0.6 and 2.2.
        pen.fillStyle = `rgba(${light},${0.2 + next() * 0.5})`;
        pen.beginPath();
        pen.arc(next() * w, next() * h, 0.6 + next() * 1.6, 0, Math.PI * 2);
        pen.fill();
      }
      draw(pen, w, h);
    });
    // Follows the clipped part, so that nothing from `draw` covers the frame.
    metalEdge(pen, shape, h, 1.5);
  });
}

/** Draws a picture of this size with its middle at a point. */
export function drawCentred(
  pen: Pen,
  x: number,
  y: number,
  size: number,
  draw: (pen: Pen, size: number) => void,
): void {
  pen.save();
  // For x 100 and size 40 the origin moves to 80, and the picture covers 80 to 120.
  pen.translate(x - size / 2, y - size / 2);
  draw(pen, size);
  pen.restore();
}

/** A slightly turned card with a stone on it. */
export const card =
  (body: readonly string[], stone: readonly string[]) =>
  (pen: Pen, size: number): void => {
    pen.save();
    // Moves the middle to the origin, turns, and moves back. Without the two moves the card would
    // swing around its upper left corner.
    pen.translate(size / 2, size / 2);
    pen.rotate(-0.14);
    pen.translate(-size / 2, -size / 2);
    rounded(pen, size * 0.16, size * 0.04, size * 0.68, size * 0.92, size * 0.08);
    fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.4);
    // The body lies 0.06 of the size inside the metal on all four sides, which leaves an even rim.
    rounded(pen, size * 0.22, size * 0.1, size * 0.56, size * 0.8, size * 0.05);
    fillStroke(pen, down(pen, size * 0.1, size * 0.8, body), tone.edge, 1);
    pen.beginPath();
    for (const [x, y] of [
      [0.5, 0.24],
      [0.7, 0.42],
      [0.5, 0.74],
      [0.3, 0.42],
    ])
      pen.lineTo(size * x, size * y);
    pen.closePath();
    fillStroke(pen, down(pen, size * 0.24, size * 0.5, stone), tone.edge, 1.2);
    pen.beginPath();
    // The second `moveTo` starts a separate line, so the two facets cross without being joined at
    // their ends.
    pen.moveTo(size * 0.3, size * 0.42);
    pen.lineTo(size * 0.7, size * 0.42);
    pen.moveTo(size * 0.5, size * 0.24);
    pen.lineTo(size * 0.5, size * 0.74);
    fillStroke(pen, null, 'rgba(255,255,255,0.55)', 1);
    pen.restore();
  };

export const monthCard = card(['#a8d4f4', '#4a7eb0', '#1c3a5c'], ['#ffffff', '#8cd8ff', '#2a7ac8']);
export const supremeCard = card(['#ffd98a', '#b8641c', '#5c2408'], ['#fff0d8', '#ff8a5c', '#b01c1c']);

/** A star with four points. */
export function spark(pen: Pen, size: number): void {
  const middle = size / 2;
  pen.beginPath();
  for (let i = 0; i < 8; i++) {
    // Even steps give the long tips and odd steps the notches between them. For size 100 the
    // reaches are 47 and 14.
    const reach = middle * (i % 2 ? 0.28 : 0.94);
    pen.lineTo(middle + Math.cos((i * Math.PI) / 4) * reach, middle + Math.sin((i * Math.PI) / 4) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, ['#fff6c8', '#f0b040']), tone.edge, 1);
}

/** A crown with stones. */
export function crown(pen: Pen, size: number): void {
  pen.beginPath();
  for (const [x, y] of [
    [0.1, 0.78],
    [0.04, 0.3],
    [0.28, 0.5],
    [0.5, 0.14],
    [0.72, 0.5],
    [0.96, 0.3],
    [0.9, 0.78],
  ])
    pen.lineTo(size * x, size * y);
  pen.closePath();
  fillStroke(pen, down(pen, size * 0.14, size * 0.64, ['#fff3c0', '#f0b440', '#9a5a14']), tone.edge, 1.6);
  // The band starts at 0.76, slightly above the lower edge of the crown at 0.78, and hides it.
  rounded(pen, size * 0.1, size * 0.76, size * 0.8, size * 0.13, 3);
  fillStroke(pen, down(pen, size * 0.76, size * 0.13, METAL), tone.edge, 1.4);
  // The first three stones sit on the tips, the others on the body. `as const` keeps the rows as
  // tuples, so numbers and colours have separate types.
  for (const [x, y, color] of [
    [0.04, 0.28, '#7fdcff'],
    [0.5, 0.13, '#ff6a5c'],
    [0.96, 0.28, '#7fdcff'],
    [0.5, 0.58, '#ff6a5c'],
    [0.28, 0.66, '#c58cff'],
    [0.72, 0.66, '#c58cff'],
  ] as const) {
    pen.beginPath();
    pen.arc(size * x, size * y, size * 0.055, 0, Math.PI * 2);
    fillStroke(pen, color, tone.edge, 1);
  }
}
