import { random } from '../../../drawing/paint';

/** Size of a cell, in pixels. */
export const CELL_WIDTH = 56;
export const CELL_HEIGHT = 28;

/** Number of cells at the edge of a map that nobody can enter. */
const EDGE = { left: 2, top: 3, right: 2, bottom: 2 };

/** The kinds of cells, as the client reads them from the grid. */
export enum Cell {
  Walk = 0,
  Block = 1,
  /** A cell behind something high. Characters on it are drawn half transparent. */
  Alpha = 2,
  Safe = 4,
}

export interface Point {
  x: number;
  y: number;
}

/** An object that stands on the map, such as a tree. Its position is the middle of its foot, in pixels. */
export interface Prop extends Point {
  kind: keyof typeof FOOTPRINTS;
  /** Scale of the picture. */
  size: number;
  /** Decides which variant of the picture is drawn. */
  seed: number;
}

/** A rectangle of cells; `to` is the last cell inside. */
interface CellArea {
  from: Point;
  to: Point;
}

export interface MapPlan {
  id: number;
  columns: number;
  rows: number;
  /** Start of the random numbers for this map, so that it looks the same after each build. */
  seed: number;
  /** `points` are cells on the road; `width` is in pixels. */
  roads: { points: Point[]; width: number }[];
  /** Ponds and lakes: their middle, and half their width and height, in pixels. Players can walk through shallow ones. */
  waters: (Point & { rx: number; ry: number; isShallow?: boolean })[];
  /** Paved areas. */
  squares: CellArea[];
  props: Prop[];
  /** The safe area. Its corners are cut off. */
  safe?: CellArea;
  /** Computer players stay out of this area, so that players who arrive there have room. */
  quiet?: CellArea;
  /** Cells that are never blocked. */
  open: Point[];
}

/** Number of cells that are cut off at the corners of a safe area. */
const CUT_CORNER = 3;

/** The middle of a cell, in pixels. */
export const center = ({ x, y }: Point): Point => ({ x: (x + 0.5) * CELL_WIDTH, y: (y + 0.5) * CELL_HEIGHT });

/** The cells around a prop that nobody can enter, and those that it covers. */
interface Footprint {
  /** Number of blocked cells to the left and to the right of the middle one. */
  sideCells: number;
  /** Number of blocked rows. */
  rows: number;
  /** Number of rows behind the prop that it covers. */
  coveredRows: number;
  /** How many cells more than the foot the covered part has on each side. */
  extraCoveredCells?: number;
  /** Players pass under a gate: so many cells on each side of the middle one aren't blocked. */
  passageCells?: number;
}

/** The footprint of each kind of prop; `null` for props that block nothing. */
const FOOTPRINTS = {
  tree: { sideCells: 0, rows: 1, coveredRows: 4, extraCoveredCells: 1 },
  blossom: { sideCells: 0, rows: 1, coveredRows: 4, extraCoveredCells: 1 },
  pine: { sideCells: 0, rows: 1, coveredRows: 4 },
  house: { sideCells: 2, rows: 4, coveredRows: 5 },
  rock: { sideCells: 0, rows: 1, coveredRows: 0 },
  well: { sideCells: 0, rows: 2, coveredRows: 0 },
  stall: { sideCells: 1, rows: 2, coveredRows: 2 },
  lamp: { sideCells: 0, rows: 1, coveredRows: 0 },
  banner: { sideCells: 0, rows: 1, coveredRows: 0 },
  lion: { sideCells: 0, rows: 1, coveredRows: 1 },
  crates: { sideCells: 0, rows: 1, coveredRows: 0 },
  fountain: { sideCells: 1, rows: 4, coveredRows: 0 },
  gate: { sideCells: 2, rows: 1, coveredRows: 4, passageCells: 1 },
  bush: null,
  flowers: null,
} satisfies Record<string, Footprint | null>;

/** Fills the grid of a map: what kind each cell is. */
class GridMaker {
  readonly grid: Uint8Array;

  constructor(private readonly plan: MapPlan) {
    this.grid = new Uint8Array(plan.columns * plan.rows);
  }

  /** Blocks the edges of the map and the deep waters. */
  blockEdgesAndWaters(): void {
    const { columns, rows, waters } = this.plan;
    const deepWaters = waters.filter(({ isShallow }) => !isShallow);
    for (let y = 0; y < rows; y++) {
      for (let x = 0; x < columns; x++) {
        const isAtEdge =
          x < EDGE.left || y < EDGE.top || x >= columns - EDGE.right || y >= rows - EDGE.bottom;
        const isInWater = deepWaters.some((water) => isInEllipse(center({ x, y }), water));
        if (isAtEdge || isInWater) this.set(x, y, Cell.Block);
      }
    }
  }

