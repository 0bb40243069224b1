/*
 * Draws a chest in two states and four square signs from simple shapes, placed mostly as shares of
 * the width so that they follow the size. Later shapes cover earlier ones, so the order of the
 * calls gives the depth.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, rounded, tone } from '../../drawing/paint';

const METAL = ['#fff3d0', '#d6a65e', '#7c5426'];
const WOOD = ['#c8743a', '#8a4420', '#4c200e'];

/** A chest of lacquered wood. An open chest is empty. */
function chest(isOpen: boolean): Art {
  return art(60, 54, (pen, w) => {
    // The top of the lid. Open, it is raised to 3 and only 14 high, which leaves room for the dark
    // inside; closed, it starts at 10 and reaches down behind the body.
    const lid = isOpen ? 3 : 10;
    rounded(pen, 5, lid, w - 10, isOpen ? 14 : 22, 8);
    fillStroke(pen, down(pen, lid, 20, WOOD), tone.edge, 1.5);
    if (isOpen) {
      rounded(pen, 7, 15, w - 14, 12, 2);
      fillStroke(pen, '#170c08', tone.edge, 1.5);
    }
    rounded(pen, 4, 24, w - 8, 26, 4);
    fillStroke(pen, down(pen, 24, 26, WOOD), tone.edge, 1.5);
    // The metal bands run over lid and body when the chest is closed, from 11 to 49, but only over
    // the body when it is open.
    for (const x of [9, w - 16]) {
      rounded(pen, x, isOpen ? 25 : 11, 7, isOpen ? 24 : 38, 1);
      fillStroke(pen, down(pen, 10, 40, METAL), tone.edge, 1);
    }
    rounded(pen, 4, 23, w - 8, 5, 2);
    fillStroke(pen, down(pen, 23, 5, METAL), tone.edge, 1);
    // The lock comes last, as it lies on top of the metal rim.
    rounded(pen, w / 2 - 6, 21, 12, 14, 3);
    fillStroke(pen, down(pen, 21, 14, METAL), tone.edge, 1.2);
    rounded(pen, w / 2 - 1.5, 26, 3, 5, 1);
    fillStroke(pen, '#2a160a');
  });
}

function calendar(pen: Pen, w: number): void {
  rounded(pen, 6, 10, w - 12, w - 16, 6);
  fillStroke(pen, down(pen, 10, w - 16, ['#fff6df', '#d9c7a0', '#a08658']), tone.edge, 1.5);
  rounded(pen, 6, 10, w - 12, 16, 6);
  fillStroke(pen, down(pen, 10, 16, ['#e0603c', '#96301c']), tone.edge, 1.5);
  for (const x of [18, w - 24]) {
    rounded(pen, x, 4, 6, 13, 3);
    fillStroke(pen, down(pen, 4, 13, METAL), tone.edge, 1);
  }
  // A tick: down to the lowest point at 45% of the width, then up to the right.
  pen.beginPath();
  pen.moveTo(w * 0.3, w * 0.62);
  pen.lineTo(w * 0.45, w * 0.76);
  pen.lineTo(w * 0.72, w * 0.48);
  fillStroke(pen, null, '#3c8a2a', 6);
}

function upArrows(pen: Pen, w: number): void {
  // The first number moves the arrow down as a share of the width. The second arrow is drawn over
  // the lower part of the first, 21.8 lower at a width of 64.
  for (const [y, colors] of [
    [0, ['#fff3d0', '#f0b040', '#a05a14']],
    [0.34, ['#ffd0a0', '#e0602c', '#7a2410']],
  ] as const) {
    pen.beginPath();
    for (const [px, py] of [
      [0.5, 0.08],
      [0.9, 0.44],
      [0.68, 0.44],
      [0.68, 0.58],
      [0.32, 0.58],
      [0.32, 0.44],
      [0.1, 0.44],
    ])
      pen.lineTo(w * px, w * (py + y));
    pen.closePath();
    fillStroke(pen, down(pen, w * y, w * 0.6, [...colors]), tone.edge, 1.5);
  }
}

function clock(pen: Pen, w: number): void {
  // The metal disc must come first, because the smaller pale face is laid on it and leaves a ring.
  for (const [radius, colors] of [
    [0.44, METAL],
    [0.34, ['#fffaf0', '#e2d4b4']],
  ] as const) {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w * radius, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 4, w - 8, [...colors]), tone.edge, 1.5);
  }
  pen.beginPath();
  // One line from the long hand through the centre to the short one.
  pen.moveTo(w / 2, w * 0.26);
  pen.lineTo(w / 2, w / 2);
  pen.lineTo(w * 0.66, w * 0.6);
  fillStroke(pen, null, '#5a2a14', 4);
}

function moon(pen: Pen, w: number): void {
  pen.beginPath();
  // The outer arc goes clockwise round the left side, the second one back against the clock, which
  // hollows out the right side into a crescent.
  pen.arc(w * 0.5, w * 0.5, w * 0.42, Math.PI * 0.32, Math.PI * 1.62);
  pen.arc(w * 0.66, w * 0.4, w * 0.33, Math.PI * 1.5, Math.PI * 0.45, true);
  pen.closePath();
  fillStroke(pen, down(pen, 4, w - 8, ['#f4f8ff', '#a8c4f0', '#4a6cac']), tone.edge, 1.5);
  for (const [x, y, r] of [
    [0.72, 0.3, 4],
    [0.84, 0.56, 3],
  ]) {
    pen.beginPath();
    pen.arc(w * x, w * y, r, 0, Math.PI * 2);
    fillStroke(pen, '#fff3b0', tone.edge, 1);
  }
}

/**
 * Passes on only the width, which is enough because the signs are square.
 */
const sign = (draw: (pen: Pen, size: number) => void) => art(64, 64, (pen, w) => draw(pen, w));

export const pictures: Record<string, Art> = {
  chest: chest(false),
  chest_open: chest(true),
  calendar: sign(calendar),
  rising: sign(upArrows),
  clock: sign(clock),
  moon: sign(moon),
};
