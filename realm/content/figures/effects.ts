/*
 * Builds the plans for animated sheets of skill strikes, ground marks, portals and window auras. A
 * plan couples a path, frame count, interval and room with a paint function, so nothing is drawn
 * until that function is called. The frame number becomes a time t, and the painters derive
 * position, size and opacity from t and a loop index. Sines of the index scatter the pieces
 * instead of random numbers, so painting a frame again gives the same picture. Colours passed to
 * the glow helper carry a capital A where the opacity goes.
 */
import type { SheetPlan } from '../sheets';
import type { Pen } from './brush';

const TURN = Math.PI * 2;

/**
 * The colour must contain a capital A, because both gradient stops are made by replacing it:
 * 'rgba(90,190,255,A)' with alpha 0.45 becomes 'rgba(90,190,255,0.45)' in the middle and opacity 0
 * at the rim. The floor of 0.5 keeps a shrinking light from reaching a zero radius.
 */
function glow(pen: Pen, x: number, y: number, radius: number, color: string, alpha: number): void {
  const light = pen.createRadialGradient(x, y, 0, x, y, Math.max(radius, 0.5));
  light.addColorStop(0, color.replace('A', `${alpha}`));
  light.addColorStop(1, color.replace('A', '0'));
  pen.fillStyle = light;
  pen.beginPath();
  pen.arc(x, y, Math.max(radius, 0.5), 0, TURN);
  pen.fill();
}

/**
 * Strokes an ellipse around the pen's current origin. Unlike glow it uses the colour as given, so
 * a caller holding an A template has to fill it in first.
 */
function ring(pen: Pen, radius: number, flat: number, color: string, width: number): void {
  pen.beginPath();
  pen.ellipse(0, 0, Math.max(radius, 0.5), Math.max(radius * flat, 0.5), 0, 0, TURN);
  pen.strokeStyle = color;
  pen.lineWidth = width;
  pen.stroke();
}

/** Sparks that rise out of a circle. */
function sparks(pen: Pen, t: number, count: number, reach: number, height: number, color: string): void {
  for (let i = 0; i < count; i++) {
    // The extra 1.7 radians per spark break up the even spacing around the circle.
    const angle = (i / count) * TURN + i * 1.7;
    // Staggers the sparks and wraps them: at t 0.5, spark 2 has age (0.5 + 0.74) % 1 = 0.24. A
    // full step of t brings a spark back to its starting age, so the animation loops without a
    // jump.
    const age = (t + i * 0.37) % 1;
    const x = Math.cos(angle) * reach * (0.6 + 0.4 * Math.sin(i * 5));
    const y = Math.sin(angle) * reach * 0.4 - age * height;
    // A spark shrinks from 3.8 to 0.6 and fades to nothing as it ages, which hides its return to
    // the ground.
    glow(pen, x, y, 3.2 * (1 - age) + 0.6, color, 0.9 * (1 - age));
  }
}

/**
 * The second entry is the space above the origin and defaults to the common size: room(90, 160)
 * gives [90, 160, 90, 90]. Painters that reach higher need a larger second value.
 */
const room = (size: number, up = size): SheetPlan['room'] => [size, up, size, size];

const effect = (
  path: string,
  frames: number,
  interval: number,
  space: SheetPlan['room'],
  paint: (pen: Pen, t: number) => void,
): SheetPlan => ({
  path,
  frames,
  interval,
  room: space,
  // Frame 2 of 8 is painted at t 0.25. With frames counted from zero t stays below 1, so a looping
  // painter does not show its first picture twice.
  paint: (pen, frame) => paint(pen, frame / frames),
});

