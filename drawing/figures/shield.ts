import type { Pen } from '../art';
import { hex, shade } from './colors';
import { ROOM } from './person';
import { type Build, type Pose, skeleton } from './rig';
import { Solid } from './solid';
import { add, cross, minus, scale, unit, type Vector } from './vectors';

export interface ShieldLook {
  face: string;
  rim: string;
  boss: string;
  /** A tall shield with a point at its lower end. Other shields are round. */
  isTall: boolean;
}

/** Draws the shield on the left arm. It is a picture of its own, so that players can change it. */
export function drawShield(
  pen: Pen,
  build: Build,
  look: ShieldLook,
  pose: Pose,
  direction: number,
  zoom = 1,
): void {
  const bones = skeleton(build, pose);
  const size = build.height / 100;
  const up = unit(minus(bones.neck, bones.hips));
  const side = unit(minus(bones.leftShoulder, bones.rightShoulder));
  const ahead = cross(side, up);
  // The shield faces away from the body and a little forward.
  const out = unit(add(scale(side, 0.8), ahead, -0.6));
  const across = unit(cross(up, out));
  const middle = add(add(bones.leftHand, out, 3.4 * size), up, 4 * size);
  const face = hex(look.face);
  const rim = hex(look.rim);
  const boss = hex(look.boss);
  const tall = look.isTall ? 1.35 : 1;
  const ring = (reach: number, bulge: number): { at: Vector; side: Vector; front: Vector } => ({
    at: add(middle, out, bulge * size),
    side: scale(across, reach * size),
    front: scale(up, reach * tall * size),
  });
  const solid = new Solid(direction, ROOM, zoom);
  solid.loft(
    [ring(15.4, -0.8), ring(16.2, 0), ring(15.6, 1.2), ring(11, 3), ring(5.4, 4), ring(0.4, 4.2)],
    {
      color: face,
      gloss: 0.5,
      open: true,
      paint(around, along) {
        if (along < 0.42) return rim;
        if (along > 0.82) return boss;
        const spoke = Math.abs(((around + 22.5) % 45) - 22.5);
        return spoke < 3 ? shade(rim, 0.9) : shade(face, (around * 0.11) % 1 < 0.1 ? 0.75 : 1);
      },
    },
    24,
  );
  if (look.isTall) {
    solid.limb(add(middle, up, -16 * size), add(middle, up, -29 * size), [6 * size, 3.4 * size, 0.6 * size], {
      color: face,
      gloss: 0.5,
    });
  }
  solid.draw(pen);
}
