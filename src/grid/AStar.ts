export interface Cell {
  x: number;
  y: number;
}

/** What a search needs to know of the map. Cells outside it are blocked. */
interface Ground {
  readonly columns: number;
  readonly rows: number;
  isBlock(x: number, y: number): boolean;
}

/** Neighbours in the order in which they are looked at: the four sides first. */
const STEP_X = [1, 0, -1, 0, 1, -1, -1, 1];
const STEP_Y = [0, 1, 0, -1, 1, 1, -1, -1];

/** Cells around the map that have numbers too: a search may begin right outside, and looks one further. */
const BORDER = 2;
const CLOSED = -1;

/**
 * Finds ways over the walk grid. Steps may pass between two blocked corners.
 *
 * Cells have numbers, row by row, and all that a search knows of them stands in lists by that number. The
 * lists stay for the next search, which tells by `seen` what is its own.
 */
export class AStar {
  /** Cost of a step along a row, and of every other one. */
  static readonly COST_STRAIGHT = 16;
  static readonly COST_DIAGONAL = 20;

  private directions = 8;
  private limit = 50_000;

  private width = 0;
  private search = 0;
  /** The search that was last here. */
  private seen = new Uint32Array(0);
  private cost = new Int32Array(0);
  /** The cell before this one on the way. */
  private parent = new Int32Array(0);
  /** Where the cell stands in the heap. */
  private place = new Int32Array(0);

  /** Open cells with the lowest score on top, and their scores. */
  private heap = new Int32Array(0);
  private scores = new Int32Array(0);
  private size = 0;

  constructor(private readonly ground: Ground) {}

  init(eightDirections: boolean, limit: number): void {
    this.directions = eightDirections ? 8 : 4;
    this.limit = limit;
  }

  /** The cells from the first step to the goal; nothing when there is no way. A blocked goal moves nearer. */
  find(startX: number, startY: number, goalX: number, goalY: number): Cell[] | null {
    const goal = this.freeGoal(startX, startY, goalX, goalY);
    if (!goal || !this.isNear(startX, startY)) return null;
    this.prepare();
    const start = this.numberOf(startX, startY);
    const end = this.numberOf(goal.x, goal.y);
    this.open(start, 0, 0, start);
    for (let tries = 1; this.size > 0 && tries < this.limit; tries++) {
      const cell = this.takeBest();
      if (cell === end) return this.wayTo(cell);
      this.visit(cell, goal.x, goal.y);
    }
    return null;
  }

  /** The first free cell on the way from a goal to the start. */
  freeGoal(startX: number, startY: number, x: number, y: number): Cell | null {
    for (let steps = 1; this.ground.isBlock(x, y); steps++) {
      if (steps >= this.limit || (x === startX && y === startY)) return null;
      x += Math.sign(startX - x);
      y += Math.sign(startY - y);
    }
    return { x, y };
  }

  /** Whether a cell is on the map or right beside it. */
  private isNear(x: number, y: number): boolean {
    const { columns, rows } = this.ground;
    return Number.isInteger(x) && Number.isInteger(y) && x >= -1 && y >= -1 && x <= columns && y <= rows;
  }

  private numberOf(x: number, y: number): number {
    return (y + BORDER) * this.width + x + BORDER;
  }

  private prepare(): void {
    const { columns, rows } = this.ground;
    this.width = columns + 2 * BORDER;
    this.size = 0;
    this.search++;
    const cells = this.width * (rows + 2 * BORDER);
    if (this.seen.length === cells) return;
    this.seen = new Uint32Array(cells);
    this.cost = new Int32Array(cells);
    this.parent = new Int32Array(cells);
    this.place = new Int32Array(cells);
    this.heap = new Int32Array(cells);
    this.scores = new Int32Array(cells);
  }

  private visit(cell: number, goalX: number, goalY: number): void {
    const { ground, width, seen, place, cost, search, directions } = this;
    const row = Math.floor(cell / width);
    const [fromX, fromY] = [cell - row * width - BORDER, row - BORDER];
    for (let i = 0; i < directions; i++) {
      const x = fromX + STEP_X[i];
      const y = fromY + STEP_Y[i];
      const next = cell + STEP_Y[i] * width + STEP_X[i];
      const isKnown = seen[next] === search;
      if ((isKnown && place[next] === CLOSED) || ground.isBlock(x, y)) continue;
      const way = cost[cell] + (STEP_Y[i] === 0 ? AStar.COST_STRAIGHT : AStar.COST_DIAGONAL);
      if (isKnown && way >= cost[next]) continue;
      const left = (Math.abs(goalX - x) + Math.abs(goalY - y)) * AStar.COST_STRAIGHT;
      if (isKnown) this.improve(next, way, way + left, cell);
      else this.open(next, way, way + left, cell);
    }
  }

  private open(cell: number, cost: number, score: number, parent: number): void {
    this.seen[cell] = this.search;
    this.place[cell] = this.size++;
    this.improve(cell, cost, score, parent);
  }

  private improve(cell: number, cost: number, score: number, parent: number): void {
    this.cost[cell] = cost;
    this.parent[cell] = parent;
    this.rise(cell, score, this.place[cell]);
  }

  private takeBest(): number {
    const { heap, scores } = this;
    const best = heap[0];
    this.place[best] = CLOSED;
    this.size--;
    if (this.size > 0) this.sink(heap[this.size], scores[this.size]);
    return best;
  }

  /** Puts a cell where it belongs from that place of the heap on upwards; among equals the older one stays. */
  private rise(cell: number, score: number, at: number): void {
    const { scores, heap } = this;
    while (at > 0) {
      const above = (at - 1) >> 1;
      if (score >= scores[above]) break;
      this.put(heap[above], scores[above], at);
      at = above;
    }
    this.put(cell, score, at);
  }

  /** Puts a cell where it belongs from the top of the heap on downwards. */
  private sink(cell: number, score: number): void {
    const { scores, heap, size } = this;
    let at = 0;
    for (let left = 1; left < size; left = at * 2 + 1) {
      let best = at;
      let least = score;
      if (scores[left] < least) {
        best = left;
        least = scores[left];
      }
      if (left + 1 < size && scores[left + 1] < least) best = left + 1;
      if (best === at) break;
      this.put(heap[best], scores[best], at);
      at = best;
    }
    this.put(cell, score, at);
  }

  private put(cell: number, score: number, at: number): void {
    this.heap[at] = cell;
    this.scores[at] = score;
    this.place[cell] = at;
  }

  private wayTo(end: number): Cell[] {
    const { width, parent } = this;
    const way: Cell[] = [];
    for (let at = end; parent[at] !== at; at = parent[at]) {
      const row = Math.floor(at / width);
      way.push({ x: at - row * width - BORDER, y: row - BORDER });
    }
    return way.reverse();
  }
}