  /** Blocks the cells under a prop, and marks the cells behind it. */
  addProp({ kind, x, y }: Prop): void {
    const footprint: Footprint | null = FOOTPRINTS[kind];
    if (!footprint) return;
    const { sideCells, rows, coveredRows, extraCoveredCells = 0, passageCells = -1 } = footprint;
    const column = Math.floor(x / CELL_WIDTH);
    const row = Math.floor(y / CELL_HEIGHT);
    for (let offset = -sideCells; offset <= sideCells; offset++) {
      const isPassage = Math.abs(offset) <= passageCells;
      if (isPassage) continue;
      for (let i = 0; i < rows; i++) this.set(column + offset, row - i, Cell.Block);
    }
    const coveredSideCells = sideCells + extraCoveredCells;
    for (let offset = -coveredSideCells; offset <= coveredSideCells; offset++) {
      for (let i = 0; i < coveredRows; i++) this.setIfFree(column + offset, row - rows - i, Cell.Alpha);
    }
  }

  addSafeArea({ from, to }: CellArea): void {
    for (let y = from.y; y <= to.y; y++) {
      for (let x = from.x; x <= to.x; x++) {
        const distanceToCorner = Math.min(x - from.x, to.x - x) + Math.min(y - from.y, to.y - y);
        if (distanceToCorner >= CUT_CORNER) this.setIfFree(x, y, Cell.Safe);
      }
    }
  }

  unblock({ x, y }: Point): void {
    if (this.grid[y * this.plan.columns + x] === Cell.Block) this.set(x, y, Cell.Walk);
  }

  private set(x: number, y: number, kind: Cell): void {
    const { columns, rows } = this.plan;
    const isOnMap = x >= 0 && y >= 0 && x < columns && y < rows;
    if (isOnMap) this.grid[y * columns + x] = kind;
  }

  private setIfFree(x: number, y: number, kind: Cell): void {
    if (this.grid[y * this.plan.columns + x] === Cell.Walk) this.set(x, y, kind);
  }
}

/** The kinds of all cells of a map, row by row. */
export function makeGrid(plan: MapPlan): Uint8Array {
  const maker = new GridMaker(plan);
  maker.blockEdgesAndWaters();
  for (const prop of plan.props) maker.addProp(prop);
  if (plan.safe) maker.addSafeArea(plan.safe);
  for (const cell of plan.open) maker.unblock(cell);
  return maker.grid;
}

/** Whether a point is inside an ellipse; `margin` makes the ellipse larger. */
const isInEllipse = (
  point: Point,
  { x, y, rx, ry }: Point & { rx: number; ry: number },
  margin = { x: 0, y: 0 },
): boolean => ((point.x - x) / (rx + margin.x)) ** 2 + ((point.y - y) / (ry + margin.y)) ** 2 < 1;

/** Distance between two points as the viewer sees it: the map is seen at an angle, so heights count more. */
const visibleDistance = (a: Point, b: Point) => Math.hypot(a.x - b.x, (a.y - b.y) * 1.6);

/** Whether a point is on a road or close to it. */
const isNearRoad = ({ roads }: MapPlan, point: Point): boolean =>
  roads.some(({ points, width }) => distanceToLine(point, points.map(center)) < width * 0.75 + 40);

/** Whether a point is on a paved area or close to it. In front of the area, more room stays free for tall trees. */
const isNearSquare = ({ squares }: MapPlan, { x, y }: Point): boolean =>
  squares.some(
    ({ from, to }) =>
      x > (from.x - 2) * CELL_WIDTH &&
      x < (to.x + 3) * CELL_WIDTH &&
      y > (from.y - 3) * CELL_HEIGHT &&
      y < (to.y + 7) * CELL_HEIGHT,
  );

const isNearWater = ({ waters }: MapPlan, point: Point): boolean =>
  waters.some((water) => isInEllipse(point, water, { x: 70, y: 60 }));

/** Whether another prop is too close for a new one. Small props may stand closer together. */
function isCrowded({ props }: MapPlan, point: Point, kind: Prop['kind']): boolean {
  const isSmall = kind === 'bush' || kind === 'flowers' || kind === 'rock';
  return props.some((other) => {
    const distance = other.kind === 'house' ? 260 : 90;
    return visibleDistance(point, other) <= distance * (isSmall ? 0.6 : 1);
  });
}

