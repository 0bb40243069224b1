/*
 * Plans the sheets of light effects for figures and windows. `auras` joins a path, two numbers, a
 * `room` and a painter into each plan. A painter draws one moment from `t`, which runs from 0
 * towards 1, and keeps nothing between calls. It draws around the origin, with negative y upwards,
 * and for figures the origin lies on the ground. Functions that take a colour or a measure first
 * return a painter, so one shape serves several sheets. Some painters move or scale the pen
 * without restoring it, so whatever is drawn after them on the same pen is affected.
 */
import type { Pen } from '../../../drawing/art';
import { soulIcons } from '../../../drawing/icons/souls';
import { flames, glow, pool, ring, shine, sparks, swell, TURN, tint } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

/**
 * The A holds the place of the alpha, which is filled in from a strength given along with the
 * colour. Colours set directly as a fill or stroke need `tint` first, because a canvas ignores a
 * colour that it can't read.
 */
const GOLD = 'rgba(255,214,120,A)';
const BLUE = 'rgba(130,205,255,A)';
const GREEN = 'rgba(130,245,150,A)';
const VIOLET = 'rgba(200,140,255,A)';
const RED = 'rgba(255,96,66,A)';
const WHITE = 'rgba(255,252,232,A)';
const FIRE = ['rgba(255,100,30,A)', 'rgba(255,230,120,A)'] as const;

/** Ribbons of light that wind around a figure and rise. The part behind the figure is fainter. */
function winding(
  pen: Pen,
  t: number,
  color: string,
  [wide, tall]: readonly [number, number],
  bands: number,
  strength: number,
): void {
  // Bands are shifted evenly around the figure: with two, the second runs half a turn ahead of the
  // first.
  for (let i = 0; i < bands; i++) {
    // The rear half of a band is drawn before its front half, so that the brighter part lies on
    // top.
    for (const isFront of [false, true]) {
      shine(pen, color, isFront ? 2.6 : 1.3, strength * (isFront ? 1 : 0.45), (path) => {
        let isOn = false;
        for (let n = 0; n <= 40; n++) {
          // A ribbon makes 40 / 22, or about 1.8, turns. Since `t` adds one whole turn, the last
          // moment leads back to the first.
          const angle = (n / 22 + t + i / bands) * TURN;
          // Points on the other half are left out and end the current piece. Without this,
          // `lineTo` would join two pieces straight across the figure.
          if (Math.sin(angle) > 0 !== isFront) {
            isOn = false;
            continue;
          }
          // While it rises to `tall`, the ribbon narrows to 1 - 40 / 90, or about 0.56, of its
          // width. The factor 0.34 flattens the circle, as if seen from above at a slant.
          const at = [
            Math.cos(angle) * wide * (1 - n / 90),
            Math.sin(angle) * wide * 0.34 - (n / 40) * tall,
          ] as const;
          if (isOn) path.lineTo(...at);
          else path.moveTo(...at);
          isOn = true;
        }
      });
    }
  }
}

/**
 * Rays fly outwards from the height `y` while they fade and get thinner. With a reach of 70, a ray
 * lies between 0 and 21 at the start, and between 24.5 and 56 at half time.
 */
const burst = (pen: Pen, t: number, color: string, y: number, reach: number, rays: number) => {
  glow(pen, 0, y, reach * (0.4 + t), color, 0.8 * (1 - t));
  for (let i = 0; i < rays; i++) {
    const angle = (i / rays) * TURN + 0.2;
    const from = reach * t * 0.7;
    const to = reach * (0.3 + t);
    shine(pen, color, 2.2 * (1 - t), 1 - t, (path) => {
      path.moveTo(Math.cos(angle) * from, y + Math.sin(angle) * from * 0.7);
      path.lineTo(Math.cos(angle) * to, y + Math.sin(angle) * to * 0.7);
    });
  }
};

