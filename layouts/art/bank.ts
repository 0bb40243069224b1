/*
 * Builds the tabs and the hammer of an auction screen. The tabs are finished pictures, while
 * drawHammer paints into a pen at a size it is given, so it serves both a square picture and a
 * menu face.
 */
import type { Art, Pen } from '../../drawing/art';
import { across, art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';
import type { Pair } from '../../src/toolkit/format';
import { menuFace } from './menu';

const LIT = ['#7d5830', '#573a1d', '#3c2712'];

/** The button of a group, with an arrow that points down when the group is open. */
export const groupTab = (isOpen: boolean, [width, height]: Pair = [168, 58], [x, y]: Pair = [1, 2]): Art =>
  art(width, height, (pen, w, h) => {
    // The pair x and y adds a margin to the inset: with the defaults and an inset of 0.5, the
    // shape starts at 1.5, 2.5 and measures 165 by 53.
    const shape = (inset: number) =>
      rounded(pen, inset + x, inset + y, w - (inset + x) * 2, h - (inset + y) * 2, 5);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, isOpen ? LIT : ['#463a2e', '#2f2720', '#211b16']));
    metalEdge(pen, shape, h, 1.5);
    pen.translate(20, h / 2);
    // The origin lies at the arrow's middle, so a quarter turn makes it point down in place.
    if (isOpen) pen.rotate(Math.PI / 2);
    pen.beginPath();
    pen.moveTo(-4, -5);
    pen.lineTo(5, 0);
    pen.lineTo(-4, 5);
    pen.closePath();
    fillStroke(pen, tone.gold, tone.edge, 1);
  });

/** The button of a kind of item, below its group. */
export const memberTab = (isChosen: boolean): Art =>
  art(168, 50, (pen, w, h) => {
    rounded(pen, 12, 3, w - 18, h - 6, 4);
    fillStroke(
      pen,
      down(pen, 0, h, isChosen ? LIT : ['#1d1813', '#17120e']),
      isChosen ? tone.bronze : '#3a2d20',
      1.2,
    );
    pen.beginPath();
    pen.arc(24, h / 2, 3, 0, Math.PI * 2);
    fillStroke(pen, isChosen ? tone.gold : '#5c4a33', tone.edge, 1);
  });

/** The hammer of the auction. */
export const hammer = (size: number): Art => art(size, size, (pen, w) => drawHammer(pen, w));

function drawHammer(pen: Pen, size: number): void {
  const at = (part: number) => size * part;
  const wood = ['#c98f4c', '#8a5827', '#573414'];
  pen.beginPath();
  pen.roundRect(at(0.1), at(0.78), at(0.56), at(0.14), at(0.04));
  fillStroke(pen, down(pen, at(0.78), at(0.14), wood), tone.edge, 1.2);
  pen.save();
  pen.translate(at(0.46), at(0.42));
  // The handle and the head share this frame, tilted about 36 degrees anticlockwise, so they stay
  // joined. The head comes second and covers the start of the handle.
  pen.rotate(-0.62);
  pen.beginPath();
  pen.roundRect(at(0.04), at(-0.05), at(0.5), at(0.1), at(0.05));
  fillStroke(pen, down(pen, at(-0.05), at(0.1), wood), tone.edge, 1.2);
  pen.beginPath();
  pen.roundRect(at(-0.17), at(-0.25), at(0.26), at(0.5), at(0.05));
  fillStroke(pen, across(pen, at(-0.17), at(0.26), wood), tone.edge, 1.2);
  // The bands reach 0.015 of the size past the head on both sides.
  for (const y of [-0.19, 0.11]) {
    pen.beginPath();
    pen.rect(at(-0.185), at(y), at(0.29), at(0.08));
    fillStroke(pen, across(pen, at(-0.185), at(0.29), ['#fff3d0', '#d6a65e', '#7c5426']), tone.edge, 1);
  }
  pen.restore();
}

export const bankIcons: Record<number, Art> = { 91: menuFace(drawHammer) };
