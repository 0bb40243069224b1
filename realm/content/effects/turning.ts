/*
 * Paints the lights, wheels and bursts for the windows of reincarnation and the dragon soul.
 * `turnings` lists the sheets, with small painters written in place. `around` is also used for the
 * buttons of money and offers, so a change to it shows there too. Most painters add light to light
 * with the `lighter` mode, so overlapping glows get brighter.
 */
import type { Pen } from '../../../drawing/art';
import { flames, glow, pool, ring, shine, sparks, swell, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const GOLD = 'rgba(255,214,120,A)';
const BLUE = 'rgba(130,190,255,A)';
const VIOLET = 'rgba(190,130,255,A)';

/** Two lights that run around a button. */
export const around =
  (wide: number, tall: number, color: string) =>
  (pen: Pen, t: number): void => {
    pen.globalCompositeOperation = 'lighter';
    const whole = 2 * (wide + tall);
    // Turns a share of the border into a point, clockwise from the top left corner. With 130 by 44
    // the border is 348 long, so a share of 0.5 gives 174 and lands on the bottom right corner.
    const onBorder = (share: number): [x: number, y: number] => {
      // In JavaScript the remainder of a negative number is negative. The tail of the first light
      // has shares below 0, and adding 1 turns -0.2 into 0.8.
      const way = (((share % 1) + 1) % 1) * whole;
      if (way < wide) return [way - wide / 2, -tall / 2];
      if (way < wide + tall) return [wide / 2, way - wide - tall / 2];
      if (way < 2 * wide + tall) return [wide / 2 - (way - wide - tall), tall / 2];
      return [-wide / 2, tall / 2 - (way - 2 * wide - tall)];
    };
    // The two lights start half a border apart and each runs half of it, so at t = 1 they have
    // swapped places and the effect can repeat.
    for (const start of [0, 0.5]) {
      for (let i = 0; i < 34; i++)
        glow(pen, ...onBorder(start + t / 2 - (i / 34) * 0.28), 6 - i * 0.12, color, 0.6 * (1 - i / 34));
    }
  };

/** Two circles of light that turn behind the reincarnation level. */
function wheel(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  glow(pen, 0, 0, 190, BLUE, 0.3);
  for (const [radius, spokes, way, color] of [
    [168, 12, 1, GOLD],
    [130, 8, -1, VIOLET],
  ] as const) {
    // `ring` gets a finished colour here, so the letter A is replaced by an opacity. `glow` and
    // `shine` take the colour with the letter still in it.
    ring(pen, radius, 1, color.replace('A', '0.4'), 1.6);
    for (let i = 0; i < spokes; i++) {
      // Each light moves on by one spoke, and `way` sets the direction. All spokes of a circle
      // look alike, so the end matches the start.
      const angle = ((i + t * way) / spokes) * TURN;
      const at = (reach: number) => [Math.cos(angle) * reach, Math.sin(angle) * reach] as const;
      glow(pen, ...at(radius), 9, color, 0.9);
      shine(pen, color, 1.6, 0.5, (path) => {
        path.moveTo(...at(radius - 22));
        path.lineTo(...at(radius + 10));
      });
    }
  }
}

/** The player reincarnates: light gathers and bursts. */
function rebirth(pen: Pen, t: number): void {
  pen.globalCompositeOperation = 'lighter';
  // The first 35% of the time gathers the light and the rest bursts it. While it gathers, `bursts`
  // is exactly 0, and the code below uses that as a test for the phase.
  const gathers = Math.min(t / 0.35, 1);
  const bursts = Math.max((t - 0.35) / 0.65, 0);
  for (let i = 0; i < 26; i++) {
    const angle = (i / 26) * TURN + t * 2;
    // The lights close in from 202 to 12, then fly out from 30 to 220.
    const reach = bursts ? 30 + bursts * 190 : 190 * (1 - gathers) + 12;
    const strength = bursts ? 1 - bursts : gathers;
    glow(pen, Math.cos(angle) * reach, Math.sin(angle) * reach, 13, i % 2 ? GOLD : BLUE, strength);
    if (!bursts) continue;
    shine(pen, GOLD, 3.4 * (1 - bursts), 1 - bursts, (path) => {
      path.moveTo(Math.cos(angle) * reach * 0.4, Math.sin(angle) * reach * 0.4);
      path.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
    });
  }
  glow(pen, 0, 0, 60 + 110 * swell(t), 'rgba(255,250,224,A)', swell(t));
  if (bursts) {
    // The second ring follows 0.2 behind the first. The lower limit keeps its radius from going
    // negative before it starts.
    for (const late of [0, 0.2])
      ring(pen, Math.max(bursts - late, 0) * 220, 1, `rgba(255,230,150,${1 - bursts})`, 5);
  }
}

/** Diamonds that fly out of a fire. */
function burst(pen: Pen, t: number): void {
  pen.save();
  pen.translate(0, 60);
  flames(pen, t, [190, 40, 250], ['rgba(255,90,50,A)', 'rgba(255,220,120,A)'], 90, swell(t));
  // Moves the origin back from the foot of the fire to the middle, from where the diamonds fly.
  pen.restore();
  glow(pen, 0, 0, 300, GOLD, 0.7 * swell(t));
  for (let i = 0; i < 30; i++) {
    // The extra radian for each index scatters the diamonds, so their repeating sizes and speeds
    // don't line up around the circle.
    const angle = (i / 30) * TURN + i;
    const reach = t * (180 + (i % 5) * 34);
    const size = 9 + (i % 4) * 4;
    pen.save();
    // Solid until t = 0.5, then fading: t = 0.75 gives 0.5.
    pen.globalAlpha = Math.min((1 - t) * 2, 1);
    pen.translate(Math.cos(angle) * reach, Math.sin(angle) * reach * 0.8 + t * t * 70);
    pen.rotate(angle + t * 5);
    pen.beginPath();
    // A kite with its widest point above the middle. On an empty path the first `lineTo` only sets
    // the starting point.
    for (const [x, y] of [
      [0, -1],
      [0.7, -0.2],
      [0, 1],
      [-0.7, -0.2],
    ])
      pen.lineTo(x * size, y * size);
    pen.closePath();
    pen.fillStyle = ['#d8f4ff', '#8cd0ff', '#ffd8fa'][i % 3];
    pen.fill();
    pen.strokeStyle = '#ffffff';
    pen.stroke();
    pen.restore();
  }
}

/** Effects of the windows of reincarnation and of the dragon soul. */
export const turnings = (): SheetPlan[] => [
  // Light around buttons of three sizes.
  effect('uieff/2/2', 16, 70, room(90, 40), around(130, 44, GOLD)),
  effect('uieff/4/4', 16, 70, room(70, 34), around(104, 34, GOLD)),
  // Light around a round button.
  effect('uieff/6/6', 12, 80, room(44), (pen, t) => {
    pen.globalCompositeOperation = 'lighter';
    for (let i = 0; i < 48; i++) {
      // Even indexes draw one light and its tail, odd ones the light on the other side. Each tail
      // covers a little less than a third of the circle.
      const angle = (t / 2 + (i % 2) / 2 - i / 160) * TURN;
      glow(pen, Math.cos(angle) * 29, Math.sin(angle) * 29, 6 - i * 0.08, GOLD, 0.6 * (1 - i / 48));
    }
  }),
  effect('uieff/5001/5001', 15, 90, room(220), rebirth),
  effect('uieff/6001/6001', 16, 90, room(200), wheel),
  // A spark.
  effect('uieff/6002/6002', 10, 60, room(50), (pen, t) => {
    glow(pen, 0, 0, 34, GOLD, 0.8);
    glow(pen, 0, 0, 12, 'rgba(255,255,255,A)', 1);
    sparks(pen, t, 10, 20, 24, GOLD);
  }),
  // A star that the player has earned.
  effect('uieff/6003/6003', 14, 80, room(44), (pen, t) => {
    pool(pen, 0, 0, 34, GOLD, 0.6);
    pen.beginPath();
    for (let i = 0; i < 10; i++) {
      // Ten corners alternate between outer and inner reach, which gives five points. The quarter
      // turn taken off below puts the first point at the top.
      const reach = i % 2 ? 8.5 : 20;
      const angle = (i / 10) * TURN - TURN / 4;
      pen.lineTo(Math.cos(angle) * reach, Math.sin(angle) * reach);
    }
    pen.closePath();
    // The bright centre sits up and to the left, so the star looks lit from there.
    const light = pen.createRadialGradient(-4, -6, 1, 0, 0, 22);
    light.addColorStop(0, '#fffbe0');
    light.addColorStop(0.5, '#ffc94a');
    light.addColorStop(1, '#c06a10');
    pen.fillStyle = light;
    pen.fill();
    pen.strokeStyle = '#6c3404';
    pen.lineWidth = 1.4;
    pen.stroke();
    glow(pen, Math.cos(t * TURN) * 12, Math.sin(t * TURN) * 12, 9, 'rgba(255,255,240,A)', 0.8);
  }),
  effect('uieff/7031/7031', 12, 100, room(310, 300, 260), burst),
];
