/*
 * Paints the parts of a shop: an awning, a counter, a corner ribbon and a stall. `cloth` draws the
 * striped fabric for both the awning and the stall, scaled by the size and the number of stripes
 * it gets. `stall` paints directly with a pen and a size, while the others return an `Art`.
 */
import type { Art, Pen } from '../../drawing/art';
import {
  across,
  art,
  clipped,
  down,
  fillStroke,
  grain,
  metalEdge,
  plate,
  text,
  tone,
} from '../../drawing/paint';

const STRIPES = [
  ['#d8553a', '#a5301c', '#701a10'],
  ['#f3dcae', '#cfae78', '#96774a'],
];

/** The striped cloth over a stall. */
function cloth(pen: Pen, x: number, y: number, width: number, height: number, stripes: number): void {
  const wide = width / stripes;
  for (let i = 0; i < stripes; i++) {
    const left = x + i * wide;
    pen.beginPath();
    pen.moveTo(left, y);
    pen.lineTo(left + wide, y);
    // The straight sides stop half a stripe above the lower edge, and the half circle fills the
    // rest, so the cloth ends exactly at `y + height`. A stall of size 100 has stripes 19.2 wide:
    // the sides are 30.4 long and the curve adds 9.6. The height must not be less than half a
    // stripe.
    pen.lineTo(left + wide, y + height - wide / 2);
    pen.arc(left + wide / 2, y + height - wide / 2, wide / 2, 0, Math.PI);
    pen.closePath();
    fillStroke(pen, down(pen, y, height, STRIPES[i % 2]), tone.edge, 1);
  }
}

/** The cloth above the goods of the shop. */
export function awning(width: number, height: number): Art {
  return art(width, height, (pen, w, h) => {
    // An odd number of stripes gives both ends the same colour.
    cloth(pen, 1, 5, w - 2, h - 7, 13);
    const shade = down(pen, 5, h - 5, ['rgba(0,0,0,0.42)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0.12)']);
    pen.fillStyle = shade;
    // Paints the shade just where the cloth already is, so the gaps between its round ends stay
    // clear. The mode has to be set back before the rail is drawn, or the rail would show over the
    // cloth alone.
    pen.globalCompositeOperation = 'source-atop';
    pen.fillRect(0, 5, w, h);
    pen.globalCompositeOperation = 'source-over';
    plate(pen, 0.5, 0.5, w - 1, 8, 2);
    fillStroke(pen, down(pen, 0, 8, [tone.bronzeLight, tone.bronze, tone.bronzeDark]), tone.edge, 1);
  });
}

/** A counter with light behind it, for the selected item. */
export function counter(width: number, height: number): Art {
  return art(width, height, (pen, w, h) => {
    const light = pen.createRadialGradient(w / 2, h * 0.45, 4, w / 2, h * 0.45, w * 0.46);
    light.addColorStop(0, 'rgba(255,214,132,0.5)');
    light.addColorStop(0.45, 'rgba(232,150,62,0.2)');
    light.addColorStop(1, 'rgba(232,150,62,0)');
    pen.fillStyle = light;
    pen.fillRect(0, 0, w, h);
    const board = (inset: number) =>
      plate(pen, 34 + inset, h - 34 + inset, w - 68 - inset * 2, 20 - inset * 2, 5);
    board(0.5);
    fillStroke(pen, down(pen, h - 34, 20, ['#a5713a', '#6d4421', '#3a2210']));
    board(0.5);
    // The clip limits the grain to the board; without it the grain would spread over the light
    // too.
    clipped(pen, () => grain(pen, w, h, 0.09, 4));
    metalEdge(pen, board, h, 1.5);
    pen.beginPath();
    pen.ellipse(w / 2, h - 32, 48, 6, 0, 0, Math.PI * 2);
    fillStroke(pen, 'rgba(0,0,0,0.4)');
  });
}

/** A ribbon across the corner of a cell, with a word on it. */
export function ribbon(word: string, [light, dark]: readonly string[]): Art {
  return art(52, 52, (pen, w) => {
    pen.beginPath();
    for (const [x, y] of [
      [24, 1],
      [w - 2, 1],
      [1, w - 2],
      [1, 24],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, across(pen, 0, w * 0.7, [light, dark]), tone.edge, 1.2);
    // The band runs between the lines x + y = 25 and x + y = 51. The origin moves close to its
    // middle, and the turn of 45 degrees lets the word rise along it.
    pen.translate(18.5, 18.5);
    pen.rotate(-Math.PI / 4);
    text(pen, word, 0, 0, 12, '#ffffff', 'rgba(0,0,0,0.65)', 2.5);
  });
}

/** A stall with its goods. */
export function stall(pen: Pen, size: number): void {
  const at = (part: number) => size * part;
  for (const x of [0.1, 0.82]) {
    pen.beginPath();
    pen.rect(at(x), at(0.3), at(0.08), at(0.62));
    fillStroke(pen, across(pen, at(x), at(0.08), ['#d6a65e', '#7c5426']), tone.edge, 1);
  }
  pen.beginPath();
  pen.rect(at(0.06), at(0.68), at(0.88), at(0.27));
  fillStroke(pen, down(pen, at(0.68), at(0.27), ['#c98f4c', '#8a5827', '#573414']), tone.edge, 1.2);
  for (const [x, colours] of [
    [0.32, ['#ffb09a', '#c22f1c']],
    [0.5, ['#ffefa8', '#d9902a']],
    [0.68, ['#a8ecff', '#2272b4']],
  ] as const) {
    pen.beginPath();
    pen.arc(at(x), at(0.61), at(0.095), 0, Math.PI * 2);
    fillStroke(pen, down(pen, at(0.5), at(0.2), colours), tone.edge, 1);
  }
  // Comes last, because the cloth hangs down to 0.46 and has to cover the tops of the posts, which
  // begin at 0.3.
  cloth(pen, at(0.02), at(0.06), at(0.96), at(0.4), 5);
}
