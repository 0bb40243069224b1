import { add, type Vector } from './vectors';

/** The actions of figures, by the letters that the names of their sprite sheets use. See `ACTIONS`. */
export type ActionLetter = 's' | 'w' | 'r' | 'a' | 'c' | 'h' | 'd' | 'b';

/** The posture of a body. Angles are in radians; positive ones point forward. */
export interface Pose {
  /** How far the upper body leans forward. */
  lean: number;
  /** How far the upper body turns to its left. */
  twist: number;
  /** How far the hips sink, in pixels. */
  sink: number;
  leftLeg: number;
  rightLeg: number;
  leftKnee: number;
  rightKnee: number;
  /** The upper arms. */
  leftArm: number;
  rightArm: number;
  /** How far the arms point away from the body. */
  leftSpread: number;
  rightSpread: number;
  leftElbow: number;
  rightElbow: number;
  /** The angle between the lower right arm and the weapon. */
  weapon: number;
  /** 0 for a person who stands, 1 for one who lies on his back. */
  fallen: number;
}

const REST: Pose = {
  lean: 0,
  twist: 0,
  sink: 0,
  leftLeg: 0.06,
  rightLeg: -0.06,
  leftKnee: 0.05,
  rightKnee: 0.05,
  leftArm: 0.1,
  rightArm: 0.15,
  leftSpread: 0.22,
  rightSpread: 0.26,
  leftElbow: 0.35,
  rightElbow: 0.55,
  weapon: 1.8,
  fallen: 0,
};

const { sin, cos, PI, min, max } = Math;
/** Goes from 0 to 1 while `t` does, slowly at both ends. */
const glide = (t: number) => (1 - cos(PI * min(max(t, 0), 1))) / 2;

/**
 * For each action: the number of its frames, the duration of a frame in milliseconds, and the pose at a time from 0 to 1.
 */