/** A column of light that narrows and fades. */
const arrival = (pen: Pen, t: number) => {
  // The square keeps the light strong for longer: at half time, 0.75 of it is left.
  const fade = 1 - t * t;
  const column = pen.createLinearGradient(-38, 0, 38, 0);
  for (const [at, alpha] of [
    [0, 0],
    [0.35, 0.4],
    [0.5, 0.85],
    [0.65, 0.4],
    [1, 0],
  ])
    column.addColorStop(at, `rgba(255,240,190,${alpha * fade})`);
  pen.save();
  // The scale narrows the gradient together with the rectangle, down to a quarter of the width.
  // The pool and the ring come after `restore` and spread instead.
  pen.scale(1 - t * 0.75, 1);
  pen.fillStyle = column;
  pen.fillRect(-38, -230, 76, 232);
  pen.restore();
  pool(pen, 0, 0, 40 + t * 46, GOLD, 0.9 * fade);
  ring(pen, 20 + t * 60, 0.45, `rgba(255,236,170,${fade})`, 3 * fade + 0.5);
  sparks(pen, t, 24, 44, 150, GOLD);
};

const levelUp = (pen: Pen, t: number) => {
  // Stays at 1 until 0.7, then falls evenly to 0. At 0.85 it is 0.5.
  const fade = t < 0.7 ? 1 : (1 - t) / 0.3;
  pool(pen, 0, 0, 84, GOLD, 0.8 * fade);
  for (let i = 0; i < 3; i++) {
    // The rings rise one after another. The clamp holds a ring at the ground until its turn and at
    // the top afterwards: the first arrives at t = 0.625, the last at 0.875.
    const age = Math.min(Math.max(t * 1.6 - i * 0.2, 0), 1);
    ring(pen, 46, 0.42, `rgba(255,226,140,${swell(age)})`, 3.4, -age * 150);
  }
  winding(pen, t, GOLD, [44, 150], 2, fade);
  for (let i = 0; i < 7; i++) {
    const age = (t * 1.4 + i * 0.19) % 1;
    // The sine of a large step scatters the arrows in a fixed way. A random number would make them
    // jump from frame to frame, because `t` alone decides the picture.
    const x = Math.sin(i * 8.7) * 50;
    shine(pen, GOLD, 2.6, fade * swell(age), (path) => {
      const y = -age * 160;
      path.moveTo(x - 7, y + 7);
      path.lineTo(x, y);
      path.lineTo(x + 7, y + 7);
    });
  }
};

/** A ball of hexagons around a figure. `swollen` scales it. */
function bubble(pen: Pen, t: number, color: string, alpha: number, swollen = 1): void {
  pen.save();
  pen.translate(0, -76);
  // The ball has a radius of 96 and is squeezed to 0.8 of its width. Unswollen, it reaches from
  // 172 above the ground to 20 below.
  pen.scale(0.8 * swollen, swollen);
  const skin = pen.createRadialGradient(-26, -34, 8, 0, 0, 96);
  skin.addColorStop(0, tint('rgba(255,255,255,A)', alpha * 0.35));
  skin.addColorStop(0.6, tint(color, alpha * 0.12));
  skin.addColorStop(0.94, tint(color, alpha * 0.75));
  skin.addColorStop(1, tint('rgba(255,255,255,A)', alpha * 0.6));
  pen.fillStyle = skin;
  pen.beginPath();
  pen.arc(0, 0, 96, 0, TURN);
  pen.fill();
  // Keeps the hexagons inside the ball, since the grid is wider than the ball. `restore` ends the
  // clip.
  pen.clip();
  for (let row = -5; row <= 5; row++) {
    for (let column = -5; column <= 5; column++) {
      // Odd rows move by half a column, so that the hexagons interlock. `& 1` gives 1 for negative
      // odd rows too, where `%` would give -1.
      const x = column * 26 + (row & 1) * 13;
      const y = row * 22;
      // The wave depends on the place as well as the time, so the brightness wanders over the
      // ball. It lies between 0 and 1.
      const wave = 0.5 + 0.5 * Math.sin(t * TURN + x * 0.05 + y * 0.04);
      // The distance from the middle weakens the lines there, which keeps the figure inside
      // visible.
      pen.strokeStyle = tint(color, alpha * (0.12 + 0.4 * wave) * (Math.hypot(x, y) / 96));
      pen.lineWidth = 1.4;
      pen.beginPath();
      for (let i = 0; i <= 6; i++)
        pen.lineTo(x + Math.sin((i / 6) * TURN) * 14, y + Math.cos((i / 6) * TURN) * 14);
      pen.stroke();
    }
  }
  pen.restore();
}

