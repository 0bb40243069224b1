/*
 * Paints the scenery of a hall and a round bronze frame, each as an `Art`. `smithy` lays its
 * layers from back to front: base colours, stones, glows, magic circle, rays, sparks, dark sides,
 * grain and at last the metal edge. One set of `Lights` tints the scene, so a hall changes its
 * mood without new drawing code. A single `next` feeds first the stones and then the sparks.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  across,
  art,
  clipped,
  down,
  fillStroke,
  grain,
  metalEdge,
  random,
  rounded,
  tone,
} from '../../drawing/paint';
import { gem } from './panels';

const TURN = Math.PI * 2;

/**
 * `color` has to be "#" with six hex digits, because two more for the opacity are appended:
 * '#ff6a1c' with '8c' becomes '#ff6a1c8c', about 55% opaque. The light ends with opacity 00 at the
 * radius, so the corners of the filled square stay clear.
 */
function glow(pen: Pen, x: number, y: number, radius: number, color: string, strength: string): void {
  const light = pen.createRadialGradient(x, y, 0, x, y, radius);
  light.addColorStop(0, `${color}${strength}`);
  light.addColorStop(1, `${color}00`);
  pen.fillStyle = light;
  pen.fillRect(x - radius, y - radius, radius * 2, radius * 2);
}

/** Colours of a hall. */
export interface Lights {
  /** From top to bottom. */
  walls: readonly string[];
  /** Light from below the lower edge. */
  below: string;
  /** Light around the circle. */
  around: string;
  /** Light in the middle of the circle. */
  middle: string;
  /** The magic signs, as "red,green,blue". */
  signs: string;
}

const FIRE: Lights = {
  walls: ['#15100f', '#241814', '#3a2016', '#1c0f0a'],
  below: '#ff6a1c',
  around: '#ff9a3c',
  middle: '#ffc06a',
  signs: '255,180,95',
};
/** The halls of the artifacts and of reincarnation. */
export const JADE: Lights = {
  walls: ['#0c1416', '#12262a', '#163c3c', '#0a1a1a'],
  below: '#2cc8a0',
  around: '#5ae0c8',
  middle: '#c8ffe8',
  signs: '130,240,210',
};
export const NIGHT: Lights = {
  walls: ['#0b0c1c', '#181a3c', '#2c2658', '#120e22'],
  below: '#7048e0',
  around: '#6c8cff',
  middle: '#ffe0a0',
  signs: '240,205,130',
};

/** A wall of rough stones. */
function walls(pen: Pen, w: number, h: number, next: () => number): void {
  for (let y = 0, row = 0; y < h; y += 34, row++) {
    // Rows start at -44 or -10 by turns, which staggers the upright joints and leaves no gap at
    // the left edge. Rows are 34 apart and stones 32 high, so a joint of 2 remains between them.
    for (let x = row % 2 ? -44 : -10; x < w; x += 58 + next() * 22) {
      const shade = Math.round(20 + next() * 16);
      rounded(pen, x + 1, y + 1, 62 + next() * 16, 32, 4);
      fillStroke(pen, `rgba(${shade + 34},${shade + 18},${shade + 8},0.5)`, 'rgba(0,0,0,0.6)', 1.5);
    }
  }
}

/** Magic signs between two circles. */
function runes(pen: Pen, x: number, y: number, radius: number, color: string): void {
  for (const [reach, line, width] of [
    [radius + 15, 'rgba(10,5,3,0.75)', 5],
    [radius + 15, `rgba(${color},0.75)`, 1.6],
    [radius - 15, `rgba(${color},0.6)`, 1.2],
    [radius - 20, `rgba(${color},0.3)`, 1],
  ] as const) {
    pen.beginPath();
    pen.arc(x, y, reach, 0, TURN);
    fillStroke(pen, null, line, width);
  }
  pen.strokeStyle = `rgba(${color},0.6)`;
  pen.lineWidth = 1.6;
  const next = random(5);
  const signs = Math.round(radius / 6);
  for (let i = 0; i < signs; i++) {
    pen.save();
    pen.translate(x, y);
    // Turning around the centre and then moving up by `radius` puts each sign on the circle with
    // its top pointing outwards; the first stands at the top. A radius of 168 gives 28 signs.
    pen.rotate((i / signs) * TURN);
    pen.translate(0, -radius);
    pen.beginPath();
    pen.moveTo(0, -7);
    pen.lineTo(0, 7);
    for (const side of [-1, 1]) {
      // With `next()` from 0 to 1 the side stroke starts between -6 and 2 and ends 5 lower or 1
      // higher, so it stays within the stem from -7 to 7.
      const from = -6 + next() * 8;
      pen.moveTo(0, from);
      pen.lineTo(side * (3 + next() * 3), from + (next() > 0.5 ? 5 : -1));
    }
    pen.stroke();
    pen.restore();
  }
}

