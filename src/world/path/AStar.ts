/**
 * Searches a walk grid for a way between two cells with the A* algorithm. `AStar` holds the
 * directions and the limit that `init` sets; `find` first moves a blocked goal toward the start
 * and then hands it to a new `Search`, so nothing is left over from one search to the next.
 * `Search` takes the open node with the lowest score from a heap, opens or improves its
 * neighbours, and follows the parents back once the goal itself is taken. Its arrays are indexed
 * by the number of the node, and `place` must mirror `heap` at every change.
 */
export interface Cell {
  x: number;
  y: number;
}

const SIDES = [
  [1, 0],
  [0, 1],
  [-1, 0],
  [0, -1],
];
const CORNERS = [
  [1, 1],
  [-1, 1],
  [-1, -1],
  [1, -1],
];

/** Finds ways over the walk grid. Steps may pass between two blocked corners. */
export class AStar {
  /** Cost of a step along a row, and of every other one. */
  static readonly COST_STRAIGHT = 16;
  static readonly COST_DIAGONAL = 20;

  private neighbours = [...SIDES, ...CORNERS];
  private limit = 50_000;

  constructor(private readonly isBlock: (x: number, y: number) => boolean) {}

  init(eightDirections: boolean, limit: number): void {
    this.neighbours = eightDirections ? [...SIDES, ...CORNERS] : SIDES;
    this.limit = limit;
  }

  /** The cells from the first step to the goal; nothing when there is no way. A blocked goal moves nearer. */
  find(startX: number, startY: number, goalX: number, goalY: number): Cell[] | null {
    const goal = this.freeGoal(startX, startY, goalX, goalY);
    return goal && new Search(this.isBlock, this.neighbours, goal).run(startX, startY, this.limit);
  }

  /**
   * Moves the goal by at most one cell per axis in each turn. With the start at 0,0 a blocked goal
   * 5,2 is followed by 4,1, then 3,0 and 2,0. A start that is blocked itself ends this with null;
   * a free one becomes the goal, and the way is then empty.
   */
  private freeGoal(startX: number, startY: number, x: number, y: number): Cell | null {
    for (let steps = 1; this.isBlock(x, y); steps++) {
      if (steps >= this.limit || (x === startX && y === startY)) return null;
      x += Math.sign(startX - x);
      y += Math.sign(startY - y);
    }
    return { x, y };
  }
}

/** One search: nodes are numbered as they are opened; the open ones stand in a heap by their score. */
class Search {
  private readonly x: number[] = [];
  private readonly y: number[] = [];
  private readonly cost: number[] = [];
  private readonly score: number[] = [];
  private readonly parent: number[] = [];
  /** Node by cell, only where the search has been. */
  private readonly nodes: (number | undefined)[][] = [];
  /** Place in the heap by node; −1 once the node is closed. */
  private readonly place: number[] = [];
  private readonly heap: number[] = [];

  constructor(
    private readonly isBlock: (x: number, y: number) => boolean,
    private readonly neighbours: readonly number[][],
    private readonly goal: Cell,
  ) {}

  run(startX: number, startY: number, limit: number): Cell[] | null {
    this.open(startX, startY, 0, 0, -1);
    // Counts from 1, so at most `limit` − 1 nodes are taken before the search gives up.
    for (let tries = 1; this.heap.length > 0 && tries < limit; tries++) {
      const node = this.takeBest();
      if (this.x[node] === this.goal.x && this.y[node] === this.goal.y) return this.wayTo(node);
      this.visit(node);
    }
    return null;
  }

  private visit(node: number): void {
    for (const [dx, dy] of this.neighbours) {
      const x = this.x[node] + dx;
      const y = this.y[node] + dy;
      const known = this.nodes[y]?.[x];
      // Closed cells stay closed. `isBlock` is also asked about cells beyond the edge of the grid,
      // so it must have an answer for them.
      if ((known !== undefined && this.place[known] < 0) || this.isBlock(x, y)) continue;
      const cost = this.cost[node] + (dy === 0 ? AStar.COST_STRAIGHT : AStar.COST_DIAGONAL);
      // From 0,0 to the goal 3,2 the step to 1,0 scores 16 + 4 × 16 = 80, and the one to 1,1
      // scores 20 + 3 × 16 = 68, so 1,1 is taken first.
      const left = (Math.abs(this.goal.x - x) + Math.abs(this.goal.y - y)) * AStar.COST_STRAIGHT;
      if (known === undefined) {
        this.open(x, y, cost, cost + left, node);
      } else if (cost < this.cost[known]) {
        this.cost[known] = cost;
        this.score[known] = cost + left;
        this.parent[known] = node;
        // The estimate for a cell stays the same, so a lower cost means a lower score, and the
        // node can only move up.
        this.rise(this.place[known]);
      }
    }
  }

  private open(x: number, y: number, cost: number, score: number, parent: number): void {
    const node = this.x.length;
    this.x.push(x);
    this.y.push(y);
    this.cost.push(cost);
    this.score.push(score);
    this.parent.push(parent);
    this.place.push(this.heap.length);
    this.nodes[y] ??= [];
    this.nodes[y][x] = node;
    this.heap.push(node);
    this.rise(this.heap.length - 1);
  }

  private takeBest(): number {
    const best = this.heap[0];
    const last = this.heap.pop() as number;
    this.place[best] = -1;
    // When the heap held one node, `last` is `best` itself, and putting it back would undo its
    // closing.
    if (this.heap.length > 0) {
      this.put(last, 0);
      this.sink();
    }
    return best;
  }

  private rise(at: number): void {
    while (at > 0) {
      const above = (at - 1) >> 1;
      if (this.score[this.heap[at]] >= this.score[this.heap[above]]) return;
      this.swap(at, above);
      at = above;
    }
  }

  private sink(): void {
    for (let at = 0; ; ) {
      const left = at * 2 + 1;
      let best = at;
      if (this.scoreAt(left) < this.scoreAt(best)) best = left;
      if (this.scoreAt(left + 1) < this.scoreAt(best)) best = left + 1;
      if (best === at) return;
      this.swap(at, best);
      at = best;
    }
  }

  private scoreAt(place: number): number {
    // Places past the end count as infinite, so `sink` stops at a node without children.
    return place < this.heap.length ? this.score[this.heap[place]] : Number.POSITIVE_INFINITY;
  }

  private swap(a: number, b: number): void {
    const node = this.heap[a];
    this.put(this.heap[b], a);
    this.put(node, b);
  }

  private put(node: number, at: number): void {
    this.heap[at] = node;
    this.place[node] = at;
  }

  private wayTo(node: number): Cell[] {
    const way: Cell[] = [];
    // Only the start has the parent −1, which ends the loop before the start is added.
    for (let at = node; this.parent[at] >= 0; at = this.parent[at])
      way.push({ x: this.x[at], y: this.y[at] });
    return way.reverse();
  }
}
