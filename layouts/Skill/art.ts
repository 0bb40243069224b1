/*
 * Supplies the pictures of skill slots, a lock and an arrow. Frames and lock are shared drawings,
 * while the dashed frames, the dark cover and the arrow are drawn here.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, rounded, tone } from '../../drawing/paint';
import { cellFrame, cellRing, lockIcon } from '../art/cells';

/** A dashed frame around a slot that can take a skill. */
function target(size: number, color: string): Art {
  return art(size, size, (pen, w) => {
    // The dash pattern has to be set before `fillStroke`, which draws the outline.
    pen.setLineDash([6, 4]);
    rounded(pen, 2, 2, w - 4, w - 4, 5);
    fillStroke(pen, 'rgba(255,240,180,0.08)', color, 2);
  });
}

/**
 * Only fills, as no line colour is given. At 46 it is 8 smaller than a slot of 54.
 */
function shade(size: number): Art {
  return art(size, size, (pen, w) => {
    rounded(pen, 0, 0, w, w, 3);
    fillStroke(pen, 'rgba(6,5,10,0.62)');
  });
}

/** An arrow from a skill to its next stage. */
function arrow(): Art {
  return art(60, 34, (pen, w, h) => {
    pen.beginPath();
    // Runs around the arrow from the upper left, mirrored about half the height. The shaft covers
    // 0.32 to 0.68 of the height, and the head starts at x 33.
    for (const [x, y] of [
      [2, h * 0.32],
      [w * 0.55, h * 0.32],
      [w * 0.55, 3],
      [w - 3, h / 2],
      [w * 0.55, h - 3],
      [w * 0.55, h * 0.68],
      [2, h * 0.68],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#fff6d0', '#ffd36a', '#b8711c']), tone.edge, 1.5);
  });
}

export const pictures: Record<string, Art> = {
  slot: cellFrame(54),
  slot_chosen: cellRing(54),
  slot_swap: target(54, '#8fd0ff'),
  slot_put: target(54, '#a8ff8a'),
  slot_shade: shade(46),
  lock: lockIcon(22),
  arrow: arrow(),
};
