/*
 * Draws two icons for daily and shared activities and exports them by number. Both functions lay
 * shapes from back to front in shares of the given size, and `menuFace` turns them into `Art`.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, tone } from '../../drawing/paint';
import { METAL, menuFace } from './menu';

/** A clock before the sun: the icon of the daily activities. */
function sunClock(pen: Pen, size: number): void {
  const middle = size / 2;
  pen.beginPath();
  for (let ray = 0; ray < 24; ray++) {
    // Even points reach 0.5 and odd ones 0.36, which makes twelve rays. The clock face has radius
    // 0.3, so the notches between the rays stay outside it.
    const reach = size * (ray % 2 ? 0.36 : 0.5);
    const angle = (ray * Math.PI) / 12;
    pen.lineTo(middle + Math.cos(angle) * reach, middle + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, down(pen, 0, size, ['#ffe27a', '#f08a2c', '#a83c14']), tone.edge, 1.2);
  pen.beginPath();
  pen.arc(middle, middle, size * 0.3, 0, Math.PI * 2);
  fillStroke(pen, down(pen, size * 0.2, size * 0.6, ['#fffaf0', '#e2d4b4']), METAL[2], 1.6);
  pen.beginPath();
  pen.moveTo(middle, size * 0.3);
  pen.lineTo(middle, middle);
  pen.lineTo(size * 0.64, size * 0.6);
  fillStroke(pen, null, '#7a2a14', 2.6);
}

/** Two discs that overlap: the icon of the activities that several servers share. */
function overlappingDiscs(pen: Pen, size: number): void {
  for (const [x, colours] of [
    [0.36, ['#ffd0a0', '#d0602c', '#6a1c0f']],
    [0.64, ['#c8f0ff', '#3c8ad8', '#123a6a']],
  ] as const) {
    pen.beginPath();
    pen.arc(size * x, size / 2, size * 0.32, 0, Math.PI * 2);
    fillStroke(pen, down(pen, size * 0.2, size * 0.6, colours), tone.edge, 1.4);
  }
  pen.beginPath();
  // The discs overlap from 0.32 to 0.68 across and about 0.29 up and down from the middle. These
  // radii of 0.14 and 0.28 keep the bright ellipse inside that lens.
  pen.ellipse(size / 2, size / 2, size * 0.14, size * 0.28, 0, 0, Math.PI * 2);
  fillStroke(pen, down(pen, size * 0.2, size * 0.6, ['#fffaf0', '#ffe27a']), tone.edge, 1);
}

export const dayIcons: Record<number, Art> = { 513: menuFace(overlappingDiscs), 605: menuFace(sunClock) };
