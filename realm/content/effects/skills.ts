/*
 * Builds the sheets of skill effects from a few painters that take colours and sizes. `slash`,
 * `bolt`, `blaze` and the like return a `Paint`, and `together` lays several on top of each other.
 * `painters` joins them to skill ids, and `skillEffects` makes a sheet of each entry, then adds
 * two that fly. Most shapes stand on the origin and grow towards negative y, so a new painter
 * should do the same to line up.
 */
import type { Pen } from '../../../drawing/art';
import { flames, glow, pool, ring, shine, sparks, swell, TURN, tint } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect } from './effect';

/**
 * Draws one moment of an effect, with `t` from 0 towards 1. It keeps nothing between calls, so
 * moments can be drawn in any order.
 */
type Paint = (pen: Pen, t: number) => void;

/**
 * The first paint ends up at the bottom. All of them share one pen, so a transform that a paint
 * doesn't restore would shift the paints after it.
 */
const together =
  (...paints: Paint[]): Paint =>
  (pen, t) => {
    for (const paint of paints) paint(pen, t);
  };

/**
 * A curved blade of light made of 22 short arcs that trail behind a moving head, each drawn in
 * colour and then with a thin white core.
 */
const slash =
  (color: string, turns: number): Paint =>
  (pen, t) => {
    pen.save();
    pen.translate(0, -46);
    pen.scale(1, 0.62);
    pen.lineCap = 'butt';
    // The head sweeps 3.4 radians for each unit of `turns`: with 2 it runs from -2.6 to 4.2.
    const head = -2.6 + t * 3.4 * turns;
    for (let i = 0; i < 22; i++) {
      // The step and the length of an arc both grow with `turns`. An arc is 0.1 long and the step
      // 0.09, so neighbours overlap a little and the trail has no gaps.
      const angle = head - i * 0.09 * turns;
      const fade = (1 - i / 22) * (1 - t * t);
      for (const [share, style, strength] of [
        [1, color, 0.75],
        [0.3, 'rgba(255,255,255,A)', 0.85],
      ] as const) {
        pen.strokeStyle = tint(style, fade * strength);
        pen.lineWidth = 26 * (1 - i / 24) * (1 - t * 0.5) * share;
        pen.beginPath();
        pen.arc(0, 0, 58, angle - 0.1 * turns, angle);
        pen.stroke();
      }
    }
    pen.restore();
    glow(pen, 0, -46, 50 * (1 - t), color, 0.5 * (1 - t));
  };

/**
 * Lightning that strikes the origin from above: one thick trunk, two thin forks, and short sparks
 * on the ground.
 */
const bolt =
  (color: string): Paint =>
  (pen, t) => {
    // Full strength until t = 0.6, then a straight fade to 0: t = 0.8 gives 0.2 / 0.4 = 0.5.
    const fade = t < 0.6 ? 1 : (1 - t) / 0.4;
    pool(pen, 0, 0, 84, color, 0.8 * fade);
    glow(pen, 0, -10, 60, color, 0.7 * fade);
    // Whole steps make the lightning jump from shape to shape. With plain `t` it would sway
    // smoothly.
    const step = Math.floor(t * 9);
    for (let fork = 0; fork < 3; fork++) {
      shine(pen, color, fork ? 1.8 : 4.4, fade * (fork ? 0.7 : 1), (path) => {
        // The trunk uses points 0 to 9, fork 1 points 3 to 6, and fork 2 points 6 to 9.
        const from = fork * 3;
        for (let i = from; i <= (fork ? from + 3 : 9); i++) {
          // The swing to the side shrinks to 0 at point 9, so the trunk hits the ground at x = 0
          // whatever the step is.
          const wild = Math.sin(i * 7.3 + step * 2.1 + fork) * 22 * (1 - i / 9);
          path.lineTo(wild + (fork ? (i - from) * (fork === 1 ? 16 : -18) : 0), -244 + i * 27);
        }
      });
    }
    for (let i = 0; i < 9; i++) {
      const angle = (i / 9) * TURN + step;
      shine(pen, color, 1.6, fade, (path) => {
        path.moveTo(Math.cos(angle) * 14, Math.sin(angle) * 6);
        path.lineTo(Math.cos(angle) * (26 + t * 34), Math.sin(angle) * (12 + t * 15));
      });
    }
  };

const blaze =
  (outer: string, core: string, wide = 62): Paint =>
  (pen, t) => {
    // Starts the swell at 0.06 and not at 0, and still ends it at 1.
    const strength = swell(t * 0.94 + 0.06);
    pool(pen, 0, 0, wide * 1.5, outer, 0.7 * strength);
    flames(pen, t, [wide, wide * 0.38, 104], [outer, core], 52, strength);
  };

/**
 * Seventeen crystals that shoot out of the ground and fade. Their places depend on the index
 * alone, so they stay put while they grow.
 */