/**
 * A hall with light from below and a circle of magic signs. With its usual lights it is a smithy with a fire. `middle`
 * is the height of the circle's centre.
 */
export function smithy(width: number, height: number, middle: number, radius: number, lights = FIRE): Art {
  return art(width, height, (pen, w, h) => {
    const next = random(29);
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, lights.walls));
    clipped(pen, () => {
      walls(pen, w, h, next);
      glow(pen, w / 2, h * 1.02, h * 0.62, lights.below, '8c');
      glow(pen, w / 2, middle, radius * 1.5, lights.around, '58');
      pen.beginPath();
      // A canvas arc throws on a negative radius, so `radius` must be at least 20 here.
      pen.arc(w / 2, middle, radius - 20, 0, TURN);
      fillStroke(pen, 'rgba(14,8,6,0.5)');
      runes(pen, w / 2, middle, radius, lights.signs);
      glow(pen, w / 2, middle, radius * 0.8, lights.middle, '66');
      // Rays from the middle to the circle.
      for (let i = 0; i < 20; i++) {
        const angle = ((i + 0.5) / 20) * TURN;
        const at = (reach: number) =>
          [w / 2 + Math.cos(angle) * reach, middle + Math.sin(angle) * reach] as const;
        pen.beginPath();
        pen.moveTo(...at(radius * 0.5));
        // For a radius of 168 the rays run from 84 to 144, just short of the innermost circle at
        // 148.
        pen.lineTo(...at(radius - 24));
        fillStroke(pen, null, `rgba(${lights.signs},0.16)`, i % 2 ? 1 : 3);
      }
      for (let i = 0; i < 90; i++) {
        // `rise` sets both height and opacity: at 0 a spark lies on the lower edge at its
        // brightest, near 1 it is at the top and almost gone.
        const rise = next();
        pen.fillStyle = `rgba(${lights.signs},${(1 - rise) * (0.5 + next() * 0.35)})`;
        const size = 0.8 + next() * 2;
        pen.fillRect(w * (0.1 + next() * 0.8), h * (1 - rise), size, size);
      }
      for (const [x, from, to] of [
        [0, 'rgba(8,5,4,0.75)', 'rgba(8,5,4,0)'],
        [w * 0.84, 'rgba(8,5,4,0)', 'rgba(8,5,4,0.75)'],
      ] as const) {
        pen.fillStyle = across(pen, x, w * 0.16, [from, to]);
        pen.fillRect(x, 0, w * 0.16 + 1, h);
      }
      grain(pen, w, h, 0.05, 3);
    });
    metalEdge(pen, (inset) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5), h, 1.4);
  });
}

/** The round frame in which a piece lies on the anvil. */
export function setting(size: number): Art {
  return art(size, size, (pen, w) => {
    const middle = w / 2;
    // A larger inset gives a smaller circle.
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(middle, middle, middle - inset, 0, TURN);
    };
    circle(5);
    const deep = pen.createRadialGradient(middle, middle, 4, middle, middle, middle);
    deep.addColorStop(0, '#7a3c1c');
    deep.addColorStop(0.6, '#2e1710');
    deep.addColorStop(1, '#120a08');
    fillStroke(pen, deep, tone.edge, 2);
    circle(7);
    // A line of 5 on inset 7 covers insets 4.5 to 9.5, so the gems, set 7 from the edge, sit on
    // the middle of this ring.
    fillStroke(pen, null, down(pen, 0, w, [tone.bronzeLight, tone.bronze, tone.bronzeDark, tone.bronze]), 5);
    circle(12);
    fillStroke(pen, null, 'rgba(0,0,0,0.7)', 1.5);
    for (const [x, y] of [
      [middle, 7],
      [middle, w - 7],
      [7, middle],
      [w - 7, middle],
    ])
      gem(pen, x, y, 4.5, ['#ffb08a', tone.redLight, tone.redDark]);
  });
}
