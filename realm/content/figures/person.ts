/*
 * Draws a dressed figure and its weapon from a pose, seen from a given direction. The skeleton
 * supplies joints in space, where y points forward and z up, and the view turns them into screen
 * dots with a depth. The body is first collected as parts, then sorted by depth and painted from
 * back to front, so the same code serves the different directions. The weapon is a separate layer
 * that computes the skeleton again; both layers fit together only when they get the same build,
 * pose and direction.
 */
import { ball, cloth, type Dot, limb, type Pen, tone } from './brush';
import { type Build, type Joint, type Pose, type Skeleton, skeleton, view } from './rig';

/** How a person is dressed. */
export interface Outfit {
  skin: string;
  hair: string;
  /** Long hair falls over the shoulders. */
  longHair?: boolean;
  top: string;
  trim: string;
  legs: string;
  boots: string;
  /** A gown down to the feet instead of trousers. */
  gown?: string;
  pads?: string;
  helmet?: string;
  hat?: string;
  cape?: string;
  /** Only bones. */
  bones?: boolean;
  beard?: string;
}

/**
 * For a staff the blade colour paints the ball at its end. A fan uses no grip colour.
 */
export interface WeaponLook {
  kind: 'sword' | 'staff' | 'fan' | 'axe' | 'spear';
  blade: string;
  grip: string;
  glow?: string;
}

/**
 * Height 100 makes the drawing scale exactly 1, so the plain numbers in the drawing functions are
 * sizes on this figure.
 */
export const HUMAN: Build = { height: 100, shoulders: 21, hips: 11 };

/**
 * A greater depth is nearer to the viewer and is painted later.
 */
interface Part {
  depth: number;
  draw(): void;
}

type Look = (joint: Joint) => Dot;

/**
 * Share 0 gives a and share 1 gives b; mid(hips, top, 0.28) lies a little above the hips.
 */
const mid = (a: Joint, b: Joint, share = 0.5): Joint => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
  a[2] + (b[2] - a[2]) * share,
];
const shift = (a: Joint, x: number, y: number, z: number): Joint => [a[0] + x, a[1] + y, a[2] + z];

/** Draws a person's body with the foot point at the pen's origin. */
export function drawPerson(pen: Pen, build: Build, outfit: Outfit, pose: Pose, direction: number): void {
  const bones = skeleton(build, pose);
  const look = view(direction);
  const size = build.height / 100;
  const parts: Part[] = [];
  // A part's place in the order is the mean depth of its joints plus a bias: depths 2 and 4 with
  // 0.4 more give 3.4. The bias settles overlaps between neighbours whose joints are almost
  // equally deep. Drawing waits until the parts have been collected.
  const part = (depthOf: Joint[], draw: () => void, more = 0) => {
    parts.push({
      depth: depthOf.reduce((sum, joint) => sum + look(joint).depth, 0) / depthOf.length + more,
      draw,
    });
  };
  // Widths are given for a figure of height 100 and scaled here; the bias is not scaled. Without
  // an end width the limb keeps its thickness.
  const bar = (a: Joint, b: Joint, width: number, color: string, end = width, more = 0) =>
    part([a, b], () => limb(pen, look(a), look(b), width * size, color, end * size), more);

  if (outfit.cape) addCape(pen, part, look, bones, outfit.cape, size);
  for (const side of ['left', 'right'] as const) {
    const [hip, knee, foot] = [bones[`${side}Hip`], bones[`${side}Knee`], bones[`${side}Foot`]];
    // A gown hides the thighs, so they are left out and the boot begins 40 percent of the way from
    // knee to foot.
    if (!outfit.gown) bar(hip, knee, 11, outfit.legs, 9);
    bar(outfit.gown ? mid(knee, foot, 0.4) : knee, foot, 8.5, outfit.boots, 7.5);
    bar(foot, shift(foot, 0, 5 * size, -0.5), 7, outfit.boots, 5.5, 0.5);
    const [shoulder, elbow, hand] = [bones[`${side}Shoulder`], bones[`${side}Elbow`], bones[`${side}Hand`]];
    bar(shoulder, elbow, 9, outfit.top, 8);
    // A gown gets a sleeve that widens from 8 to 12 in the colour of the top; otherwise the
    // forearm is nearly straight and has the trim colour.
    bar(
      elbow,
      hand,
      outfit.gown ? 8 : 7,
      outfit.gown ? outfit.top : outfit.trim,
      outfit.gown ? 12 : 6.5,
      0.4,
    );
    part([hand], () => ball(pen, look(hand), 3.4 * size, outfit.skin), 1);
    if (outfit.pads) {
      // The constant keeps the type narrowed to a string inside the closure, which runs later.
      const color = outfit.pads;
      part([shoulder], () => ball(pen, look(shift(shoulder, 0, 0, 2)), 7.6 * size, color, 0.82), 2.5);
    }
  }
  part([bones.chest, bones.hips], () => drawTrunk(pen, look, bones, outfit, size), 0.2);
  part([bones.head], () => drawHead(pen, look, bones.head, outfit, size), 3);
  // The sort is stable, so parts of equal depth keep the order in which they were added.
  for (const { draw } of parts.sort((a, b) => a.depth - b.depth)) draw();
}

