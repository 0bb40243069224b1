import type { Pen } from '../../../drawing/art';
import type { Painter } from '../../../drawing/icons/fit';
import { itemIcons } from '../../../drawing/icons/items';
import { artifactIcons } from '../../../drawing/icons/souls';
import { glow, ring, shine, sparks, swell, TURN, tint } from '../../../drawing/light';
import { text } from '../../../drawing/paint';
import type { SheetPlan } from '../sheets';
import { effect, room } from './effect';

const GOLD = 'rgba(255,214,120,A)';
const GREY = 'rgba(168,150,160,A)';

/** A word that appears large, shrinks like a stamp, and fades. */
function word(pen: Pen, t: number, letters: string, fill: string, edge: string): void {
  const size = 1 + Math.max(0.25 - t, 0) * 5;
  pen.save();
  pen.scale(size, size);
  pen.globalAlpha = Math.min(t * 5, 1, (1 - t) * 5);
  text(pen, letters, 0, 0, 54, fill, edge, 9);
  pen.restore();
}

function success(pen: Pen, t: number): void {
  glow(pen, 0, 0, 150, GOLD, 0.8 * swell(t));
  for (let i = 0; i < 20; i++) {
    const angle = (i / 20) * TURN;
    const from = 40 + t * 90;
    const to = 70 + t * 100;
    shine(pen, GOLD, 3 * (1 - t), 1 - t, (path) => {
      path.moveTo(Math.cos(angle) * from, Math.sin(angle) * from);
      path.lineTo(Math.cos(angle) * to, Math.sin(angle) * to);
    });
  }
  ring(pen, 40 + t * 120, 1, `rgba(255,236,170,${1 - t})`, 4);
  word(pen, t, '成功', '#fff0b8', '#7a3208');
}

/** The light fades and splinters fall. */
function failure(pen: Pen, t: number): void {
  glow(pen, 0, 0, 120, GREY, 0.55 * (1 - t));
  for (let i = 0; i < 16; i++) {
    const angle = (i / 16) * TURN + i;
    const reach = 30 + t * 90;
    const x = Math.cos(angle) * reach;
    const y = Math.sin(angle) * reach * 0.6 + t * t * 90;
    pen.fillStyle = `rgba(190,170,170,${1 - t})`;
    pen.fillRect(x, y, 7 - i * 0.2, 5);
  }
  word(pen, t, '失败', '#e4dce0', '#3a2028');
}

/** Light runs over the old and the new attributes. It begins left of the origin's middle, where the window puts it. */
function recast(pen: Pen, t: number): void {
  const middle = 158;
  const reach = 318;
  const height = 170;
  const x = middle + (t * 2 - 1) * reach;
  pen.globalCompositeOperation = 'lighter';
  const band = pen.createLinearGradient(x - 110, 0, x + 26, 0);
  band.addColorStop(0, tint(GOLD, 0));
  band.addColorStop(0.8, tint(GOLD, 0.6 * swell(t)));
  band.addColorStop(1, tint(GOLD, 0));
  pen.fillStyle = band;
  pen.fillRect(x - 110, -20, 136, height);
  for (let i = 0; i < 16; i++) {
    const age = (i * 0.37) % 1;
    const y = -20 + ((i * 0.618) % 1) * height;
    glow(pen, x - age * 120, y, 5 * (1 - age) + 1.5, GOLD, (1 - age) * swell(t));
  }
}

/** The word "insured" in a ring of light. */
function insured(pen: Pen, t: number): void {
  glow(pen, 0, 0, 150, GOLD, 0.7 * swell(t));
  ring(pen, 96 + 24 * t, 1, `rgba(255,226,150,${swell(t)})`, 5);
  word(pen, t, '已投保', '#fff0b8', '#7a3208');
}

/**
 * How the window shows each decoration: its scale, and how far it is moved to the right and down. `floating` undoes it,
 * so that all decorations look the same.
 */
const PLACES = [
  [1, 10, 0],
  [1, -40, -120],
  [0.9, 5, -80],
  [0.8, -10, -210],
  [0.7, 10, -260],
  [0.8, 10, -100],
] as const;
const PIECE = 2.6;

export const floating =
  (icon: Painter, [scale, x, y]: readonly [scale: number, x: number, y: number] = [1, 0, 0]) =>
  (pen: Pen, t: number): void => {
    pen.translate(-x / scale, -y / scale);
    pen.scale(1 / scale, 1 / scale);
    const lift = Math.sin(t * TURN) * 7;
    glow(pen, 0, 0, 130, 'rgba(255,150,70,A)', 0.7);
    glow(pen, 0, lift, 80, 'rgba(255,240,200,A)', 0.5);
    pen.save();
    pen.translate(0, 96);
    ring(pen, 78, 0.28, 'rgba(255,206,130,0.75)', 3);
    sparks(pen, t, 14, 78, 130, GOLD);
    pen.restore();
    pen.translate(-30 * PIECE, lift - 30 * PIECE);
    pen.scale(PIECE, PIECE);
    icon(pen);
  };

/** Effects of the forge: success, failure, recasting, insurance, then the decorations and the artifacts. */
export const forging = (): SheetPlan[] => [
  effect('uieff/82/82', 18, 60, room(190), success),
  effect('uieff/83/83', 18, 60, room(190), failure),
  effect('uieff/91/91', 14, 50, [290, 30, 510, 160], recast),
  effect('uieff/1002/1002', 18, 60, room(160), insured),
  ...PLACES.map((place, i) =>
    effect(`showa/${8001 + i}/${8001 + i}`, 16, 80, [200, 210, 200, 560], floating(itemIcons[51 + i], place)),
  ),
  ...artifactIcons.map((icon, i) =>
    effect(`showa/${8101 + i}/${8101 + i}`, 16, 80, room(210), floating(icon)),
  ),
];
