/*
 * Draws the round buttons of a fight, the light around them and the icons that go with them, and
 * collects them by name in `fightPictures`. The functions build their `Art` from a size while the
 * module loads. `circle` and `sword` are shared helpers that work on the pen of whichever callback
 * calls them. Palettes run from top to bottom, and parts are laid from back to front.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, rounded, tone } from '../../drawing/paint';

const STEEL = ['#ffffff', '#b9c6d4', '#6d7b8c'];
const BONE = ['#fff6df', '#d9c7a0', '#8f7750'];
const LEATHER = ['#e3a968', '#a06a33', '#5f3a18'];

/**
 * Only lays the path, dropping the one before it. The caller must paint it before it calls
 * `circle` again.
 */
function circle(pen: Pen, x: number, y: number, radius: number): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, Math.PI * 2);
}

/** The face of a round button. The attack button is red. */
function roundFace(size: number, isRed = false): Art {
  return art(size, size, (pen, w) => {
    const shape = (inset: number) => circle(pen, w / 2, w / 2, w / 2 - 0.5 - inset);
    shape(0);
    const face = isRed ? ['#a8432a', '#6b1e10', '#3a0e07'] : ['#4d4034', '#2c241d', '#15110e'];
    fillStroke(pen, down(pen, 0, w, face));
    circle(pen, w / 2, w * 0.3, w * 0.34);
    // The light is fully clear at 0.6 of the width, while its circle reaches down to 0.64, so no
    // lower border shows.
    fillStroke(pen, down(pen, 0, w * 0.6, ['rgba(255,240,210,0.2)', 'rgba(255,240,210,0)']));
    metalEdge(pen, shape, w, w > 60 ? 3 : 2);
  });
}

/** Light around a round button. */
function roundGlow(size: number, color: string = tone.gold): Art {
  return art(size, size, (pen, w) => {
    pen.shadowColor = color;
    pen.shadowBlur = 4;
    // The radius leaves room for the blur. At size 48 it is 21, the line reaches 22, and 2 remain
    // up to the side of the picture.
    circle(pen, w / 2, w / 2, w / 2 - 3);
    fillStroke(pen, null, color, 2);
  });
}

/** A sword that points up, with its middle at the origin. */
function sword(pen: Pen, length: number): void {
  // Blade, guard and grip take 0.7, 0.08 and 0.2 of the length. For a length of 100 the tip is at
  // -50, the guard runs from 20 to 28 and the grip ends at 48, so turning the pen about the origin
  // turns the sword about its middle.
  const half = length / 2;
  const blade = length * 0.7;
  pen.beginPath();
  for (const [x, y] of [
    [0, -half],
    [length * 0.07, -half + length * 0.12],
    [length * 0.07, -half + blade],
    [-length * 0.07, -half + blade],
    [-length * 0.07, -half + length * 0.12],
  ]) {
    pen.lineTo(x, y);
  }
  pen.closePath();
  fillStroke(pen, down(pen, -half, blade, STEEL), tone.edge, 1.2);
  rounded(pen, -length * 0.2, -half + blade, length * 0.4, length * 0.08, 2);
  fillStroke(pen, tone.bronzeLight, tone.edge, 1);
  rounded(pen, -length * 0.045, -half + blade + length * 0.08, length * 0.09, length * 0.2, 2);
  fillStroke(pen, tone.bronze, tone.edge, 1);
}

function swordIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.translate(w / 2, w / 2);
    pen.rotate(Math.PI / 4);
    // The sword is longer than the picture is wide, but it fits because it lies on the diagonal.
    // At 52 it is 57.2 long, and its tip is only about 20 up and 20 right of the middle.
    sword(pen, w * 1.1);
  });
}

/** Two crossed swords: the icon of the automatic fight. */
function swordsIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.translate(w / 2, w / 2);
    for (const turn of [-1, 1]) {
      // Without saving and restoring, the turns would add up: the first sword would lean 45
      // degrees left and the second would stand upright.
      pen.save();
      pen.rotate((turn * Math.PI) / 4);
      sword(pen, w * 1.05);
      pen.restore();
    }
  });
}

