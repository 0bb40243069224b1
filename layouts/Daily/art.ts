/*
 * Draws the cards of activities and their marks: a frame for the selected card, a notched ribbon
 * and a tilted stamp. The plain card and the shade come from shared helpers.
 */
import type { Art } from '../../drawing/art';
import { across, art, fillStroke, plate, text, tone } from '../../drawing/paint';
import { panelCard, shade } from '../art/cards';

/** A golden frame around the selected card. */
const light = art(
  60,
  60,
  (pen, w, h) => {
    // A thin bright line lies outside a wider faint one. Inset 3 with width 2 covers 2 to 4, inset
    // 6 with width 3 covers 4.5 to 7.5, so they do not overlap.
    for (const [inset, alpha, width] of [
      [3, 0.95, 2],
      [6, 0.4, 3],
    ]) {
      plate(pen, inset, inset, w - inset * 2, h - inset * 2, 9);
      fillStroke(pen, null, `rgba(255,214,124,${alpha})`, width);
    }
  },
  16,
);

/**
 * The right end is notched: its middle point lies 10 further in than the corners, at (54, 12).
 */
const ribbon = art(64, 24, (pen, w, h) => {
  pen.beginPath();
  for (const [x, y] of [
    [0, 0],
    [w, 0],
    [w - 10, h / 2],
    [w, h],
    [0, h],
  ])
    pen.lineTo(x, y);
  pen.closePath();
  fillStroke(pen, across(pen, 0, w, [tone.redLight, tone.red, tone.redDark]), tone.edge, 1);
});

/** A red stamp over an activity that has ended. */
const stamp = art(110, 110, (pen, w) => {
  // With the origin in the middle before the turn, the rings and the text tilt together around the
  // centre.
  pen.translate(w / 2, w / 2);
  pen.rotate(-0.3);
  for (const [radius, width] of [
    [48, 4],
    [41, 1.5],
  ]) {
    // Each ring needs a new path, or the second stroke would also go over the first ring.
    pen.beginPath();
    pen.arc(0, 0, radius, 0, Math.PI * 2);
    fillStroke(pen, null, '#d8472e', width);
  }
  text(pen, '已结束', 0, 1, 24, '#e8573a', 'rgba(20,6,4,0.7)', 4);
});

export const pictures: Record<string, Art> = {
  card: panelCard(),
  card_light: light,
  shade,
  ribbon,
  stamp,
};
