import type { Art } from '../../drawing/art';
import { art, down, fillStroke, rounded, tone } from '../../drawing/paint';
import { cellFrame, cellRing, lockIcon } from './cells';

/** Covers a skill during its cooldown. */
function shade(size: number): Art {
  return art(size, size, (pen, w) => {
    rounded(pen, 0, 0, w, w, 3);
    fillStroke(pen, 'rgba(6,5,10,0.62)');
  });
}

/** A drop of the energy that the skills of companions cost. */
function energyDrop(size: number): Art {
  return art(size, size, (pen, w) => {
    pen.beginPath();
    pen.moveTo(w / 2, 1);
    pen.quadraticCurveTo(w * 0.98, w * 0.6, w / 2, w - 1);
    pen.quadraticCurveTo(w * 0.02, w * 0.6, w / 2, 1);
    fillStroke(pen, down(pen, 0, w, ['#ffd9f2', '#d14fb0', '#6a1a5e']), tone.edge, 1.2);
  });
}

/** Pictures of the slots in the skill bar. */
export const slotPictures: Record<string, Art> = {
  slot: cellFrame(58),
  slot_companion: cellRing(58, '#c583ff'),
  slot_light: cellRing(58),
  slot_shade: shade(48),
  slot_lock: lockIcon(24),
  slot_energy: energyDrop(18),
};
