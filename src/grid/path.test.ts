/*
 * Checks the walk grid, the search for ways, the plans for walking or running and the choice of
 * portals, on small maps written as digits. `load` encodes such a map as a binary file, lets
 * `MapGridData` read it, and hands the cells and safe areas to `ZelAstar`. `ZelAstar` keeps them
 * after a test ends, so a test that asks about cells has to load its own map first.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { MoveType } from '../core/enums';
import { Direction } from '../core/kinds';
import type { Cell } from './AStar';
import { MapGridData } from './MapGridData';
import { PathUtil } from './PathUtil';
import { ZelAstar } from './ZelAstar';
import { ZelMapUtil } from './ZelMapUtil';

beforeAll(() => ZelAstar.initGlobal(56, 28));

/** Loads a map whose rows are given as texts, with one digit for the value of each cell. */
function load(...rows: string[]): MapGridData {
  // An 8-byte header comes first, then one byte per cell, row by row: '012', '469' takes 8 + 2 * 3
  // = 14 bytes. The width comes from the first row alone, so a shorter second row would shift the
  // cells after it.
  const file = new Uint8Array(8 + rows.length * rows[0].length);
  const header = new DataView(file.buffer);
  header.setUint32(0, rows[0].length, true);
  header.setUint32(4, rows.length, true);
  file.set([...rows.join('')].map(Number), 8);
  const grid = new MapGridData();
  grid.readByte(file.buffer);
  ZelAstar.initMapData(grid.data);
  ZelAstar.setSafePoints(grid.safeAreas);
  return grid;
}

const openGround = (size = 12) => Array.from({ length: size }, () => '0'.repeat(size));
/**
 * No way (null) gives undefined, while an empty way gives '', so the tests can tell the two apart.
 */
const format = (cells: readonly Cell[] | null | undefined) => cells?.map(({ x, y }) => `${x},${y}`).join(' ');

describe('walk grid', () => {
  it('distinguishes blocked, half transparent and safe cells', () => {
    const grid = load('012', '469');
    const at = (test: (cell: Cell) => boolean) =>
      [0, 1].flatMap((y) => [0, 1, 2].filter((x) => test({ x, y })).map((x) => `${x}_${y}`));
    // The 9 at 2_1 counts as blocked and as half transparent, so it appears in both lists.
    expect(at(ZelAstar.isBlock)).toEqual(['1_0', '2_1']);
    expect(at(ZelAstar.isAlpha)).toEqual(['2_0', '2_1']);
    expect([...grid.safeAreas.keys()]).toEqual(['0_1', '1_1']);
    expect(ZelAstar.isBlock({ x: 3, y: 0 })).toBe(true);
  });

  it('treats cells as blocked that are missing in a short file', () => {
    // The header claims 2 columns and 4294967295 rows, but only the cells 0,0 and 1,0 and 0,1
    // follow. The first missing cell is 1,1.
    const file = new Uint8Array([2, 0, 0, 0, 255, 255, 255, 255, 0, 0, 0]);
    const grid = new MapGridData();
    grid.readByte(file.buffer);
    ZelAstar.initMapData(grid.data);
    expect(ZelAstar.isBlock({ x: 0, y: 1 })).toBe(false);
    expect(ZelAstar.isBlock({ x: 1, y: 1 })).toBe(true);
  });

  it('blocks and frees walkable cells, but never changes walls or safe cells', () => {
    load('0214');
    const blocked = () => [0, 1, 2, 3].map((x) => ZelAstar.isBlock({ x, y: 0 }));
    // Cell 0 is blocked twice here and freed once below, so blocks must not be counted.
    for (const x of [0, 0, 1, 2, 3]) ZelAstar.setDynamicBlock(x, 0, true);
    expect(blocked()).toEqual([true, true, true, false]);
    for (const x of [0, 1, 2, 3]) ZelAstar.setDynamicBlock(x, 0, false);
    expect(blocked()).toEqual([false, false, true, false]);
    expect(ZelAstar.isAlpha({ x: 1, y: 0 })).toBe(true);
  });

  it('lists the cells at the border of the safe area', () => {
    const grid = load('00000', '04440', '04440', '04440', '00000');
    expect(format(grid.getSafeBorders(grid.safeAreas))).toBe('1,1 2,1 3,1 1,2 3,2 1,3 2,3 3,3');
  });
});

