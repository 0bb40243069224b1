/*
 * Paints a price tag in a chosen size and a menu icon that shows a filled basket.
 */
import type { Art, Pen } from '../../drawing/art';
import { across, art, down, fillStroke, tone } from '../../drawing/paint';
import { menuFace } from './menu';

/** A red price tag with a hole. */
export const priceTag = (width: number, height: number): Art =>
  art(width, height, (pen, w, h) => {
    // The point and the hole keep fixed distances from the left edge whatever the size, so the
    // width must be well above 14, where the hole ends.
    pen.beginPath();
    for (const [x, y] of [
      [1, h / 2],
      [12, 2],
      [w - 1, 2],
      [w - 1, h - 2],
      [12, h - 2],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#ff7a5c', '#c8321e', '#8a1a10']), tone.edge, 1.2);
    pen.beginPath();
    pen.arc(11, h / 2, 3, 0, Math.PI * 2);
    fillStroke(pen, '#2a120a', '#ffd9a0', 1);
  });

/** A basket full of goods. */
function basket(pen: Pen, size: number): void {
  const at = (part: number) => size * part;
  // The goods come before the basket, whose rim at 0.48 hides their lower parts. The last one
  // overlaps the two at the sides.
  for (const [x, y, radius, colours] of [
    [0.3, 0.4, 0.16, ['#ffb09a', '#c22f1c']],
    [0.7, 0.4, 0.16, ['#a8ecff', '#2272b4']],
    [0.5, 0.3, 0.18, ['#ffefa8', '#d9902a']],
  ] as const) {
    pen.beginPath();
    pen.arc(at(x), at(y), at(radius), 0, Math.PI * 2);
    fillStroke(pen, down(pen, at(y - radius), at(radius * 2), colours), tone.edge, 1);
  }
  pen.beginPath();
  for (const [x, y] of [
    [0.06, 0.48],
    [0.94, 0.48],
    [0.8, 0.92],
    [0.2, 0.92],
  ])
    pen.lineTo(at(x), at(y));
  pen.closePath();
  fillStroke(pen, across(pen, 0, size, ['#c98f4c', '#e0ac66', '#7a4a20']), tone.edge, 1.4);
  pen.beginPath();
  for (let line = 1; line < 4; line++) {
    pen.moveTo(at(0.08 + line * 0.03), at(0.48 + line * 0.11));
    pen.lineTo(at(0.92 - line * 0.03), at(0.48 + line * 0.11));
  }
  fillStroke(pen, null, 'rgba(60,30,10,0.7)', 1.2);
}

export const marketIcons: Record<number, Art> = { 633: menuFace(basket) };
