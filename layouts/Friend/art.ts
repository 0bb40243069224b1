import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';

/** The head of a section, with a pointer that turns down when it is open. */
const header = (isOpen: boolean): Art =>
  art(292, 31, (pen, w, h) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 4);
    shape(0.5);
    fillStroke(
      pen,
      down(pen, 0, h, isOpen ? ['#7d5830', '#573a1d', '#3c2712'] : ['#463a2e', '#2f2720', '#211b16']),
    );
    metalEdge(pen, shape, h, 1.5);
    pen.translate(17, h / 2);
    if (isOpen) pen.rotate(Math.PI / 2);
    pen.beginPath();
    pen.moveTo(-4, -5);
    pen.lineTo(5, 0);
    pen.lineTo(-4, 5);
    pen.closePath();
    fillStroke(pen, tone.gold, tone.edge, 1);
  });

export const pictures: Record<string, Art> = { btn1_0: header(false), btn1_1: header(true) };
