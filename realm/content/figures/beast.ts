/*
 * Paints one frame of a four-legged animal for an action letter, a time `t` and a direction. The
 * action and time become a few offsets, which shift joints in the animal's own space: x to the
 * side, y towards the head, z up. The joints are then projected for the direction, and each body
 * part is queued with a depth. Nothing reaches the pen until the queue is sorted at the end, so
 * depth rather than code order decides what covers what.
 */
import { ball, limb, type Pen, tone } from './brush';
import { type ActionLetter, type Joint, view } from './rig';

/** An animal on four legs. */
export interface BeastLook {
  /**
   * The torso spans 0.72 of this, from -0.36 to 0.36; neck and tail reach beyond it.
   */
  length: number;
  height: number;
  bulk: number;
  fur: string;
  belly: string;
  /** Antlers, or the colour of none. */
  antlers?: string;
  tail: 'short' | 'long';
  snout: number;
}

const { sin, cos, PI, max } = Math;

/** What a moment of an action does to an animal. */
function motion(action: ActionLetter, t: number) {
  // One full cycle while `t` runs from 0 to 1, so walking and running repeat without a jump.
  const swing = sin(t * 2 * PI);
  const still = { stride: 0, bounce: 0, head: 0, lunge: 0, fallen: 0 };
  switch (action) {
    case 'w':
      return { ...still, stride: swing * 0.5, bounce: cos(t * 4 * PI) * 1.2, head: cos(t * 4 * PI) * 0.6 };
    case 'r':
      return { ...still, stride: swing * 0.9, bounce: cos(t * 4 * PI) * 3, head: 1 };
    case 'a':
      return { ...still, lunge: sin(t * PI) * 12, head: -sin(t * PI) * 5, stride: sin(t * PI) * 0.3 };
    case 'h':
      return { ...still, lunge: -sin(t * PI) * 6, head: sin(t * PI) * 3 };
    case 'd':
      // Eases from 0 to 1 by `t` = 0.85 and then holds: `t` = 0.425 gives (1 - cos(PI / 2)) / 2 =
      // 0.5.
      return { ...still, fallen: (1 - cos(PI * Math.min(t / 0.85, 1))) / 2 };
    default:
      return { ...still, bounce: swing * 0.5, head: swing * 0.8 };
  }
}

export function drawBeast(
  pen: Pen,
  beast: BeastLook,
  action: ActionLetter,
  t: number,
  direction: number,
): void {
  const look = view(direction);
  const { stride, bounce, head, lunge, fallen } = motion(action, t);
  const { length, height, bulk, fur, belly } = beast;
  const roll = (fallen * PI) / 2.1;
  // Tips the joint sideways about the length axis, by nearly 86 degrees when fully fallen. The
  // lower limit on z keeps the lying body from sinking into the ground: with a bulk of 25 it ends
  // at 7.5.
  const place = ([x, y, z]: Joint): Joint => [
    x * cos(roll) + z * sin(roll),
    y + lunge,
    max(z * cos(roll) - x * sin(roll), bulk * 0.3 * fallen),
  ];
  const at = (x: number, y: number, z: number) => look(place([x, y, z + bounce]));
  const parts: { depth: number; draw(): void }[] = [];
  const add = (depth: number, draw: () => void) => parts.push({ depth, draw });
  const body = height * 0.66;
  // Diagonally opposite legs share a sign, so they swing together and against the other pair.
  const legs: [number, number, number][] = [
    [-bulk * 0.3, length * 0.34, stride],
    [bulk * 0.3, length * 0.34, -stride],
    [-bulk * 0.3, -length * 0.34, -stride],
    [bulk * 0.3, -length * 0.34, stride],
  ];
  for (const [x, y, swing] of legs) {
    const hip = at(x, y, body * 0.9);
    const knee = at(x, y + sin(swing) * height * 0.2, body * 0.46);
    // Bypasses `at` to leave out the bounce: the body bobs while the feet stay at ground height.
    const foot = look(place([x, y + sin(swing) * height * 0.34, 1]));
    add((hip.depth + foot.depth) / 2, () => {
      limb(pen, hip, knee, bulk * 0.34, fur, bulk * 0.24);
      limb(pen, knee, foot, bulk * 0.22, tone(fur, 0.85), bulk * 0.18);
    });
  }
  const [front, back] = [at(0, length * 0.36, body * 1.05), at(0, -length * 0.36, body)];
  add((front.depth + back.depth) / 2 + 1, () => {
    limb(pen, back, front, bulk, fur, bulk * 1.08);
    const [low1, low2] = [at(0, length * 0.28, body * 0.78), at(0, -length * 0.28, body * 0.76)];
    pen.globalAlpha = 0.5;
    pen.strokeStyle = belly;
    pen.lineWidth = bulk * 0.3;
    pen.beginPath();
    pen.moveTo(low1.x, low1.y);
    pen.lineTo(low2.x, low2.y);
    pen.stroke();
    // The parts painted after this one use the same pen and would otherwise be half transparent.
    pen.globalAlpha = 1;
  });
  const tailEnd =
    beast.tail === 'long'
      ? at(sin(t * 2 * PI) * 3, -length * 0.72, body * 0.72)
      : at(0, -length * 0.5, body * 1.2);
  add(back.depth - 2, () => limb(pen, back, tailEnd, bulk * 0.26, tone(fur, 0.9), bulk * 0.12));
  const neckTop = at(0, length * 0.52, height * 0.98 + head);
  const nose = at(0, length * 0.52 + beast.snout, height * 0.9 + head);
  add(neckTop.depth + 2, () => {
    limb(pen, front, neckTop, bulk * 0.62, fur, bulk * 0.44);
    for (const side of [-1, 1]) {
      const ear = at(side * bulk * 0.26, length * 0.48, height * 1.14 + head);
      limb(
        pen,
        at(side * bulk * 0.16, length * 0.5, height * 1.03 + head),
        ear,
        bulk * 0.16,
        tone(fur, 0.8),
        bulk * 0.06,
      );
      if (!beast.antlers) continue;
      const color = beast.antlers;
      const fork = at(side * bulk * 0.42, length * 0.42, height * 1.36 + head);
      const base = at(side * bulk * 0.14, length * 0.48, height * 1.05 + head);
      limb(pen, base, fork, 2.2, color, 1.6);
      limb(pen, fork, at(side * bulk * 0.3, length * 0.52, height * 1.54 + head), 1.8, color, 1);
      limb(pen, fork, at(side * bulk * 0.72, length * 0.36, height * 1.5 + head), 1.8, color, 1);
    }
    limb(pen, neckTop, nose, bulk * 0.46, fur, bulk * 0.26);
    ball(pen, nose, bulk * 0.1, '#1c1410');
    for (const side of [-1, 1]) {
      const eye = at(side * bulk * 0.2, length * 0.56, height * 1.02 + head);
      // Hides an eye on the far side of the head, which would otherwise show through, as eyes are
      // painted last.
      if (eye.depth > neckTop.depth) {
        pen.fillStyle = '#120c0a';
        pen.beginPath();
        pen.arc(eye.x, eye.y, 1.3, 0, PI * 2);
        pen.fill();
      }
    }
  });
  // The smallest depth comes first, so parts with a greater depth are painted over it.
  for (const { draw } of parts.sort((a, b) => a.depth - b.depth)) draw();
}