function addCape(
  pen: Pen,
  part: (joints: Joint[], draw: () => void, more?: number) => void,
  look: Look,
  bones: Skeleton,
  color: string,
  size: number,
): void {
  // Backwards is negative y. Measuring the cape's depth behind the chest and hips puts it under
  // the trunk in a front view and over it from behind.
  const back = (joint: Joint, out: number, dx: number) => shift(joint, dx, -out * size, 0);
  // The hem swings further back with a longer stride: at scale 1, feet 20 apart move it from -13
  // to -17.
  const low = (x: number): Joint => [
    x * size,
    (-13 - Math.abs(bones.leftFoot[1] - bones.rightFoot[1]) * 0.2) * size,
    12 * size,
  ];
  // The points go around the outline, across the shoulders and back along the hem; another order
  // would make the cloth cross itself.
  const points = [
    back(bones.leftShoulder, 4, 1),
    back(bones.rightShoulder, 4, -1),
    low(14),
    low(0),
    low(-14),
  ];
  part([back(bones.chest, 9, 0), back(bones.hips, 12, 0)], () => cloth(pen, points.map(look), color, 0.35));
}

function drawTrunk(pen: Pen, look: Look, bones: Skeleton, outfit: Outfit, size: number): void {
  const { leftShoulder, rightShoulder, hips, neck } = bones;
  // What is seen edge-on is still as thick as a body.
  const depth = 6.5 * size;
  // Four points around the body stand for its cross-section. In a side view the two thickness
  // points still give 13 units of width at scale 1, where the shoulder line alone would shrink to
  // almost nothing.
  const ring = (center: Joint, half: number, thick = depth): Joint[] => [
    shift(center, -half, 0, 0),
    shift(center, 0, thick, 0),
    shift(center, half, 0, 0),
    shift(center, 0, -thick, 0),
  ];
  // Returns the leftmost and rightmost dots on the screen, so index 0 is the left edge whichever
  // way the figure faces.
  const edges = (joints: Joint[]) => {
    const dots = joints.map(look).sort((a, b) => a.x - b.x);
    return [dots[0], dots[dots.length - 1]];
  };
  const top = mid(leftShoulder, rightShoulder);
  const shoulder = edges(ring(top, (rightShoulder[0] - leftShoulder[0]) * 0.5 + 1.5 * size));
  const waist = edges(ring(mid(hips, top, 0.28), 7.5 * size, 5.2 * size));
  const hem = edges(ring(shift(hips, 0, 0, -3 * size), 9.5 * size));
  // The gown goes first so that the coat covers its upper edge; it shares the waist dots to leave
  // no gap between them.
  if (outfit.gown) drawGown(pen, look, bones, outfit, size, waist);
  const collar = look(neck);
  cloth(pen, [shoulder[0], collar, shoulder[1], waist[1], hem[1], hem[0], waist[0]], outfit.top, 0.45);
  const front = look(shift(top, 0, depth, -2 * size));
  const center = look(top);
  if (front.depth > center.depth) {
    // The trimmed opening of the coat is seen from the front only.
    const belt = look(shift(hips, 0, depth, 3 * size));
    pen.strokeStyle = tone(outfit.trim, 1.05);
    pen.lineWidth = 2.4 * size;
    pen.beginPath();
    pen.moveTo((shoulder[0].x + front.x) / 2, front.y - 4 * size);
    pen.lineTo(front.x, front.y + 8 * size);
    pen.lineTo((shoulder[1].x + front.x) / 2, front.y - 4 * size);
    pen.moveTo(front.x, front.y + 8 * size);
    pen.lineTo(belt.x, belt.y);
    pen.stroke();
  }
  pen.strokeStyle = 'rgba(18,12,10,0.9)';
  pen.lineWidth = 5.4 * size;
  pen.beginPath();
  pen.moveTo(waist[0].x + 1, waist[0].y + 4 * size);
  pen.quadraticCurveTo(
    (waist[0].x + waist[1].x) / 2,
    waist[0].y + 8 * size,
    waist[1].x - 1,
    waist[1].y + 4 * size,
  );
  pen.stroke();
  // Stroking does not clear the path, so the same belt line is drawn again in the trim colour.
  // Widths of 5.4 and 3.4 leave a dark border of 1 unit on both sides.
  pen.strokeStyle = outfit.trim;
  pen.lineWidth = 3.4 * size;
  pen.stroke();
}