const shards = (pen: Pen, t: number) => {
  // The ball's alpha reaches 0 at a third of the time, while the shards fly on.
  bubble(pen, t, BLUE, 0.8 * (1 - t * 3), 1 + t * 0.2);
  for (let i = 0; i < 26; i++) {
    // Steps of 2.4 radians, close to the golden angle, spread the shards around the ball without
    // visible rows.
    const angle = i * 2.4;
    // The remainder gives five speeds: at the end, shards are 120 to 184 away. The term with `t *
    // t` in `y` lets them fall faster and faster.
    const reach = 60 + t * (60 + (i % 5) * 16);
    const x = Math.cos(angle) * reach * 0.8;
    const y = -76 + Math.sin(angle) * reach + t * t * 60;
    pen.save();
    pen.translate(x, y);
    pen.rotate(angle + t * 5);
    pen.fillStyle = `rgba(${i % 2 ? '230,246,255' : '130,205,255'},${0.95 * (1 - t)})`;
    pen.beginPath();
    pen.moveTo(-7, 4);
    pen.lineTo(0, -9);
    pen.lineTo(6, 5);
    pen.fill();
    pen.restore();
  }
};

/** A thin dragon of light that circles a figure. */
export const dragon = (color: string) => (pen: Pen, t: number) => {
  // Gives a point of the body, from the tail at 0 to the head at 1. The body makes 1.2 turns,
  // climbs by 92 and narrows its circle from 46 to 38. `heading` has the sign of the sideways
  // movement.
  const at = (n: number) => {
    const angle = (n * 1.2 + t) * TURN;
    return {
      x: Math.cos(angle) * (46 - n * 8),
      y: Math.sin(angle) * 15 - 16 - n * 92,
      near: Math.sin(angle) > -0.15,
      heading: -Math.sin(angle),
    };
  };
  pool(pen, 0, 0, 54, color, 0.4);
  // The body is a row of 131 overlapping dots, drawn from the tail, so that the head end lies on
  // top.
  for (let i = 0; i <= 130; i++) {
    const n = i / 130;
    const { x, y, near } = at(n);
    // The square root thickens the body quickly behind the tail. Past 0.9 it gets slimmer for the
    // neck: about 5.9 at 0.81, but 5.7 at the head.
    const thick = 1.2 + 5.2 * Math.sqrt(n) * (n > 0.9 ? 0.86 : 1);
    glow(pen, x, y, thick * 2.4, color, near ? 0.34 : 0.1);
    // Every seventh dot takes the dragon's own colour, which makes stripes on the pale body.
    pen.fillStyle = tint(i % 7 ? 'rgba(255,244,214,A)' : color, near ? 0.9 : 0.16);
    pen.beginPath();
    pen.arc(x, y, thick * 0.5, 0, TURN);
    pen.fill();
  }
  const { x, y, near, heading } = at(1);
  const strength = near ? 1 : 0.4;
  // Makes the head look where it moves. The two curved lines trail behind it, and the eye sits in
  // front.
  const way = heading < 0 ? -1 : 1;
  glow(pen, x, y, 18, color, 0.9 * strength);
  for (const lift of [-11, -5]) {
    shine(pen, color, 1.7, strength, (path) => {
      path.moveTo(x, y - 3);
      path.quadraticCurveTo(x - way * 8, y + lift, x - way * 17, y + lift - 4);
    });
  }
  pen.fillStyle = tint('rgba(255,248,224,A)', strength);
  pen.beginPath();
  pen.ellipse(x + way * 4, y, 8.5, 4.6, way * 0.2, 0, TURN);
  pen.fill();
  pen.fillStyle = tint('rgba(60,10,10,A)', strength);
  pen.fillRect(x + way * 4 - 1, y - 2.4, 2.2, 2);
};

