import { random } from '../../../drawing/paint';

export const CELL_WIDTH = 56;
export const CELL_HEIGHT = 28;

/** Cells as the client reads them. */
export enum Cell {
  Walk = 0,
  Block = 1,
  /** Behind something high: who stands here is drawn half transparent. */
  Alpha = 2,
  Safe = 4,
}

export interface Point {
  x: number;
  y: number;
}

/** Something that stands on the map; its place is the middle of its foot, in pixels. */
export interface Prop extends Point {
  kind: keyof typeof FOOT;
  size: number;
  seed: number;
}

export interface MapPlan {
  id: number;
  columns: number;
  rows: number;
  seed: number;
  /** Roads by the cells they pass, and their width in pixels. */
  roads: { points: Point[]; width: number }[];
  /** Ponds and lakes: middle and half axes in pixels. One wades through shallow ones. */
  waters: (Point & { rx: number; ry: number; isShallow?: boolean })[];
  /** Paved ground: cells from, to. */
  squares: { from: Point; to: Point }[];
  props: Prop[];
  /** The safe area in cells; its corners are cut off. */
  safe?: { from: Point; to: Point };
  /** Where the people who live here don't go: who arrives has room. */
  quiet?: { from: Point; to: Point };
  /** Cells that stay free whatever grows there. */
  open: Point[];
}

/** Cells that the corners of a safe area lack. */
const CUT = 3;

export const center = ({ x, y }: Point): Point => ({ x: (x + 0.5) * CELL_WIDTH, y: (y + 0.5) * CELL_HEIGHT });

interface Foot {
  /** Blocked cells to both sides, and rows. */
  wide: number;
  deep: number;
  /** Rows behind it that it covers, and by how many cells to both sides it is wider there. */
  behind: number;
  crown?: number;
  /** Cells to both sides of the middle that stay free: one passes under it. */
  gap?: number;
}

/** What props take of the walk grid. */
const FOOT = {
  tree: { wide: 0, deep: 1, behind: 4, crown: 1 },
  blossom: { wide: 0, deep: 1, behind: 4, crown: 1 },
  pine: { wide: 0, deep: 1, behind: 4 },
  house: { wide: 2, deep: 4, behind: 5 },
  rock: { wide: 0, deep: 1, behind: 0 },
  well: { wide: 0, deep: 2, behind: 0 },
  stall: { wide: 1, deep: 2, behind: 2 },
  lamp: { wide: 0, deep: 1, behind: 0 },
  banner: { wide: 0, deep: 1, behind: 0 },
  lion: { wide: 0, deep: 1, behind: 1 },
  crates: { wide: 0, deep: 1, behind: 0 },
  fountain: { wide: 1, deep: 4, behind: 0 },
  gate: { wide: 2, deep: 1, behind: 4, gap: 1 },
  bush: null,
  flowers: null,
} satisfies Record<string, Foot | null>;

/** The walk grid of a map. */
export function makeGrid(plan: MapPlan): Uint8Array {
  const { columns, rows } = plan;
  const grid = new Uint8Array(columns * rows);
  const set = (x: number, y: number, value: Cell, onlyFree = false) => {
    if (x < 0 || y < 0 || x >= columns || y >= rows) return;
    if (!onlyFree || grid[y * columns + x] === Cell.Walk) grid[y * columns + x] = value;
  };
  for (let y = 0; y < rows; y++) {
    for (let x = 0; x < columns; x++) {
      const at = center({ x, y });
      const wet = plan.waters.some(
        (one) => !one.isShallow && ((at.x - one.x) / one.rx) ** 2 + ((at.y - one.y) / one.ry) ** 2 < 1,
      );
      if (wet || x < 2 || y < 3 || x >= columns - 2 || y >= rows - 2) set(x, y, Cell.Block);
    }
  }
  for (const prop of plan.props) {
    const foot: Foot | null = FOOT[prop.kind];
    if (!foot) continue;
    const column = Math.floor(prop.x / CELL_WIDTH);
    const row = Math.floor(prop.y / CELL_HEIGHT);
    const { wide, deep, behind, crown = 0, gap = -1 } = foot;
    for (let x = column - wide; x <= column + wide; x++)
      for (let n = 0; n < deep; n++) if (Math.abs(x - column) > gap) set(x, row - n, Cell.Block);
    for (let x = column - wide - crown; x <= column + wide + crown; x++)
      for (let n = 0; n < behind; n++) set(x, row - deep - n, Cell.Alpha, true);
  }
  if (plan.safe) {
    const { from, to } = plan.safe;
    for (let y = from.y; y <= to.y; y++) {
      for (let x = from.x; x <= to.x; x++) {
        const corner = Math.min(x - from.x, to.x - x) + Math.min(y - from.y, to.y - y);
        if (corner >= CUT) set(x, y, Cell.Safe, true);
      }
    }
  }
  for (const { x, y } of plan.open) if (grid[y * columns + x] === Cell.Block) set(x, y, Cell.Walk);
  return grid;
}

