/*
 * Draws what a flying rider stands on, a cloud or a sword, found by the id of its look. Each
 * painter collects its shapes in one `Solid`, then draws them with a coloured glow. Time enters
 * through sines of whole turns, so the picture at 1 joins the one at 0 without a jump.
 */
import type { Pen } from '../art';
import { shade } from './colors';
import { ROOM } from './person';
import type { ActionLetter } from './rig';
import { Solid, type Surface } from './solid';
import type { Vector } from './vectors';

const { cos, sin, PI } = Math;

type Paint = (pen: Pen, letter: ActionLetter, t: number, direction: number, zoom?: number) => void;

/** How strongly a mount trails behind its rider while he walks and runs. 0 in all other actions. */
const TRAILS: Partial<Record<ActionLetter, number>> = { w: 0.6, r: 1 };

/** A cloud under the rider's feet. */
const cloud: Paint = (pen, letter, t, direction, zoom = 1) => {
  const solid = new Solid(direction, ROOM, zoom);
  const trail = TRAILS[letter] ?? 0;
  const bob = sin(t * 2 * PI) * 1.6;
  const white: Surface = {
    color: 0xf2f6ff,
    paint: (_around, along) => shade(0xf2f6ff, 0.74 + along * 0.28),
  };
  const puff = (x: number, y: number, z: number, size: number) =>
    solid.ball([x, y, z + bob], [size, 0, 0], [0, size, 0], [0, 0, size * 0.62], white);
  for (let i = 0; i < 12; i++) {
    const angle = (i / 12) * 2 * PI;
    const size = 13 + sin(i * 2.3 + t * 2 * PI) * 1.8;
    puff(cos(angle) * 26, sin(angle) * 20, -10, size);
  }
  puff(0, 0, -10, 21);
  for (let i = 1; i <= 5; i++) {
    // Shrinking puffs form a wake. The last one lies at y -47 while the rider stands and at -92
    // while he runs.
    puff(
      sin(i * 2 + t * 2 * PI) * 5,
      -22 - i * (5 + trail * 9),
      -9 + i * 0.8,
      (14 - i * 2.1) * (0.7 + trail * 0.3),
    );
  }
  pen.shadowColor = 'rgba(170,215,255,0.8)';
  pen.shadowBlur = 8;
  solid.draw(pen);
  // The pen belongs to the caller, so the glow must end here, or later drawing would glow too.
  pen.shadowBlur = 0;
};

/** A large flying sword, on which the rider stands. */
const sword: Paint = (pen, letter, t, direction, zoom = 1) => {
  const solid = new Solid(direction, ROOM, zoom);
  const bob = sin(t * 2 * PI) * 1.4;
  const tilt = (TRAILS[letter] ?? 0) * 0.06;
  // While the rider runs, the tip at y 66 rises by about 4 and the end at -30 sinks by 1.8.
  const at = (y: number): Vector => [0, y, -7 + bob + y * tilt];
  const rows = [
    [-30, 6.4, 1.6],
    [8, 8, 2],
    [44, 7.4, 1.8],
    [66, 0.4, 0.4],
  ];
  solid.loft(
    rows.map(([y, wide, thick]) => ({ at: at(y), side: [wide, 0, 0], front: [0, 0, thick] })),
    {
      color: 0xbfe6ff,
      gloss: 0.9,
      // White within 12 degrees of 90 and 270: a ridge along the middle of both flat faces.
      paint: (around) => (Math.abs(((around + 90) % 180) - 90) > 78 ? 0xffffff : 0x9fd0f0),
    },
    12,
  );
  solid.limb([-15, -32, at(-32)[2]], [15, -32, at(-32)[2]], [3, 4, 3], { color: 0xe0b04a, gloss: 0.9 });
  solid.limb(at(-34), at(-54), [2.8, 2.6], { color: 0x3a4c7c });
  solid.limb(at(-56), at(-57), [4], { color: 0xe0b04a, gloss: 0.9 });
  pen.shadowColor = 'rgba(110,200,255,0.95)';
  pen.shadowBlur = 13;
  solid.draw(pen);
  pen.shadowBlur = 0;
};

/** Mounts by the id of their look. */
export const mounts: Record<string, Paint> = { 2101: cloud, 2102: sword };