/** Three lights that circle a figure. */
const wisps = (color: string) => (pen: Pen, t: number) => {
  for (let i = 0; i < 3; i++) {
    // Draws the trail from its end to its head, so that the bright core comes last. The end is
    // 0.16 of a turn behind and has a size of 3, the head one of 13.
    for (let n = 10; n >= 0; n--) {
      const angle = (t + i / 3 - n * 0.016) * TURN;
      const x = Math.cos(angle) * 54;
      const y = Math.sin(angle) * 20 - 62 - Math.sin(angle * 2) * 10;
      glow(pen, x, y, 13 - n, color, 0.8 * (1 - n / 11));
      if (n === 0) glow(pen, x, y, 5, 'rgba(255,255,255,A)', 1);
    }
  }
};

/** Wings of light that open and fade. */
const wings = (color: string) => (pen: Pen, t: number) => {
  // The wings are fully open at about 0.42 and begin to fade at 0.6, so they stay spread for a
  // moment.
  const open = Math.min(t * 2.4, 1);
  const fade = t < 0.6 ? 1 : (1 - t) / 0.4;
  for (const side of [-1, 1]) {
    for (let i = 0; i < 7; i++) {
      // Closed, the feathers all point the same way. Open, they fan out from nearly level to about
      // straight up, and the upper ones are shorter.
      const angle = -0.2 - i * 0.24 * open;
      const long = (72 - i * 5) * (0.5 + open * 0.5);
      shine(pen, color, 3.6 - i * 0.25, fade * 0.85, (path) => {
        path.moveTo(side * 7, -74);
        path.quadraticCurveTo(
          side * Math.cos(angle) * long * 0.6,
          -92 + Math.sin(angle) * long * 0.6,
          side * Math.cos(angle) * long,
          -58 + Math.sin(angle) * long,
        );
      });
    }
  }
  glow(pen, 0, -74, 36, color, 0.7 * fade);
};

const stars = (pen: Pen, t: number) => {
  for (let i = 0; i < 5; i++) {
    const angle = (t + i / 5) * TURN;
    const x = Math.cos(angle) * 26;
    const y = -118 + Math.sin(angle) * 9;
    // Stars at the front, where the sine is positive, are larger: up to 7.6 against 4.4 at the
    // back.
    const size = 6 + Math.sin(angle) * 1.6;
    glow(pen, x, y, size * 2, GOLD, 0.6);
    pen.fillStyle = '#fff0a0';
    pen.beginPath();
    for (let n = 0; n < 10; n++) {
      const reach = n % 2 ? size * 0.42 : size;
      // Ten corners alternate between the full and 0.42 of the size. The quarter turn back makes
      // the first tip point up.
      const turn = (n / 10) * TURN - TURN / 4;
      pen.lineTo(x + Math.cos(turn) * reach, y + Math.sin(turn) * reach);
    }
    pen.fill();
  }
};

const venom = (pen: Pen, t: number) => {
  pool(pen, 0, 0, 40, GREEN, 0.35);
  for (let i = 0; i < 14; i++) {
    // Each bubble starts at its own time and begins again at the bottom after one round, so there
    // are bubbles at all heights.
    const age = (t + i * 0.23) % 1;
    const x = Math.sin(i * 5.1) * 27 + Math.sin(age * 8 + i) * 4;
    const y = -20 - age * 90;
    const size = (3 + (i % 3) * 1.6) * (0.5 + age * 0.6);
    pen.strokeStyle = `rgba(190,255,150,${0.9 * swell(age)})`;
    pen.fillStyle = `rgba(90,190,60,${0.5 * swell(age)})`;
    pen.lineWidth = 1.3;
    pen.beginPath();
    pen.arc(x, y, size, 0, TURN);
    pen.fill();
    pen.stroke();
  }
};

const healing = (pen: Pen, t: number) => {
  pool(pen, 0, 0, 48, GREEN, 0.6);
  ring(pen, 34 + 4 * Math.sin(t * TURN), 0.44, 'rgba(190,255,200,0.8)', 2);
  for (let i = 0; i < 9; i++) {
    const age = (t + i * 0.31) % 1;
    const x = Math.sin(i * 5.9) * 32;
    const y = -age * 104;
    const arm = 4.4;
    shine(pen, GREEN, 2, swell(age), (path) => {
      path.moveTo(x - arm, y);
      path.lineTo(x + arm, y);
      path.moveTo(x, y - arm);
      path.lineTo(x, y + arm);
    });
  }
};