describe('ways', () => {
  // A way leaves out the start and includes the goal. Diagonal steps come first: from 5,5 to 9,6
  // it is one diagonal step, then three straight ones.
  it.each([
    [5, 3, '5,4 5,3'],
    [8, 5, '6,5 7,5 8,5'],
    [9, 6, '6,6 7,6 8,6 9,6'],
    [5, 5, ''],
  ])('crosses open ground to %i, %i', (x, y, way) => {
    load(...openGround());
    expect(format(ZelAstar.getPath({ x: 5, y: 5 }, { x, y }))).toBe(way);
  });

  it('stops in front of a blocked goal, and takes a diagonal step between two blocked cells', () => {
    load(...openGround().map((row) => `${row.slice(0, 8)}1${row.slice(9)}`));
    expect(format(ZelAstar.getPath({ x: 5, y: 5 }, { x: 8, y: 5 }))).toBe('6,5 7,5');
    load('10', '01');
    expect(format(ZelAstar.getPath({ x: 0, y: 1 }, { x: 1, y: 0 }))).toBe('1,0');
  });

  it('finds no way to an invalid goal, and no map in an invalid file', () => {
    load(...openGround());
    expect(ZelAstar.getPath({ x: 5, y: 5 }, { x: Number.NaN, y: 5 })).toBeNull();
    expect(ZelAstar.getPath({ x: 5, y: 5 }, { x: 20.5, y: 5 })).toBeNull();
    const grid = new MapGridData();
    grid.readByte(new Uint8Array([0, 0, 0, 0, 255, 255, 255, 255, 0]).buffer);
    expect(grid.data).toEqual([]);
  });

  it('finds a way if and only if one exists, on random maps', () => {
    // The fixed seed gives the same maps in each run. The products stay below 2^53 and are
    // therefore exact, and `random` stays below 1, so coordinates range from 0 to 11.
    let state = 11;
    const random = () => {
      state = (state * 48271) % 2147483647;
      return state / 2147483647;
    };
    for (let round = 0; round < 200; round++) {
      load(...openGround().map((row) => [...row].map(() => (random() < 0.45 ? 1 : 0)).join('')));
      const [start, goal] = [0, 1].map(() => ({
        x: Math.floor(random() * 12),
        y: Math.floor(random() * 12),
      }));
      // A way to a blocked goal may end in front of it, so it would not be null although the fill
      // below never reaches the goal.
      if (ZelAstar.isBlock(goal)) continue;
      const reached = new Set([`${start.x},${start.y}`]);
      const border = [start];
      // This fill is the independent answer to compare with. The order of visits doesn't matter,
      // and it stays on the map because cells outside count as blocked.
      for (let at = border.pop(); at; at = border.pop()) {
        for (let direction = 0; direction < 8; direction++) {
          const next = ZelMapUtil.getPos(at, direction, 1);
          if (ZelAstar.isBlock(next) || reached.has(`${next.x},${next.y}`)) continue;
          reached.add(`${next.x},${next.y}`);
          border.push(next);
        }
      }
      const way = ZelAstar.getPath(start, goal);
      expect(way !== null).toBe(reached.has(`${goal.x},${goal.y}`));
      for (const [i, cell] of (way ?? []).entries()) {
        expect(ZelAstar.isBlock(cell)).toBe(false);
        // The first cell has no predecessor in the way and is measured from the start. Diagonal
        // neighbours also have distance 1.
        expect(ZelMapUtil.getDistance(cell, way?.[i - 1] ?? start)).toBe(1);
      }
    }
  });
});

describe('planning', () => {
  const port = (id: number, toSceneid: number, toPortid: number) => ({
    id,
    x: id,
    y: 0,
    toSceneid,
    toPortid,
  });
  // Maps 1, 2 and 3 form a chain. Map 9 leads only to itself and map 7 has no entry, so neither
  // can be reached from map 1.
  const ports: Record<number, ReturnType<typeof port>[]> = {
    1: [port(11, 2, 21)],
    2: [port(21, 1, 11), port(22, 3, 31)],
    3: [port(31, 2, 22)],
    9: [port(91, 9, 91)],
  };
  const planner = new PathUtil((scene) => ports[scene]);

  it('runs two cells in one step where three cells lie in a line', () => {
    load(...openGround());
    const plan = (type: MoveType) => planner.autoFindPath({ x: 1, y: 5 }, { x: 6, y: 5 }, 0, type, true);
    expect(format(plan(MoveType.Walk)?.paths)).toBe('2,5 3,5 4,5 5,5 6,5');
    // Five cells make two double steps and a single one at the end.
    expect(format(plan(MoveType.Run)?.paths)).toBe('3,5 5,5 6,5');
    expect(planner.autoFindPath({ x: 5, y: 5 }, { x: 6, y: 5 }, 1, MoveType.Run, true)).toBeNull();
  });

  it('finds the first portal on the way to a distant map', () => {
    expect(planner.getTransitPoint(1, 3)).toEqual({ id: 11, scene: 1, x: 11, y: 0 });
    expect(planner.getTransitPoint(1, 9)).toBeNull();
    expect(planner.getTransitPoint(1, 7)).toBeNull();
  });
});

it('converts angles into directions, and finds free cells around a cell', () => {
  load('00000', '00000', '00010', '00000', '00000');
  const middle = { x: 2, y: 2 };
  for (let direction = 0; direction < 8; direction++)
    expect(ZelMapUtil.getDirByPoint(middle, ZelMapUtil.getPos(middle, direction, 2))).toBe(direction);
  // The wall on the right neighbour also blocks the free cell behind it.
  expect(ZelMapUtil.getAround(middle, 2, Direction.right)).toEqual({ x: 4, y: 4 });
  expect(ZelMapUtil.getAttackPos(middle, { x: 3, y: 2 })).toEqual({ p: null, t: 0 });
});