/** What a skill shows where it strikes, by its id; 2 is the glow of the hands that cast. */
function skillEffects(): SheetPlan[] {
  const slash = (color: string, turns: number) => (pen: Pen, t: number) => {
    // The squashed transform turns the circular arcs and the closing glow into ovals. It stays on
    // the pen afterwards, so the next frame has to start from a fresh state.
    pen.translate(0, -46);
    pen.scale(1, 0.62);
    pen.lineCap = 'round';
    for (let i = 0; i < 14; i++) {
      // Piece i trails the leading edge by 0.13 radians per turn, and later pieces are thinner and
      // fainter, which forms the tail. With turns at 2, both the sweep and the tail are twice as
      // long.
      const angle = -2.6 + t * 3.4 * turns - i * 0.13 * turns;
      pen.strokeStyle = color.replace('A', `${(1 - i / 14) * (1 - t * t)}`);
      pen.lineWidth = 24 * (1 - i / 15) * (1 - t * 0.5);
      pen.beginPath();
      pen.arc(0, 0, 58, angle - 0.16 * turns, angle);
      pen.stroke();
    }
    glow(pen, 0, 0, 44 * (1 - t), color, 0.5 * (1 - t));
  };
  const bolt = (color: string) => (pen: Pen, t: number) => {
    // Full strength until t 0.6, then a straight fade: t 0.8 gives 0.2 / 0.4 = 0.5.
    const fade = t < 0.6 ? 1 : (1 - t) / 0.4;
    glow(pen, 0, -10, 66, color, 0.7 * fade);
    // The path depends on t and i alone, so the wide coloured stroke and the thin white one on top
    // follow the same zigzag. Its shape changes when t * 8 passes a whole number, and the sway
    // narrows towards the ground.
    for (const [width, style] of [
      [11, color.replace('A', `${0.35 * fade}`)],
      [4, `rgba(255,255,255,${fade})`],
    ] as const) {
      pen.strokeStyle = style;
      pen.lineWidth = width;
      pen.lineJoin = 'round';
      pen.beginPath();
      pen.moveTo(-8, -240);
      for (let i = 1; i <= 8; i++)
        pen.lineTo(Math.sin(i * 7.3 + Math.floor(t * 8) * 2.1) * 20 * (1 - i / 9), -240 + i * 29);
      pen.stroke();
    }
  };
  const blaze = (color: string, core: string) => (pen: Pen, t: number) => {
    // Overlapping flames add their light, so dense places grow brighter than a single glow.
    pen.globalCompositeOperation = 'lighter';
    for (let i = 0; i < 44; i++) {
      // The factor 1.3 means the ages do not close into a loop; the sine in the opacity hides the
      // ends instead. It starts near 0.31, peaks at t 0.4 and reaches zero at t 0.9.
      const age = (t * 1.3 + i * 0.137) % 1;
      const x = Math.sin(i * 12.9) * 62 * (1 - age * 0.5);
      const y = Math.cos(i * 7.7) * 24 - age * 86;
      glow(
        pen,
        x,
        y,
        24 * (1 - age) + 4,
        i % 3 ? color : core,
        0.7 * (1 - age) * Math.sin(Math.PI * Math.min(t + 0.1, 1)),
      );
    }
  };
  const shards = (color: string) => (pen: Pen, t: number) => {
    glow(pen, 0, -6, 90, color, 0.45 * (1 - t));
    for (let i = 0; i < 13; i++) {
      const [x, y] = [Math.sin(i * 5.1) * 70, Math.cos(i * 3.3) * 28];
      // The shards have heights of 30, 44, 58 or 72 and are fully grown at t 0.25. At t 0 they are
      // flat and fill nothing.
      const tall = (30 + (i % 4) * 14) * Math.min(t * 4, 1);
      const ice = pen.createLinearGradient(x - 7, 0, x + 7, 0);
      ice.addColorStop(0, `rgba(240,252,255,${1 - t * t})`);
      ice.addColorStop(1, color.replace('A', `${0.8 * (1 - t * t)}`));
      pen.fillStyle = ice;
      pen.beginPath();
      pen.moveTo(x - 7, y);
      pen.lineTo(x + Math.sin(i) * 8, y - tall);
      pen.lineTo(x + 7, y);
      pen.fill();
    }
  };
  const rise = (color: string) => (pen: Pen, t: number) => {
    // The ring takes a finished colour, so the opacity is put in here, while the glow and the
    // sparks receive the template.
    ring(pen, 20 + t * 40, 0.44, color.replace('A', `${1 - t}`), 4);
    glow(pen, 0, -30, 56, color, 0.4 * (1 - t));
    sparks(pen, t, 18, 40, 90, color);
  };
  const painters: Record<number, (pen: Pen, t: number) => void> = {
    2: rise('rgba(150,210,255,A)'),
    101: slash('rgba(255,196,120,A)', 1),
    111: slash('rgba(130,214,255,A)', 2),
    121: blaze('rgba(255,90,24,A)', 'rgba(255,220,110,A)'),
    201: bolt('rgba(130,150,255,A)'),
    211: shards('rgba(110,205,255,A)'),
    221: blaze('rgba(255,110,30,A)', 'rgba(255,236,140,A)'),
    301: blaze('rgba(255,140,40,A)', 'rgba(255,226,120,A)'),
    311: blaze('rgba(90,190,40,A)', 'rgba(200,250,110,A)'),
    321: rise('rgba(120,240,170,A)'),
    331: rise('rgba(255,200,80,A)'),
  };
  // The id serves as both folder and file name, as in skill/101/101. The shared room is tall
  // because a bolt starts 240 above the origin.
  return Object.entries(painters).map(([id, paint]) =>
    effect(`skill/${id}/${id}`, 9, 60, [130, 250, 130, 80], paint),
  );
}