const shards =
  (color: string): Paint =>
  (pen, t) => {
    pool(pen, 0, 0, 100, color, 0.6 * (1 - t));
    for (let i = 0; i < 17; i++) {
      const x = Math.sin(i * 5.1) * 74;
      const y = Math.cos(i * 3.3) * 30;
      // Full height is reached at t = 0.25, and the limit of 1 holds it there.
      const tall = (34 + (i % 4) * 16) * Math.min(t * 4, 1);
      // The tip leans away from the middle: a crystal at x = 50 leans 7 to the right, plus a small
      // shift of its own.
      const lean = x * 0.14 + Math.sin(i) * 6;
      const fade = 1 - t * t;
      // A pale left half and a coloured right half share the edge from tip to foot, which gives
      // the crystal two faces.
      for (const [side, style] of [
        [-8, `rgba(236,250,255,${fade})`],
        [8, tint(color, 0.85 * fade)],
      ] as const) {
        pen.fillStyle = style;
        pen.beginPath();
        pen.moveTo(x + side, y);
        pen.lineTo(x + lean, y - tall);
        pen.lineTo(x, y + 3);
        pen.fill();
      }
    }
    sparks(pen, t, 14, 70, 60, 'rgba(220,245,255,A)');
  };

const rise =
  (color: string): Paint =>
  (pen, t) => {
    pool(pen, 0, 0, 66, color, 0.7 * (1 - t));
    ring(pen, 20 + t * 40, 0.44, tint(color, 1 - t), 4);
    ring(pen, 10 + t * 28, 0.44, `rgba(255,255,255,${0.8 * (1 - t)})`, 1.6);
    sparks(pen, t, 22, 40, 100, color);
  };

/** Rings of light that rise and get smaller. */
const blessing =
  (color: string): Paint =>
  (pen, t) => {
    pool(pen, 0, 0, 62, color, 0.8 * swell(t));
    for (let i = 0; i < 3; i++) {
      // Each ring starts 0.2 later on this scale. The last one is done at t = 1.4 / 1.5, about
      // 0.93, and the limits hold a ring at its start or end.
      const age = Math.min(Math.max(t * 1.5 - i * 0.2, 0), 1);
      ring(pen, 50 - age * 16, 0.42, tint(color, swell(age)), 3, -age * 112);
    }
    sparks(pen, t, 18, 40, 110, color);
  };

/** Dust and wind around a player who rushes away. */
const gust =
  (color: string): Paint =>
  (pen, t) => {
    for (let i = 0; i < 18; i++) {
      // Steps of 2.4 radians are close to the golden angle, so the puffs spread evenly without
      // forming spokes.
      const angle = i * 2.4;
      const out = 12 + t * (40 + (i % 4) * 12);
      glow(
        pen,
        Math.cos(angle) * out,
        Math.sin(angle) * out * 0.42 - 6 - t * (i % 5) * 7,
        12 + t * 14,
        color,
        0.5 * (1 - t),
      );
    }
    for (let i = 0; i < 5; i++) {
      const start = t * 5 + i * 1.3;
      shine(pen, color, 2.6 * (1 - t), 1 - t, (path) =>
        path.ellipse(0, -10 - i * 17, 24 + i * 5 + t * 22, 9 + i * 1.6, 0, start, start + 1.5),
      );
    }
  };

/**
 * Four chains of nine links that pull tight around a figure.
 */
const chains =
  (color: string): Paint =>
  (pen, t) => {
    for (let i = 0; i < 4; i++) {
      // The chains shrink from 96 to about 27 by t = 0.56 and then hold while they fade.
      const reach = 96 * (1 - Math.min(t * 1.8, 1) * 0.72);
      const angle = (i / 4 + 0.1) * TURN;
      for (let n = 0; n < 9; n++) {
        const out = reach * (n / 8);
        pen.strokeStyle = tint(color, 0.95 * (1 - t * t));
        pen.lineWidth = 2.4;
        pen.beginPath();
        pen.ellipse(
          Math.cos(angle) * out,
          -46 + Math.sin(angle) * out * 0.6,
          n % 2 ? 6 : 3,
          3,
          angle,
          0,
          TURN,
        );
        pen.stroke();
      }
    }
    glow(pen, 0, -46, 40, color, 0.7 * (1 - t));
  };

/** A burning paper charm. Everything that flies points up; the client turns it. */
const talisman: Paint = (pen, t) => {
  // The tail of fire hangs below the paper. Its wave makes one whole turn over `t`, so it ends
  // where it began.
  for (let i = 0; i < 16; i++) {
    glow(
      pen,
      Math.sin(i * 3 + t * TURN) * 5,
      8 + i * 4,
      12 - i * 0.6,
      'rgba(255,130,40,A)',
      0.7 * (1 - i / 16),
    );
  }
  pen.fillStyle = '#f8dc80';
  pen.fillRect(-7, -17, 14, 30);
  pen.strokeStyle = '#b02a1c';
  pen.lineWidth = 2;
  pen.strokeRect(-5, -15, 10, 26);
  pen.beginPath();
  pen.moveTo(0, -12);
  pen.lineTo(0, 8);
  pen.moveTo(-3, -6);
  pen.lineTo(3, -6);
  pen.moveTo(-3, 1);
  pen.lineTo(3, 1);
  pen.stroke();
};

