import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { random } from '../../../layouts/art/paint';
import { type Pen, tone } from '../figures/brush';
import { CELL_HEIGHT, CELL_WIDTH, center, type MapPlan, type Point, type Prop } from './plan';

type Random = () => number;

const GRASS = ['#5f8a3c', '#6d9a44', '#527c36', '#7aa550', '#4b7432'];

/** Paints the whole ground of a map, with everything that stands on it. */
export function paintMap(plan: MapPlan): Canvas {
  const width = plan.columns * CELL_WIDTH;
  const height = plan.rows * CELL_HEIGHT;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext('2d');
  const next = random(plan.seed * 31);
  paintGrass(pen, width, height, next);
  for (const road of plan.roads) paintRoad(pen, road.points.map(center), road.width, next);
  for (const water of plan.waters) paintWater(pen, water, next);
  for (const { from, to } of plan.squares) paintSquare(pen, from, to, next);
  for (const prop of [...plan.props].sort((a, b) => a.y - b.y)) {
    pen.save();
    pen.translate(prop.x, prop.y + CELL_HEIGHT / 2);
    pen.scale(prop.size, prop.size);
    PAINTERS[prop.kind](pen, random(prop.seed));
    pen.restore();
  }
  return canvas;
}

function blob(pen: Pen, x: number, y: number, rx: number, ry: number, color: string): void {
  pen.fillStyle = color;
  pen.beginPath();
  pen.ellipse(x, y, rx, ry, 0, 0, Math.PI * 2);
  pen.fill();
}

function paintGrass(pen: Pen, width: number, height: number, next: Random): void {
  pen.fillStyle = GRASS[0];
  pen.fillRect(0, 0, width, height);
  const area = (width * height) / 1e6;
  for (let i = 0; i < area * 60; i++) {
    pen.globalAlpha = 0.07 + next() * 0.12;
    blob(
      pen,
      next() * width,
      next() * height,
      60 + next() * 220,
      30 + next() * 110,
      GRASS[Math.floor(next() * GRASS.length)],
    );
  }
  pen.globalAlpha = 1;
  pen.lineCap = 'round';
  for (let i = 0; i < area * 1900; i++) {
    const x = next() * width;
    const y = next() * height;
    const lean = (next() - 0.5) * 5;
    pen.strokeStyle = next() > 0.5 ? 'rgba(150,190,90,0.5)' : 'rgba(44,74,28,0.4)';
    pen.lineWidth = 1;
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + lean, y - 4 - next() * 5);
    pen.stroke();
  }
}

function trace(pen: Pen, points: readonly Point[]): void {
  pen.beginPath();
  pen.moveTo(points[0].x, points[0].y);
  for (let i = 1; i < points.length - 1; i++) {
    const [point, after] = [points[i], points[i + 1]];
    pen.quadraticCurveTo(point.x, point.y, (point.x + after.x) / 2, (point.y + after.y) / 2);
  }
  const last = points[points.length - 1];
  pen.lineTo(last.x, last.y);
}

function paintRoad(pen: Pen, points: readonly Point[], width: number, next: Random): void {
  pen.lineCap = 'round';
  pen.lineJoin = 'round';
  for (const [share, color] of [
    [1.35, 'rgba(92,84,48,0.25)'],
    [1.15, 'rgba(120,98,60,0.45)'],
    [1, '#a08458'],
    [0.8, '#b0946a'],
    [0.5, 'rgba(196,170,124,0.6)'],
  ] as const) {
    trace(pen, points);
    pen.strokeStyle = color;
    pen.lineWidth = width * share;
    pen.stroke();
  }
  for (let i = 1; i < points.length; i++) {
    const [a, b] = [points[i - 1], points[i]];
    const length = Math.hypot(b.x - a.x, b.y - a.y);
    for (let n = 0; n < length / 5; n++) {
      const share = next();
      const x = a.x + (b.x - a.x) * share + (next() - 0.5) * width;
      const y = a.y + (b.y - a.y) * share + (next() - 0.5) * width * 0.8;
      blob(
        pen,
        x,
        y,
        1.5 + next() * 5,
        1 + next() * 2.6,
        next() > 0.5 ? 'rgba(214,194,150,0.6)' : 'rgba(88,70,42,0.45)',
      );
    }
  }
}

