import type { Canvas } from '@napi-rs/canvas';
import type { Pen } from '../../../drawing/art';
import { random } from '../../../drawing/paint';
import { paintGround } from './ground';
import { paintDot, paintSquare } from './pavement';
import { CELL_HEIGHT, type MapPlan, type Prop } from './plan';
import { FOOT, propPicture } from './props';

interface Shadow {
  halfWidth: number;
  halfHeight: number;
}

/** The shadow of each kind of prop, in pixels. */
const SHADOWS: Partial<Record<Prop['kind'], Shadow>> = {
  tree: { halfWidth: 66, halfHeight: 27 },
  blossom: { halfWidth: 66, halfHeight: 27 },
  pine: { halfWidth: 48, halfHeight: 20 },
  bush: { halfWidth: 32, halfHeight: 13 },
  rock: { halfWidth: 38, halfHeight: 15 },
  house: { halfWidth: 210, halfHeight: 70 },
  lamp: { halfWidth: 16, halfHeight: 6 },
  banner: { halfWidth: 14, halfHeight: 6 },
  lion: { halfWidth: 34, halfHeight: 14 },
  crates: { halfWidth: 40, halfHeight: 16 },
  fountain: { halfWidth: 106, halfHeight: 50 },
  well: { halfWidth: 54, halfHeight: 22 },
  stall: { halfWidth: 80, halfHeight: 28 },
};

const FLOWER_COLORS = ['#ffe27a', '#ff9fb2', '#ffffff', '#b9a4ff'];

/** Paints a whole map: the ground, and the props on it. */
export function paintMap(plan: MapPlan): Canvas {
  const canvas = paintGround(plan);
  const pen = canvas.getContext('2d');
  const next = random(plan.seed * 31);
  for (const square of plan.squares) paintSquare(pen, square, next);
  // Props in front cover those behind them.
  const props = [...plan.props].sort((a, b) => a.y - b.y);
  // All shadows are painted first, so that none falls on another prop.
  for (const prop of props) paintUnderProp(pen, prop);
  for (const prop of props) paintProp(pen, prop);
  return canvas;
}

/** Moves the pen to the foot of a prop and scales it while `paint` runs. */
function withPenAt(pen: Pen, { x, y, size }: Prop, paint: () => void): void {
  pen.save();
  pen.translate(x, y + CELL_HEIGHT / 2);
  pen.scale(size, size);
  paint();
  pen.restore();
}

/** Paints what lies flat on the ground: the shadow of a prop, or flowers. */
function paintUnderProp(pen: Pen, prop: Prop): void {
  const shadow = SHADOWS[prop.kind];
  if (shadow) withPenAt(pen, prop, () => paintShadow(pen, shadow));
  if (prop.kind === 'flowers') withPenAt(pen, prop, () => paintFlowers(pen, random(prop.seed)));
}

function paintProp(pen: Pen, prop: Prop): void {
  const picture = propPicture(prop);
  if (picture) withPenAt(pen, prop, () => pen.drawImage(picture, -FOOT.x, -FOOT.y));
  if (prop.kind === 'lamp') withPenAt(pen, prop, () => paintLight(pen));
}

/** The light around a street lamp. */
function paintLight(pen: Pen): void {
  const light = pen.createRadialGradient(0, -80, 2, 0, -80, 74);
  light.addColorStop(0, 'rgba(255,214,130,0.6)');
  light.addColorStop(1, 'rgba(255,190,90,0)');
  pen.fillStyle = light;
  pen.fillRect(-80, -160, 160, 160);
}

/** Paints a shadow with soft edges. It falls to the right. */
function paintShadow(pen: Pen, { halfWidth, halfHeight }: Shadow): void {
  const gradient = pen.createRadialGradient(0, 0, 1, 0, 0, halfWidth);
  gradient.addColorStop(0, 'rgba(10,16,6,0.5)');
  gradient.addColorStop(0.7, 'rgba(10,16,6,0.3)');
  gradient.addColorStop(1, 'rgba(10,16,6,0)');
  pen.save();
  pen.translate(halfWidth * 0.24, 0);
  pen.scale(1, halfHeight / halfWidth);
  pen.fillStyle = gradient;
  pen.fillRect(-halfWidth, -halfWidth, halfWidth * 2, halfWidth * 2);
  pen.restore();
}

function paintFlowers(pen: Pen, next: () => number): void {
  for (let i = 0; i < 9; i++) {
    const x = (next() - 0.5) * 56;
    const y = (next() - 0.5) * 26;
    pen.strokeStyle = '#3f6e2a';
    pen.lineWidth = 1.4;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x, y - 7);
    pen.stroke();
    paintDot(pen, x, y - 8, 2.8, 2.3, FLOWER_COLORS[i % FLOWER_COLORS.length]);
  }
}