const isNearOpenCell = ({ open }: MapPlan, point: Point): boolean =>
  open.some((cell) => visibleDistance(point, center(cell)) <= 130);

/** Adds trees, bushes and stones at random places that are free. `tries` is the number of places that are tried. */
function scatterProps(plan: MapPlan, tries: number, kinds: Prop['kind'][]): void {
  const next = random(plan.seed);
  for (let i = 0; i < tries; i++) {
    // All random numbers are drawn before the place is checked, so that each try takes the same number of them.
    const point = { x: next() * plan.columns * CELL_WIDTH, y: next() * plan.rows * CELL_HEIGHT };
    const kind = kinds[Math.floor(next() * kinds.length)];
    const seed = Math.floor(next() * 1e9);
    const size = 0.8 + next() * 0.5;
    const isTaken =
      isNearRoad(plan, point) ||
      isNearSquare(plan, point) ||
      isNearWater(plan, point) ||
      isCrowded(plan, point, kind) ||
      isNearOpenCell(plan, point);
    if (!isTaken) plan.props.push({ kind, ...point, size, seed });
  }
}

/** Distance between a point and a line that consists of straight parts. */
function distanceToLine(point: Point, line: readonly Point[]): number {
  const distances = line.slice(1).map((end, i) => distanceToPart(point, line[i], end));
  return Math.min(...distances);
}

function distanceToPart(point: Point, start: Point, end: Point): number {
  const dx = end.x - start.x;
  const dy = end.y - start.y;
  const squaredLength = dx ** 2 + dy ** 2;
  if (squaredLength === 0) return Math.hypot(point.x - start.x, point.y - start.y);
  // Where the nearest point of the line is: 0 at the start, 1 at the end.
  const share = ((point.x - start.x) * dx + (point.y - start.y) * dy) / squaredLength;
  const position = Math.min(Math.max(share, 0), 1);
  return Math.hypot(point.x - start.x - position * dx, point.y - start.y - position * dy);
}

/** A prop on a cell. */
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
  scatterProps(plan, 1500, ['tree', 'tree', 'pine', 'bush', 'flowers', 'rock', 'bush', 'flowers']);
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
  scatterProps(plan, 1700, ['pine', 'pine', 'tree', 'bush', 'rock', 'rock', 'flowers']);
  return plan;
}

/** An old arena between pines. No road leads out of it. */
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
  scatterProps(plan, 900, ['pine', 'pine', 'pine', 'rock', 'bush', 'rock']);
  return plan;
}

/** Rocks around the hot spring. Where the road ends, the shore stays free. */
function shoreRocks(): Prop[] {
  const count = 26;
  const rocks = Array.from({ length: count }, (_, i) => {
    const angle = (i / count) * Math.PI * 2 + 1.9;
    const x = 25 + Math.round(Math.cos(angle) * 13);
    const y = 32 + Math.round(Math.sin(angle) * 12.4);
    return prop('rock', x, y, 1.15);
  });
  const entrance = center({ x: 25, y: 41 });
  return rocks.filter(({ x, y }) => y < entrance.y || Math.abs(x - entrance.x) > 260);
}

/** A hot spring in a clearing, with rocks and blossoming trees around it. */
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
      // The first three rocks are in the water.
      prop('rock', 26, 30, 1.5),
      prop('rock', 21, 31, 1.1),
      prop('rock', 30, 29, 1.2),
      ...shoreRocks(),
      prop('blossom', 10, 26, 1.2),
      prop('blossom', 40, 27, 1.15),
      prop('blossom', 14, 42, 1.1),
      prop('blossom', 37, 42, 1.2),
      prop('blossom', 20, 18),
      prop('blossom', 31, 18, 1.1),
      prop('lamp', 21, 45),
      prop('lamp', 30, 45),
      prop('gate', 25, 53),
      prop('crates', 33, 46),
    ],
    open: [
      { x: 25, y: 43 },
      { x: 25, y: 38 },
    ],
  };
  scatterProps(plan, 900, ['pine', 'pine', 'tree', 'bush', 'flowers', 'rock', 'flowers']);
  return plan;
}

let plans: readonly MapPlan[] | undefined;

/** The plans of all maps. They are made only once, at the first call. */
export const mapPlans = (): readonly MapPlan[] => (plans ??= [town(), forest(), arena(), spring()]);
