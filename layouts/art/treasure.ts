/*
 * Paints the pictures of a treasure hunt: a room with rays, a calendar sheet, a coin and a chest.
 * `chest` works from a middle, a lower edge and a width, so the same code serves the large picture
 * and the menu icon. The two tables at the end fix the sizes and register the results by name or
 * by id.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, clipped, down, fillStroke, metalEdge, random, rounded, tone } from '../../drawing/paint';
import { glow } from './bag';
import { METAL, menuFace } from './menu';

const TURN = Math.PI * 2;

/** An open chest full of gold. `x` is its middle, `y` its lower edge. */
export function chest(pen: Pen, x: number, y: number, size: number): void {
  const w = size;
  const h = size * 0.46;
  const left = x - w / 2;
  // The lid goes first, because the gold and then the box cover its lower part. Box and lid
  // together are 0.82 of `size` high: a chest of 118 standing at 108 reaches up to about 11.
  rounded(pen, left + w * 0.03, y - h - size * 0.36, w * 0.94, size * 0.36, size * 0.12);
  fillStroke(
    pen,
    down(pen, y - h - size * 0.36, size * 0.36, ['#a8662e', '#5c2f12', '#2a1408']),
    tone.edge,
    2,
  );
  const next = random(5);
  for (let i = 0; i < 46; i++) {
    // Angles from half a circle to a full one point upwards, since y grows downwards. The coins
    // therefore heap above the rim.
    const angle = Math.PI + next() * Math.PI;
    // The square root spreads the coins evenly over the area; without it they would crowd around
    // the middle.
    const reach = Math.sqrt(next());
    pen.beginPath();
    pen.ellipse(
      x + Math.cos(angle) * reach * w * 0.43,
      y - h + Math.sin(angle) * reach * size * 0.24 + 3,
      size * 0.05,
      size * 0.032,
      next(),
      0,
      TURN,
    );
    fillStroke(pen, next() > 0.4 ? '#ffd75a' : '#f0a83a', '#7a4a0c', 1);
  }
  for (const [dx, colors] of [
    [-0.2, ['#ffd0d0', '#e0303c', '#6a0812']],
    [0.16, ['#d8f4ff', '#3a9ee0', '#0c3c78']],
  ] as const) {
    pen.beginPath();
    // Six steps around a circle give a hexagon for each jewel.
    for (let i = 0; i < 6; i++) {
      pen.lineTo(
        x + dx * w + Math.cos((i * TURN) / 6) * size * 0.075,
        y - h - size * 0.15 + Math.sin((i * TURN) / 6) * size * 0.075,
      );
    }
    pen.closePath();
    fillStroke(pen, down(pen, y - h - size * 0.23, size * 0.16, colors), tone.edge, 1);
  }
  // The front is painted over the gold and hides the coins that hang below the rim.
  rounded(pen, left, y - h, w, h, size * 0.05);
  fillStroke(pen, down(pen, y - h, h, ['#b8733a', '#7a441c', '#3e1f0c']), tone.edge, 2);
  for (const at of [0.02, 0.84]) {
    rounded(pen, left + w * at, y - h, w * 0.14, h, 2);
    fillStroke(pen, down(pen, y - h, h, METAL), tone.edge, 1.2);
  }
  // The lock begins 2 above the box, so it overlaps the rim.
  rounded(pen, x - size * 0.09, y - h - 2, size * 0.18, h * 0.56, size * 0.03);
  fillStroke(pen, down(pen, y - h, h * 0.6, METAL), tone.edge, 1.4);
  pen.beginPath();
  pen.arc(x, y - h * 0.74, size * 0.028, 0, TURN);
  fillStroke(pen, '#1c0f06');
}

/** The treasury, with rays of light from its middle. */
const chamber = (width: number, height: number): Art =>
  art(width, height, (pen, w, h) => {
    rounded(pen, 0.5, 0.5, w - 1, h - 1, 5);
    fillStroke(pen, down(pen, 0, h, ['#2a0f12', '#4c1a18', '#5a2a1a', '#241008']));
    clipped(pen, () => {
      pen.translate(w / 2, h * 0.52);
      for (let i = 0; i < 18; i++) {
        // The turns add up: 18 steps of 20 degrees make a full circle. Wide and narrow rays
        // alternate.
        pen.rotate(TURN / 18);
        pen.beginPath();
        pen.moveTo(0, 0);
        pen.lineTo(w * 0.7, -w * (i % 2 ? 0.03 : 0.06));
        pen.lineTo(w * 0.7, w * (i % 2 ? 0.03 : 0.06));
        pen.fillStyle = 'rgba(255,206,110,0.07)';
        pen.fill();
      }
    });
    glow(pen, w / 2, h * 0.52, w * 0.34, '#ffc85a', '77');
    metalEdge(pen, (inset) => rounded(pen, inset, inset, w - inset * 2, h - inset * 2, 5), h, 1.5);
  });

/** A sheet of a calendar. */
const leaf = (width: number, height: number): Art =>
  art(width, height, (pen, w, h) => {
    rounded(pen, 1, 5, w - 2, h - 6, 5);
    fillStroke(pen, down(pen, 0, h, ['#fff6df', '#ecd9ae', '#d3b880']), '#5a3412', 2);
    // The red header lies over the upper 34 units of the sheet and shares its top edge. The two
    // rings start above both.
    rounded(pen, 1, 5, w - 2, 34, 5);
    fillStroke(pen, down(pen, 5, 34, ['#c2492e', '#8a2616']), '#4a0f09', 1.5);
    for (const x of [0.2, 0.8]) {
      rounded(pen, w * x - 4, 0.5, 8, 16, 4);
      fillStroke(pen, down(pen, 0, 16, METAL), tone.edge, 1);
    }
  });

/** A coin with a star: the points of the treasure hunt. */
export function starCoin(pen: Pen, size: number): void {
  pen.beginPath();
  pen.arc(size / 2, size / 2, size * 0.46, 0, TURN);
  fillStroke(pen, down(pen, 0, size, ['#ffe9c0', '#e0703c', '#7a2010']), tone.edge, 1.2);
  pen.beginPath();
  for (let i = 0; i < 10; i++) {
    // Taking off a quarter circle makes the first tip point straight up. The reach then alternates
    // between 0.3 for tips and 0.13 for notches.
    const angle = (i * Math.PI) / 5 - Math.PI / 2;
    const reach = size * (i % 2 ? 0.13 : 0.3);
    pen.lineTo(size / 2 + Math.cos(angle) * reach, size / 2 + Math.sin(angle) * reach);
  }
  pen.closePath();
  fillStroke(pen, '#fff3b8', '#7a3010', 1);
}

export const treasurePictures: Record<string, Art> = {
  chamber: chamber(636, 352),
  leaf: leaf(244, 170),
  chest: art(132, 112, (pen) => chest(pen, 66, 108, 118)),
  point: art(22, 22, starCoin),
};

/**
 * In the icon the chest stands at 0.94 of the size and is 0.96 wide, so it fills the space from
 * about 0.15 downwards.
 */
export const treasureIcons: Record<number, Art> = {
  637: menuFace((pen, size) => chest(pen, size / 2, size * 0.94, size * 0.96)),
};