/** Lights and marks on the ground, around figures and in windows. */
export function effectSheets(): SheetPlan[] {
  const portal = (pen: Pen, t: number) => {
    glow(pen, 0, -4, 70, 'rgba(90,190,255,A)', 0.45);
    // Three waves run a third of a cycle apart. At t 0 their radii are 26, about 37 and about 49;
    // a wave is almost transparent at 60, where it jumps back to 26.
    for (let i = 0; i < 3; i++)
      ring(pen, 26 + ((t + i / 3) % 1) * 34, 0.42, `rgba(170,230,255,${0.9 * (1 - ((t + i / 3) % 1))})`, 2.5);
    sparks(pen, t, 16, 40, 110, 'rgba(190,240,255,A)');
  };
  const hit = (color: string) => (pen: Pen, t: number) => {
    glow(pen, 0, -46, 14 + t * 36, color, 0.85 * (1 - t));
    for (let i = 0; i < 9; i++) {
      const angle = (i / 9) * TURN + 0.3;
      // The rays move outwards while they shorten: at t 0.5 they run from 19 to 27 units from the
      // centre.
      const from = 6 + t * 26;
      pen.beginPath();
      pen.moveTo(Math.cos(angle) * from, -46 + Math.sin(angle) * from);
      pen.lineTo(Math.cos(angle) * (from + 16 * (1 - t)), -46 + Math.sin(angle) * (from + 16 * (1 - t)));
      pen.strokeStyle = color.replace('A', `${1 - t}`);
      pen.lineWidth = 3 * (1 - t) + 0.5;
      pen.lineCap = 'round';
      pen.stroke();
    }
  };
  const aura = (color: string) => (pen: Pen, t: number) => {
    glow(pen, 0, -150, 240, color, 0.28 + 0.08 * Math.sin(t * TURN));
    ring(pen, 130 + 8 * Math.sin(t * TURN), 0.3, color.replace('A', '0.6'), 3);
    // Scaling after the glow and the ring enlarges the sparks alone: their rise of 150 becomes
    // 360, still within the room of 420.
    pen.scale(2.4, 2.4);
    sparks(pen, t, 22, 62, 150, color);
  };
  return [
    effect('npc/100/100', 10, 90, room(90, 160), portal),
    effect('effect/13/13', 8, 120, room(40, 60), (pen, t) => {
      glow(pen, 0, 22, 22, 'rgba(120,220,255,A)', 0.3 + 0.12 * Math.sin(t * TURN));
      sparks(pen, t, 4, 16, 44, 'rgba(160,230,255,A)');
    }),
    effect('effect/21/21', 7, 60, room(44), (pen, t) => {
      ring(pen, 6 + t * 26, 0.5, `rgba(255,225,130,${1 - t})`, 3);
      ring(pen, 2 + t * 14, 0.5, `rgba(255,250,220,${1 - t})`, 2);
    }),
    effect('effect/15/15', 10, 80, room(90, 200), (pen, t) => {
      glow(pen, 0, -50, 70, 'rgba(255,220,120,A)', 0.5 * (1 - t));
      sparks(pen, t, 20, 40, 150, 'rgba(255,230,150,A)');
    }),
    effect('effect/100/100', 8, 70, room(60, 120), hit('rgba(255,190,90,A)')),
    effect('effect/111/111', 8, 100, room(50), (pen, t) => {
      ring(pen, 34 + 2 * Math.sin(t * TURN), 0.46, 'rgba(255,80,60,0.9)', 2.5);
      ring(pen, 28, 0.46, 'rgba(255,170,120,0.5)', 1.5);
    }),
    effect('effect/112/112', 8, 100, room(50), (pen, t) => {
      ring(pen, 34 + 2 * Math.sin(t * TURN), 0.46, 'rgba(110,220,110,0.9)', 2.5);
      ring(pen, 28, 0.46, 'rgba(190,255,180,0.5)', 1.5);
    }),
    effect('effect/131/131', 8, 110, room(40, 60), (pen, t) => {
      const y = -18 + Math.sin(t * TURN) * 4;
      glow(pen, 0, y, 30, 'rgba(255,200,60,A)', 0.55);
      pen.lineCap = 'round';
      // The same path is stroked from wide to narrow, so the dark colour remains as an outline
      // around the two lighter ones.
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
        // The round caps turn this tiny line into a dot below the bar.
        pen.lineTo(0, y + 14.1);
        pen.stroke();
      }
    }),
    effect('effect/501/501', 8, 110, room(50, 80), (pen, t) => {
      pen.fillStyle = '#3f7a35';
      for (let i = -2; i <= 2; i++) {
        pen.beginPath();
        // The outer leaves sit lower and lean further: i = 2 is centred at -8, the middle one at
        // -12.
        pen.ellipse(i * 7, -12 - Math.abs(i) * -2, 4, 15, i * 0.35 + Math.sin(t * TURN) * 0.04, 0, TURN);
        pen.fill();
      }
      for (const [x, y] of [
        [0, -28],
        [-12, -20],
        [12, -21],
      ]) {
        glow(pen, x, y, 9, 'rgba(255,190,240,A)', 0.55 + 0.25 * Math.sin(t * TURN));
        pen.fillStyle = '#ff9ed2';
        pen.beginPath();
        pen.arc(x, y, 4, 0, TURN);
        pen.fill();
      }
    }),
    effect('effect/600/600', 8, 70, room(60, 120), hit('rgba(255,110,80,A)')),
    ...skillEffects(),
    effect('uieff/11001/11001', 12, 90, room(330, 420), aura('rgba(255,150,80,A)')),
    effect('uieff/11002/11002', 12, 90, room(330, 420), aura('rgba(110,180,255,A)')),
    effect('uieff/11003/11003', 12, 90, room(330, 420), aura('rgba(140,240,150,A)')),
  ];
}
