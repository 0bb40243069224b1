/*
 * Draws the pictures of a team page: niches for members, a captain's flag, an invite button and a
 * sign for having no team. `niche` makes three variants from colours, light and a flag. The niche
 * and the button each keep their outline in a small `shape` function, used once for the fill and
 * again for the metal edge.
 */
import type { Art, Pen } from '../../drawing/art';
import { art, clipped, down, fillStroke, metalEdge, plate, rounded, text, tone } from '../../drawing/paint';
import { dais, glow } from '../art/bag';
import { companions } from '../art/mail';
import { inset } from '../art/panels';

const TURN = Math.PI * 2;

/** A niche in which a member of the team stands. `isTaken` adds brighter light and a platform. */
function niche(stops: readonly string[], light: string, isTaken: boolean): Art {
  return art(144, 470, (pen, w, h) => {
    const shape = (border: number) => rounded(pen, border, border, w - border * 2, h - border * 2, 5);
    shape(0.5);
    fillStroke(pen, down(pen, 0, h, stops));
    // `clipped` is given no shape of its own, so the outline built just before it matters. Nothing
    // may start a new path in between.
    clipped(pen, () => {
      pen.beginPath();
      pen.moveTo(14, h);
      pen.lineTo(14, 112);
      // The curve peaks at y 67, halfway between its ends at 112 and its control point at 22.
      pen.quadraticCurveTo(w / 2, 22, w - 14, 112);
      pen.lineTo(w - 14, h);
      pen.closePath();
      fillStroke(pen, down(pen, 50, h, ['rgba(0,0,0,0.42)', 'rgba(0,0,0,0.12)']), 'rgba(226,184,120,0.2)', 1);
      // The last argument is opacity in hex: `66` is 40 percent, `26` about 15.
      glow(pen, w / 2, 200, 130, light, isTaken ? '66' : '26');
      if (isTaken) dais(pen, w / 2, 340, 54);
      pen.fillStyle = down(pen, 356, h - 356, ['rgba(0,0,0,0)', 'rgba(0,0,0,0.55)']);
      pen.fillRect(0, 356, w, h - 356);
    });
    // Comes after the clipped part, so that arch and shadow cannot cover the edge.
    metalEdge(pen, shape, h, 2);
  });
}

/** A small flag with the word "captain". */
function pennant(): Art {
  return art(58, 24, (pen, w, h) => {
    pen.beginPath();
    for (const [x, y] of [
      [1, 1],
      [w - 1, 1],
      [w - 9, h / 2],
      [w - 1, h - 1],
      [1, h - 1],
    ])
      pen.lineTo(x, y);
    pen.closePath();
    fillStroke(pen, down(pen, 0, h, ['#e9a23c', '#b5571c', '#6f2710']), tone.bronzeLight, 1);
    // Moved 3 to the left of the middle because the notch cuts 8 out of the right side.
    text(pen, '队长', w / 2 - 3, h / 2, 14, '#fff4d6');
  });
}

/** A button with a plus: invites a player to an empty place. */
function invitation(): Art {
  return art(72, 72, (pen, w) => {
    const shape = (border: number) => plate(pen, border, border, w - border * 2, w - border * 2, 16);
    shape(1);
    fillStroke(pen, down(pen, 0, w, ['#5d4a35', '#362a1e', '#1d1610']));
    metalEdge(pen, shape, w, 2);
    // Both bars are 36 by 8 and cross in the middle. They share one gradient measured on the
    // picture, so no seam shows where they overlap.
    for (const [x, y, width, height] of [
      [w / 2 - 4, 18, 8, w - 36],
      [18, w / 2 - 4, w - 36, 8],
    ]) {
      rounded(pen, x, y, width, height, 2);
      fillStroke(pen, down(pen, 18, w - 36, ['#fff0c0', tone.gold, tone.bronze]));
    }
  });
}

/** Two people in a thin circle, shown when no team is there. */
const nobody = (): Art =>
  art(150, 130, (pen: Pen, w, h) => {
    glow(pen, w / 2, h / 2, 64, '#d6a65e', '3c');
    pen.beginPath();
    pen.arc(w / 2, h / 2, 56, 0, TURN);
    fillStroke(pen, null, 'rgba(214,166,94,0.35)', 2);
    // Shifts everything drawn later, so glow and circle come first. The 42 is half of the 84
    // passed to `companions`.
    pen.translate(w / 2 - 42, h / 2 - 44);
    companions(pen, 84);
  });

export const pictures: Record<string, Art> = {
  head: inset(['#1c1712', '#2a221a'], 6),
  niche: niche(['#3d3342', '#262029', '#17120f'], '#b9c7da', true),
  niche_captain: niche(['#58402a', '#33241a', '#1a120c'], '#ffc866', true),
  niche_empty: niche(['#2a241f', '#1e1a16', '#14110e'], '#d6a65e', false),
  captain: pennant(),
  invite: invitation(),
  nobody: nobody(),
};