export const ACTIONS: Record<ActionLetter, { frames: number; interval: number; pose(t: number): Pose }> = {
  // The figure stands.
  s: {
    frames: 6,
    interval: 180,
    pose(t) {
      const breath = sin(t * 2 * PI);
      return {
        ...REST,
        sink: 0.8 + breath * 0.7,
        leftArm: 0.1 + breath * 0.04,
        rightArm: 0.15 + breath * 0.05,
      };
    },
  },
  // The figure walks.
  w: {
    frames: 8,
    interval: 80,
    pose(t) {
      const swing = sin(t * 2 * PI);
      return {
        ...REST,
        lean: 0.06,
        twist: swing * 0.12,
        sink: 1 + cos(t * 4 * PI) * 1.1,
        leftLeg: swing * 0.5,
        rightLeg: -swing * 0.5,
        leftKnee: 0.15 + max(0, -cos(t * 2 * PI)) * 0.6,
        rightKnee: 0.15 + max(0, cos(t * 2 * PI)) * 0.6,
        leftArm: -swing * 0.45,
        rightArm: swing * 0.4,
      };
    },
  },
  // The figure runs.
  r: {
    frames: 8,
    interval: 60,
    pose(t) {
      const swing = sin(t * 2 * PI);
      return {
        ...REST,
        lean: 0.16,
        twist: swing * 0.2,
        sink: 2 + cos(t * 4 * PI) * 2.4,
        leftLeg: swing * 0.72 + 0.1,
        rightLeg: -swing * 0.72 + 0.1,
        leftKnee: 0.3 + max(0, -cos(t * 2 * PI)) * 1.2,
        rightKnee: 0.3 + max(0, cos(t * 2 * PI)) * 1.2,
        leftArm: -swing * 0.9,
        rightArm: swing * 0.8,
        leftElbow: 1.1,
        rightElbow: 1.1,
        weapon: 0.9,
      };
    },
  },
  // The figure attacks: it swings the weapon back, then strikes.
  a: {
    frames: 7,
    interval: 85,
    pose(t) {
      const back = glide(t / 0.35) * (1 - glide((t - 0.35) / 0.2));
      const cut = glide((t - 0.32) / 0.2) * (1 - glide((t - 0.78) / 0.22));
      return {
        ...REST,
        lean: cut * 0.3 - back * 0.1,
        twist: back * 0.55 - cut * 0.6,
        sink: 1 + cut * 3.5,
        leftLeg: cut * 0.55,
        rightLeg: -cut * 0.45,
        leftKnee: 0.2 + cut * 0.4,
        rightArm: 0.3 + back * 2.6 + cut * 0.9,
        rightSpread: 0.3 + back * 0.3,
        rightElbow: 0.5 + back * 0.9 - cut * 0.3,
        weapon: 0.6 + back * 1.2 - cut * 0.9,
        leftArm: 0.2 - cut * 0.7,
      };
    },
  },
  // The figure casts a spell: it raises both arms, then pushes them forward.
  c: {
    frames: 7,
    interval: 90,
    pose(t) {
      const raise = glide(t / 0.4) * (1 - glide((t - 0.8) / 0.2));
      const push = glide((t - 0.4) / 0.15) * (1 - glide((t - 0.8) / 0.2));
      return {
        ...REST,
        lean: push * 0.18 - raise * 0.06,
        sink: 1 - raise,
        leftArm: 0.1 + raise * 1.5 + push * 0.2,
        rightArm: 0.1 + raise * 1.6 + push * 0.1,
        leftSpread: 0.2 + raise * 0.35 - push * 0.3,
        rightSpread: 0.2 + raise * 0.35 - push * 0.3,
        leftElbow: 0.5 + raise * 0.5 - push * 0.8,
        rightElbow: 0.5 + raise * 0.5 - push * 0.8,
        weapon: 1 + raise * 0.5,
      };
    },
  },
  // The figure stands ready to fight.
  b: {
    frames: 4,
    interval: 130,
    pose(t) {
      const breath = sin(t * 2 * PI);
      return {
        ...REST,
        lean: 0.12,
        twist: 0.35,
        sink: 4 + breath * 0.6,
        leftLeg: 0.45,
        rightLeg: -0.3,
        leftKnee: 0.5,
        rightKnee: 0.35,
        leftArm: 0.5,
        leftElbow: 0.9,
        rightArm: 0.5 + breath * 0.04,
        rightElbow: 1,
        weapon: 0.7,
      };
    },
  },
  // The figure is hit.
  h: {
    frames: 3,
    interval: 90,
    pose(t) {
      const hit = sin(min(t * 1.4, 1) * PI);
      return {
        ...REST,
        lean: -0.35 * hit,
        sink: 2 * hit,
        leftArm: 0.9 * hit,
        rightArm: 0.7 * hit,
        leftKnee: 0.5 * hit,
      };
    },
  },
  // The figure dies.
  d: {
    frames: 6,
    interval: 110,
    pose(t) {
      const fall = glide(t / 0.85);
      return {
        ...REST,
        lean: -0.3 * fall,
        leftKnee: 0.4 * fall,
        leftLeg: 0.3 * fall,
        leftArm: 0.4 * sin(fall * PI) + 0.1,
        rightArm: 0.6 * sin(fall * PI),
        leftSpread: 0.2 + fall * 0.8,
        rightSpread: 0.2 + fall * 0.6,
        leftElbow: 0.3,
        rightElbow: 0.3,
        weapon: 1.6 - fall * 1.5,
        fallen: fall,
      };
    },
  },
};

/** The proportions of a body, in pixels. */
export interface Build {
  height: number;
  /** Distance between the shoulders. */
  shoulders: number;
  /** Distance between the hip joints. */
  hips: number;
}

/** The joints of a body. */
export interface Skeleton {
  head: Vector;
  neck: Vector;
  chest: Vector;
  hips: Vector;
  leftShoulder: Vector;
  rightShoulder: Vector;
  leftElbow: Vector;
  rightElbow: Vector;
  leftHand: Vector;
  rightHand: Vector;
  leftHip: Vector;
  rightHip: Vector;
  leftKnee: Vector;
  rightKnee: Vector;
  leftFoot: Vector;
  rightFoot: Vector;
  /** The tip of a weapon in the right hand. */
  weaponTip: Vector;
}

