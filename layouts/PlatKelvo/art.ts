/*
 * Makes four wide banners that differ in mood and central drawing. `phone` and `identityCard` are
 * drawn here, the other two are shared. Both measure everything as a share of `size`, so `banner`
 * can set the scale with one number.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, rounded, tone } from '../../drawing/paint';
import { METAL } from '../art/menu';
import { crown, drawCentred, type Mood, monthCard, moods, poster } from '../art/posters';

const GLASS = ['#9ad8f8', '#3c7cae', '#16304e'];

/** A phone with a lock on its screen. */
function phone(pen: Pen, size: number): void {
  rounded(pen, size * 0.24, size * 0.02, size * 0.52, size * 0.96, size * 0.08);
  fillStroke(pen, down(pen, 0, size, METAL), tone.edge, 1.6);
  rounded(pen, size * 0.29, size * 0.11, size * 0.42, size * 0.72, size * 0.02);
  fillStroke(pen, down(pen, size * 0.11, size * 0.72, GLASS), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size * 0.5, size * 0.9, size * 0.035, 0, Math.PI * 2);
  fillStroke(pen, '#3a2412', tone.edge, 1);
  // The shackle is the upper half of a circle whose centre lies on the top edge of the lock, at
  // 0.42. The body is drawn afterwards and covers its open ends.
  pen.beginPath();
  pen.arc(size * 0.5, size * 0.42, size * 0.085, Math.PI, 0);
  fillStroke(pen, null, '#f4e6c0', size * 0.035);
  rounded(pen, size * 0.38, size * 0.42, size * 0.24, size * 0.19, size * 0.03);
  fillStroke(pen, down(pen, size * 0.42, size * 0.19, ['#fff0b8', '#e0a030']), tone.edge, 1.2);
}

/** A card with a portrait and lines of writing. */
function identityCard(pen: Pen, size: number): void {
  rounded(pen, size * 0.02, size * 0.18, size * 0.96, size * 0.64, size * 0.06);
  fillStroke(pen, down(pen, size * 0.18, size * 0.64, METAL), tone.edge, 1.6);
  rounded(pen, size * 0.07, size * 0.23, size * 0.86, size * 0.54, size * 0.03);
  fillStroke(pen, down(pen, size * 0.23, size * 0.54, ['#f8ecd0', '#d8bc8c']), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(size * 0.28, size * 0.42, size * 0.085, 0, Math.PI * 2);
  fillStroke(pen, '#3c7cae', tone.edge, 1.2);
  // The shoulders are a half circle closed by a straight line at 0.69. Their top is at 0.69 -
  // 0.145 = 0.545, just below the head, which ends at 0.505.
  pen.beginPath();
  pen.arc(size * 0.28, size * 0.69, size * 0.145, Math.PI, 0);
  pen.closePath();
  fillStroke(pen, '#3c7cae', tone.edge, 1.2);
  for (const [y, width] of [
    [0.35, 0.34],
    [0.47, 0.26],
    [0.59, 0.34],
  ]) {
    rounded(pen, size * 0.5, size * y, size * width, size * 0.05, size * 0.02);
    fillStroke(pen, '#8a6a40', tone.edge, 0.8);
  }
}

/**
 * The centre is 332, half the width of 664, and the drawing is 150 in size. That puts the body of
 * the phone, for example, 0.52 * 150 = 78 wide.
 */
const banner = (mood: Mood, draw: (pen: Pen, size: number) => void): Art =>
  poster(664, 232, mood, (pen) => drawCentred(pen, 332, 118, 150, draw));

export const pictures: Record<string, Art> = {
  rights: banner(moods.gold, crown),
  phone: banner(moods.blue, phone),
  card: banner(moods.violet, monthCard),
  identity: banner(moods.green, identityCard),
};
