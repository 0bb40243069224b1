/*
 * Draws three icons, two towers and a sealed sheet, and exports them by number through `menuFace`.
 * Each function first scales the pen so that it can use plain coordinates on a square of 34 units.
 * Line widths are scaled as well: at size 68 a width of 1 becomes 2.
 */
import type { Art, Pen } from '../../drawing/art';
import { down, fillStroke, tone } from '../../drawing/paint';
import { menuFace } from './menu';

/** A tower whose storeys grow narrower, with a light on its top. */
function pagoda(pen: Pen, size: number): void {
  pen.scale(size / 34, size / 34);
  for (const [i, wide] of [26, 21, 16].entries()) {
    // Storeys go from the bottom up, at y 24, 16 and 8, so each body covers the tip of the roof
    // below it. The lowest roof spans 2 to 32 and the highest 7 to 27.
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

/** The top of a tower above the clouds, under a star. */
function skyTower(pen: Pen, size: number): void {
  pen.scale(size / 34, size / 34);
  for (const [y, wide] of [
    [21, 20],
    [12, 14],
  ]) {
    pen.beginPath();
    pen.rect(17 - wide / 2, y, wide, 9);
    fillStroke(pen, down(pen, y, 9, ['#b85a3c', '#6a2418']), tone.edge, 1);
    pen.beginPath();
    pen.rect(15, y + 3, 4, 6);
    fillStroke(pen, '#ffdf90', tone.edge, 0.8);
    pen.beginPath();
    pen.moveTo(17 - wide / 2 - 5, y + 1);
    pen.quadraticCurveTo(17 - wide / 3, y, 17 - wide / 4, y - 4);
    pen.lineTo(17 + wide / 4, y - 4);
    pen.quadraticCurveTo(17 + wide / 3, y, 17 + wide / 2 + 5, y + 1);
    pen.closePath();
    fillStroke(pen, down(pen, y - 4, 6, ['#7ae0d0', '#1f7a78']), tone.edge, 1);
  }
  pen.beginPath();
  pen.arc(17, 4.5, 2.6, 0, Math.PI * 2);
  fillStroke(pen, '#fff2b0', tone.edge, 1);
  // The clouds come last to hide the tower's foot at y 30. Neighbours overlap and have no outline,
  // so the four circles read as one bank.
  for (const [x, radius] of [
    [6, 4],
    [13, 5],
    [21, 5.5],
    [28, 4],
  ]) {
    pen.beginPath();
    pen.arc(x, 30, radius, 0, Math.PI * 2);
    fillStroke(pen, '#e8f2ff');
  }
}

/** A sheet of paper with a seal: the icon of the bounties. */
function sealedPaper(pen: Pen, size: number): void {
  pen.scale(size / 34, size / 34);
  pen.beginPath();
  pen.rect(6, 3, 22, 28);
  fillStroke(pen, down(pen, 3, 28, ['#fff0c8', '#e2c088', '#b08850']), tone.edge, 1);
  pen.strokeStyle = '#6a4a24';
  pen.lineWidth = 1.6;
  for (const y of [9, 13, 17]) {
    pen.beginPath();
    pen.moveTo(10, y);
    pen.lineTo(24, y);
    pen.stroke();
  }
  pen.beginPath();
  // The seal spans y 19 to 29, which keeps it below the last written line at 17.
  pen.arc(20, 24, 5, 0, Math.PI * 2);
  fillStroke(pen, down(pen, 19, 10, ['#f0604a', '#9a1c14']), tone.edge, 1);
}

export const dungeonIcons: Record<number, Art> = {
  314: menuFace(skyTower),
  610: menuFace(pagoda),
  614: menuFace(sealedPaper),
};
