import { BaseClass } from '../../../core/BaseClass';
import { Clock, type DisplayNode } from '../../../engine';
import { GameMessage } from '../../messages/GameMessage';

interface Spot {
  x: number;
  y: number;
}

/** Something on its way, and the points of it. */
interface BezierData {
  obj: DisplayNode;
  complete: (() => void) | null;
  /** The next point. */
  index: number;
  array: readonly Spot[];
}

/** Points along a curve from one spot to another, drawn towards a third; the last is the end itself. */
function curve(start: Spot, control: Spot, end: Spot, count: number): Spot[] {
  const at = (key: keyof Spot, t: number) =>
    (1 - t) ** 2 * start[key] + 2 * (1 - t) * t * control[key] + t ** 2 * end[key];
  return Array.from({ length: count }, (_, i) => {
    const t = count > 1 ? i / (count - 1) : 1;
    return { x: at('x', t), y: at('y', t) };
  });
}

/** Flies things over all windows along curves, a point each frame. */
export class BezierFlyManager extends BaseClass {
  private KEYSTART = 1;
  private readonly effectNode = new Map<number, BezierData>();

  constructor() {
    super();
    Clock.onFrame(this, this.updatePos);
  }

  getNextUnitEnum(): number {
    return ++this.KEYSTART;
  }

  /** Returns the key by which its owner takes it back. */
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
      // It lies where it is until its owner takes it back.
      const { complete } = flight;
      flight.complete = null;
      complete?.();
    }
  }
}