/** A glow under a valuable drop. */
const dropGlow = (color: string, size: number) => (pen: Pen, t: number) => {
  pool(pen, 0, 0, size, color, 0.75 + 0.15 * Math.sin(t * TURN));
  pen.save();
  // Squeezes a round glow into an upright beam. With a size of 30, it reaches 45 up and down but
  // just 9 to each side. The sparks need the normal scale again.
  pen.scale(0.2, 1);
  glow(pen, 0, -size * 0.9, size * 1.5, color, 0.8);
  pen.restore();
  sparks(pen, t, 8, size * 0.8, size * 2, color);
};

/** A light that runs around a square slot. `half` is half the slot's side. */
const running = (half: number, color: string) => (pen: Pen, t: number) => {
  for (let i = 0; i < 46; i++) {
    // Measures the way around the slot in halves of a side, so a round is 8. At t = 0, light 23
    // has gone 2, which is side 1 with `along` at -1: the upper right corner. The 46 lights cover
    // half of the round.
    const way = ((t + i / 92) % 1) * 8;
    const side = Math.floor(way / 2);
    const along = (way % 2) - 1;
    const [x, y] = [
      [along, -1],
      [1, along],
      [-along, 1],
      [-1, -along],
    ][side];
    glow(pen, x * half, y * half, 2 + i * 0.12, color, 0.1 + (i / 46) * 0.7);
    // The square keeps the white core near the leading end, while the coloured tail fades evenly.
    glow(pen, x * half, y * half, 1 + i * 0.07, WHITE, (i / 46) ** 2);
  }
};

/** The mark on the target of an attack. */
const crosshair = (pen: Pen, t: number) => {
  const radius = 18 + 2 * Math.sin(t * TURN);
  glow(pen, 0, 0, 30, RED, 0.35);
  ring(pen, radius, 1, tint(RED, 0.95), 3.5);
  shine(pen, RED, 4, 1, (path) => {
    for (const [x, y] of [
      [0, -1],
      [1, 0],
      [0, 1],
      [-1, 0],
    ]) {
      // The four marks cross the ring, from 9 inside to 8 outside, and move with it as it
      // breathes.
      path.moveTo(x * (radius - 9), y * (radius - 9));
      path.lineTo(x * (radius + 8), y * (radius + 8));
    }
  });
};

const aura = (color: string) => (pen: Pen, t: number) => {
  glow(pen, 0, -150, 240, color, 0.28 + 0.08 * Math.sin(t * TURN));
  ring(pen, 130 + 8 * Math.sin(t * TURN), 0.3, tint(color, 0.6), 3);
  // Enlarges just the sparks, since the glow and the ring are already drawn. The scale stays on
  // the pen.
  pen.scale(2.4, 2.4);
  sparks(pen, t, 22, 62, 150, color);
};

/** A burning crown: the animated title. */
const crownTitle = (pen: Pen, t: number) => {
  pen.scale(0.74, 0.74);
  glow(pen, 0, 0, 70, GOLD, 0.35 + 0.1 * Math.sin(t * TURN));
  flames(pen, t, [58, 3, 22], FIRE, 40);
  for (const side of [-1, 1]) {
    for (let i = 0; i < 5; i++) {
      shine(pen, GOLD, 2.4 - i * 0.3, 0.95, (path) => {
        path.moveTo(side * 24, 6);
        path.quadraticCurveTo(side * (40 + i * 4), 4 - i * 5, side * (66 - i * 4), -8 - i * 4);
      });
    }
  }
  pen.fillStyle = '#ffe9a0';
  pen.strokeStyle = '#7a3408';
  pen.lineWidth = 2;
  pen.beginPath();
  for (const [x, y] of [
    [-22, 9],
    [-25, -12],
    [-11, -2],
    [0, -19],
    [11, -2],
    [25, -12],
    [22, 9],
  ])
    pen.lineTo(x, y);
  pen.closePath();
  pen.fill();
  pen.stroke();
  for (const x of [-13, 0, 13]) glow(pen, x, 4, 5, RED, 1);
};

/**
 * The position in this list also selects the entry of `SOUL_PLACES`, the icon and the numbers from
 * 5011 and 5021 on, so all of them must keep the same order.
 */