/** Computes the joints of a body in a pose. The origin lies between its feet. */
export function skeleton({ height, shoulders, hips }: Build, pose: Pose): Skeleton {
  const leg = height * 0.25;
  const arm = height * 0.185;
  const hipZ = height * 0.49 - pose.sink;
  const spine = height * 0.31;
  const middle: Vector = [0, 0, hipZ];
  const lean = ([x, y, z]: Vector): Vector => [
    x,
    y * cos(pose.lean) + z * sin(pose.lean),
    z * cos(pose.lean) - y * sin(pose.lean),
  ];
  const turn = ([x, y, z]: Vector): Vector => [
    x * cos(pose.twist) - y * sin(pose.twist),
    x * sin(pose.twist) + y * cos(pose.twist),
    z,
  ];
  /** A point of the upper body, given from the hips. */
  const upper = (point: Vector): Vector => add(middle, lean(turn(point)));
  const leftShoulder = upper([-shoulders / 2, 0, spine]);
  const rightShoulder = upper([shoulders / 2, 0, spine]);
  const [leftElbow, leftHand] = limb(leftShoulder, pose.leftArm, -pose.leftSpread, pose.leftElbow, arm);
  const [rightElbow, rightHand] = limb(rightShoulder, pose.rightArm, pose.rightSpread, pose.rightElbow, arm);
  const leftHip = add(middle, [-hips / 2, 0, 0]);
  const rightHip = add(middle, [hips / 2, 0, 0]);
  const [leftKnee, leftFoot] = limb(leftHip, pose.leftLeg, -0.08, -pose.leftKnee, leg);
  const [rightKnee, rightFoot] = limb(rightHip, pose.rightLeg, 0.08, -pose.rightKnee, leg);
  const along = pose.rightArm + pose.rightElbow + pose.weapon;
  const tip: Vector = [
    sin(pose.rightSpread) * height * 0.5,
    sin(along) * height * 0.52,
    -cos(along) * height * 0.52,
  ];
  const bones: Skeleton = {
    head: upper([0, 1.5, spine + height * 0.155]),
    neck: upper([0, 0.5, spine + height * 0.03]),
    chest: upper([0, 0, spine * 0.72]),
    hips: middle,
    leftShoulder,
    rightShoulder,
    leftElbow,
    rightElbow,
    leftHand,
    rightHand,
    leftHip,
    rightHip,
    leftKnee,
    rightKnee,
    leftFoot,
    rightFoot,
    weaponTip: add(rightHand, tip),
  };
  if (pose.fallen > 0) fallBackwards(bones, pose.fallen, height);
  return bones;
}

/** Returns the knee and the foot, or the elbow and the hand. `bend` is the angle in the joint between them. */
function limb(
  from: Vector,
  forward: number,
  side: number,
  bend: number,
  length: number,
): [middle: Vector, end: Vector] {
  const reach = (angle: number): Vector => [
    sin(side) * length * 0.6,
    sin(angle) * length,
    -cos(angle) * length * cos(side),
  ];
  const middle = add(from, reach(forward));
  return [middle, add(middle, reach(forward + bend))];
}

/** Turns the body around its heels. With `fallen` 1 it lies on the ground. */
function fallBackwards(bones: Skeleton, fallen: number, height: number): void {
  const angle = (fallen * PI) / 2.15;
  for (const joint of Object.values(bones) as Vector[]) {
    const [, y, z] = joint;
    joint[1] = y * cos(angle) - z * sin(angle) + fallen * height * 0.35;
    joint[2] = max(z * cos(angle) + y * sin(angle), 2);
  }
}

/** The angle at which the player looks down on the map, in radians. */
const PITCH = 0.56;

/**
 * Returns a function that finds the place of a point in the picture. `direction` is where the figure looks: 0 away from
 * the viewer, 2 to the right, 4 to the viewer. `depth` is larger for points that are nearer to the viewer.
 */
export function view(direction: number): (joint: Vector) => { x: number; y: number; depth: number } {
  const heading = ((4 - direction) * PI) / 4;
  const turnX = cos(heading);
  const turnY = sin(heading);
  const low = sin(PITCH);
  const high = cos(PITCH);
  return ([x, y, z]) => {
    const near = x * turnY + y * turnX;
    return { x: y * turnY - x * turnX, y: near * low - z * high, depth: near * high + z * low };
  };
}
