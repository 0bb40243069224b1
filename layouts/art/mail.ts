/*
 * Paints letters, a gift and round buttons for waiting requests. `letter` and `companions` paint
 * onto a pen handed to them, in parts of a size, so the same drawing can stand alone or inside a
 * button. `medallion` paints the button, moves the pen to the corner of an inner square and then
 * calls such a painter. `requestIcons` wraps a list of painters this way and names each result by
 * its place in the list, so the order must match the kinds of request.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, text, tone } from '../../drawing/paint';

const PAPER = ['#fdf0cf', '#dcc394', '#a98a58'];
const SHADED = ['#b9ab8c', '#8f8163', '#64593f'];

/** A letter in its envelope, in a square of `size`. A closed letter has a wax seal, an open one shows its sheet. */
export function letter(pen: Pen, size: number, isOpen: boolean): void {
  const left = size * 0.08;
  const right = size * 0.92;
  const top = size * 0.34;
  const bottom = size * 0.88;
  const middle = size / 2;
  const paper = isOpen ? SHADED : PAPER;
  // The flap and the sheet must come before the envelope, which then covers their lower parts: the
  // sheet runs from 0.2 to 0.7 of the size, the envelope starts at 0.34.
  if (isOpen) {
    // The open flap, and the sheet that sticks out.
    pen.beginPath();
    for (const [x, y] of [
      [left, top],
      [middle, size * 0.06],
      [right, top],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, down(pen, 0, top, ['#7a6c4f', '#51462f']), tone.edge, 1);
    pen.beginPath();
    pen.rect(size * 0.2, size * 0.2, size * 0.6, size * 0.5);
    fillStroke(pen, down(pen, size * 0.2, size * 0.5, ['#fff8e4', '#e2d2a8']), tone.edge, 0.8);
    pen.fillStyle = '#8a744c';
    for (const y of [0.28, 0.36, 0.44]) pen.fillRect(size * 0.27, size * y, size * 0.46, size * 0.025);
  }
  pen.beginPath();
  pen.roundRect(left, top, right - left, bottom - top, size * 0.04);
  fillStroke(pen, down(pen, top, bottom - top, paper), tone.edge, 1.2);
  pen.beginPath();
  // Open, the fold runs from the top corners down to the middle. Closed, it rises from the bottom
  // corners, and the flap painted later hides its peak.
  pen.moveTo(left, isOpen ? top : bottom);
  pen.lineTo(middle, isOpen ? size * 0.68 : size * 0.6);
  pen.lineTo(right, isOpen ? top : bottom);
  fillStroke(pen, null, 'rgba(70,48,20,0.7)', 1);
  if (isOpen) return;
  pen.beginPath();
  for (const [x, y] of [
    [left, top],
    [middle, size * 0.68],
    [right, top],
  ])
    pen.lineTo(x, y);
  pen.closePath();
  fillStroke(pen, down(pen, top, size * 0.34, ['#fff7e0', '#cdb27f']), 'rgba(70,48,20,0.8)', 1);
  pen.beginPath();
  // The seal covers 0.54 to 0.74 and with it the tip of the flap at 0.68, so it has to come last.
  pen.arc(middle, size * 0.64, size * 0.1, 0, Math.PI * 2);
  fillStroke(pen, down(pen, size * 0.54, size * 0.2, [tone.redLight, tone.red, tone.redDark]), tone.edge, 1);
}

/** A letter without a frame, as the list of letters shows it. */
export const letterIcon = (isOpen: boolean, size = 44): Art =>
  art(size, size, (pen, w) => letter(pen, w, isOpen));

/** A wrapped gift: this letter has attachments. */
export function gift(size = 24): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.roundRect(w * 0.12, w * 0.42, w * 0.76, w * 0.5, 2);
    fillStroke(pen, down(pen, w * 0.42, w * 0.5, [tone.redLight, tone.red, tone.redDark]), tone.edge, 1.2);
    pen.beginPath();
    pen.roundRect(w * 0.06, w * 0.28, w * 0.88, w * 0.2, 2);
    fillStroke(pen, down(pen, w * 0.28, w * 0.2, ['#e2694c', tone.red]), tone.edge, 1.2);
    pen.fillStyle = tone.gold;
    // Painted after box and lid, because the ribbon crosses both.
    pen.fillRect(w * 0.43, w * 0.29, w * 0.14, w * 0.62);
    for (const side of [-1, 1]) {
      pen.beginPath();
      pen.ellipse(w * (0.5 + side * 0.15), w * 0.18, w * 0.15, w * 0.09, side * 0.5, 0, Math.PI * 2);
      fillStroke(pen, null, tone.gold, 2);
    }
  });
}

/** Two people side by side. */
export function companions(pen: Pen, size: number): void {
  // The right figure stands behind, so it comes first; the left one, set a little lower, overlaps
  // it.
  for (const [x, y, colours] of [
    [0.66, 0.02, ['#b9c7da', '#5a6f8c', '#2b3a50']],
    [0.36, 0.12, ['#fff3d0', '#d6a65e', '#7c5426']],
  ] as const) {
    // One gradient serves body and head, so the shading runs over the whole figure instead of
    // starting anew at the body.
    const fill = down(pen, size * y, size * 0.9, colours);
    pen.beginPath();
    pen.moveTo(size * (x - 0.32), size * (y + 0.84));
    pen.quadraticCurveTo(size * (x - 0.3), size * (y + 0.46), size * x, size * (y + 0.46));
    pen.quadraticCurveTo(size * (x + 0.3), size * (y + 0.46), size * (x + 0.32), size * (y + 0.84));
    pen.closePath();
    fillStroke(pen, fill, tone.edge, 1.2);
    pen.beginPath();
    pen.arc(size * x, size * (y + 0.24), size * 0.19, 0, Math.PI * 2);
    fillStroke(pen, fill, tone.edge, 1.2);
  }
}

/** A round button of the main window, for requests that wait for an answer. */
function medallion(draw: (pen: Pen, size: number) => void): Art {
  return art(52, 52, (pen, w) => {
    const circle = (inset: number) => {
      pen.beginPath();
      pen.arc(w / 2, w / 2, w / 2 - inset, 0, Math.PI * 2);
    };
    circle(1);
    fillStroke(pen, down(pen, 0, w, ['#6a4a2a', '#3a2817', '#1a120a']));
    metalEdge(pen, circle, w, 2);
    // 11 + 30 + 11 makes the width of 52, so the inner square is centred. The edge has to be
    // painted before the origin moves, as `circle` counts from the corner.
    pen.translate(11, 11);
    draw(pen, 30);
  });
}

/**
 * Returns a painter with the same parameters as `companions`, so letters and pictures can share
 * one list.
 */
const sign = (letters: string) => (pen: Pen, size: number) =>
  text(pen, letters, size / 2, size / 2, 20, tone.gold);

/** The buttons of waiting requests, by their kind: team, guild, trade, friend, mail, private chat. */
export const requestIcons: Record<string, Art> = Object.fromEntries(
  [
    sign('队'),
    sign('会'),
    sign('易'),
    companions,
    (pen: Pen, size: number) => letter(pen, size, false),
    sign('私'),
  ].map((draw, kind) => [`icon_reqTip_${kind}`, medallion(draw)]),
);