function paintWater(pen: Pen, { x, y, rx, ry }: Point & { rx: number; ry: number }, next: Random): void {
  const shape = (more: number) => {
    pen.beginPath();
    for (let i = 0; i <= 60; i++) {
      const angle = (i / 60) * Math.PI * 2;
      const wave = 1 + Math.sin(angle * 3 + x) * 0.05 + Math.sin(angle * 7 + y) * 0.03;
      pen.lineTo(x + Math.cos(angle) * (rx * wave + more), y + Math.sin(angle) * (ry * wave + more * 0.6));
    }
    pen.closePath();
  };
  for (const [more, color] of [
    [46, 'rgba(96,88,50,0.45)'],
    [32, '#b59c68'],
    [16, '#cdb884'],
  ] as const) {
    shape(more);
    pen.fillStyle = color;
    pen.fill();
  }
  shape(0);
  const depth = pen.createRadialGradient(x, y, 10, x, y, rx);
  depth.addColorStop(0, '#1d5a7c');
  depth.addColorStop(0.75, '#2f7f9e');
  depth.addColorStop(1, '#6fb8bf');
  pen.fillStyle = depth;
  pen.fill();
  pen.save();
  pen.clip();
  for (let i = 0; i < (rx * ry) / 900; i++) {
    const angle = next() * Math.PI * 2;
    const reach = Math.sqrt(next());
    const [px, py] = [x + Math.cos(angle) * rx * reach, y + Math.sin(angle) * ry * reach];
    pen.strokeStyle = `rgba(225,245,250,${0.1 + next() * 0.3})`;
    pen.lineWidth = 1.2;
    pen.beginPath();
    pen.moveTo(px - 12, py);
    pen.quadraticCurveTo(px, py - 4, px + 12, py);
    pen.stroke();
  }
  for (let i = 0; i < rx / 26; i++) {
    const angle = next() * Math.PI * 2;
    const [px, py] = [x + Math.cos(angle) * rx * 0.8, y + Math.sin(angle) * ry * 0.78];
    blob(pen, px, py, 11, 5, '#4f8f4a');
    blob(pen, px + 13, py + 5, 8, 4, '#5fa156');
    if (next() > 0.5) blob(pen, px, py - 3, 3.4, 2.6, '#f6a8cc');
  }
  pen.restore();
}

