import { Cell, type MapPlan, makeGrid, type Point } from '../../content/maps/plan';

/** Stands for the number of steps from a cell from which no way leads to the goal. */
const UNREACHED = 65_535;

/** The eight neighbours of a cell. */
const around = ({ x, y }: Point): Point[] =>
  [-1, 0, 1].flatMap((dy) => [-1, 0, 1].map((dx) => ({ x: x + dx, y: y + dy }))).filter((_at, i) => i !== 4);

/** The cells of one map. Finds free cells, and ways around walls. */
export class Ground {
  private readonly grid: Uint8Array;
  /** For each goal, by the number of its cell: the steps that lead there from every cell of the map. */
  private readonly ways = new Map<number, Uint16Array>();

  /** Cells that can be blocked and opened again while the game runs. */
  readonly barriers: (Point & { isClosed: boolean })[] = [];

  constructor(private readonly plan: MapPlan) {
    this.grid = makeGrid(plan);
  }

  /** Number of the map's files. */
  get mapId(): number {
    return this.plan.id;
  }

  cellAt({ x, y }: Point): Cell | undefined {
    const { columns, rows } = this.plan;
    return x < 0 || y < 0 || x >= columns || y >= rows ? undefined : this.grid[y * columns + x];
  }

  isFree(at: Point): boolean {
    const isBarred = this.barriers.some(({ x, y, isClosed }) => isClosed && x === at.x && y === at.y);
    return !isBarred && ![Cell.Block, undefined].includes(this.cellAt(at));
  }

  setBlocked(at: Point, isClosed: boolean): void {
    const barrier = this.barriers.find(({ x, y }) => x === at.x && y === at.y);
    if (barrier) barrier.isClosed = isClosed;
    else this.barriers.push({ ...at, isClosed });
    this.ways.clear();
  }

  /** A random free cell near a place. Returns the place itself when it finds none. */
  freeCellNear({ x, y }: Point, reach: number): Point {
    for (let tries = 0; tries < 500; tries++) {
      const at = {
        x: Math.round(x + (Math.random() * 2 - 1) * reach),
        y: Math.round(y + (Math.random() * 2 - 1) * reach),
      };
      if (this.isFree(at)) return at;
    }
    return { x, y };
  }

  /** Of the free neighbours of `place`, the one that is nearest to `from`. Returns `from` when none is free. */
  freeCellBeside(place: Point, from: Point): Point {
    const far = (at: Point) => Math.hypot(at.x - from.x, at.y - from.y);
    const free = around(place).filter((at) => this.isFree(at));
    return free.reduce((best, at) => (far(at) < far(best) ? at : best), free[0] ?? from);
  }

  /**
   * The next cell on the shortest way to a goal. Returns `null` at the goal, and when there is no way. `isTaken` tells
   * on which cells somebody stands.
   */
  nextStep(from: Point, to: Point, isTaken: (at: Point) => boolean): Point | null {
    const way = this.wayTo(to);
    const stepsLeft = this.stepsFrom(way, from);
    if (stepsLeft === 0) return null;
    let best: { at: Point; steps: number; far: number } | null = null;
    for (const at of around(from)) {
      const steps = this.stepsFrom(way, at);
      // A step aside is allowed, to get around somebody, but no step back.
      if (steps > stepsLeft || steps === UNREACHED || isTaken(at)) continue;
      const far = Math.hypot(at.x - to.x, at.y - to.y);
      if (!best || steps < best.steps || (steps === best.steps && far < best.far)) best = { at, steps, far };
    }
    return best?.at ?? null;
  }

  /** Whether ways may lead over a cell. They avoid the quiet part of a map. */
  private isWay(at: Point): boolean {
    const { quiet } = this.plan;
    const isQuiet =
      quiet && at.x >= quiet.from.x && at.x <= quiet.to.x && at.y >= quiet.from.y && at.y <= quiet.to.y;
    return !isQuiet && this.isFree(at);
  }

  private stepsFrom(way: Uint16Array, at: Point): number {
    return this.isWay(at) ? way[at.y * this.plan.columns + at.x] : UNREACHED;
  }

  /** The steps to a goal from every cell. Computed once, by a search that begins at the goal. */
  private wayTo(to: Point): Uint16Array {
    const { columns } = this.plan;
    const key = to.y * columns + to.x;
    let way = this.ways.get(key);
    if (way) return way;
    way = new Uint16Array(this.grid.length).fill(UNREACHED);
    way[key] = 0;
    const queue = [to];
    for (const at of queue) {
      const steps = way[at.y * columns + at.x] + 1;
      for (const next of around(at)) {
        if (!this.isWay(next) || this.stepsFrom(way, next) <= steps) continue;
        way[next.y * columns + next.x] = steps;
        queue.push(next);
      }
    }
    this.ways.set(key, way);
    return way;
  }
}
