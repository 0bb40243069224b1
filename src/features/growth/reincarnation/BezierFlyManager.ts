import { BaseClass } from '../../../core/BaseClass';
import { Clock, type DisplayNode } from '../../../engine';
import { GameMessage } from '../../messages/GameMessage';

interface Spot {
  x: number;
  y: number;
}

/** An object that flies along a curve. */
interface BezierData {
  obj: DisplayNode;
  /** Called when the object has arrived; null afterwards. */
  complete: (() => void) | null;
  /** Index of the next point in `array`. */
  index: number;
  /** The points of the curve, one for each frame. */
  array: readonly Spot[];
}

/** Points of a curve from `start` to `end`, which bends towards `control`. The last point is `end` itself. */
function curve(start: Spot, control: Spot, end: Spot, count: number): Spot[] {
  const at = (key: keyof Spot, t: number) =>
    (1 - t) ** 2 * start[key] + 2 * (1 - t) * t * control[key] + t ** 2 * end[key];
  return Array.from({ length: count }, (_, i) => {
    const t = count > 1 ? i / (count - 1) : 1;
    return { x: at('x', t), y: at('y', t) };
  });
}

/** Moves objects along curves over all windows, by one point in each frame. */
export class BezierFlyManager extends BaseClass {
  /** Key of the last flight that was started. */
  private KEYSTART = 1;
  private readonly effectNode = new Map<number, BezierData>();

  constructor() {
    super();
    Clock.onFrame(this, this.updatePos);
  }

  getNextUnitEnum(): number {
    return ++this.KEYSTART;
  }

  /**
   * Starts a flight, and returns its key. The object stays at the end of the curve until `recycleEffect` is called with
   * that key.
   */
  playEffect(
    milliseconds: number,
    obj: DisplayNode,
    start: Spot,
    control: Spot,
    end: Spot,
    complete: () => void,
  ): number {
    GameMessage.ins().addBezierNode(obj);
    const count = Clock.delta > 0 ? Math.max(Math.ceil(milliseconds / Clock.delta), 1) : 1;
    const key = this.getNextUnitEnum();
    this.effectNode.set(key, { obj, complete, index: 0, array: curve(start, control, end, count) });
    return key;
  }

  /** Removes an object, whether it has arrived or not. */
  recycleEffect(key: number): void {
    this.effectNode.get(key)?.obj.removeSelf();
    this.effectNode.delete(key);
  }

  private updatePos(): void {
    for (const flight of this.effectNode.values()) {
      const point = flight.array[flight.index];
      if (point) {
        flight.obj.position.set(point.x, point.y);
        flight.index++;
        continue;
      }
      // The object has arrived. The flight stays in the map until `recycleEffect`, so `complete` must run only once.
      const { complete } = flight;
      flight.complete = null;
      complete?.();
    }
  }
}
