/*
 * Gathers forge scenes, locks, a gear button and two pairs of buttons. In `btn1` and `btn2` the
 * suffix 0 is the plain state and 1 the highlighted one.
 */
import type { Art } from '../../drawing/art';
import { badge, lockIcon } from '../art/cells';
import { signButton, tabFace } from '../art/controls';
import { setting, smithy } from '../art/forge';
import { gear } from '../art/menu';
import { raised } from '../art/panels';

export const pictures: Record<string, Art> = {
  smithy: smithy(420, 562, 176, 102),
  setting: setting(128),
  forge: smithy(672, 520, 86, 30),
  lock_shut: lockIcon(28),
  lock_open: lockIcon(28, true),
  new: badge('新', ['#e2603c', '#6a1c0f'], 20),
  gear: signButton(36, 'stone', (pen, size) => {
    // The gear takes 0.62 of the button and starts 0.19 in, which leaves 0.19 on the far side too.
    // For a size of 36 that is 22.32 with margins of 6.84.
    pen.save();
    pen.translate(size * 0.19, size * 0.19);
    gear(pen, size * 0.62);
    pen.restore();
  }),
  btn1_0: tabFace(false, 168, 58, 'left'),
  btn1_1: tabFace(true, 168, 58, 'left'),
  btn2_0: raised(),
  btn2_1: raised(['#7d5830', '#573a1d', '#432b14']),
};
