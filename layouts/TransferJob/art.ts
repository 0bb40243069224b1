/*
 * Pairs a hand-painted round button with a forge scene built by smithy.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, tone } from '../../drawing/paint';
import { NIGHT, smithy } from '../art/forge';

/** The round button that starts the preview of a skill. */
const play = art(64, 64, (pen, w) => {
  // Taking an inset lets the fill and the metal edge share one outline; at 0 the radius is 64 / 2
  // - 2 = 30, which leaves 2 pixels free around it.
  const circle = (inset: number) => {
    pen.beginPath();
    pen.arc(w / 2, w / 2, w / 2 - 2 - inset, 0, Math.PI * 2);
  };
  circle(0);
  fillStroke(pen, down(pen, 0, w, ['rgba(60,44,30,0.9)', 'rgba(18,12,8,0.9)']));
  metalEdge(pen, circle, w, 2.6);
  pen.beginPath();
  pen.moveTo(w * 0.39, w * 0.28);
  pen.lineTo(w * 0.75, w * 0.5);
  pen.lineTo(w * 0.39, w * 0.72);
  pen.closePath();
  fillStroke(pen, tone.gold, tone.edge, 1.6);
});

export const pictures: Record<string, Art> = { play, stage: smithy(448, 240, 122, 96, NIGHT) };
