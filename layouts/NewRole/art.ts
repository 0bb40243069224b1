/*
 * Builds the pictures for choosing a job and a sex: panels and buttons from shared drawings, plus
 * a die, a glowing floor and job coins drawn here. A job picture starts as lists of points, which
 * `strokes` turns into a function that draws lines, and `medal` runs that function on top of a
 * coin.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, rounded, text, tone } from '../../drawing/paint';
import * as controls from '../art/controls';
import * as panels from '../art/panels';
import { valley } from '../art/scenery';

/** A coin with the sign of a job. */
function medal(sign: (pen: Pen) => void, colors: readonly string[]): Art {
  return art(64, 64, (pen, w) => {
    pen.beginPath();
    pen.arc(32, 32, 29, 0, Math.PI * 2);
    fillStroke(pen, down(pen, 0, w, colors), tone.edge, 2);
    pen.beginPath();
    pen.arc(32, 32, 27, 0, Math.PI * 2);
    fillStroke(pen, null, down(pen, 0, w, [tone.gold, tone.bronzeDark]), 2);
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    // The sign is drawn twice, first dark and wide, then light and narrow, which leaves a dark
    // border of (7 - 3.6) / 2 = 1.7 on both sides. `sign` must therefore stroke with the colour
    // and width set here and not choose its own.
    for (const [color, width] of [
      [tone.edge, 7],
      ['#fff2cc', 3.6],
    ] as const) {
      pen.strokeStyle = color;
      pen.lineWidth = width;
      sign(pen);
    }
  });
}

const strokes = (lines: number[][]) => (pen: Pen) => {
  for (const line of lines) {
    pen.beginPath();
    // Numbers are x, y pairs, so a line needs an even count. The first `lineTo` after `beginPath`
    // only sets the starting point.
    for (let i = 0; i < line.length; i += 2) pen.lineTo(line[i], line[i + 1]);
    pen.stroke();
  }
};

export const pictures: Record<string, Art> = {
  valley,
  panel: panels.windowBody(),
  inset_line: art(
    40,
    40,
    (pen, w, h) => {
      rounded(pen, 1, 1, w - 2, h - 2, 4);
      fillStroke(pen, 'rgba(10,8,7,0.45)', tone.bronze, 1.4);
    },
    10,
  ),
  row_light: panels.raised(['#a5713a', '#6d4722', '#4a2f16']),
  tip: panels.tipBody(tone.bronze),
  btn_red: controls.buttonFace('red', 160, 52),
  btn_light: controls.buttonGlow(160, 52),
  hint: panels.hint(),
  dice: art(40, 40, (pen, w) => {
    rounded(pen, 3, 3, w - 6, w - 6, 8);
    fillStroke(pen, down(pen, 0, w, ['#fff7e0', '#d9bd86']), tone.edge, 1.5);
    pen.fillStyle = '#8a2616';
    for (const [x, y] of [
      [13, 13],
      [27, 13],
      [20, 20],
      [13, 27],
      [27, 27],
    ]) {
      pen.beginPath();
      pen.arc(x, y, 3, 0, Math.PI * 2);
      pen.fill();
    }
  }),
  floor: art(420, 90, (pen, w, h) => {
    const glow = pen.createRadialGradient(w / 2, h / 2, 6, w / 2, h / 2, w / 2);
    glow.addColorStop(0, 'rgba(255,210,130,0.55)');
    glow.addColorStop(1, 'rgba(255,170,80,0)');
    // Squashes the round glow into a flat ellipse around the middle: its radius of 210 becomes 210
    // * 90 / 420 = 45, half the height. The rectangle starts far above the canvas because its
    // height shrinks too. `restore` keeps the rings below from being squashed a second time.
    pen.save();
    pen.translate(0, h / 2);
    pen.scale(1, h / w);
    pen.translate(0, -h / 2);
    pen.fillStyle = glow;
    pen.fillRect(0, -w, w, w * 2);
    pen.restore();
    for (const [r, alpha] of [
      [0.46, 0.5],
      [0.38, 0.8],
    ]) {
      pen.beginPath();
      pen.ellipse(w / 2, h / 2, w * r, h * r, 0, 0, Math.PI * 2);
      pen.strokeStyle = `rgba(255,222,150,${alpha})`;
      pen.lineWidth = 1.6;
      pen.stroke();
    }
  }),
  job_1: medal(
    strokes([
      [20, 46, 44, 20],
      [24, 34, 34, 44],
      [20, 46, 17, 49],
    ]),
    ['#b8452c', '#5c170c'],
  ),
  job_2: medal(strokes([[36, 14, 24, 34, 34, 34, 28, 50]]), ['#3f7fb8', '#153a5e']),
  job_3: medal(
    strokes([
      [22, 16, 42, 16, 42, 48, 22, 48, 22, 16],
      [32, 22, 32, 42],
      [26, 28, 38, 28],
      [26, 36, 38, 36],
    ]),
    ['#5f9a3f', '#22481a'],
  ),
  sex_1: art(64, 64, (pen) => text(pen, '♂', 32, 34, 50, '#8fd0ff')),
  sex_2: art(64, 64, (pen) => text(pen, '♀', 32, 34, 50, '#ffa6c9')),
};