function paintSquare(pen: Pen, from: Point, to: Point, next: Random): void {
  const [x1, y1] = [from.x * CELL_WIDTH, from.y * CELL_HEIGHT];
  const [x2, y2] = [(to.x + 1) * CELL_WIDTH, (to.y + 1) * CELL_HEIGHT];
  pen.fillStyle = 'rgba(60,50,34,0.5)';
  pen.beginPath();
  pen.roundRect(x1 - 18, y1 - 12, x2 - x1 + 36, y2 - y1 + 30, 40);
  pen.fill();
  pen.save();
  pen.beginPath();
  pen.roundRect(x1 - 8, y1 - 6, x2 - x1 + 16, y2 - y1 + 16, 32);
  pen.fillStyle = '#7c7464';
  pen.fill();
  pen.clip();
  const [w, h] = [CELL_WIDTH * 0.86, CELL_HEIGHT * 0.95];
  for (let row = 0, y = y1 - h; y < y2 + h; y += h, row++) {
    for (let x = x1 - w + (row % 2) * (w / 2); x < x2 + w; x += w) {
      const light = 0.82 + next() * 0.36;
      pen.fillStyle = tone('#a89d88', light);
      pen.beginPath();
      pen.roundRect(x + 1.5, y + 1.5, w - 3, h - 3, 4);
      pen.fill();
      pen.fillStyle = 'rgba(255,250,230,0.14)';
      pen.fillRect(x + 4, y + 2.5, w - 9, 1.6);
      if (next() > 0.86) blob(pen, x + next() * w, y + h, 7, 2.5, 'rgba(86,120,56,0.65)');
    }
  }
  const middle = { x: (x1 + x2) / 2, y: (y1 + y2) / 2 };
  for (const [reach, color] of [
    [190, 'rgba(226,206,160,0.5)'],
    [166, 'rgba(70,60,44,0.5)'],
    [150, 'rgba(226,206,160,0.35)'],
  ] as const) {
    pen.beginPath();
    pen.ellipse(middle.x, middle.y, reach, reach * 0.5, 0, 0, Math.PI * 2);
    pen.strokeStyle = color;
    pen.lineWidth = 6;
    pen.stroke();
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

/** Leaves in clumps, lighter towards the upper left. */
function crown(pen: Pen, next: Random, y: number, reach: number, color: string): void {
  const clumps = Array.from({ length: 22 }, () => {
    const angle = next() * Math.PI * 2;
    const far = Math.sqrt(next()) * reach;
    return { x: Math.cos(angle) * far, y: y + Math.sin(angle) * far * 0.72, r: reach * (0.3 + next() * 0.2) };
  }).sort((a, b) => b.y - a.y);
  for (const { x, y: cy, r } of clumps) blob(pen, x + 1.5, cy + 3, r + 2, r * 0.92 + 2, tone(color, 0.42));
  for (const { x, y: cy, r } of clumps) {
    const light = 0.95 - (x / reach) * 0.16 - ((cy - y) / reach) * 0.34;
    blob(pen, x, cy, r, r * 0.9, tone(color, Math.max(light, 0.5)));
    blob(pen, x - r * 0.28, cy - r * 0.3, r * 0.5, r * 0.42, tone(color, Math.max(light, 0.5) + 0.2));
  }
}

const TREE_GREENS = ['#4f8a38', '#5c9440', '#457d3a', '#7a9a3c'];
const ROOFS = ['#8a3a2a', '#46586e', '#6a5a3a'];

const PAINTERS: Record<Prop['kind'], (pen: Pen, next: Random) => void> = {
  tree(pen, next) {
    groundShadow(pen, 62, 24, 14);
    pen.fillStyle = '#5a3f28';
    pen.beginPath();
    pen.moveTo(-9, 2);
    pen.quadraticCurveTo(-5, -30, -6, -66);
    pen.lineTo(7, -66);
    pen.quadraticCurveTo(6, -28, 12, 3);
    pen.closePath();
    pen.fill();
    pen.fillStyle = 'rgba(255,220,170,0.18)';
    pen.fillRect(-5, -60, 3, 56);
    crown(pen, next, -98, 46, TREE_GREENS[Math.floor(next() * TREE_GREENS.length)]);
  },
  pine(pen, next) {
    groundShadow(pen, 44, 18, 12);
    pen.fillStyle = '#4f3826';
    pen.fillRect(-5, -26, 10, 28);
    const color = next() > 0.5 ? '#2f6a44' : '#3a7440';
    for (let layer = 0; layer < 5; layer++) {
      const y = -18 - layer * 24;
      const reach = 42 - layer * 7.4;
      pen.beginPath();
      pen.moveTo(-reach, y);
      for (let i = -3; i <= 3; i++) pen.lineTo((i / 3) * reach, y + (i % 2 ? 6 : 0));
      pen.lineTo(0, y - 42);
      pen.closePath();
      const light = pen.createLinearGradient(-reach, 0, reach, 0);
      light.addColorStop(0, tone(color, 1.22));
      light.addColorStop(0.5, color);
      light.addColorStop(1, tone(color, 0.5));
      pen.fillStyle = light;
      pen.fill();
      pen.strokeStyle = 'rgba(12,30,16,0.5)';
      pen.lineWidth = 1.2;
      pen.stroke();
    }
  },
  bush(pen, next) {
    groundShadow(pen, 30, 11, 5);
    crown(pen, next, -12, 19, '#5a8f3c');
  },
  flowers(pen, next) {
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
  },
  rock(pen, next) {
    groundShadow(pen, 34, 13, 7);
    const grey = tone('#8c8880', 0.85 + next() * 0.3);
    pen.beginPath();
    pen.moveTo(-26, 2);
    pen.lineTo(-20, -18);
    pen.lineTo(-4, -28);
    pen.lineTo(14, -23);
    pen.lineTo(25, -6);
    pen.lineTo(22, 4);
    pen.closePath();
    pen.fillStyle = grey;
    pen.fill();
    pen.strokeStyle = 'rgba(30,26,20,0.7)';
    pen.lineWidth = 1.5;
    pen.stroke();
    pen.fillStyle = 'rgba(255,250,235,0.3)';
    pen.beginPath();
    pen.moveTo(-20, -18);
    pen.lineTo(-4, -28);
    pen.lineTo(2, -15);
    pen.lineTo(-12, -6);
    pen.closePath();
    pen.fill();
    pen.fillStyle = 'rgba(20,16,12,0.3)';
    pen.beginPath();
    pen.moveTo(14, -23);
    pen.lineTo(25, -6);
    pen.lineTo(22, 4);
    pen.lineTo(6, 2);
    pen.lineTo(2, -15);
    pen.closePath();
    pen.fill();
    blob(pen, -10, 1, 9, 3, 'rgba(86,130,56,0.75)');
  },
  lamp(pen) {
    groundShadow(pen, 16, 6, 3);
    pen.fillStyle = '#3c3026';
    pen.fillRect(-3, -78, 6, 80);
    pen.fillRect(-9, -3, 18, 5);
    const light = pen.createRadialGradient(0, -88, 2, 0, -88, 60);
    light.addColorStop(0, 'rgba(255,214,130,0.75)');
    light.addColorStop(1, 'rgba(255,190,90,0)');
    pen.fillStyle = light;
    pen.fillRect(-60, -148, 120, 120);
    pen.fillStyle = '#ffdf8f';
    pen.fillRect(-8, -98, 16, 20);
    pen.strokeStyle = '#3c3026';
    pen.lineWidth = 2.4;
    pen.strokeRect(-8, -98, 16, 20);
    pen.fillStyle = '#5a2c1c';
    pen.beginPath();
    pen.moveTo(-14, -97);
    pen.lineTo(0, -110);
    pen.lineTo(14, -97);
    pen.closePath();
    pen.fill();
  },
  well(pen) {
    groundShadow(pen, 50, 20, 8);
    blob(pen, 0, -8, 36, 18, '#6e675a');
    pen.fillStyle = '#8d8573';
    pen.fillRect(-36, -28, 72, 20);
    blob(pen, 0, -28, 36, 17, '#a89f8a');
    blob(pen, 0, -28, 27, 12, '#1c3c4c');
    pen.fillStyle = '#5a3f28';
    pen.fillRect(-33, -84, 6, 58);
    pen.fillRect(27, -84, 6, 58);
    roof(pen, -46, 46, -82, 30, '#8a3a2a');
  },
  stall(pen, next) {
    groundShadow(pen, 70, 24, 8);
    pen.fillStyle = '#6a4a2e';
    pen.fillRect(-56, -34, 112, 34);
    pen.fillStyle = '#86603c';
    pen.fillRect(-60, -42, 120, 12);
    for (let i = 0; i < 11; i++)
      blob(pen, -50 + i * 10, -46, 5.4, 4.6, ['#d8452e', '#e8a93a', '#7aa83c'][Math.floor(next() * 3)]);
    pen.fillStyle = '#5a3f28';
    for (const x of [-56, 52]) pen.fillRect(x, -108, 5, 76);
    for (let i = 0; i < 8; i++) {
      pen.fillStyle = i % 2 ? '#f2e6cc' : '#b8402c';
      pen.beginPath();
      pen.moveTo(-64 + i * 16, -92);
      pen.lineTo(-56 + i * 14, -122);
      pen.lineTo(-42 + i * 14, -122);
      pen.lineTo(-48 + i * 16, -92);
      pen.closePath();
      pen.fill();
    }
  },
  gate() {},
  house(pen, next) {
    groundShadow(pen, 200, 60, 24);
    const roofColor = ROOFS[Math.floor(next() * ROOFS.length)];
    const [left, right, wall] = [-126, 126, 104];
    const plaster = pen.createLinearGradient(left, 0, right, 0);
    plaster.addColorStop(0, '#e2d2ae');
    plaster.addColorStop(1, '#b09a74');
    pen.fillStyle = plaster;
    pen.fillRect(left, -wall, right - left, wall);
    pen.fillStyle = '#7d7668';
    for (let x = left; x < right; x += 21) {
      pen.beginPath();
      pen.roundRect(x + 1, -15, 19, 16, 4);
      pen.fill();
    }
    pen.fillStyle = '#5f4029';
    for (const x of [left, -44, 36, right - 9]) pen.fillRect(x, -wall, 9, wall - 4);
    pen.fillRect(left, -wall * 0.62, right - left, 6);
    pen.fillStyle = '#4a2f1c';
    pen.beginPath();
    pen.roundRect(-24, -72, 50, 72, [8, 8, 0, 0]);
    pen.fill();
    pen.fillStyle = '#6e4a2c';
    pen.fillRect(-19, -66, 19, 64);
    pen.fillRect(2, -66, 19, 64);
    blob(pen, -4, -34, 2.4, 2.4, '#e8c25a');
    blob(pen, 6, -34, 2.4, 2.4, '#e8c25a');
    for (const x of [-100, 62]) {
      pen.fillStyle = '#ffd98a';
      pen.fillRect(x, -60, 40, 28);
      pen.strokeStyle = '#4a2f1c';
      pen.lineWidth = 4;
      pen.strokeRect(x, -60, 40, 28);
      pen.lineWidth = 2;
      pen.beginPath();
      pen.moveTo(x + 20, -60);
      pen.lineTo(x + 20, -32);
      pen.moveTo(x, -46);
      pen.lineTo(x + 40, -46);
      pen.stroke();
    }
    pen.fillStyle = 'rgba(30,18,8,0.34)';
    pen.fillRect(left, -wall, right - left, 16);
    roof(pen, left - 30, right + 30, -wall + 8, 96, roofColor);
    for (const x of [-86, 86]) {
      blob(pen, x, -wall + 26, 8, 10, '#c8321e');
      blob(pen, x, -wall + 26, 5, 7, '#ff8a4a');
    }
  },
};

/** A tiled roof with turned-up corners. */
function roof(pen: Pen, left: number, right: number, eaves: number, rise: number, color: string): void {
  const width = right - left;
  const ridge = width * 0.2;
  const outline = () => {
    pen.beginPath();
    pen.moveTo(left - 8, eaves - 9);
    pen.quadraticCurveTo(left + ridge * 0.55, eaves - rise * 0.3, left + ridge, eaves - rise);
    pen.lineTo(right - ridge, eaves - rise);
    pen.quadraticCurveTo(right - ridge * 0.55, eaves - rise * 0.3, right + 8, eaves - 9);
    pen.quadraticCurveTo((left + right) / 2, eaves + 12, left - 8, eaves - 9);
    pen.closePath();
  };
  outline();
  const light = pen.createLinearGradient(0, eaves - rise, 0, eaves);
  light.addColorStop(0, tone(color, 1.2));
  light.addColorStop(0.6, color);
  light.addColorStop(1, tone(color, 0.6));
  pen.fillStyle = light;
  pen.fill();
  pen.save();
  pen.clip();
  pen.lineWidth = 2.4;
  for (let x = left; x <= right; x += width / Math.max(Math.round(width / 13), 4)) {
    const share = (x - left) / width;
    const top = left + ridge + share * (width - ridge * 2);
    pen.strokeStyle = 'rgba(24,12,8,0.34)';
    pen.beginPath();
    pen.moveTo(top, eaves - rise);
    pen.quadraticCurveTo((top + x) / 2, eaves - rise * 0.35, x, eaves + 8);
    pen.stroke();
    pen.strokeStyle = 'rgba(255,230,190,0.14)';
    pen.beginPath();
    pen.moveTo(top + 3, eaves - rise);
    pen.quadraticCurveTo((top + x) / 2 + 3, eaves - rise * 0.35, x + 3, eaves + 8);
    pen.stroke();
  }
  pen.restore();
  outline();
  pen.strokeStyle = 'rgba(26,14,8,0.85)';
  pen.lineWidth = 2.4;
  pen.stroke();
  pen.strokeStyle = tone(color, 0.5);
  pen.lineWidth = 8;
  pen.lineCap = 'round';
  pen.beginPath();
  pen.moveTo(left + ridge - 4, eaves - rise);
  pen.lineTo(right - ridge + 4, eaves - rise);
  pen.stroke();
  pen.strokeStyle = tone(color, 1.3);
  pen.lineWidth = 3;
  pen.stroke();
}
