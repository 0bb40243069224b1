/*
 * Supplies a hall in night colours, made by the shared `smithy`, and a round socket for a ring.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, tone } from '../../drawing/paint';
import { NIGHT, smithy } from '../art/forge';

const TURN = Math.PI * 2;

/** The round golden frame of a special ring, with four claws around it. */
const socket = art(92, 92, (pen, w) => {
  const middle = w / 2;
  // Only builds the path, so it serves both the fill and `metalEdge`. `circle(1)` has a radius of
  // 44.
  const circle = (inset: number) => {
    pen.beginPath();
    pen.arc(middle, middle, middle - 1 - inset, 0, TURN);
  };
  circle(1);
  fillStroke(pen, down(pen, 0, w, ['#3c2a5c', '#1a1230', '#2c1c48']), tone.edge, 1);
  metalEdge(pen, circle, w, 2.6);
  // The claws sit at the right, bottom, left and top. They are drawn after the metal edge so that
  // they lie on it.
  for (let i = 0; i < 4; i++) {
    const angle = (i / 4) * TURN;
    pen.beginPath();
    pen.arc(middle + Math.cos(angle) * (middle - 5), middle + Math.sin(angle) * (middle - 5), 3.6, 0, TURN);
    fillStroke(pen, '#ffb03c', tone.edge, 1);
  }
});

export const pictures: Record<string, Art> = {
  hall: smithy(600, 430, 215, 156, NIGHT),
  socket,
};
