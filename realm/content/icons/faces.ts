/*
 * Builds the chat faces by combining mouths and eyes, each a small function that draws one part
 * with a pen. `both` mirrors a part for the other half of the face, so eyes and cheeks are
 * described only once, on the left.
 */
import type { Pen } from '../../../drawing/art';
import type { Painter } from '../../../drawing/icons/fit';
import { fillStroke } from '../../../drawing/paint';

const INK = '#3a2008';
const MIDDLE = 30;
const RADIUS = 26;

type Stroke = (pen: Pen) => void;

const line =
  (...points: [number, number][]): Stroke =>
  (pen) => {
    pen.beginPath();
    for (const [x, y] of points) pen.lineTo(x, y);
    fillStroke(pen, null, INK, 3);
  };

/**
 * Angles are in units of pi and run clockwise from the right, as y grows downwards. So 0.15 to
 * 0.85 passes the bottom and smiles, while 1.2 to 1.8 passes the top.
 */
const arc =
  (x: number, y: number, radius: number, from: number, to: number, fill: string | null = null): Stroke =>
  (pen) => {
    pen.beginPath();
    pen.arc(x, y, radius, from * Math.PI, to * Math.PI);
    fillStroke(pen, fill, INK, 3);
  };

const dot =
  (x: number, y: number, radius: number, colour: string = INK): Stroke =>
  (pen) => {
    pen.beginPath();
    pen.arc(x, y, radius, 0, Math.PI * 2);
    fillStroke(pen, colour);
  };

/** Draws the same on the left and on the right half of the face. */
const both =
  (stroke: Stroke): Stroke =>
  (pen) => {
    stroke(pen);
    pen.save();
    // Turns x into 60 - x: an eye at 21 appears again at 39.
    pen.translate(MIDDLE * 2, 0);
    pen.scale(-1, 1);
    stroke(pen);
    pen.restore();
  };

/**
 * The order here and in `mouths` fixes the place of a face in the list: row times 5 plus eye. Sad
 * with closed eyes is 2 * 5 + 2 = 12.
 */
const eyes = {
  open: both(dot(21, 25, 3.4)),
  laughing: both(arc(20, 27, 5, 1.1, 1.9)),
  closed: both(arc(20, 23, 5, 0.1, 0.9)),
  wide: both((pen) => {
    dot(20, 24, 6.5, '#ffffff')(pen);
    dot(21, 24, 3)(pen);
  }),
  angry: both((pen) => {
    line([13, 17], [25, 22])(pen);
    dot(21, 27, 3.2)(pen);
  }),
};

const mouths = {
  smile: arc(MIDDLE, 32, 11, 0.15, 0.85),
  grin: (pen: Pen) => {
    pen.beginPath();
    pen.arc(MIDDLE, 33, 12, 0, Math.PI);
    pen.closePath();
    fillStroke(pen, '#ffffff', INK, 2.5);
  },
  sad: arc(MIDDLE, 48, 10, 1.2, 1.8),
  round: arc(MIDDLE, 41, 5, 0, 2, '#8a3a1a'),
  flat: line([22, 41], [38, 41]),
};

/** Additions to some faces: nothing, red cheeks, tears. */
const extras: readonly Stroke[] = [
  () => {},
  both(dot(13, 36, 4.5, 'rgba(255,90,80,0.55)')),
  both((pen) => {
    pen.beginPath();
    pen.ellipse(15, 38, 3, 6, 0, 0, Math.PI * 2);
    fillStroke(pen, '#7fd0ff', '#2f7db5', 1);
  }),
];

/** The faces of the chat: each mouth with each pair of eyes. */
export const faces: readonly Painter[] = Object.values(mouths).flatMap((mouth, row) =>
  Object.values(eyes)
    .slice(0, 5)
    .map((eye, i): Painter => {
      // Sad faces, row 2, get tears with every second pair of eyes and otherwise nothing. In the
      // other rows red cheeks alternate with nothing, shifted by one from row to row.
      const extra = extras[row === 2 && i % 2 ? 2 : (row + i) % 2];
      return (pen) => {
        const light = pen.createRadialGradient(24, 20, 4, MIDDLE, MIDDLE, RADIUS);
        light.addColorStop(0, '#fff6c0');
        // Number 4 is the angry pair of eyes, which makes the whole face redder.
        light.addColorStop(0.6, i === 4 ? '#ffb25a' : '#ffd452');
        light.addColorStop(1, i === 4 ? '#d9602a' : '#dc962a');
        pen.beginPath();
        pen.arc(MIDDLE, MIDDLE, RADIUS, 0, Math.PI * 2);
        pen.fillStyle = light;
        pen.fill();
        fillStroke(pen, null, '#7a4a12', 1.5);
        // Set before the features, so that the ends of their lines are round.
        pen.lineCap = 'round';
        eye(pen);
        mouth(pen);
        extra(pen);
      };
    }),
);