function drawGown(pen: Pen, look: Look, bones: Skeleton, outfit: Outfit, size: number, waist: Dot[]): void {
  const color = outfit.gown ?? outfit.top;
  const swing = (bones.leftFoot[1] + bones.rightFoot[1]) / 2;
  // The hem follows the stride so the feet stay covered: at scale 1, feet 20 apart give 8.4 + 13 =
  // 21.4 on either side of their middle.
  const spread = Math.abs(bones.leftFoot[1] - bones.rightFoot[1]) * 0.42 + 13 * size;
  const hem: Joint[] = [];
  for (let i = 0; i <= 8; i++) {
    const angle = (i / 8) * Math.PI * 2;
    hem.push([Math.cos(angle) * 14 * size, Math.sin(angle) * spread + swing, 7 * size]);
  }
  const dots = hem.map(look);
  const left = dots.reduce((a, b) => (b.x < a.x ? b : a));
  const right = dots.reduce((a, b) => (b.x > a.x ? b : a));
  // Screen y grows downwards, so the greatest y is the lowest hem point.
  const low = dots.reduce((a, b) => (b.y > a.y ? b : a));
  cloth(
    pen,
    [
      waist[0],
      waist[1],
      right,
      { x: (right.x + low.x) / 2, y: low.y + 1 },
      { x: (left.x + low.x) / 2, y: low.y + 1 },
      left,
    ],
    color,
    0.3,
  );
  pen.strokeStyle = outfit.trim;
  pen.lineWidth = 2.2 * size;
  pen.beginPath();
  pen.moveTo(left.x + 1, left.y - 1);
  pen.quadraticCurveTo(low.x, low.y + 1.5, right.x - 1, right.y - 1);
  pen.stroke();
}

function drawHead(pen: Pen, look: Look, head: Joint, outfit: Outfit, size: number): void {
  const radius = 9.2 * size;
  // Offsets are from the head's centre in units of a figure of height 100, with y towards the
  // face.
  const at = (x: number, y: number, z: number) => look(shift(head, x * size, y * size, z * size));
  const middle = look(head);
  const face = at(0, 4.5, -1);
  // The slack of 1 still counts a face that lies slightly further back than the centre of the
  // head.
  const seesFace = face.depth > middle.depth - 1;
  const hair = outfit.helmet ?? outfit.hair;
  if (outfit.longHair && !outfit.helmet) {
    const tail = at(0, -7, -15);
    limb(pen, at(0, -4, -2), tail, 13 * size, outfit.hair, 7 * size);
  }
  if (outfit.bones) {
    ball(pen, middle, radius, outfit.skin, 1.02);
  } else {
    ball(pen, at(0, -1.2, 1.2), radius * 1.04, hair);
    if (seesFace) {
      // The clip keeps the skin inside the round head. It has to be undone, or the hat, beard and
      // crest would be cut off as well.
      pen.save();
      pen.beginPath();
      pen.arc(middle.x, middle.y, radius * 1.02, 0, Math.PI * 2);
      pen.clip();
      const cheek = at(0, 4.2, -2.6);
      pen.beginPath();
      pen.ellipse(cheek.x, cheek.y, radius * 0.86, radius * 0.92, 0, 0, Math.PI * 2);
      pen.fillStyle = outfit.skin;
      pen.fill();
      pen.restore();
    }
  }
  for (const side of [-3.3, 3.3]) {
    const eye = at(side, 8, -0.6);
    // The eyes are tested separately, so a turned head can show one of them.
    if (eye.depth < middle.depth + 1.5) continue;
    pen.beginPath();
    pen.ellipse(
      eye.x,
      eye.y,
      (outfit.bones ? 2 : 1.15) * size,
      (outfit.bones ? 2.3 : 1.7) * size,
      0,
      0,
      Math.PI * 2,
    );
    pen.fillStyle = outfit.bones ? '#1a0d08' : '#22140f';
    pen.fill();
  }
  if (outfit.beard && seesFace) limb(pen, at(0, 7, -5), at(0, 7, -12), 5 * size, outfit.beard, 2 * size);
  if (outfit.helmet) {
    const color = outfit.helmet;
    limb(pen, at(0, -1, 8), at(0, -1, 13), 4 * size, tone(color, 1.1), 1.5 * size);
    pen.strokeStyle = tone(outfit.trim, 1.1);
    pen.lineWidth = 2 * size;
    pen.beginPath();
    pen.arc(middle.x, middle.y, radius, Math.PI * 1.12, Math.PI * 1.88);
    pen.stroke();
  } else if (outfit.hat) {
    const brim = at(0, 0, 5);
    ball(pen, brim, radius * 1.5, outfit.hat, 0.42);
    // The crown follows the brim and covers its middle.
    ball(pen, at(0, 0, 8), radius * 0.82, outfit.hat, 0.86);
  } else if (!outfit.bones && !outfit.longHair) {
    ball(pen, at(0, -4, 9), 3.6 * size, outfit.hair);
  }
}