/** A horned skull. */
function monsterIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    for (const side of [-1, 1]) {
      // Measures from the middle outwards, so the same numbers draw both horns: 0.2 lands on 0.3
      // of the width at the left and 0.7 at the right.
      const at = (x: number) => w / 2 + side * x * w;
      pen.beginPath();
      pen.moveTo(at(0.2), w * 0.34);
      pen.quadraticCurveTo(at(0.5), w * 0.34, at(0.44), w * 0.04);
      pen.quadraticCurveTo(at(0.34), w * 0.2, at(0.12), w * 0.2);
      pen.closePath();
      fillStroke(pen, down(pen, 0, w * 0.4, LEATHER), tone.edge, 1);
    }
    pen.beginPath();
    pen.ellipse(w / 2, w * 0.45, w * 0.31, w * 0.29, 0, 0, Math.PI * 2);
    pen.roundRect(w * 0.33, w * 0.62, w * 0.34, w * 0.26, 3);
    // Skull and jaw are one path, and the outline goes on before the fill. The fill then hides the
    // lines where the two overlap, and half of the 2.4 width, so a single outline runs around
    // both.
    fillStroke(pen, null, tone.edge, 2.4);
    fillStroke(pen, down(pen, w * 0.1, w * 0.8, BONE));
    for (const x of [0.38, 0.62]) {
      circle(pen, w * x, w * 0.5, w * 0.085);
      fillStroke(pen, '#2a0d06', '#c2492e', 1);
    }
    pen.beginPath();
    for (const x of [0.44, 0.56]) {
      pen.moveTo(w * x, w * 0.74);
      pen.lineTo(w * x, w * 0.87);
    }
    fillStroke(pen, null, tone.edge, 1);
  });
}

/** Head and shoulders of a person. */
function personIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.moveTo(w * 0.12, w * 0.92);
    pen.quadraticCurveTo(w * 0.12, w * 0.56, w / 2, w * 0.56);
    pen.quadraticCurveTo(w * 0.88, w * 0.56, w * 0.88, w * 0.92);
    pen.closePath();
    fillStroke(pen, down(pen, w * 0.5, w * 0.5, ['#8fc0ea', '#3c6f9e', '#1f405f']), tone.edge, 1.2);
    circle(pen, w / 2, w * 0.32, w * 0.22);
    fillStroke(pen, down(pen, w * 0.1, w * 0.5, BONE), tone.edge, 1.2);
  });
}

/** A tied pouch. */
export function pouchIcon(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.moveTo(w * 0.36, w * 0.34);
    pen.quadraticCurveTo(w * 0.02, w * 0.62, w * 0.2, w * 0.88);
    pen.quadraticCurveTo(w / 2, w, w * 0.8, w * 0.88);
    pen.quadraticCurveTo(w * 0.98, w * 0.62, w * 0.64, w * 0.34);
    pen.closePath();
    fillStroke(pen, down(pen, w * 0.3, w * 0.7, LEATHER), tone.edge, 1.2);
    pen.beginPath();
    pen.moveTo(w * 0.36, w * 0.28);
    pen.lineTo(w * 0.26, w * 0.08);
    pen.lineTo(w * 0.42, w * 0.16);
    pen.lineTo(w / 2, w * 0.06);
    pen.lineTo(w * 0.58, w * 0.16);
    pen.lineTo(w * 0.74, w * 0.08);
    pen.lineTo(w * 0.64, w * 0.28);
    pen.closePath();
    fillStroke(pen, down(pen, 0, w * 0.3, LEATHER), tone.edge, 1.2);
    // The tie comes last because it covers the gap between the two leather parts: the upper one
    // ends at 0.28, the lower one starts at 0.34, and the tie spans 0.26 to 0.36.
    rounded(pen, w * 0.32, w * 0.26, w * 0.36, w * 0.1, 2);
    fillStroke(pen, tone.gold, tone.edge, 1);
    circle(pen, w / 2, w * 0.66, w * 0.12);
    fillStroke(pen, tone.gold, tone.bronzeDark, 1.2);
  });
}

/** The buttons for fighting. */
export const fightPictures: Record<string, Art> = {
  round: roundFace(48),
  round_over: roundGlow(48, '#fff1c8'),
  round_lit: roundGlow(48, '#7dff8a'),
  strike: roundFace(78, true),
  strike_over: roundGlow(78, '#fff1c8'),
  sword: swordIcon(52),
  swords: swordsIcon(28),
  monster: monsterIcon(26),
  person: personIcon(26),
  pouch: pouchIcon(26),
};
