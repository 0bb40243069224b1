/*
 * Supplies a hall in icy colours, made by the shared `smithy`, and a snow crystal drawn here. The
 * crystal is built up as glow, six arms and a hexagon in the middle.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, fillStroke } from '../../drawing/paint';
import { type Lights, smithy } from '../art/forge';

const TURN = Math.PI * 2;

/** Lights of a hall under the ice. */
const ICE: Lights = {
  walls: ['#08131c', '#10293a', '#173f54', '#0a1822'],
  below: '#3cb4f0',
  around: '#6cd0ff',
  middle: '#e0f8ff',
  signs: '170,228,255',
};

/** A snow crystal behind the number of a grade. */
function crystal(pen: Pen, w: number): void {
  pen.translate(w / 2, w / 2);
  const glow = pen.createRadialGradient(0, 0, 4, 0, 0, w / 2);
  glow.addColorStop(0, 'rgba(150,225,255,0.75)');
  glow.addColorStop(1, 'rgba(60,150,220,0)');
  pen.fillStyle = glow;
  pen.fillRect(-w / 2, -w / 2, w, w);
  // The dark pass of width 7 leaves a border of 2 on both sides of the light pass of width 3. Six
  // turns of 60 degrees make a full circle, so the second pass and the hexagon start from the same
  // angle as the first.
  for (const [width, color] of [
    [7, '#0a2c44'],
    [3, '#c8f2ff'],
  ] as const) {
    pen.lineCap = 'round';
    for (let i = 0; i < 6; i++) {
      pen.rotate(TURN / 6);
      pen.beginPath();
      pen.moveTo(0, -w * 0.17);
      pen.lineTo(0, -w * 0.44);
      for (const at of [0.28, 0.37]) {
        pen.moveTo(-w * 0.08, -w * (at + 0.06));
        pen.lineTo(0, -w * at);
        pen.lineTo(w * 0.08, -w * (at + 0.06));
      }
      fillStroke(pen, null, color, width);
    }
  }
  // Its corners lie on the arms at 0.19 of the width. The arms begin at 0.17, so the filled
  // hexagon hides their inner ends and must come after them.
  pen.beginPath();
  for (let i = 0; i < 6; i++)
    pen.lineTo(Math.sin((i / 6) * TURN) * w * 0.19, Math.cos((i / 6) * TURN) * w * 0.19);
  pen.closePath();
  fillStroke(pen, '#123c58', '#c8f2ff', 2.4);
}

export const pictures: Record<string, Art> = {
  hall: smithy(600, 430, 212, 158, ICE),
  crystal: art(136, 136, crystal),
};
