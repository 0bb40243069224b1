import type { Pen } from '../../../drawing/art';
import { armed, cloths, weapons } from '../../../drawing/figures/looks';
import { glow, pool, ring, sparks, swell, TURN } from '../../../drawing/light';
import type { SheetPlan } from '../sheets';
import { effect } from './effect';

const BLUE = 'rgba(130,205,255,A)';
const WHITE = 'rgba(240,250,255,A)';
/** The companion who appears. */
const FIGURE = { ...cloths[3001], weapon: weapons[310_013] };
const ZOOM = 2.1;

/** A column of light that fades out at the top. */
function pillar(pen: Pen, width: number, height: number, alpha: number): void {
  pen.save();
  pen.translate(0, -height * 0.42);
  pen.scale(width / height, 1);
  glow(pen, 0, 0, height * 0.6, BLUE, alpha);
  glow(pen, 0, 0, height * 0.5, WHITE, alpha * 0.5);
  pen.restore();
}

/** Light gathers and rises before a companion appears. */
function calling(pen: Pen, t: number): void {
  pool(pen, 0, 0, 120, BLUE, 0.7);
  for (let i = 0; i < 3; i++) {
    const age = (t + i / 3) % 1;
    ring(pen, 96 - age * 40, 0.34, `rgba(200,234,255,${swell(age)})`, 3, -age * 210);
  }
  pillar(pen, 90 + 12 * Math.sin(t * TURN), 260, 0.8);
  sparks(pen, t, 26, 84, 200, BLUE);
}

/** The column of light opens, and the companion stands in it. */
function arriving(pen: Pen, t: number): void {
  const opened = Math.min(t * 5, 1);
  const fade = t > 0.9 ? (1 - t) * 10 : 1;
  pool(pen, 0, 0, 130, BLUE, 0.8 * fade);
  pillar(pen, 110 + opened * 130, 320, 0.85 * (1 - opened * 0.45) * fade);
  pen.save();
  pen.globalAlpha = Math.min(Math.max(t * 8 - 0.6, 0), 1) * fade;
  pen.scale(ZOOM, ZOOM);
  armed(pen, FIGURE, 's', (t * 3) % 1, 4, ZOOM);
  pen.restore();
  for (let i = 0; i < 2; i++) {
    const age = Math.min(t * 3 - i * 0.4, 1);
    if (age > 0) ring(pen, 40 + age * 110, 0.34, `rgba(220,242,255,${1 - age})`, 5 * (1 - age) + 0.5);
  }
  glow(pen, 0, -120, 150, WHITE, 0.95 * (1 - opened));
  sparks(pen, t * 2, 20, 100, 220, BLUE);
}

/** The draw of a companion: waiting, and his appearance. */
export const callings = (): SheetPlan[] => [
  effect('uieff/51/51', 12, 80, [150, 270, 150, 70], calling),
  effect('uieff/52/52', 24, 125, [170, 310, 170, 80], arriving),
];