/** Scatters trees, bushes and stones where nothing else is. */
function scatter(plan: MapPlan, count: number, kinds: Prop['kind'][]): void {
  const next = random(plan.seed);
  const far = (a: Point, b: Point, reach: number) => Math.hypot(a.x - b.x, (a.y - b.y) * 1.6) > reach;
  for (let tries = 0; tries < count; tries++) {
    const at = { x: next() * plan.columns * CELL_WIDTH, y: next() * plan.rows * CELL_HEIGHT };
    const kind = kinds[Math.floor(next() * kinds.length)];
    const seed = Math.floor(next() * 1e9);
    const size = 0.8 + next() * 0.5;
    const onRoad = plan.roads.some(
      ({ points, width }) => distanceToLine(at, points.map(center)) < width * 0.75 + 40,
    );
    const inSquare = plan.squares.some(
      ({ from, to }) =>
        at.x > (from.x - 2) * CELL_WIDTH &&
        at.x < (to.x + 3) * CELL_WIDTH &&
        at.y > (from.y - 3) * CELL_HEIGHT &&
        at.y < (to.y + 7) * CELL_HEIGHT,
    );
    const wet = plan.waters.some(
      (one) => ((at.x - one.x) / (one.rx + 70)) ** 2 + ((at.y - one.y) / (one.ry + 60)) ** 2 < 1,
    );
    const small = kind === 'bush' || kind === 'flowers' || kind === 'rock';
    const crowded = plan.props.some(
      (other) => !far(at, other, (other.kind === 'house' ? 260 : 90) * (small ? 0.6 : 1)),
    );
    const kept = plan.open.some((cell) => !far(at, center(cell), 130));
    if (!onRoad && !inSquare && !wet && !crowded && !kept) plan.props.push({ kind, ...at, size, seed });
  }
}

function distanceToLine(point: Point, line: readonly Point[]): number {
  let nearest = Infinity;
  for (let i = 1; i < line.length; i++) {
    const [a, b] = [line[i - 1], line[i]];
    const length = (b.x - a.x) ** 2 + (b.y - a.y) ** 2;
    const share =
      length === 0
        ? 0
        : Math.min(Math.max(((point.x - a.x) * (b.x - a.x) + (point.y - a.y) * (b.y - a.y)) / length, 0), 1);
    nearest = Math.min(
      nearest,
      Math.hypot(point.x - a.x - share * (b.x - a.x), point.y - a.y - share * (b.y - a.y)),
    );
  }
  return nearest;
}

const prop = (kind: Prop['kind'], x: number, y: number, size = 1): Prop => ({
  kind,
  ...center({ x, y }),
  size,
  seed: x * 977 + y * 131,
});

function town(): MapPlan {
  const plan: MapPlan = {
    id: 101,
    columns: 100,
    rows: 126,
    seed: 12,
    roads: [
      {
        width: 150,
        points: [
          { x: 78, y: 106 },
          { x: 75, y: 98 },
          { x: 74, y: 91 },
          { x: 60, y: 88 },
          { x: 44, y: 70 },
          { x: 30, y: 46 },
          { x: 18, y: 30 },
        ],
      },
      {
        width: 110,
        points: [
          { x: 60, y: 88 },
          { x: 42, y: 98 },
          { x: 22, y: 104 },
        ],
      },
      {
        width: 110,
        points: [
          { x: 44, y: 70 },
          { x: 66, y: 54 },
          { x: 84, y: 34 },
        ],
      },
    ],
    waters: [
      { ...center({ x: 22, y: 80 }), rx: 520, ry: 250 },
      { ...center({ x: 78, y: 66 }), rx: 420, ry: 190 },
    ],
    squares: [{ from: { x: 75, y: 99 }, to: { x: 96, y: 120 } }],
    props: [
      prop('gate', 75, 97),
      prop('lion', 72, 99),
      prop('lion', 78, 99),
      prop('house', 82, 96, 1.1),
      prop('house', 89, 95, 1.2),
      prop('house', 96, 97),
      prop('house', 69, 108, 1.05),
      prop('house', 70, 120),
      prop('house', 66, 99),
      prop('house', 36, 60),
      prop('house', 52, 62, 1.05),
      prop('fountain', 86, 102),
      prop('stall', 97, 106),
      prop('stall', 97, 111),
      prop('stall', 97, 116),
      prop('crates', 95, 103),
      prop('crates', 76, 115),
      prop('well', 75, 119),
      prop('blossom', 75, 106, 1.1),
      prop('blossom', 75, 112),
      prop('blossom', 82, 121, 1.15),
      prop('blossom', 92, 121),
      prop('banner', 83, 99),
      prop('banner', 93, 99),
      prop('lamp', 81, 101),
      prop('lamp', 95, 101),
      prop('lamp', 78, 120),
      prop('lamp', 96, 120),
      prop('lamp', 87, 121),
    ],
    safe: { from: { x: 77, y: 104 }, to: { x: 94, y: 118 } },
    quiet: { from: { x: 88, y: 108 }, to: { x: 91, y: 113 } },
    open: [
      { x: 89, y: 110 },
      { x: 18, y: 30 },
      { x: 87, y: 107 },
    ],
  };
  scatter(plan, 1500, ['tree', 'tree', 'pine', 'bush', 'flowers', 'rock', 'bush', 'flowers']);
  return plan;
}

