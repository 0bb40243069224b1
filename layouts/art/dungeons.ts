import type { Art, Pen } from '../art';
import { menuFace } from './menu';
import { down, fillStroke, tone } from './paint';

/** A tower whose floors grow narrower, with a light on top. */
function pagoda(pen: Pen, size: number): void {
  pen.scale(size / 34, size / 34);
  for (const [i, wide] of [26, 21, 16].entries()) {
    const y = 24 - i * 8;
    pen.beginPath();
    pen.rect(17 - wide / 2 + 4, y, wide - 8, 7);
    fillStroke(pen, down(pen, y, 7, ['#8a3a24', '#4c1a10']), tone.edge, 1);
    pen.beginPath();
    pen.moveTo(17 - wide / 2 - 2, y + 1);
    pen.quadraticCurveTo(17, y - 5, 17, y - 5);
    pen.quadraticCurveTo(17, y - 5, 17 + wide / 2 + 2, y + 1);
    pen.closePath();
    fillStroke(pen, down(pen, y - 5, 6, ['#ffe9a0', '#d69a3e', '#8a5a1c']), tone.edge, 1);
  }
  pen.beginPath();
  pen.arc(17, 2.5, 2.5, 0, Math.PI * 2);
  fillStroke(pen, '#bff4ff', tone.edge, 1);
}

export const dungeonIcons: Record<number, Art> = { 610: menuFace(pagoda) };
