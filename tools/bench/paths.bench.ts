import { js as EasyStar } from 'easystarjs';
import type { Cell } from '../../src/grid/AStar';
import { AStar } from '../../src/grid/AStar';
import { median, type SideTimes } from './measure';

/** Width and height of the map, in cells. */
const SIZE = 500;
/** Part of the cells that are blocked. */
const BLOCKED_SHARE = 1 / 3;
const TASKS = 60;
/** Limits of the paths' length, in cells. */
const MIN_CELLS = 50;
const MAX_CELLS = 400;
const ROUNDS = 9;

interface Task {
  start: Cell;
  goal: Cell;
}

/** Returns the cells of the path without its start; an empty list if there is no path. */
type PathFinder = (task: Task) => readonly Cell[];

let state = 7;
/** A random number from 0 to 1. The sequence is the same in every run, so that results can be compared. */
function random(): number {
  state = (state * 48271) % 2147483647;
  return state / 2147483647;
}

const randomCell = (): Cell => ({ x: Math.floor(random() * SIZE), y: Math.floor(random() * SIZE) });

/** The cost of a path as `AStar` counts it: only steps inside a row of the map are cheap. */
function costOf({ start }: Task, path: readonly Cell[]): number {
  if (path.length === 0) throw new Error(`no way from ${start.x}, ${start.y}`);
  let cost = 0;
  let row = start.y;
  for (const { y } of path) {
    cost += y === row ? AStar.COST_STRAIGHT : AStar.COST_DIAGONAL;
    row = y;
  }
  return cost;
}

/** Path finding with the library. `rows` has 0 for each free cell. */
function createLibraryFinder(rows: number[][]): PathFinder {
  const library = new EasyStar();
  library.setGrid(rows);
  library.setAcceptableTiles([0]);
  library.enableDiagonals();
  library.enableCornerCutting();
  library.enableSync();
  return ({ start, goal }) => {
    let path: Cell[] = [];
    library.findPath(start.x, start.y, goal.x, goal.y, (found) => {
      path = (found ?? []).slice(1);
    });
    library.calculate();
    return path;
  };
}

/** Finds random starts and goals between which there is a path of a suitable length. */
function createTasks(isBlock: (x: number, y: number) => boolean, findPath: PathFinder): Task[] {
  const tasks: Task[] = [];
  while (tasks.length < TASKS) {
    const task = { start: randomCell(), goal: randomCell() };
    if (isBlock(task.start.x, task.start.y) || isBlock(task.goal.x, task.goal.y)) continue;
    const { length } = findPath(task);
    if (length >= MIN_CELLS && length <= MAX_CELLS) tasks.push(task);
  }
  return tasks;
}

/** Path finding on a large map, compared with the fastest general library. Our paths mustn't be longer. */
export default {
  name: 'finding ways of 50 to 400 cells / the fastest library',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    const rows = Array.from({ length: SIZE }, () =>
      Array.from({ length: SIZE }, () => (random() < BLOCKED_SHARE ? 1 : 0)),
    );
    const isBlock = (x: number, y: number) => rows[y]?.[x] !== 0;
    const search = new AStar({ columns: SIZE, rows: SIZE, isBlock });
    const finders: Record<'ours' | 'bare', PathFinder> = {
      ours: ({ start, goal }) => search.find(start.x, start.y, goal.x, goal.y) ?? [],
      bare: createLibraryFinder(rows),
    };
    const tasks = createTasks(isBlock, finders.ours);
    const times: SideTimes = { ours: [], bare: [] };
    const costs = { ours: 0, bare: 0 };
    for (let round = 0; round < ROUNDS; round++) {
      for (const side of ['ours', 'bare'] as const) {
        const start = performance.now();
        const paths = tasks.map(finders[side]);
        times[side].push(performance.now() - start);
        costs[side] = paths.reduce((sum, path, i) => sum + costOf(tasks[i], path), 0);
      }
    }
    if (costs.ours > costs.bare) throw new Error(`our ways are longer: ${costs.ours} to ${costs.bare}`);
    return { ours: median(times.ours), bare: median(times.bare) };
  },
};
