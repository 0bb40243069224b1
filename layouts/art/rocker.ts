/*
 * Paints the three pictures of a joystick: two discs from one helper and an arrow sized to fit
 * around the larger disc.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, tone } from '../../drawing/paint';

const BASE = 172;
const KNOB = 68;

function disc(size: number, fill: string[], edge: number): Art {
  return art(size, size, (pen, w, h) => {
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, h / 2, w / 2 - 2 - inset, 0, Math.PI * 2);
    };
    circle(0);
    fillStroke(pen, down(pen, 0, h, fill), tone.edge, 1.5);
    metalEdge(pen, circle, h, edge);
  });
}

/** An arrow head outside the ring. It points up; the joystick turns it. */
function arrow(): Art {
  // The picture is 200 high, so its middle lies at 100. Turned around that point, the head covers
  // distances from 84 to 99, just outside the disc with its radius of 84.
  return art(40, BASE + 28, (pen, w) => {
    pen.beginPath();
    pen.moveTo(w / 2, 1);
    pen.lineTo(w - 6, 16);
    pen.quadraticCurveTo(w / 2, 9, 6, 16);
    pen.closePath();
    fillStroke(pen, down(pen, 0, 16, ['#ffe9a8', '#d8922c']), tone.edge, 1);
  });
}

/** The joystick on the screen. */
export const rockerPictures: Record<string, Art> = {
  rocker_base: disc(BASE, ['rgba(30,24,18,0.42)', 'rgba(12,10,8,0.5)'], 2),
  rocker_knob: disc(KNOB, ['rgba(122,96,58,0.95)', 'rgba(58,42,24,0.95)'], 3),
  rocker_arrow: arrow(),
};
