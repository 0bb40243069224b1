import { contribute as furnace } from './furnace/contribute';
import { contribute as recycle } from './recycle/contribute';
import { contribute as strengthen } from './strengthen/contribute';

/** Brings what makes things better: furnace, smithy, and recycling. */
export function contribute(): void {
  recycle();
  furnace();
  strengthen();
}
