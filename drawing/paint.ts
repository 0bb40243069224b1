import type { Art, Pen } from './art';
import { lettering } from './letters';

/** Colours of the interface: dark stone, bronze, gold and parchment. */
export const tone = {
  stoneTop: '#37302a',
  stone: '#26211d',
  stoneDeep: '#171411',
  bronzeLight: '#e2b878',
  bronze: '#a87b43',
  bronzeDark: '#5b3d1d',
  edge: '#0c0907',
  gold: '#f7d58a',
  parchment: '#d9c7a0',
  redLight: '#c2492e',
  red: '#8a2616',
  redDark: '#4a0f09',
  blueLight: '#4f87b8',
  blue: '#2c5378',
  blueDark: '#13283c',
  greenLight: '#6fae4b',
  green: '#3c7129',
  greenDark: '#193810',
} as const;

type Stops = readonly string[];

/** A gradient from top to bottom, with its colours at equal distances. */
export function down(pen: Pen, y: number, height: number, stops: Stops): CanvasGradient {
  const gradient = pen.createLinearGradient(0, y, 0, y + height);
  for (const [i, color] of stops.entries()) gradient.addColorStop(i / Math.max(stops.length - 1, 1), color);
  return gradient;
}

export function across(pen: Pen, x: number, width: number, stops: Stops): CanvasGradient {
  const gradient = pen.createLinearGradient(x, 0, x + width, 0);
  for (const [i, color] of stops.entries()) gradient.addColorStop(i / Math.max(stops.length - 1, 1), color);
  return gradient;
}

/** The outline of a plate with cut corners. */
export function plate(pen: Pen, x: number, y: number, width: number, height: number, cut: number): void {
  pen.beginPath();
  pen.moveTo(x + cut, y);
  pen.lineTo(x + width - cut, y);
  pen.lineTo(x + width, y + cut);
  pen.lineTo(x + width, y + height - cut);
  pen.lineTo(x + width - cut, y + height);
  pen.lineTo(x + cut, y + height);
  pen.lineTo(x, y + height - cut);
  pen.lineTo(x, y + cut);
  pen.closePath();
}

export function rounded(pen: Pen, x: number, y: number, width: number, height: number, radius: number): void {
  pen.beginPath();
  pen.roundRect(x, y, width, height, Math.max(Math.min(radius, width / 2, height / 2), 0));
}

export function fillStroke(
  pen: Pen,
  fill: string | CanvasGradient | null,
  line?: string | CanvasGradient,
  width = 1,
): void {
  if (fill) {
    pen.fillStyle = fill;
    pen.fill();
  }
  if (line) {
    pen.strokeStyle = line;
    pen.lineWidth = width;
    pen.stroke();
  }
}

/**
 * Pseudo-random numbers from 0 to 1. The same seed gives the same numbers, so that pictures don't change from build to
 * build.
 */
export function random(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state * 1664525 + 1013904223) % 4294967296;
    return state / 4294967296;
  };
}

/** Small light and dark dots, which make a surface look rough. */
export function grain(pen: Pen, width: number, height: number, strength = 0.05, seed = 7): void {
  const next = random(seed);
  const dots = Math.round((width * height) / 14);
  for (let i = 0; i < dots; i++) {
    pen.fillStyle =
      next() > 0.5 ? `rgba(255,235,200,${strength * next()})` : `rgba(0,0,0,${strength * 2 * next()})`;
    pen.fillRect(next() * width, next() * height, 0.5 + next() * 1.5, 0.5 + next());
  }
}

export function clipped(pen: Pen, draw: () => void): void {
  pen.save();
  pen.clip();
  draw();
  pen.restore();
}

/** A metal border. `shape` draws the outline of the plate, smaller by `inset` pixels on each side. */
export function metalEdge(pen: Pen, shape: (inset: number) => void, height: number, width = 2): void {
  shape(0.5);
  fillStroke(pen, null, tone.edge, 1);
  shape(0.5 + width / 2);
  fillStroke(
    pen,
    null,
    down(pen, 0, height, [tone.bronzeLight, tone.bronze, tone.bronzeDark, tone.bronze]),
    width,
  );
  shape(1 + width);
  fillStroke(pen, null, 'rgba(0,0,0,0.75)', 1);
}

export function art(width: number, height: number, paint: Art['paint'], slice?: number | Art['slice']): Art {
  const borders = typeof slice === 'number' ? ([slice, slice, slice, slice] as Art['slice']) : slice;
  return borders ? { size: [width, height], slice: borders, paint } : { size: [width, height], paint };
}

/** Distance from the middle of a text down to its baseline, as a share of its size. */
const DOWN_TO_LINE = 0.27;

/** Writes letters with their middle at a point. */
export function text(
  pen: Pen,
  letters: string,
  x: number,
  y: number,
  size: number,
  fill: string | CanvasGradient,
  edge: string = tone.edge,
  edgeWidth = 3,
): void {
  pen.font = lettering(size);
  pen.textAlign = 'center';
  pen.textBaseline = 'alphabetic';
  pen.lineJoin = 'round';
  const line = y + size * DOWN_TO_LINE;
  if (edgeWidth > 0) {
    pen.strokeStyle = edge;
    pen.lineWidth = edgeWidth;
    pen.strokeText(letters, x, line);
  }
  pen.fillStyle = fill;
  pen.fillText(letters, x, line);
}
