import type { Pen } from '../../../drawing/art';
import { tone } from '../../../drawing/figures/brush';
import { CELL_HEIGHT, CELL_WIDTH, type MapPlan } from './plan';

type Random = () => number;

const STONE_WIDTH = CELL_WIDTH * 0.86;
const STONE_HEIGHT = CELL_HEIGHT * 0.95;

/** Fills an ellipse. */
export function paintDot(pen: Pen, x: number, y: number, rx: number, ry: number, color: string): void {
  pen.fillStyle = color;
  pen.beginPath();
  pen.ellipse(x, y, rx, ry, 0, 0, Math.PI * 2);
  pen.fill();
}

/** Paints a paved area: rows of stones, and a compass rose in the middle. */
export function paintSquare(pen: Pen, { from, to }: MapPlan['squares'][number], next: Random): void {
  const left = from.x * CELL_WIDTH;
  const top = from.y * CELL_HEIGHT;
  const right = (to.x + 1) * CELL_WIDTH;
  const bottom = (to.y + 1) * CELL_HEIGHT;
  let row = 0;
  for (let y = top - STONE_HEIGHT; y < bottom + STONE_HEIGHT; y += STONE_HEIGHT) {
    // Every other row is shifted by half a stone.
    const shift = (row % 2) * (STONE_WIDTH / 2);
    for (let x = left - STONE_WIDTH + shift; x < right + STONE_WIDTH; x += STONE_WIDTH) {
      const light = 0.8 + next() * 0.3;
      const distanceToEdge = Math.min(
        x - left,
        right - x - STONE_WIDTH,
        (y - top) * 1.6,
        (bottom - y - STONE_HEIGHT) * 1.6,
      );
      // Some stones at the edge are missing.
      const isMissing = distanceToEdge < STONE_WIDTH && next() > 0.4 + distanceToEdge / STONE_WIDTH / 2;
      if (!isMissing) paintStone(pen, x, y, light, next);
    }
    row++;
  }
  paintCompassRose(pen, (left + right) / 2, (top + bottom) / 2, next);
}

function paintStone(pen: Pen, x: number, y: number, light: number, next: Random): void {
  pen.fillStyle = 'rgba(44,36,26,0.55)';
  pen.beginPath();
  pen.roundRect(x, y + 0.5, STONE_WIDTH, STONE_HEIGHT + 1.5, 6);
  pen.fill();
  pen.fillStyle = tone('#a89c86', light);
  pen.beginPath();
  pen.roundRect(x + 1.5, y + 1.5, STONE_WIDTH - 3, STONE_HEIGHT - 3, 5);
  pen.fill();
  pen.fillStyle = 'rgba(255,248,226,0.16)';
  pen.fillRect(x + 5, y + 2.5, STONE_WIDTH - 11, 1.6);
  for (let i = 0; i < 9; i++) {
    paintDot(
      pen,
      x + 4 + next() * (STONE_WIDTH - 8),
      y + 4 + next() * (STONE_HEIGHT - 8),
      1 + next() * 3,
      0.8 + next(),
      next() > 0.5 ? 'rgba(60,50,36,0.16)' : 'rgba(255,246,220,0.14)',
    );
  }
  const hasGrass = next() > 0.88;
  if (hasGrass) paintDot(pen, x + next() * STONE_WIDTH, y + STONE_HEIGHT, 7, 2.5, 'rgba(92,120,56,0.7)');
}

/** The rings of stones around the compass rose, with their inner and outer radius in pixels. */
const RINGS = [
  { inner: 172, outer: 200, stones: 44, color: '#8c7f6a' },
  { inner: 138, outer: 170, stones: 32, color: '#b9ab90' },
  { inner: 112, outer: 136, stones: 28, color: '#7b6f60' },
  { inner: 62, outer: 110, stones: 16, color: '#b3a58c' },
];

/** The points of the compass rose: four short ones, and four long ones above them. `turn` is the angle of the first. */
const STARS = [
  { turn: 0.25, length: 92, light: '#a89878', dark: '#6f6350' },
  { turn: 0, length: 134, light: '#e0c890', dark: '#8a6c3c' },
];

/** A point at a distance from the middle. `turn` is the angle; 1 is half a circle. */
const pointAt = (turn: number, distance: number) =>
  [Math.cos(turn * Math.PI) * distance, Math.sin(turn * Math.PI) * distance] as const;

function paintCompassRose(pen: Pen, x: number, y: number, next: Random): void {
  const paintShape = (color: string, drawOutline: () => void) => {
    pen.beginPath();
    drawOutline();
    pen.closePath();
    pen.fillStyle = tone(color, 0.9 + next() * 0.18);
    pen.fill();
    pen.strokeStyle = 'rgba(46,38,28,0.6)';
    pen.lineWidth = 2;
    pen.stroke();
  };
  pen.save();
  pen.translate(x, y);
  // The map is seen at an angle, so circles on the ground are half as high as wide.
  pen.scale(1, 0.5);
  for (const { inner, outer, stones, color } of RINGS) {
    for (let i = 0; i < stones; i++) {
      const start = (i / stones) * Math.PI * 2;
      const end = ((i + 1) / stones) * Math.PI * 2;
      paintShape(color, () => {
        pen.arc(0, 0, outer, start, end);
        pen.arc(0, 0, inner, end, start, true);
      });
    }
  }
  for (const { turn: firstTurn, length, light, dark } of STARS) {
    for (let i = 0; i < 4; i++) {
      const turn = i / 2 + firstTurn;
      // Each point has a light half and a dark half.
      for (const side of [-1, 1]) {
        paintShape(side < 0 ? light : dark, () => {
          pen.moveTo(0, 0);
          pen.lineTo(...pointAt(turn, length));
          pen.lineTo(...pointAt(turn + side * 0.25, length * 0.3));
        });
      }
    }
  }
  paintShape('#d8c08a', () => pen.arc(0, 0, 17, 0, Math.PI * 2));
  paintWear(pen, next);
  pen.restore();
}

/** Paints small light and dark spots, as if many people had walked over the stones. */
function paintWear(pen: Pen, next: Random): void {
  for (let i = 0; i < 900; i++) {
    const turn = next() * 2;
    const distance = Math.sqrt(next()) * 198;
    const color = next() > 0.5 ? 'rgba(60,50,36,0.2)' : 'rgba(255,246,220,0.16)';
    paintDot(pen, ...pointAt(turn, distance), 1 + next() * 3.4, 1.4 + next() * 1.4, color);
  }
}
