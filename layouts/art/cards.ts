import type { Art } from '../../drawing/art';
import { art, clipped, down, fillStroke, grain, metalEdge, plate } from '../../drawing/paint';

/** An upright card of dark wood with a bronze edge, lit from above. */
export const panelCard = (): Art =>
  art(
    120,
    160,
    (pen, w, h) => {
      const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 10);
      shape(1);
      fillStroke(pen, down(pen, 0, h, ['#4a3826', '#2a2019', '#1a1410']));
      shape(1);
      clipped(pen, () => {
        const light = pen.createRadialGradient(w / 2, 34, 4, w / 2, 34, 80);
        light.addColorStop(0, 'rgba(255,206,120,0.26)');
        light.addColorStop(1, 'rgba(255,206,120,0)');
        pen.fillStyle = light;
        pen.fillRect(0, 0, w, h);
        grain(pen, w, h, 0.05);
      });
      metalEdge(pen, shape, h, 2);
    },
    [16, 100, 16, 16],
  );

/** Darkens the lower part of a picture, behind its text. */
export const shade = art(8, 46, (pen, w, h) => {
  pen.fillStyle = down(pen, 0, h, ['rgba(10,7,5,0)', 'rgba(10,7,5,0.72)', 'rgba(10,7,5,0.92)']);
  pen.fillRect(0, 0, w, h);
});
