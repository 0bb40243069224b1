/** A cell of the map's grid, by column (`x`) and row (`y`). */
export interface Cell {
  x: number;
  y: number;
}

/** The map as the search sees it. Cells outside the map are blocked. */
interface Ground {
  readonly columns: number;
  readonly rows: number;
  isBlock(x: number, y: number): boolean;
}

/** Offsets to the eight neighbours, in the order in which they are tried: the four sides first, then the corners. */
const STEP_X = [1, 0, -1, 0, 1, -1, -1, 1];
const STEP_Y = [0, 1, 0, -1, 1, 1, -1, -1];

/**
 * Rows and columns added on each side of the map. A search may begin one cell outside the map, and looks at the
 * neighbours of that cell.
 */
const BORDER = 2;
/** Value of `heapIndex` for a cell that has left the heap: the cheapest way to it is known. */
const CLOSED = -1;

/**
 * Finds ways over the walk grid. A diagonal step is allowed between two blocked cells.
 * Each cell has a number, counted row by row, which is its index in the arrays below. The arrays aren't cleared
 * between searches: an entry is valid only if `seen` holds the number of the current search.
 */
export class AStar {
  /** Cost of a step along a row. */
  static readonly COST_STRAIGHT = 16;
  /** Cost of every other step, along a column too. */
  static readonly COST_DIAGONAL = 20;

  /** How many neighbours of a cell are tried: 4 or 8. */
  private directions = 8;
  /** Number of cells after which a search gives up. */
  private limit = 50_000;

  /** Cells in a row of the map, with the border. */
  private width = 0;
  /** Number of the current search. */
  private search = 0;
  /** Number of the last search that reached the cell. */
  private seen = new Uint32Array(0);
  /** Cost of the way from the start to the cell. */
  private cost = new Int32Array(0);
  /** The cell before this one on the way. The start has itself. */
  private parent = new Int32Array(0);
  /** Index of the cell in the heap, or `CLOSED`. */
  private heapIndex = new Int32Array(0);

  /**
   * A binary heap of the cells still to be visited. The first one has the lowest score: the estimated cost of a whole
   * way through it.
   */
  private heap = new Int32Array(0);
  /** Scores of the cells in the heap, by the same index. */
  private scores = new Int32Array(0);
  /** Number of cells in the heap. */
  private size = 0;

  constructor(private readonly ground: Ground) {}

  init(eightDirections: boolean, limit: number): void {
    this.directions = eightDirections ? 8 : 4;
    this.limit = limit;
  }

  /**
   * Returns the cells of the way, without the start; null if no way exists. If the goal is blocked, the way ends at
   * the last free cell before it.
   */
  find(startX: number, startY: number, goalX: number, goalY: number): Cell[] | null {
    const goal = this.findFreeCell(startX, startY, goalX, goalY);
    if (!goal || !this.isOnOrBesideMap(startX, startY)) return null;
    this.beginSearch();
    const start = this.numberOf(startX, startY);
    const end = this.numberOf(goal.x, goal.y);
    this.open(start, 0, 0, start);
    for (let tries = 1; this.size > 0 && tries < this.limit; tries++) {
      const cell = this.takeBest();
      if (cell === end) return this.traceWay(cell);
      this.openNeighbours(cell, goal.x, goal.y);
    }
    return null;
  }

  /**
   * Returns the goal, or if it is blocked, the first free cell on the straight line from it to the start. Null if
   * there is none.
   */
  findFreeCell(startX: number, startY: number, x: number, y: number): Cell | null {
    for (let steps = 1; this.ground.isBlock(x, y); steps++) {
      if (steps >= this.limit || (x === startX && y === startY)) return null;
      x += Math.sign(startX - x);
      y += Math.sign(startY - y);
    }
    return { x, y };
  }

  private isOnOrBesideMap(x: number, y: number): boolean {
    const { columns, rows } = this.ground;
    return Number.isInteger(x) && Number.isInteger(y) && x >= -1 && y >= -1 && x <= columns && y <= rows;
  }

  private numberOf(x: number, y: number): number {
    return (y + BORDER) * this.width + x + BORDER;
  }

  private beginSearch(): void {
    const { columns, rows } = this.ground;
    this.width = columns + 2 * BORDER;
    this.size = 0;
    this.search++;
    const cells = this.width * (rows + 2 * BORDER);
    if (this.seen.length === cells) return;
    this.seen = new Uint32Array(cells);
    this.cost = new Int32Array(cells);
    this.parent = new Int32Array(cells);
    this.heapIndex = new Int32Array(cells);
    this.heap = new Int32Array(cells);
    this.scores = new Int32Array(cells);
  }

  private openNeighbours(cell: number, goalX: number, goalY: number): void {
    const { ground, width, seen, heapIndex, cost, search, directions } = this;
    const row = Math.floor(cell / width);
    const fromX = cell - row * width - BORDER;
    const fromY = row - BORDER;
    for (let i = 0; i < directions; i++) {
      const x = fromX + STEP_X[i];
      const y = fromY + STEP_Y[i];
      const next = cell + STEP_Y[i] * width + STEP_X[i];
      const isKnown = seen[next] === search;
      const isClosed = isKnown && heapIndex[next] === CLOSED;
      if (isClosed || ground.isBlock(x, y)) continue;
      const costToNext = cost[cell] + (STEP_Y[i] === 0 ? AStar.COST_STRAIGHT : AStar.COST_DIAGONAL);
      if (isKnown && costToNext >= cost[next]) continue;
      const costToGoal = (Math.abs(goalX - x) + Math.abs(goalY - y)) * AStar.COST_STRAIGHT;
      if (isKnown) this.improve(next, costToNext, costToNext + costToGoal, cell);
      else this.open(next, costToNext, costToNext + costToGoal, cell);
    }
  }

  /** Adds a cell to the heap. */
  private open(cell: number, cost: number, score: number, parent: number): void {
    this.seen[cell] = this.search;
    this.heapIndex[cell] = this.size;
    this.size++;
    this.improve(cell, cost, score, parent);
  }

  /** Records a cheaper way to a cell of the heap. */
  private improve(cell: number, cost: number, score: number, parent: number): void {
    this.cost[cell] = cost;
    this.parent[cell] = parent;
    this.moveUp(cell, score, this.heapIndex[cell]);
  }

  /** Removes the cell with the lowest score from the heap, and returns it. */
  private takeBest(): number {
    const { heap, scores } = this;
    const best = heap[0];
    this.heapIndex[best] = CLOSED;
    this.size--;
    if (this.size > 0) this.moveDown(heap[this.size], scores[this.size]);
    return best;
  }

  /**
   * Moves a cell from the heap's index `at` upwards to where its score belongs. It stays below a cell with an equal
   * score.
   */
  private moveUp(cell: number, score: number, at: number): void {
    const { scores, heap } = this;
    while (at > 0) {
      const above = (at - 1) >> 1;
      if (score >= scores[above]) break;
      this.put(heap[above], scores[above], at);
      at = above;
    }
    this.put(cell, score, at);
  }

  /** Moves a cell from the top of the heap downwards to where its score belongs. */
  private moveDown(cell: number, score: number): void {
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
    this.heapIndex[cell] = at;
  }

  /** Returns the cells from the first step to `end`. */
  private traceWay(end: number): Cell[] {
    const { width, parent } = this;
    const way: Cell[] = [];
    for (let at = end; parent[at] !== at; at = parent[at]) {
      const row = Math.floor(at / width);
      way.push({ x: at - row * width - BORDER, y: row - BORDER });
    }
    return way.reverse();
  }
}
