import { js as Finder } from 'easystarjs';
import type { Cell } from '../../src/grid/AStar';
import { AStar } from '../../src/grid/AStar';
import { median } from './measure';

const SIZE = 500;
const BLOCKED = 1 / 3;
const WAYS = 60;
const SHORTEST = 50;
const LONGEST = 400;
const ROUNDS = 9;

type Task = readonly [startX: number, startY: number, goalX: number, goalY: number];

let state = 7;
function random(): number {
  state = (state * 48271) % 2147483647;
  return state / 2147483647;
}

function costOf([x, y]: Task, way: readonly Cell[]): number {
  let cost = 0;
  let row = y;
  if (way.length === 0) throw new Error(`no way from ${x}, ${y}`);
  for (const cell of way) {
    cost += cell.y === row ? AStar.COST_STRAIGHT : AStar.COST_DIAGONAL;
    row = cell.y;
  }
  return cost;
}

/** Ways over a large map, against the fastest general library found; ours may not be longer. */
export default {
  name: 'finding ways of 50 to 400 cells / the fastest library',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    const rows = Array.from({ length: SIZE }, () =>
      Array.from({ length: SIZE }, () => (random() < BLOCKED ? 1 : 0)),
    );
    const isBlock = (x: number, y: number) => rows[y]?.[x] !== 0;
    const search = new AStar({ columns: SIZE, rows: SIZE, isBlock });
    const library = new Finder();
    library.setGrid(rows);
    library.setAcceptableTiles([0]);
    library.enableDiagonals();
    library.enableCornerCutting();
    library.enableSync();
    const find = {
      ours: (task: Task) => search.find(...task) ?? [],
      bare: (task: Task) => {
        let way: Cell[] = [];
        library.findPath(...task, (found) => {
          way = (found ?? []).slice(1);
        });
        library.calculate();
        return way;
      },
    };
    const tasks: Task[] = [];
    while (tasks.length < WAYS) {
      const [x, y, goalX, goalY] = Array.from({ length: 4 }, () => Math.floor(random() * SIZE));
      if (isBlock(x, y) || isBlock(goalX, goalY)) continue;
      const { length } = find.ours([x, y, goalX, goalY]);
      if (length >= SHORTEST && length <= LONGEST) tasks.push([x, y, goalX, goalY]);
    }
    const times = { ours: [] as number[], bare: [] as number[] };
    const costs = { ours: 0, bare: 0 };
    for (let round = 0; round < ROUNDS; round++) {
      for (const side of ['ours', 'bare'] as const) {
        const start = performance.now();
        const ways = tasks.map(find[side]);
        times[side].push(performance.now() - start);
        costs[side] = ways.reduce((sum, way, i) => sum + costOf(tasks[i], way), 0);
      }
    }
    if (costs.ours > costs.bare) throw new Error(`our ways are longer: ${costs.ours} to ${costs.bare}`);
    return { ours: median(times.ours), bare: median(times.bare) };
  },
};