/**
 * A spike of ice with its tip up, a bright and a darker half, and a cold tail below it.
 */
const icicle: Paint = (pen, t) => {
  const color = 'rgba(120,210,255,A)';
  for (let i = 0; i < 14; i++)
    glow(pen, Math.sin(i * 2 + t * TURN) * 4, 8 + i * 4, 10 - i * 0.6, color, 0.6 * (1 - i / 14));
  for (const [side, style] of [
    [-7, '#f2fcff'],
    [7, '#7cc8f0'],
  ] as const) {
    pen.fillStyle = style;
    pen.beginPath();
    pen.moveTo(0, -24);
    pen.lineTo(side, 2);
    pen.lineTo(0, 14);
    pen.fill();
  }
};

/** The effects of the skills for two jobs. */
const pairs: Record<number, Paint> = {
  4121: together(slash('rgba(150,170,255,A)', 2), bolt('rgba(170,180,255,A)')),
  4131: together(blaze('rgba(90,190,40,A)', 'rgba(200,250,110,A)', 50), slash('rgba(170,250,110,A)', 2)),
  4211: together(shards('rgba(120,210,255,A)'), slash('rgba(190,240,255,A)', 1)),
  4231: blaze('rgba(110,60,230,A)', 'rgba(180,255,120,A)', 74),
  4311: together(shards('rgba(224,176,100,A)'), gust('rgba(200,170,120,A)')),
  4321: together(blaze('rgba(220,70,160,A)', 'rgba(255,220,150,A)', 60), bolt('rgba(255,140,210,A)')),
};
/** A ring of golden light that spreads below the effect of an awakened skill. */
const halo: Paint = (pen, t) => {
  pool(pen, 0, 0, 110, 'rgba(255,206,90,A)', 0.7 * (1 - t));
  ring(pen, 24 + t * 86, 0.44, `rgba(255,226,140,${1 - t})`, 5);
};

/**
 * Skill ids and their paints. Each entry of `pairs` appears again 1000 higher with the halo
 * beneath, so 4121 also gives 5121. `Number` is needed because the keys arrive as text, and adding
 * to text would join the digits. A later entry with the same id replaces an earlier one.
 */
const painters: Record<number, Paint> = {
  ...pairs,
  ...Object.fromEntries(
    Object.entries(pairs).map(([id, paint]) => [Number(id) + 1000, together(halo, paint)]),
  ),
  2: rise('rgba(150,210,255,A)'),
  101: slash('rgba(255,176,90,A)', 1),
  111: slash('rgba(120,208,255,A)', 2),
  121: blaze('rgba(255,90,24,A)', 'rgba(255,220,110,A)'),
  131: gust('rgba(255,206,120,A)'),
  161: shards('rgba(255,196,90,A)'),
  191: rise('rgba(190,190,220,A)'),
  201: bolt('rgba(130,150,255,A)'),
  211: shards('rgba(110,205,255,A)'),
  221: blaze('rgba(255,110,30,A)', 'rgba(255,236,140,A)', 74),
  231: blessing('rgba(130,215,255,A)'),
  261: blaze('rgba(255,80,20,A)', 'rgba(255,220,120,A)', 90),
  281: gust('rgba(150,220,255,A)'),
  301: blaze('rgba(255,140,40,A)', 'rgba(255,226,120,A)', 40),
  311: blaze('rgba(90,190,40,A)', 'rgba(200,250,110,A)', 74),
  321: rise('rgba(120,240,170,A)'),
  331: rise('rgba(255,200,80,A)'),
  351: blessing('rgba(140,250,160,A)'),
  371: chains('rgba(255,214,110,A)'),
  3061: blessing('rgba(255,206,120,A)'),
  3081: shards('rgba(255,196,90,A)'),
  3101: gust('rgba(110,240,210,A)'),
  3121: blessing('rgba(206,140,255,A)'),
  3141: shards('rgba(214,180,120,A)'),
  3161: shards('rgba(150,220,255,A)'),
  3501: blaze('rgba(170,50,255,A)', 'rgba(255,150,230,A)', 84),
};

/** Effects of skills, by the id of the skill. Effect 2 is shown on the caster; 401 and 402 fly to the target. */
export function skillEffects(): SheetPlan[] {
  return [
    ...Object.entries(painters).map(([id, paint]) =>
      effect(`skill/${id}/${id}`, 9, 60, [130, 250, 130, 80], paint),
    ),
    effect('skill/401/401', 6, 60, [30, 30, 30, 80], talisman),
    effect('skill/402/402', 6, 60, [30, 30, 30, 80], icicle),
  ];
}
