/*
 * Draws one square picture of 14 rays, alternately wide and narrow, that fade out towards the
 * edge.
 */
import type { Art } from '../../drawing/art';
import { art } from '../../drawing/paint';

/** Rays of light that turn behind a companion who was just drawn. */
function rays(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.translate(w / 2, w / 2);
    // The gradient is round and centred on the origin, so turning the pen in the loop does not
    // change it, and one gradient serves all rays.
    const glow = pen.createRadialGradient(0, 0, 10, 0, 0, w / 2);
    glow.addColorStop(0, 'rgba(255,236,170,0.85)');
    glow.addColorStop(0.4, 'rgba(255,196,96,0.28)');
    glow.addColorStop(1, 'rgba(255,170,60,0)');
    pen.fillStyle = glow;
    for (let i = 0; i < 14; i++) {
      // The turns add up, and after 14 steps the pen is back where it began. An even count is
      // needed for wide and narrow rays to alternate all the way round.
      pen.rotate((Math.PI * 2) / 14);
      pen.beginPath();
      pen.moveTo(0, 0);
      // At size 560 a wide ray is 100.8 across at its outer end and a narrow one 56.
      pen.lineTo(w / 2, -w * (i % 2 ? 0.05 : 0.09));
      pen.lineTo(w / 2, w * (i % 2 ? 0.05 : 0.09));
      pen.fill();
    }
  });
}

export const pictures: Record<string, Art> = { rays: rays(560) };
