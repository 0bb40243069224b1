/*
 * Paints what lies or stands on the ground, such as target rings, portals, plants, a chest and
 * fires, and lists these painters as sheets with their timing and room. Each painter gets a time
 * `t` that starts at 0 and stays below 1, and draws one frame from it without keeping state.
 * Repeating motions are built so that `t` = 1 would look like `t` = 0, which hides the seam
 * between rounds. Circles are squashed to about half their height to lie flat on the ground.
 */
import type { Pen } from '../../../drawing/art';
import { flames, glow, pool, ring, shine, sparks, swell, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const BLUE = 'rgba(120,205,255,A)';
const GOLD = 'rgba(255,208,110,A)';
const FIRE = ['rgba(255,110,30,A)', 'rgba(255,232,130,A)'] as const;

/** The ring under the target of an attack, with four arrow heads that turn. */
const lock = (color: string) => (pen: Pen, t: number) => {
  pool(pen, 0, 0, 44, color, 0.35 + 0.1 * Math.sin(t * TURN));
  shine(pen, color, 2, 1, (path) => path.ellipse(0, 0, 34, 15.5, 0, 0, TURN));
  for (let i = 0; i < 4; i++) {
    // In one round the heads move a quarter turn, exactly to the place of the next head, so four
    // equal heads seem to turn without end.
    const angle = (i / 4 + t / 4) * TURN;
    const at = (reach: number, turn = 0) =>
      [Math.cos(angle + turn) * reach, Math.sin(angle + turn) * reach * 0.45] as const;
    // The tip is at 33 and the open ends are at 42, so each head points inwards at the ring of
    // radius 34.
    shine(pen, color, 2.4, 1, (path) => {
      path.moveTo(...at(42, -0.16));
      path.lineTo(...at(33));
      path.lineTo(...at(42, 0.16));
    });
  }
};

/** Distance from the sheet's origin down to the ground. The client draws the border effect above its cell. */
const GROUND = 39;
const border = (pen: Pen, t: number) => {
  const wave = 0.5 + 0.5 * Math.sin(t * TURN);
  pool(pen, 0, GROUND, 26, BLUE, 0.3 + wave * 0.2);
  shine(pen, BLUE, 1.2, 0.6 + wave * 0.4, (path) => {
    // The last point repeats the first to close the diamond.
    for (const [x, y] of [
      [0, -5],
      [9, 0],
      [0, 5],
      [-9, 0],
      [0, -5],
    ])
      path.lineTo(x, GROUND + y);
  });
  // The spark climbs 22 pixels and its strength falls towards 0, so its jump back to the ground
  // isn't seen.
  glow(pen, 0, GROUND - t * 22, 2.6, BLUE, 0.9 * (1 - t));
};

/**
 * Layers from back to front: light on the ground, widening rings, a column, two spirals and
 * sparks.
 */
const portal = (pen: Pen, t: number) => {
  pool(pen, 0, 0, 84, BLUE, 0.7);
  for (let i = 0; i < 3; i++) {
    // The rings are a third of a round apart: at `t` = 0 their ages are 0, 1/3 and 2/3. Each fades
    // out as it nears radius 60, before it starts again at 26.
    const age = (t + i / 3) % 1;
    ring(pen, 26 + age * 34, 0.42, `rgba(170,230,255,${0.9 * (1 - age)})`, 2.5);
  }
  // The gradient runs across the column and is clear at both edges, so the rectangle shows no hard
  // sides.
  const column = pen.createLinearGradient(-44, 0, 44, 0);
  for (const [at, alpha] of [
    [0, 0],
    [0.3, 0.22],
    [0.5, 0.4],
    [0.7, 0.22],
    [1, 0],
  ])
    column.addColorStop(at, `rgba(130,210,255,${alpha})`);
  pen.fillStyle = column;
  pen.globalAlpha = 0.8;
  pen.fillRect(-44, -126, 88, 126);
  // Without this reset the spirals and sparks would be dimmed to 0.8 as well.
  pen.globalAlpha = 1;
  for (let i = 0; i < 2; i++) {
    shine(pen, BLUE, 2.2, 0.9, (path) => {
      // Each spiral makes one full turn while its radius shrinks from 40 to 16 and it climbs 120
      // pixels. `i / 2` sets the second one half a turn from the first.
      for (let n = 0; n <= 24; n++) {
        const angle = (n / 24 + t + i / 2) * TURN;
        path.lineTo(Math.cos(angle) * (40 - n), Math.sin(angle) * 15 - n * 5);
      }
    });
  }
  sparks(pen, t, 16, 40, 110, 'rgba(190,240,255,A)');
};

const herb = (pen: Pen, t: number) => {
  pool(pen, 0, -2, 30, 'rgba(160,255,150,A)', 0.35);
  for (let i = -3; i <= 3; i++) {
    // For odd negative `i` the remainder is -1, which still counts as true, so the two greens
    // alternate on both sides.
    pen.fillStyle = i % 2 ? '#3f7a35' : '#5a9c48';
    pen.beginPath();
    // Leaves lean further out the further they stand from the middle, up to 0.9 radians, and sway
    // by 0.04.
    pen.ellipse(i * 6, -12 + Math.abs(i), 3.6, 15, i * 0.3 + Math.sin(t * TURN) * 0.04, 0, TURN);
    pen.fill();
  }
  for (const [x, y] of [
    [0, -30],
    [-13, -21],
    [13, -22],
  ]) {
    glow(pen, x, y, 11, 'rgba(255,190,240,A)', 0.7 + 0.25 * Math.sin(t * TURN));
    pen.fillStyle = '#ff9ed2';
    for (let i = 0; i < 5; i++) {
      const angle = (i / 5) * TURN;
      pen.beginPath();
      pen.arc(x + Math.cos(angle) * 2.8, y + Math.sin(angle) * 2.6, 2.2, 0, TURN);
      pen.fill();
    }
    pen.fillStyle = '#fff4b0';
    pen.fillRect(x - 1, y - 1, 2, 2);
  }
};

const chest = (pen: Pen, t: number) => {
  pool(pen, 0, -2, 44, GOLD, 0.5 + 0.2 * Math.sin(t * TURN));
  // One gradient spans body and lid, from -38 to 0, so the shading runs on across the joint.
  const wood = pen.createLinearGradient(0, -38, 0, 0);
  wood.addColorStop(0, '#b0763c');
  wood.addColorStop(1, '#5a3216');
  pen.fillStyle = wood;
  pen.strokeStyle = '#241006';
  pen.lineWidth = 2;
  pen.beginPath();
  pen.roundRect(-24, -22, 48, 24, 2);
  pen.fill();
  pen.stroke();
  pen.beginPath();
  // The lid reaches down to -21 and the body up to -22; this overlap leaves no gap between them.
  pen.moveTo(-25, -21);
  pen.quadraticCurveTo(-25, -38, 0, -38);
  pen.quadraticCurveTo(25, -38, 25, -21);
  pen.closePath();
  pen.fill();
  pen.stroke();
  pen.fillStyle = '#f0c050';
  for (const x of [-19, 13]) pen.fillRect(x, -36, 6, 38);
  pen.fillRect(-5, -26, 10, 11);
  pen.fillStyle = '#4a2a08';
  pen.fillRect(-1.2, -22, 2.4, 5);
  sparks(pen, t, 9, 24, 46, GOLD);
};

/** An exclamation mark above an NPC who has a task. */
const taskMark = (pen: Pen, t: number) => {
  const y = -18 + Math.sin(t * TURN) * 4;
  glow(pen, 0, y, 34, GOLD, 0.75);
  pen.lineCap = 'round';
  // The strokes go from wide to narrow, each over the last. Width 8 over width 12 leaves a dark
  // rim of 2 pixels on either side.
  for (const [color, width] of [
    ['#5a2c08', 12],
    ['#ffcc3c', 8],
    ['#fff2b8', 3],
  ] as const) {
    pen.strokeStyle = color;
    pen.lineWidth = width;
    pen.beginPath();
    pen.moveTo(0, y - 18);
    pen.lineTo(0, y + 2);
    pen.moveTo(0, y + 14);
    // A line this short is nearly all round cap, which makes it the dot of the mark.
    pen.lineTo(0, y + 14.1);
    pen.stroke();
  }
};

/** Water that rises from the top of a fountain, and falls into its bowl and its basin. */
const fountain = (pen: Pen, t: number) => {
  // Draws `count` drops that move outwards from `from` to `to` while sinking from height `high` to
  // `low`; `arc` scales how far they are lifted on the way.
  const fall = (count: number, [from, to]: number[], [high, low]: number[], arc: number) => {
    for (let i = 0; i < count; i++) {
      const angle = (i / count) * TURN;
      const age = (t + i * 0.291) % 1;
      const out = from + age * (to - from);
      // Squaring the age makes the fall speed up: from 45 to 0, a drop has lost only 11.25 of its
      // height at half its age.
      const y = Math.sin(angle) * out * 0.5 - high + (high - low) * age * age - swell(age) * arc;
      pen.fillStyle = `rgba(222,244,255,${0.85 - age * 0.35})`;
      pen.beginPath();
      pen.ellipse(Math.cos(angle) * out, y, 1.4, 2.6, 0, 0, TURN);
      pen.fill();
    }
  };
  // The first call is the water from the bowl down to the basin, the second the jet from the top
  // into the bowl.
  fall(48, [34, 52], [45, 0], 4);
  fall(26, [2, 26], [66, 46], 22);
  for (let i = 0; i < 3; i++) {
    const age = (t + i / 3) % 1;
    ring(pen, 46 + age * 16, 0.5, `rgba(230,248,255,${0.5 * (1 - age)})`, 1.4);
  }
};

const fireflies = (pen: Pen, t: number) => {
  for (let i = 0; i < 9; i++) {
    // `i * 0.31` gives each firefly its own phase. Its position completes whole swings in a round,
    // twice as many up and down as sideways, so it ends where it began.
    const angle = (t + i * 0.31) * TURN;
    const x = Math.sin(i * 7.1) * 62 + Math.cos(angle) * 12;
    const y = -34 + Math.cos(i * 4.3) * 30 + Math.sin(angle * 2) * 6;
    glow(pen, x, y, 7, 'rgba(240,255,150,A)', 0.6 + 0.4 * Math.sin(angle + i));
  }
};

const petals = (pen: Pen, t: number) => {
  for (let i = 0; i < 14; i++) {
    // The offset spreads the petals over the whole fall, so they don't drop in one row.
    const age = (t + i * 0.173) % 1;
    const x = Math.sin(i * 5.7) * 56 + Math.sin(age * 6 + i) * 12 + age * 16;
    // Each petal needs its own save and restore, or the shifts and turns would add up from one to
    // the next.
    pen.save();
    pen.translate(x, -128 + age * 130);
    pen.rotate(age * 9 + i);
    pen.fillStyle = `rgba(${i % 2 ? '255,196,214' : '248,160,190'},${0.95 * swell(age * 0.92 + 0.08)})`;
    pen.beginPath();
    pen.ellipse(0, 0, 3.6, 1.9, 0, 0, TURN);
    pen.fill();
    pen.restore();
  }
};

const campfire = (pen: Pen, t: number) => {
  pool(pen, 0, 0, 78, GOLD, 0.5 + 0.08 * Math.sin(t * TURN * 2));
  pen.lineCap = 'round';
  // The factors -1 and 1 mirror one log into the other, so that they cross.
  for (const [x, color] of [
    [-1, '#4a2c18'],
    [1, '#6a4226'],
  ] as const) {
    pen.strokeStyle = color;
    pen.lineWidth = 7;
    pen.beginPath();
    pen.moveTo(-20 * x, 4);
    pen.lineTo(18 * x, -6);
    pen.stroke();
  }
  // The flames come after the logs and so burn in front of them.
  flames(pen, t, [13, 4, 54], FIRE, 30);
};

/** Fire that covers a cell. */
const fireWall = (pen: Pen, t: number) => {
  pool(pen, 0, 0, 46, 'rgba(255,90,20,A)', 0.6);
  flames(pen, t, [26, 9, 58], FIRE, 38);
};

/** Effects on the ground. */
export function groundMarks(): SheetPlan[] {
  return [
    effect('npc/100/100', 12, 80, room(90, 180, 50), portal),
    effect('npc/12/12', 12, 80, room(90, 180, 50), portal),
    effect('effect/13/13', 8, 120, room(40, 12, 60), border),
    // The place on the ground that the player clicked.
    effect('effect/21/21', 7, 60, room(44), (pen, t) => {
      pool(pen, 0, 0, 30 * (1 - t), GOLD, 0.7);
      ring(pen, 6 + t * 26, 0.5, `rgba(255,225,130,${1 - t})`, 3);
      ring(pen, 2 + t * 14, 0.5, `rgba(255,250,220,${1 - t})`, 2);
      for (let i = 0; i < 4; i++) {
        // The eighth of a turn puts the four strokes on the diagonals. They close in from 34 to 10
        // as they fade.
        const angle = (i / 4 + 0.125) * TURN;
        const from = 34 - t * 24;
        shine(pen, GOLD, 1.8, 1 - t, (path) => {
          path.moveTo(Math.cos(angle) * from, Math.sin(angle) * from * 0.5);
          path.lineTo(Math.cos(angle) * (from + 9), Math.sin(angle) * (from + 9) * 0.5);
        });
      }
    }),
    // Fire under the feet of some monsters.
    effect('effect/100/100', 10, 100, room(84, 60, 50), (pen, t) => {
      pool(pen, 0, 0, 78, 'rgba(255,70,30,A)', 0.55 + 0.1 * Math.sin(t * TURN));
      ring(pen, 58, 0.45, 'rgba(255,150,70,0.75)', 2);
      for (let i = 0; i < 6; i++) {
        // A sixth of a turn per round brings each light to the place of the next. The height 26 is
        // about 58 × 0.45, which keeps them on the ring.
        const angle = (i / 6 + t / 6) * TURN;
        glow(pen, Math.cos(angle) * 58, Math.sin(angle) * 26, 9, FIRE[1], 0.9);
      }
      sparks(pen, t, 14, 52, 46, FIRE[0]);
    }),
    // The ring under the target: a player who is no enemy, and an enemy.
    effect('effect/111/111', 8, 100, room(58, 40, 40), lock('rgba(110,230,130,A)')),
    effect('effect/112/112', 8, 100, room(58, 40, 40), lock('rgba(255,84,60,A)')),
    effect('effect/131/131', 8, 110, room(40, 60), taskMark),
    effect('effect/501/501', 8, 110, room(50, 80), herb),
    effect('effect/502/502', 8, 110, room(60, 90), chest),
    effect('effect/801/801', 8, 90, room(80, 100), fountain),
    effect('effect/802/802', 16, 140, room(90, 100), fireflies),
    effect('effect/803/803', 16, 130, room(100, 150, 30), petals),
    effect('effect/804/804', 8, 90, room(90, 110, 50), campfire),
    effect('effect/19001/19001', 8, 90, room(64, 110, 40), fireWall),
  ];
}

/** A single picture of the fire, for places that don't animate it. */
export const stillFire = (pen: Pen): void => {
  // The pen stays moved and scaled afterwards, so a caller that draws on must save and restore it.
  pen.translate(32, 44);
  pen.scale(0.72, 0.72);
  fireWall(pen, 0.3);
};