/** Draws what a person's right hand holds; a layer of its own. */
export function drawWeapon(pen: Pen, build: Build, weapon: WeaponLook, pose: Pose, direction: number): void {
  const { rightHand, weaponTip } = skeleton(build, pose);
  const look = view(direction);
  const size = build.height / 100;
  const [hand, tip] = [look(rightHand), look(weaponTip)];
  // A weapon pointing at the viewer can have hand and tip on the same dot. The minimum of 1 avoids
  // dividing by zero; the direction is then (0, 0) and the points gather at the hand.
  const length = Math.max(Math.hypot(tip.x - hand.x, tip.y - hand.y), 1);
  const [ux, uy] = [(tip.x - hand.x) / length, (tip.y - hand.y) / length];
  // Converts a distance along the weapon and one to its side into a screen dot. With the hand at
  // (0, 0) and the tip at (30, 40), the direction is (0.6, 0.8), and on(10, 5) gives (2, 11).
  // Distances built from length shorten with the view, while those built from size do not.
  const on = (along: number, aside = 0) => ({
    x: hand.x + ux * along - uy * aside,
    y: hand.y + uy * along + ux * aside,
    depth: 0,
  });
  if (weapon.glow) {
    pen.shadowColor = weapon.glow;
    pen.shadowBlur = 9;
  }
  // The width is scaled here, but from and to must already be in screen units.
  const shaft = (from: number, to: number, width: number, color: string) =>
    limb(pen, on(from), on(to), width * size, color);
  switch (weapon.kind) {
    case 'sword':
      shaft(-8 * size, 4 * size, 3, weapon.grip);
      limb(pen, on(4 * size, -6 * size), on(4 * size, 6 * size), 3 * size, weapon.grip);
      cloth(
        pen,
        [
          on(5 * size, -3.4 * size),
          on(length * 0.9, -3.2 * size),
          on(length * 1.04),
          on(length * 0.9, 3.2 * size),
          on(5 * size, 3.4 * size),
        ],
        weapon.blade,
        0.12,
      );
      break;
    case 'axe':
      shaft(-10 * size, length, 3.4, weapon.grip);
      cloth(
        pen,
        [
          on(length * 0.7, 0),
          on(length * 0.66, 13 * size),
          on(length * 0.86, 16 * size),
          on(length * 1.04, 12 * size),
          on(length, 0),
        ],
        weapon.blade,
        0.2,
      );
      break;
    case 'spear':
      shaft(-26 * size, length * 1.1, 2.8, weapon.grip);
      cloth(
        pen,
        [on(length * 1.06, -3.4 * size), on(length * 1.42), on(length * 1.06, 3.4 * size)],
        weapon.blade,
        0.1,
      );
      break;
    case 'fan':
      cloth(
        pen,
        [on(2 * size), on(length * 0.5, -13 * size), on(length * 0.66, 0), on(length * 0.5, 13 * size)],
        weapon.blade,
        0.3,
      );
      break;
    // Handles the staff, the one kind without a case of its own.
    default:
      shaft(-22 * size, length * 0.98, 3.2, weapon.grip);
      ball(pen, on(length * 1.04), 5.4 * size, weapon.blade);
      limb(pen, on(length * 0.92, -6 * size), on(length * 0.98, 6 * size), 2.4 * size, weapon.grip);
  }
  // Without this the glow would spread to whatever is drawn next with the same pen.
  pen.shadowBlur = 0;
}
