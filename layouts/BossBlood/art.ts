/*
 * Makes the parts of a boss's health bar: groove, coloured layers, portrait frame and small signs.
 * The layers share one size and differ only in colour, so they can replace each other. Several
 * functions hold an inner `shape` that traces an outline at a given inset, which lets them draw
 * nested edges from one description.
 */
import type { Art } from '../../drawing/art';
import { art, down, fillStroke, metalEdge, plate, rounded, text, tone } from '../../drawing/paint';
import { pouchIcon } from '../art/fight';
import { glass } from '../art/hud';

/** One layer of the health bar of a boss. It has no round ends, so that layers cover each other exactly. */
function layer(stops: readonly string[]): Art {
  return art(
    16,
    18,
    (pen, w, h) => {
      pen.fillStyle = down(pen, 0, h, stops);
      pen.fillRect(0, 0, w, h);
      // A pale strip from y = 2 to 6 gives the flat colour a shine.
      pen.fillStyle = 'rgba(255,255,255,0.28)';
      pen.fillRect(0, 2, w, 4);
    },
    [2, 2, 2, 2],
  );
}

/** The dark groove behind the health bar. */
function trough(): Art {
  return art(
    40,
    26,
    (pen, w, h) => {
      plate(pen, 0.5, 0.5, w - 1, h - 1, 4);
      fillStroke(pen, down(pen, 0, h, ['#060504', '#1d1412']));
      // The edge traces the same plate as the fill, with both sizes reduced by twice the inset to
      // keep it centred.
      metalEdge(pen, (inset) => plate(pen, inset, inset, w - inset * 2, h - inset * 2, 4), h, 2.5);
    },
    8,
  );
}

/** A square frame with horns, for the portrait of a boss. It is white, so that layouts can colour it. */
function hornedFrame(size: number): Art {
  return art(size, size, (pen, w) => {
    // One horn is described and then mirrored: with the scale of -1, x = 12 lands at 76 when the
    // frame is 88 wide. The horns come before the frame, which covers their roots.
    for (const side of [1, -1]) {
      pen.save();
      if (side < 0) {
        pen.translate(w, 0);
        pen.scale(-1, 1);
      }
      pen.beginPath();
      pen.moveTo(12, 14);
      pen.quadraticCurveTo(2, 10, 3, 0);
      pen.quadraticCurveTo(10, 8, 24, 8);
      pen.closePath();
      fillStroke(pen, down(pen, 0, 14, ['#ffffff', '#a8a8a8']), '#2a2a2a', 1);
      pen.restore();
    }
    // Only traces the path; each stroke below chooses its inset and colour.
    const shape = (inset: number) =>
      plate(pen, 6 + inset, 8 + inset, w - 12 - inset * 2, w - 14 - inset * 2, 10);
    shape(0);
    // The dark stroke is 6 wide and the light one on the same path 3.5, so a dark rim of 1.25
    // remains on each side.
    fillStroke(pen, null, '#2a2a2a', 6);
    shape(0);
    fillStroke(pen, null, down(pen, 0, w, ['#ffffff', '#d0d0d0', '#8c8c8c', '#c4c4c4']), 3.5);
    shape(3);
    fillStroke(pen, null, 'rgba(255,255,255,0.35)', 1);
  });
}

function headGround(): Art {
  return art(
    60,
    60,
    (pen, w, h) => {
      plate(pen, 0, 0, w, h, 9);
      fillStroke(pen, down(pen, 0, h, ['#5c1f16', '#2a0f0c', '#120807']));
    },
    14,
  );
}

function shield(size: number): Art {
  return art(size, size, (pen, w, h) => {
    // The lower tip moves up by 1.4 times the inset, more than the sides move in, because a
    // pointed end needs more room for an even border.
    const shape = (inset: number) => {
      pen.beginPath();
      pen.moveTo(w / 2, 1 + inset);
      pen.lineTo(w - 3 - inset, 6 + inset);
      pen.quadraticCurveTo(w - 2 - inset, h * 0.72, w / 2, h - 1 - inset * 1.4);
      pen.quadraticCurveTo(2 + inset, h * 0.72, 3 + inset, 6 + inset);
      pen.closePath();
    };
    shape(0);
    fillStroke(pen, down(pen, 0, h, ['#c8a8ff', '#7040c8', '#381a78']), tone.edge, 1.5);
    shape(2.5);
    fillStroke(pen, null, '#f0d890', 1.2);
  });
}

/** The sign 归: this boss belongs to a player. */
function ownerSign(): Art {
  return art(24, 24, (pen, w, h) => {
    rounded(pen, 1, 1, w - 2, h - 2, 5);
    fillStroke(pen, down(pen, 0, h, ['#ffb060', '#a8401a']), tone.edge, 1.5);
    text(pen, '归', w / 2, h / 2, 14, '#ffffff', 'rgba(0,0,0,0.6)', 2.5);
  });
}

/**
 * `lost` is the palest layer and has the same size as the numbered ones, so it lines up with them.
 */
export const pictures: Record<string, Art> = {
  ground: glass(),
  trough: trough(),
  head_ground: headGround(),
  head_frame: hornedFrame(88),
  owner: ownerSign(),
  shield: shield(30),
  drops: pouchIcon(30),
  layer1: layer(['#ff7a5c', '#d8281a', '#96120a']),
  layer2: layer(['#ffc070', '#ee7a18', '#a84808']),
  layer3: layer(['#fff09a', '#e4bc20', '#98740a']),
  layer4: layer(['#b4f080', '#58b42c', '#2c7010']),
  layer5: layer(['#a8d0ff', '#4a80e0', '#2048a0']),
  lost: layer(['#ffffff', '#ffe8d8', '#f0c8b0']),
};
