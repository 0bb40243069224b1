import type { Canvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { tone } from '../../../drawing/figures/brush';
import { random } from '../../../drawing/paint';
import { paintGround } from './ground';
import { CELL_HEIGHT, CELL_WIDTH, type MapPlan, type Point, type Prop } from './plan';
import { FOOT, propPicture } from './props';

type Random = () => number;

/** Shadows by kind: half width, half height. */
const SHADOWS: Partial<Record<Prop['kind'], [number, number]>> = {
  tree: [66, 27],
  blossom: [66, 27],
  pine: [48, 20],
  bush: [32, 13],
  rock: [38, 15],
  house: [210, 70],
  lamp: [16, 6],
  banner: [14, 6],
  lion: [34, 14],
  crates: [40, 16],
  fountain: [106, 50],
  well: [54, 22],
  stall: [80, 28],
};

/** Paints the whole ground of a map, with everything that stands on it. */
export function paintMap(plan: MapPlan): Canvas {
  const canvas = paintGround(plan);
  const pen = canvas.getContext('2d');
  const next = random(plan.seed * 31);
  for (const { from, to } of plan.squares) paintSquare(pen, from, to, next);
  const props = [...plan.props].sort((a, b) => a.y - b.y);
  const at = ({ x, y, size }: Prop, paint: () => void) => {
    pen.save();
    pen.translate(x, y + CELL_HEIGHT / 2);
    pen.scale(size, size);
    paint();
    pen.restore();
  };
  // All shadows lie under everything that stands.
  for (const prop of props) {
    const shadow = SHADOWS[prop.kind];
    if (shadow) at(prop, () => groundShadow(pen, ...shadow, shadow[0] * 0.24));
    if (prop.kind === 'flowers') at(prop, () => paintFlowers(pen, random(prop.seed)));
  }
  for (const prop of props) {
    const picture = propPicture(prop);
    if (picture) at(prop, () => pen.drawImage(picture, -FOOT.x, -FOOT.y));
    if (prop.kind === 'lamp') at(prop, () => paintGlow(pen));
  }
  return canvas;
}

function paintGlow(pen: Pen): void {
  const light = pen.createRadialGradient(0, -80, 2, 0, -80, 74);
  light.addColorStop(0, 'rgba(255,214,130,0.6)');
  light.addColorStop(1, 'rgba(255,190,90,0)');
  pen.fillStyle = light;
  pen.fillRect(-80, -160, 160, 160);
}

function blob(pen: Pen, x: number, y: number, rx: number, ry: number, color: string): void {
  pen.fillStyle = color;
  pen.beginPath();
  pen.ellipse(x, y, rx, ry, 0, 0, Math.PI * 2);
  pen.fill();
}

function paintSquare(pen: Pen, from: Point, to: Point, next: Random): void {
  const [x1, y1] = [from.x * CELL_WIDTH, from.y * CELL_HEIGHT];
  const [x2, y2] = [(to.x + 1) * CELL_WIDTH, (to.y + 1) * CELL_HEIGHT];
  const [w, h] = [CELL_WIDTH * 0.86, CELL_HEIGHT * 0.95];
  for (let row = 0, y = y1 - h; y < y2 + h; y += h, row++) {
    for (let x = x1 - w + (row % 2) * (w / 2); x < x2 + w; x += w) {
      const light = 0.8 + next() * 0.3;
      const rim = Math.min(x - x1, x2 - x - w, (y - y1) * 1.6, (y2 - y - h) * 1.6);
      // The outermost stones have sunk into the ground here and there.
      if (rim < w && next() > 0.4 + rim / w / 2) continue;
      pen.fillStyle = 'rgba(44,36,26,0.55)';
      pen.beginPath();
      pen.roundRect(x, y + 0.5, w, h + 1.5, 6);
      pen.fill();
      pen.fillStyle = tone('#a89c86', light);
      pen.beginPath();
      pen.roundRect(x + 1.5, y + 1.5, w - 3, h - 3, 5);
      pen.fill();
      pen.fillStyle = 'rgba(255,248,226,0.16)';
      pen.fillRect(x + 5, y + 2.5, w - 11, 1.6);
      for (let i = 0; i < 9; i++)
        blob(
          pen,
          x + 4 + next() * (w - 8),
          y + 4 + next() * (h - 8),
          1 + next() * 3,
          0.8 + next(),
          next() > 0.5 ? 'rgba(60,50,36,0.16)' : 'rgba(255,246,220,0.14)',
        );
      if (next() > 0.88) blob(pen, x + next() * w, y + h, 7, 2.5, 'rgba(92,120,56,0.7)');
    }
  }
  paintRose(pen, (x1 + x2) / 2, (y1 + y2) / 2, next);
}

/** Rings of the round pavement: inner and outer reach, number of stones, their colour. */
const ROSE: readonly [inner: number, outer: number, stones: number, color: string][] = [
  [172, 200, 44, '#8c7f6a'],
  [138, 170, 32, '#b9ab90'],
  [112, 136, 28, '#7b6f60'],
  [62, 110, 16, '#b3a58c'],
];

/** A compass rose of cut stones in the middle of the square. */
function paintRose(pen: Pen, x: number, y: number, next: Random): void {
  const stone = (color: string, path: () => void) => {
    pen.beginPath();
    path();
    pen.closePath();
    pen.fillStyle = tone(color, 0.9 + next() * 0.18);
    pen.fill();
    pen.strokeStyle = 'rgba(46,38,28,0.6)';
    pen.lineWidth = 2;
    pen.stroke();
  };
  pen.save();
  pen.translate(x, y);
  pen.scale(1, 0.5);
  for (const [inner, outer, stones, color] of ROSE)
    for (let i = 0; i < stones; i++) {
      const [from, to] = [(i / stones) * Math.PI * 2, ((i + 1) / stones) * Math.PI * 2];
      stone(color, () => {
        pen.arc(0, 0, outer, from, to);
        pen.arc(0, 0, inner, to, from, true);
      });
    }
  const at = (turn: number, reach: number) =>
    [Math.cos(turn * Math.PI) * reach, Math.sin(turn * Math.PI) * reach] as const;
  for (const [shift, reach, light, dark] of [
    [0.25, 92, '#a89878', '#6f6350'],
    [0, 134, '#e0c890', '#8a6c3c'],
  ] as const)
    for (let i = 0; i < 4; i++)
      for (const side of [-1, 1])
        stone(side < 0 ? light : dark, () => {
          const turn = i / 2 + shift;
          pen.moveTo(0, 0);
          pen.lineTo(...at(turn, reach));
          pen.lineTo(...at(turn + side * 0.25, reach * 0.3));
        });
  stone('#d8c08a', () => pen.arc(0, 0, 17, 0, Math.PI * 2));
  // Worn by many feet.
  for (let i = 0; i < 900; i++) {
    const [turn, reach] = [next() * 2, Math.sqrt(next()) * 198];
    const color = next() > 0.5 ? 'rgba(60,50,36,0.2)' : 'rgba(255,246,220,0.16)';
    blob(pen, ...at(turn, reach), 1 + next() * 3.4, 1.4 + next() * 1.4, color);
  }
  pen.restore();
}

function groundShadow(pen: Pen, rx: number, ry: number, dx = 10): void {
  const soft = pen.createRadialGradient(0, 0, 1, 0, 0, rx);
  soft.addColorStop(0, 'rgba(10,16,6,0.5)');
  soft.addColorStop(0.7, 'rgba(10,16,6,0.3)');
  soft.addColorStop(1, 'rgba(10,16,6,0)');
  pen.save();
  pen.translate(dx, 0);
  pen.scale(1, ry / rx);
  pen.fillStyle = soft;
  pen.fillRect(-rx, -rx, rx * 2, rx * 2);
  pen.restore();
}

function paintFlowers(pen: Pen, next: Random): void {
  for (let i = 0; i < 9; i++) {
    const [x, y] = [(next() - 0.5) * 56, (next() - 0.5) * 26];
    pen.strokeStyle = '#3f6e2a';
    pen.lineWidth = 1.4;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x, y - 7);
    pen.stroke();
    blob(pen, x, y - 8, 2.8, 2.3, ['#ffe27a', '#ff9fb2', '#ffffff', '#b9a4ff'][i % 4]);
  }
}