const SOULS = [RED, BLUE, GREEN];
/** How the window of war souls shows each soul: its scale, and how far it is moved to the right and down. */
const SOUL_PLACES = [
  [1, 90, 0],
  [0.8, 40, 0],
  [1, 60, 55],
] as const;

/** Effects around figures, and some in windows. */
export function auras(): SheetPlan[] {
  // Makes one sheet for each of five directions, such as `ghost/5021/5021_0` to
  // `ghost/5021/5021_4`. The light gets the same plan in all of them.
  const facing = (folder: string, id: number, plan: (path: string) => SheetPlan) =>
    [0, 1, 2, 3, 4].map((direction) => plan(`${folder}/${id}/${id}_${direction}`));
  return [
    effect('effect/11/11', 8, 60, room(90, 130, 50), (pen, t) => burst(pen, t, GOLD, -30, 70, 12)),
    effect('effect/12/12', 8, 60, room(90, 130, 50), (pen, t) => burst(pen, t, BLUE, -30, 70, 12)),
    effect('effect/15/15', 12, 60, room(90, 240, 50), arrival),
    // The player reaches a new level.
    effect('effect/600/600', 16, 70, room(94, 200, 50), levelUp),
    // A demon appears.
    effect('effect/602/602', 10, 60, room(110, 240, 60), (pen, t) => {
      arrival(pen, t);
      burst(pen, t, VIOLET, -40, 90, 14);
    }),
    // A branded shield appears, stays, and breaks.
    effect('effect/701/701', 8, 80, room(120, 200, 40), (pen, t) =>
      bubble(pen, t, BLUE, 0.4 + t * 0.6, 0.4 + t * 0.6),
    ),
    effect('effect/702/702', 10, 110, room(100, 190, 40), (pen, t) => bubble(pen, t, BLUE, 1)),
    effect('effect/703/703', 9, 70, room(190, 260, 130), shards),
    effect('attendance/601/601', 14, 70, room(110, 220, 60), (pen, t) => {
      arrival(pen, t);
      // Winds two turns in the time of one and fades out as the column does.
      winding(pen, t * 2, VIOLET, [46, 150], 3, 1 - t);
    }),
    effect('npc/1592/1592', 12, 70, room(90, 240, 50), arrival),
    // Buffs: healing, poison, stunned, protected.
    effect('buff/101/101', 12, 90, room(60, 120, 40), healing),
    effect('buff/102/102', 12, 90, room(50, 130, 40), venom),
    effect('buff/103/103', 10, 80, room(50, 150, 20), stars),
    effect('buff/104/104', 10, 110, room(100, 190, 40), (pen, t) => bubble(pen, t, GOLD, 0.8, 0.86)),
    effect('title/302/302', 10, 90, room(100, 50, 40), crownTitle),
    effect('showc/6001/6001', 16, 70, room(80, 150, 40), dragon(RED)),
    effect('showc/6002/6002', 16, 70, room(80, 150, 40), dragon(GREEN)),
    // The same dragons for the larger figures in windows.
    ...[RED, GREEN].map((color, i) =>
      effect(`effect/${6001 + i}/${6001 + i}`, 16, 70, room(200, 370, 100), (pen, t) => {
        // Scaling the pen enlarges the lines and glows along with the distances, so the dragon
        // keeps its proportions.
        pen.scale(2.6, 2.6);
        dragon(color)(pen, t);
      }),
    ),
    ...SOULS.flatMap((color, i) => [
      ...facing('ghost', 5021 + i, (path) => effect(path, 12, 80, room(80, 110, 20), wisps(color))),
      ...facing('ghost', 5011 + i, (path) => effect(path, 8, 90, room(110, 180, 20), wings(color))),
      effect(`showg/${5021 + i}/${5021 + i}`, 12, 80, room(210, 290, 50), (pen, t) => {
        pen.scale(2.6, 2.6);
        wisps(color)(pen, t);
      }),
      // Undoes the scale and the place that the window gives each soul, so that all of them look the same.
      effect(`uieff/${5021 + i}/${5021 + i}`, 12, 80, room(330, 330, 260), (pen, t) => {
        const [scale, x, y] = SOUL_PLACES[i];
        // The move comes before the scale, or it would be enlarged too. For the second soul, it is
        // 40 / 0.8 = 50, which the window's scale turns back into 40. The scale 3 / 0.8 likewise
        // ends up as 3.
        pen.translate(-x / scale, -y / scale);
        pen.scale(3 / scale, 3 / scale);
        glow(pen, 0, 0, 70, color, 0.55);
        // Limits the bobbing of 3 up and down to the icon, so that the lights around it circle at
        // a steady height.
        pen.save();
        pen.translate(-30, Math.sin(t * TURN) * 3 - 30);
        soulIcons[i](pen);
        pen.restore();
        pen.translate(0, 36);
        wisps(color)(pen, t);
      }),
      effect(`showg/${5011 + i}/${5011 + i}`, 8, 90, room(290, 470, 50), (pen, t) => {
        pen.scale(2.6, 2.6);
        wings(color)(pen, t);
      }),
    ]),
    effect('uieff/5/5', 8, 90, room(34), running(23, GOLD)),
    // The window shows this effect at half its size on a chest, above and left of the chest's middle.
    effect('uieff/14/14', 10, 80, room(110), (pen, t) => {
      // At half size, the shift of 30 counts as 15 and the 56 of the square as 28.
      pen.translate(30, 30);
      running(56, GOLD)(pen, t);
    }),
    // An item in a cell changes.
    effect('uieff/17/17', 8, 60, room(50), (pen, t) => burst(pen, t, GOLD, 0, 34, 8)),
    effect('uieff/18/18', 10, 80, room(50), running(30, GOLD)),
    // An arrow up: the player should use this item.
    effect('uieff/20/20', 8, 90, room(18), (pen, t) => {
      const y = 2 - Math.sin(t * TURN) * 2.4;
      shine(pen, GREEN, 3, 1, (path) => {
        path.moveTo(-5, y);
        path.lineTo(0, y - 6);
        path.lineTo(5, y);
        path.moveTo(0, y - 5);
        path.lineTo(0, y + 7);
      });
    }),
    // The medal reaches a new level.
    effect('uieff/88/88', 12, 60, room(140), (pen, t) => burst(pen, t, GOLD, 0, 110, 18)),
    // Light around a skill that needs a click on the ground.
    effect('uieff/130/130', 12, 60, room(60), (pen, t) => {
      // The lights cover half a circle. Size and strength grow with `i`, so the brightest one
      // leads, at about 0.78.
      for (let i = 0; i < 30; i++) {
        const angle = (t + i / 60) * TURN;
        glow(pen, Math.cos(angle) * 33, Math.sin(angle) * 33, 3 + i * 0.16, GOLD, 0.08 + i * 0.024);
      }
    }),
    // Valuable drops, by quality.
    effect('uieff/5653/5653', 10, 100, room(44, 90, 30), dropGlow(VIOLET, 30)),
    effect('uieff/5654/5654', 10, 100, room(48, 100, 30), dropGlow('rgba(255,160,50,A)', 34)),
    effect('uieff/5655/5655', 10, 100, room(52, 110, 34), dropGlow(RED, 38)),
    // A drop that is a material.
    effect('uieff/5701/5701', 10, 100, room(56, 60, 34), (pen, t) => {
      pool(pen, 0, 0, 44, BLUE, 0.6);
      for (const size of [22, 34]) ring(pen, size + 3 * Math.sin(t * TURN), 0.45, tint(BLUE, 0.8), 1.8);
      sparks(pen, t, 10, 32, 44, BLUE);
    }),
    effect('uieff/5903/5903', 10, 80, room(50), crosshair),
    effect('uieff/5904/5904', 8, 60, room(110), (pen, t) => burst(pen, t, GOLD, 0, 80, 14)),
    effect('uieff/5905/5905', 10, 80, room(60), running(32, GOLD)),
    // Light behind large figures.
    effect('uieff/11001/11001', 12, 90, room(330, 420), aura('rgba(255,150,80,A)')),
    effect('uieff/11002/11002', 12, 90, room(330, 420), aura('rgba(110,180,255,A)')),
    effect('uieff/11003/11003', 12, 90, room(330, 420), aura('rgba(140,240,150,A)')),
  ];
}
