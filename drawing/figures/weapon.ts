/*
 * Builds the weapon as solid shapes along the line from the hand to the weapon's tip, both taken
 * from the posed skeleton, then paints them through the pen. The shapes gather in one `Solid`,
 * which keeps the surface nearest to the viewer at each point, so a shape added later does not
 * simply cover an earlier one. `draw` has to come last, with the glow already set on the pen.
 */
import type { Pen } from '../art';
import { hex, shade } from './colors';
import { ROOM } from './person';
import { type Build, type Pose, skeleton } from './rig';
import { Solid } from './solid';
import { add, cross, minus, scale, unit, type Vector } from './vectors';

export interface WeaponLook {
  kind: 'sword' | 'blade' | 'staff' | 'axe' | 'spear';
  blade: string;
  grip: string;
  /**
   * Sets the halo's colour and also gives `edge` parts a brighter, two-tone surface. A staff has
   * no such part, so it gets only the halo.
   */
  glow?: string;
}

/** Draws the weapon in the right hand. It is a picture of its own, which the game puts before or behind the body. */
export function drawWeapon(
  pen: Pen,
  build: Build,
  weapon: WeaponLook,
  pose: Pose,
  direction: number,
  zoom = 1,
): void {
  const solid = new Solid(direction, ROOM, zoom);
  const { rightHand, weaponTip } = skeleton(build, pose);
  addWeapon(solid, weapon, rightHand, weaponTip, direction, build.height / 100);
  if (weapon.glow) {
    // `draw` paints the finished picture with one `drawImage`, so the halo follows the whole
    // outline instead of each shape.
    pen.shadowColor = weapon.glow;
    pen.shadowBlur = 9 * zoom;
  }
  solid.draw(pen);
  // Otherwise the next thing drawn with this pen would glow too.
  pen.shadowBlur = 0;
}

function addWeapon(
  solid: Solid,
  weapon: WeaponLook,
  hand: Vector,
  tip: Vector,
  direction: number,
  size: number,
): void {
  const along = unit(minus(tip, hand));
  // Divided by `size` because `on` multiplies by it again: at height 80, a tip 40 away gives 50,
  // and `on(50)` lands on the tip.
  const length = Math.hypot(...minus(tip, hand)) / size;
  // Blades turn their broad side to the viewer.
  const heading = ((4 - direction) * Math.PI) / 4;
  // Direction 4 gives heading 0 and [0, 0.85, 0.53], a viewer in front of the figure; direction 0
  // puts the viewer behind it.
  const viewer: Vector = [Math.sin(heading) * 0.85, Math.cos(heading) * 0.85, 0.53];
  const broad = unit(cross(along, viewer));
  const thin = cross(broad, along);
  const on = (place: number, aside = 0) => add(add(hand, along, place * size), broad, aside * size);
  const rod = (from: number, to: number, radii: number[], color: number, gloss = 0.2) =>
    solid.limb(
      on(from),
      on(to),
      radii.map((radius) => radius * size),
      { color, gloss },
    );
  // Four segments make each ring a diamond with corners on `broad` and `thin`. Gloss above 1 sets
  // a minimum light, before outlines are darkened: 0.7 for 1.7, and 1 for 2.
  const edge = (rows: number[][], color: number) =>
    solid.loft(
      rows.map(([place, aside, width, thick]) => ({
        at: on(place, aside),
        side: scale(broad, width * size),
        front: scale(thin, thick * size),
      })),
      {
        color,
        gloss: weapon.glow ? 2 : 1.7,
        // Glowing steel: darker along the back of the blade and near the handle.
        paint: weapon.glow
          ? (around, place) => shade(color, (around > 90 && around < 270 ? 0.86 : 1.12) * (0.9 + place * 0.3))
          : undefined,
      },
      4,
      'sharp',
    );
  const grip = hex(weapon.grip);
  const blade = hex(weapon.blade);
  const gold = 0xd8a93c;
  switch (weapon.kind) {
    case 'sword':
      rod(-7, 3, [1.3, 1.3], grip);
      solid.limb(on(-8), on(-7.6), [2 * size], { color: gold, gloss: 0.8 });
      solid.limb(on(4, -5.5), on(4, 5.5), [1.5 * size, 1.9 * size, 1.5 * size], { color: gold, gloss: 0.8 });
      // A loft has no end caps: the guard hides the first ring, and the last is small enough to
      // pass for a point.
      edge(
        [
          [4, 0, 2.7, 1],
          [length * 0.5, 0, 2.5, 0.9],
          [length * 0.92, 0, 2.4, 0.8],
          [length * 1.12, 0, 0.2, 0.2],
        ],
        blade,
      );
      break;
    case 'blade':
      rod(-8, 3, [1.4, 1.4], grip);
      solid.limb(on(4, -3.5), on(4, 3.5), [1.8 * size], { color: gold, gloss: 0.8 });
      // The shifts aside curve the blade: one edge runs through 2.4, 3.8, 6.2, 4.2 and -2.7, while
      // the other stays between -2.4 and -3.8.
      edge(
        [
          [4, 0, 2.4, 1.1],
          [length * 0.4, 0.4, 3.4, 1],
          [length * 0.78, 1.2, 5, 0.9],
          [length * 0.98, 0.2, 4, 0.7],
          [length * 1.16, -3, 0.3, 0.2],
        ],
        blade,
      );
      break;
    case 'axe':
      rod(-10, length, [1.4, 1.3], grip);
      // The head lies to one side: its middle ring reaches from -1.4, just past the shaft, to
      // 11.4.
      edge(
        [
          [length * 0.62, 10, 3.2, 0.3],
          [length * 0.72, 6, 7, 1],
          [length * 0.86, 5, 6.4, 1.6],
          [length * 0.98, 6, 7, 1],
          [length * 1.1, 10, 3.2, 0.3],
        ],
        blade,
      );
      break;
    case 'spear':
      rod(-30, length, [1.2, 1.2], grip);
      rod(length * 0.98, length * 1.06, [2, 1.6], 0xb03a2a);
      edge(
        [
          [length * 1.06, 0, 1, 0.8],
          [length * 1.14, 0, 2.8, 1],
          [length * 1.42, 0, 0.2, 0.2],
        ],
        blade,
      );
      break;
    default:
      rod(-26, length, [1.2, 1.4, 1.5], grip);
      // Two prongs spread to 5 and lean back to 3, holding the ball between them.
      for (const out of [-1, 1]) {
        solid.limb(on(length * 0.96), on(length * 1.1, out * 5), [1.4 * size, 1.2 * size], {
          color: gold,
          gloss: 0.8,
        });
        solid.limb(on(length * 1.1, out * 5), on(length * 1.26, out * 3), [1.2 * size, 0.5 * size], {
          color: gold,
          gloss: 0.8,
        });
      }
      solid.ball(
        on(length * 1.16),
        scale(broad, 3.4 * size),
        scale(thin, 3.4 * size),
        scale(along, 4.2 * size),
        { color: blade, gloss: 1 },
      );
  }
}
