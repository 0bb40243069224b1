/*
 * Draws two items that hover over a violet ring, each in its own sheet whose number is also the
 * key of its icon. The glow, the ring and the sparks come first, so the item lies on top.
 */
import type { Pen } from '../../../drawing/art';
import { itemIcons } from '../../../drawing/icons/items';
import { glow, ring, sparks, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const VIOLET = 'rgba(170,120,255,A)';

/** An item that floats over its altar. */
const treasure =
  (icon: number) =>
  (pen: Pen, t: number): void => {
    const lift = Math.sin(t * TURN) * 7;
    glow(pen, 0, 0, 92, VIOLET, 0.75);
    glow(pen, 0, lift, 58, 'rgba(255,240,200,A)', 0.55);
    pen.save();
    pen.translate(0, 58);
    ring(pen, 64, 0.3, 'rgba(214,180,255,0.8)', 3);
    sparks(pen, t, 12, 64, 90, 'rgba(226,200,255,A)');
    pen.restore();
    pen.save();
    // The shift is 30 × 1.6 = 48, so point (30, 30) of the icon lands on the origin and follows
    // the lift.
    pen.translate(-48, lift - 48);
    pen.scale(1.6, 1.6);
    itemIcons[icon](pen);
    pen.restore();
  };

/** The items in the summon slots, by display id. */
export const hatchings = (): SheetPlan[] =>
  [21, 22].map((icon) => effect(`uieff/${icon}/${icon}`, 16, 80, room(110), treasure(icon)));
