/*
 * Paints the card behind an item's tip and holds the icons for ways to get an item. `tipCard`
 * works in layers: a dark ground, a coloured light in the upper left, then four thin frames, one
 * inside the other. The icons mostly reuse item painters, and just `boss` is drawn here.
 */
import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { ball, limb, tone } from '../../../drawing/figures/brush';
import type { Painter } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { lotus } from './motifs';

const WIDTH = 335;
const HEIGHT = 460;

/** The background of an item's tip, with an edge and a light in the colour of the item's quality. */
export function tipCard(color: string): Canvas {
  const card = createCanvas(WIDTH, HEIGHT);
  const pen = card.getContext('2d');
  // Traces a path without painting it, so the same helper serves the ground, the clip and the
  // borders.
  const frame = (inset: number, radius: number) => {
    pen.beginPath();
    pen.roundRect(inset, inset, WIDTH - inset * 2, HEIGHT - inset * 2, radius);
  };
  const ground = pen.createLinearGradient(0, 0, 0, HEIGHT);
  for (const [at, shade] of [
    [0, 'rgba(38,30,24,0.98)'],
    [0.4, 'rgba(22,18,15,0.98)'],
    [1, 'rgba(14,11,9,0.98)'],
  ] as const)
    ground.addColorStop(at, shade);
  frame(0.5, 7);
  pen.fillStyle = ground;
  pen.fill();
  // The clip uses the path that was just filled and keeps the light inside the round corners.
  // Restoring removes both the clip and the low alpha, which would otherwise weaken the borders.
  pen.save();
  pen.clip();
  const glow = pen.createRadialGradient(50, 30, 10, 50, 30, 300);
  glow.addColorStop(0, color);
  glow.addColorStop(1, 'rgba(0,0,0,0)');
  pen.globalAlpha = 0.42;
  pen.fillStyle = glow;
  pen.fillRect(0, 0, WIDTH, 190);
  pen.restore();
  for (const [inset, style, width] of [
    [0.5, '#0c0907', 1],
    [2, color, 2],
    [4.5, 'rgba(0,0,0,0.6)', 1],
    [6.5, 'rgba(255,232,180,0.14)', 1],
  ] as const) {
    // The corners get tighter towards the inside: inset 2 has radius 6, and 6.5 has 3.75. Lines
    // one pixel wide have insets ending in .5, so they cover whole pixels and stay sharp.
    frame(inset, 7 - inset * 0.5);
    pen.strokeStyle = style;
    pen.lineWidth = width;
    pen.stroke();
  }
  return card;
}

/** Icons of the ways to get an item. */
export const wayIcons: Record<string, Painter> = {
  shop: itemIcons[1],
  boss(pen) {
    const at = (x: number, y: number) => ({ x, y, depth: 0 });
    // The horns come before the head, which then covers their roots.
    for (const side of [-1, 1]) limb(pen, at(30 + side * 12, 20), at(30 + side * 23, 5), 7, '#d8c8a8', 2);
    ball(pen, at(30, 30), 19, '#a83a2a');
    for (const x of [22, 38]) ball(pen, at(x, 28), 4.5, '#ffe04a');
    pen.strokeStyle = tone('#a83a2a', 0.4);
    pen.lineWidth = 3;
    pen.beginPath();
    // Angles grow clockwise because y points down, so this arc passes through the lowest point and
    // curves like a smile.
    pen.arc(30, 34, 9, 0.3, Math.PI - 0.3);
    pen.stroke();
  },
  furnace: itemIcons[24],
  strengthen: itemIcons[80],
  turn: lotus('#ffd080'),
};
