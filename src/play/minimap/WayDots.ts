import type { Cell } from '../../grid/AStar';
import { Packages } from '../../toolkit';
import { MapMark } from './MapMark';
import type { MapMarks } from './MapMarks';

const DOT = 'ui://Main/img_dian2';
const GOAL = 'ui://Main/img_mbd';

/** Shows the player's way as dots on a small map. Each dot disappears when the player reaches it. */
export class WayDots {
  private readonly dots = new Map<string, MapMark>();

  constructor(private readonly marks: MapMarks) {}

  /** Shows every second cell of a way, with another picture at its end. */
  show(way: readonly Readonly<Cell>[]): void {
    this.clear();
    const count = Math.floor(way.length / 2);
    for (let i = 0; i < count; i++) {
      const cell = way[2 * i];
      const isGoal = i === count - 1;
      const mark = MapMark.take().draw(Packages.texture(isGoal ? GOAL : DOT), isGoal);
      this.pass(cell);
      this.dots.set(`${cell.x}_${cell.y}`, this.marks.put(mark, cell, true));
    }
  }

  /** The player has reached a cell: removes its dot. */
  pass({ x, y }: Readonly<Cell>): void {
    this.dots.get(`${x}_${y}`)?.recycle();
    this.dots.delete(`${x}_${y}`);
  }

  clear(): void {
    for (const dot of this.dots.values()) dot.recycle();
    this.dots.clear();
  }
}
