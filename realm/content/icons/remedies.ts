/*
 * Gives each remedy item a painter, built from balls, limbs and cloths in a square of 60 units.
 * `flask` and `pill` make painters from colours, so several items can share a shape; the others
 * are fixed pictures. Painting goes from back to front, and `gleam` adds its pale reflection near
 * the end, on top of the glass or pill. The painters share no state but the pen they are given.
 */
import type { Pen } from '../../../drawing/art';
import { ball, cloth, limb } from '../../../drawing/figures/brush';
import type { Painter, Pictures } from '../../../drawing/icons/fit';

const TURN = Math.PI * 2;
const at = (x: number, y: number) => ({ x, y, depth: 0 });

/**
 * `size` changes the two radii but not the place: 0.6 gives an ellipse of 1.8 by 4.2. The white
 * fill colour stays set on the pen afterwards, so a caller that fills a path later must set its
 * own colour.
 */
function gleam(pen: Pen, x: number, y: number, size = 1): void {
  pen.fillStyle = 'rgba(255,255,255,0.55)';
  pen.beginPath();
  pen.ellipse(x, y, 3 * size, 7 * size, 0.5, 0, TURN);
  pen.fill();
}

/** A round glass bottle. */
const flask =
  (color: string): Painter =>
  (pen) => {
    // The neck comes first, so that the round body covers its lower end; the stopper then lies
    // over its top.
    limb(pen, at(30, 22), at(30, 14), 11, '#b8ccd4', 9);
    ball(pen, at(30, 38), 17, color, 0.95);
    limb(pen, at(24, 12), at(36, 12), 6, '#8a5a30');
    gleam(pen, 23, 31);
  };

/** A slim white bottle with a red label. */
const vial: Painter = (pen) => {
  cloth(pen, [at(22, 22), at(38, 22), at(43, 34), at(40, 55), at(20, 55), at(17, 34)], '#e8ecf0', 0.2);
  limb(pen, at(30, 20), at(30, 15), 9, '#d8dee6');
  ball(pen, at(30, 10), 6.5, '#c8342a');
  cloth(pen, [at(24, 31), at(36, 31), at(36, 49), at(24, 49)], '#d8402c', 0.04);
  pen.strokeStyle = '#ffe9c0';
  pen.lineWidth = 3;
  pen.beginPath();
  // The second `moveTo` starts a new line in the same path, so one `stroke` draws both bars of the
  // cross.
  pen.moveTo(30, 34);
  pen.lineTo(30, 46);
  pen.moveTo(26, 40);
  pen.lineTo(34, 40);
  pen.stroke();
};

/** A green bottle gourd with a red cord. */
const gourd: Painter = (pen) => {
  ball(pen, at(30, 40), 16.5, '#4fa858');
  ball(pen, at(30, 20), 10.5, '#5cb864');
  limb(pen, at(22, 28), at(38, 28), 4.5, '#c8342a');
  limb(pen, at(38, 29), at(45, 42), 2.6, '#c8342a');
  limb(pen, at(30, 9), at(32, 4), 5, '#8a5a30');
  gleam(pen, 23, 34);
  gleam(pen, 26, 17, 0.6);
};

/** A bowl of golden balls. */
const bowl: Painter = (pen) => {
  cloth(pen, [at(8, 34), at(52, 34), at(44, 54), at(16, 54)], '#8a5a34', 0.3);
  // The balls follow the bowl and overlap its rim at y 34. The upper ball is last and lies in
  // front of the two below it.
  for (const [x, y] of [
    [20, 31],
    [40, 31],
    [30, 23],
  ])
    ball(pen, at(x, y), 10, '#e8a83a');
};

/** Blue powder on a sheet of paper. */
const powder: Painter = (pen) => {
  cloth(pen, [at(4, 34), at(26, 20), at(56, 30), at(36, 54)], '#efe2bc', 0.06);
  cloth(pen, [at(16, 37), at(30, 18), at(45, 36), at(32, 45)], '#7fc4e8', 0.3);
  for (const [x, y] of [
    [28, 12],
    [39, 17],
    [20, 21],
  ])
    ball(pen, at(x, y), 2.4, '#c8f0ff');
};

/** A shining pill, with golden lights around it if `lights` is given. */
const pill =
  (color: string, glow: string, lights = 0): Painter =>
  (pen) => {
    // The halo fades to nothing at 29 units from the centre, just inside the square, so no hard
    // edge shows.
    const halo = pen.createRadialGradient(30, 30, 8, 30, 30, 29);
    halo.addColorStop(0, glow);
    halo.addColorStop(1, 'rgba(0,0,0,0)');
    pen.fillStyle = halo;
    pen.fillRect(0, 0, 60, 60);
    // With lights the pill shrinks from 17 to 14.5, which leaves room for the ring of lights 23
    // units from the centre.
    ball(pen, at(30, 30), lights ? 14.5 : 17, color);
    gleam(pen, 24, 23, 0.75);
    for (let i = 0; i < lights; i++) {
      // Taking away a quarter turn puts the first light at the top, at (30, 7). Nine lights then
      // follow clockwise, 40 degrees apart. With no lights the loop does not run, so nothing is
      // divided by zero.
      const angle = (i / lights) * TURN - TURN / 4;
      ball(pen, at(30 + Math.cos(angle) * 23, 30 + Math.sin(angle) * 23), 3.6, '#ffd75a');
    }
  };

/** A white pill on a lotus flower. */
const lotus: Painter = (pen) => {
  // Each petal grows from the same foot near (30, 50), and `lean` tilts its tip outwards. The
  // outer pair comes first, so the inner pair overlaps it; the green leaf then hides the feet.
  for (const [x, y, lean] of [
    [9, 34, -6],
    [51, 34, 6],
    [19, 24, -3],
    [41, 24, 3],
  ])
    cloth(pen, [at(30 - 5, 50), at(x, y - 8), at(x + lean, y + 8), at(30 + 5, 53)], '#e88ab0', 0.3);
  cloth(pen, [at(10, 44), at(50, 44), at(42, 56), at(18, 56)], '#4a9a5a', 0.4);
  ball(pen, at(30, 32), 14, '#f4f0ff');
  gleam(pen, 25, 27, 0.6);
};

export const remedyPictures: Pictures = {
  things: {
    11: gourd,
    12: flask('#e8402c'),
    13: flask('#3a7fe0'),
    104: vial,
    26: bowl,
    111: lotus,
    112: powder,
    113: pill('#3f9ae0', 'rgba(90,190,255,0.75)'),
    114: pill('#e85a2c', 'rgba(255,190,70,0.8)', 9),
  },
};