function forest(): MapPlan {
  const plan: MapPlan = {
    id: 102,
    columns: 80,
    rows: 100,
    seed: 77,
    roads: [
      {
        width: 100,
        points: [
          { x: 68, y: 86 },
          { x: 54, y: 72 },
          { x: 40, y: 50 },
          { x: 26, y: 34 },
          { x: 14, y: 18 },
        ],
      },
      {
        width: 80,
        points: [
          { x: 40, y: 50 },
          { x: 60, y: 36 },
          { x: 66, y: 18 },
        ],
      },
    ],
    waters: [{ ...center({ x: 20, y: 66 }), rx: 430, ry: 210 }],
    squares: [],
    props: [],
    open: [
      { x: 68, y: 86 },
      { x: 14, y: 18 },
    ],
  };
  scatter(plan, 1700, ['pine', 'pine', 'tree', 'bush', 'rock', 'rock', 'flowers']);
  return plan;
}

/** An old battle ground among pines, round which nothing leads away. */
function arena(): MapPlan {
  const plan: MapPlan = {
    id: 103,
    columns: 50,
    rows: 64,
    seed: 41,
    roads: [
      {
        width: 110,
        points: [
          { x: 25, y: 60 },
          { x: 25, y: 44 },
        ],
      },
    ],
    waters: [{ ...center({ x: 42, y: 12 }), rx: 260, ry: 120 }],
    squares: [{ from: { x: 13, y: 20 }, to: { x: 37, y: 44 } }],
    props: [
      ...[14, 36].flatMap((x) => [prop('lion', x, 22), prop('banner', x, 30), prop('lion', x, 43)]),
      ...[19, 31].flatMap((x) => [prop('lamp', x, 19), prop('lamp', x, 45)]),
      prop('gate', 25, 18),
      prop('rock', 17, 27, 1.2),
      prop('rock', 33, 37, 1.3),
      prop('crates', 34, 24),
    ],
    open: [
      { x: 25, y: 44 },
      { x: 20, y: 36 },
    ],
  };
  scatter(plan, 900, ['pine', 'pine', 'pine', 'rock', 'bush', 'rock']);
  return plan;
}

/** A hot spring in a glade, between rocks and blossoming trees. */
function spring(): MapPlan {
  const plan: MapPlan = {
    id: 104,
    columns: 50,
    rows: 64,
    seed: 59,
    roads: [
      {
        width: 120,
        points: [
          { x: 25, y: 60 },
          { x: 26, y: 50 },
          { x: 25, y: 42 },
        ],
      },
    ],
    waters: [
      { ...center({ x: 25, y: 32 }), rx: 690, ry: 330, isShallow: true },
      { ...center({ x: 40, y: 12 }), rx: 260, ry: 110 },
    ],
    squares: [],
    props: [
      // Among the sources, and along the shore.
      ...[prop('rock', 26, 30, 1.5), prop('rock', 21, 31, 1.1), prop('rock', 30, 29, 1.2)],
      ...Array.from({ length: 26 }, (_, i) => {
        const angle = (i / 26) * Math.PI * 2 + 1.9;
        return prop(
          'rock',
          25 + Math.round(Math.cos(angle) * 13),
          32 + Math.round(Math.sin(angle) * 12.4),
          1.15,
        );
      }).filter(({ x, y }) => y < center({ x: 0, y: 41 }).y || Math.abs(x - center({ x: 25, y: 0 }).x) > 260),
      ...[prop('blossom', 10, 26, 1.2), prop('blossom', 40, 27, 1.15), prop('blossom', 14, 42, 1.1)],
      ...[prop('blossom', 37, 42, 1.2), prop('blossom', 20, 18), prop('blossom', 31, 18, 1.1)],
      ...[prop('lamp', 21, 45), prop('lamp', 30, 45), prop('gate', 25, 53), prop('crates', 33, 46)],
    ],
    open: [
      { x: 25, y: 43 },
      { x: 25, y: 38 },
    ],
  };
  scatter(plan, 900, ['pine', 'pine', 'tree', 'bush', 'flowers', 'rock', 'flowers']);
  return plan;
}

let plans: readonly MapPlan[] | undefined;

export const mapPlans = (): readonly MapPlan[] => (plans ??= [town(), forest(), arena(), spring()]);
