/*
 * Draws the portraits of three jobs, the two states of a node and the signs of three trials.
 * `master` paints a couple in front of rays in the colour of the job; `node` paints a ring with or
 * without a glow; `sign` prepares a small square with its origin in the middle and leaves the
 * drawing to a function. `outline` is the gold shape used inside such a sign. The table at the end
 * calls them with their colours and numbers.
 */
import type { Art, Pen } from '../../drawing/art';
import { couple } from '../../drawing/figures/looks';
import { art, clipped, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';

const TURN = Math.PI * 2;
/**
 * In the order of the jobs, which count from one: job 1 takes the first colour.
 */
const SPIRITS = ['#d8583c', '#4c88e0', '#4cb878'];

/** A man and a woman of a job, with rays of light in the colour of the job. */
const master = (job: number): Art =>
  art(326, 294, (pen, w, h) => {
    const shape = (inset: number) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, ['#16101c', '#241a2e', '#120c14']));
    // Clips to the path of `shape(0.5)`, which is still current here. Light, rays and figures must
    // all be painted inside, since the rays run past the sides of the card.
    clipped(pen, () => {
      const light = pen.createRadialGradient(w / 2, h * 0.5, 8, w / 2, h * 0.5, w * 0.55);
      light.addColorStop(0, '#fff2d0');
      // The job must be 1, 2 or 3. Any other number finds no colour, and `addColorStop` throws on
      // an invalid one.
      light.addColorStop(0.2, SPIRITS[job - 1]);
      light.addColorStop(1, 'rgba(10,8,20,0)');
      pen.fillStyle = light;
      pen.fillRect(0, 0, w, h);
      pen.strokeStyle = 'rgba(255,240,200,0.28)';
      // The rays are 15 degrees apart and begin 70 from the centre, which leaves the middle free
      // for the couple.
      for (let i = 0; i < 24; i++) {
        const angle = (i / 24) * TURN;
        pen.lineWidth = i % 2 ? 1 : 3;
        pen.beginPath();
        pen.moveTo(w / 2 + Math.cos(angle) * 70, h / 2 + Math.sin(angle) * 70);
        pen.lineTo(w / 2 + Math.cos(angle) * 240, h / 2 + Math.sin(angle) * 240);
        pen.stroke();
      }
      // Moves the origin to the middle near the lower edge, at (163, 272), before scaling. The
      // other way round, these distances would be multiplied by 2.15 too and the couple would land
      // outside the picture.
      pen.translate(w / 2, h - 22);
      pen.scale(2.15, 2.15);
      couple(pen, job, 6);
    });
    // Counts on `clipped` having undone the move and the scaling, because `shape` works in the
    // coordinates of the whole picture.
    metalEdge(pen, shape, h, 1.6);
  });

const node = (ring: readonly string[], glow: boolean) =>
  art(68, 68, (pen: Pen, w) => {
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - 3 - inset, 0, TURN);
    };
    circle(0);
    // The lit node gets no dark disc, so its middle stays open. The shadow set here takes effect
    // with the ring stroked below, which casts the glow.
    if (glow) {
      pen.shadowColor = '#ffd060';
      pen.shadowBlur = 6;
    } else fillStroke(pen, down(pen, 0, w, ['#3a2f26', '#16110d']), tone.edge, 1);
    circle(0);
    fillStroke(pen, null, down(pen, 0, w, ring), 3);
  });

/** The picture of a trial; `paint` draws around its middle. */
const sign = (paint: (pen: Pen) => void): Art =>
  art(48, 48, (pen) => {
    // With the origin in the middle, the trials below can use coordinates from -24 to 24 and
    // mirror a shape by changing a sign.
    pen.translate(24, 24);
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    paint(pen);
  });
const GOLD = ['#fff2c0', '#e0a848', '#8c5418'];
/**
 * Closes the points into a shape filled with gold. The gradient runs from y = -18 over a length of
 * 36, so shapes should lie roughly between -18 and 18 to show all its colours.
 */
const outline = (pen: Pen, points: readonly (readonly [number, number])[]) => {
  pen.beginPath();
  for (const point of points) pen.lineTo(...point);
  pen.closePath();
  fillStroke(pen, down(pen, -18, 36, GOLD), tone.edge, 1.4);
};

export const pictures: Record<string, Art> = {
  warrior: master(1),
  master: master(2),
  taoist: master(3),
  node: node(['#a8844c', '#4c3418'], false),
  node_light: node(['#fff6c8', '#ffc03c'], true),
  trial_1: sign((pen) => {
    // Two crossed bars. Each is stroked dark at width 8 and then light at width 5, which leaves an
    // edge of 1.5 on both sides. Finishing one bar before the other lets the second pass visibly
    // over the first.
    for (const way of [-1, 1]) {
      for (const [width, color] of [
        [8, tone.edge],
        [5, '#f0e4c8'],
      ] as const) {
        pen.beginPath();
        pen.moveTo(-14 * way, -14);
        pen.lineTo(14 * way, 14);
        fillStroke(pen, null, color, width);
      }
    }
  }),
  trial_2: sign((pen) =>
    outline(pen, [
      [-17, 13],
      [-19, -9],
      [-8, 1],
      [0, -15],
      [8, 1],
      [19, -9],
      [17, 13],
    ]),
  ),
  trial_3: sign((pen) => {
    // The oval reaches from y = -19 to 13, and the short thick line from 14 to 20 joins it as a
    // handle.
    pen.beginPath();
    pen.ellipse(0, -3, 13, 16, 0, 0, TURN);
    fillStroke(pen, down(pen, -18, 36, ['#e8fbff', '#68b4e0', '#1c4470']), '#e0a848', 3);
    pen.beginPath();
    pen.moveTo(0, 14);
    pen.lineTo(0, 20);
    fillStroke(pen, null, '#e0a848', 5);
  }),
};
