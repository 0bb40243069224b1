/*
 * Builds the pictures of a task list: tinted rows, a highlight, badges, a title bar and small
 * buttons. `row` and `knob` hold the shared painting, while the table at the end supplies a colour
 * or the lines of a sign. The colours are templates whose opacity `row` fills in.
 */
import type { Art, Pen } from '../../drawing/art';
import { across, art, fillStroke, metalEdge, plate, tone } from '../../drawing/paint';
import { badge } from './cells';

/** The background of a task: dark behind its text, clearer to the right, with a coloured line at the left edge. */
function row(colour: string): Art {
  return art(
    120,
    48,
    (pen, w, h) => {
      pen.fillStyle = across(pen, 0, w, ['rgba(16,12,9,0.9)', 'rgba(16,12,9,0.84)', 'rgba(16,12,9,0.5)']);
      pen.fillRect(0, 0, w, h);
      // `colour` must contain a capital `A` as the place for the opacity. One template thus gives
      // the tint at 0.32, its faded end at 0 and the solid line at 1.
      pen.fillStyle = across(pen, 0, w * 0.6, [colour.replace('A', '0.32'), colour.replace('A', '0')]);
      pen.fillRect(0, 0, w * 0.6, h);
      pen.fillStyle = colour.replace('A', '1');
      pen.fillRect(0, 0, 3, h);
      pen.fillStyle = across(pen, 0, w, ['rgba(230,190,120,0.4)', 'rgba(230,190,120,0)']);
      pen.fillRect(3, h - 1, w - 3, 1);
    },
    [70, 4, 40, 4],
  );
}

/** Light over a task that is under the pointer. */
const light = (): Art =>
  art(
    120,
    48,
    (pen, w, h) => {
      pen.fillStyle = across(pen, 0, w, ['rgba(255,214,140,0.26)', 'rgba(255,214,140,0.02)']);
      // Leaves out the 3 units at the left and the lowest row, where `row` paints its coloured
      // line and its lower border.
      pen.fillRect(3, 0, w - 3, h - 1);
    },
    [70, 4, 40, 4],
  );

/** The title bar above the tasks. Its lower right corner is cut. */
const head = (): Art =>
  art(
    120,
    28,
    (pen, w, h) => {
      // The left side stays at x 0 for every inset, while the other sides move inwards.
      const shape = (inset: number) => {
        pen.beginPath();
        pen.moveTo(0, inset);
        pen.lineTo(w - inset, inset);
        pen.lineTo(w - inset, h - 10);
        pen.lineTo(w - 10, h - inset);
        pen.lineTo(0, h - inset);
        pen.closePath();
      };
      shape(1);
      fillStroke(pen, across(pen, 0, w, ['rgba(84,54,26,0.95)', 'rgba(40,30,22,0.92)']));
      metalEdge(pen, shape, h, 1.5);
    },
    [20, 10, 20, 12],
  );

/** A small button of the task panel; `draw` adds the lines of its sign. */
function knob(draw: (pen: Pen) => void): Art {
  return art(24, 24, (pen, w) => {
    const shape = (inset: number) => plate(pen, inset, inset, w - inset * 2, w - inset * 2, 5);
    shape(1);
    fillStroke(pen, 'rgba(36,27,20,0.92)');
    metalEdge(pen, shape, w, 1.4);
    pen.lineCap = 'round';
    pen.lineJoin = 'round';
    pen.beginPath();
    // `draw` may only add to the current path. A `beginPath` inside it would drop the lines
    // collected so far.
    draw(pen);
    // The same path is stroked twice, wide and dark, then narrow and light. This leaves a dark rim
    // of 1.15 on each side.
    pen.strokeStyle = tone.edge;
    pen.lineWidth = 4.5;
    pen.stroke();
    pen.strokeStyle = '#ffe2a8';
    pen.lineWidth = 2.2;
    pen.stroke();
  });
}

/**
 * Not a valid colour until `row` has replaced the `A`.
 */
const RED = 'rgba(232,90,60,A)';

export const taskPictures: Record<string, Art> = {
  task_main: row('rgba(240,178,78,A)'),
  task_side: row('rgba(90,169,255,A)'),
  task_job: row('rgba(197,131,255,A)'),
  task_bounty: row(RED),
  task_daily: row('rgba(95,211,95,A)'),
  task_turn: row('rgba(218,69,255,A)'),
  task_light: light(),
  bg_mb_img1: badge('战', ['#ff9a6b', '#a82a10'], 20),
  bg_mb_img2: badge('法', ['#8fd0ff', '#1c5aa8'], 20),
  bg_mb_img3: badge('道', ['#c8f08a', '#357a15'], 20),
  bg_mb_img4: badge('怪', ['#d8c8b4', '#5c4a38'], 20),
  task_head: head(),
  task_fold: knob((pen) => {
    pen.moveTo(14, 7.5);
    pen.lineTo(9.5, 12);
    pen.lineTo(14, 16.5);
  }),
  task_unfold: knob((pen) => {
    pen.moveTo(10, 7.5);
    pen.lineTo(14.5, 12);
    pen.lineTo(10, 16.5);
  }),
  task_switch: knob((pen) => {
    pen.moveTo(7, 9.5);
    pen.lineTo(17, 9.5);
    pen.lineTo(14.5, 7);
    // The second arrow is the first one turned by half a circle around the middle of the button at
    // (12, 12).
    pen.moveTo(17, 14.5);
    pen.lineTo(7, 14.5);
    pen.lineTo(9.5, 17);
  }),
};
