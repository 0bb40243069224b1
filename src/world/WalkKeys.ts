import { type KeyInfo, Stage, TextBridge } from '../engine';
import { Direction } from '../scene/kinds';
import type { OwnPlayer } from './OwnPlayer';
import { ZelAstar } from './path/ZelAstar';
import { ZelMapUtil } from './path/ZelMapUtil';

/** A, W, D and S; the first that is held wins. */
const DIRECTIONS = new Map([
  [65, Direction.left],
  [87, Direction.top],
  [68, Direction.right],
  [83, Direction.bottom],
]);

/** Walks step by step while a key is held. */
export class WalkKeys {
  private readonly held = new Set<number>();

  constructor(private readonly player: () => OwnPlayer | null) {
    Stage.root.listen<KeyInfo>('keydown', this, ({ keyCode }) => {
      if (TextBridge.active || !DIRECTIONS.has(keyCode) || this.held.has(keyCode)) return;
      this.held.add(keyCode);
      this.step();
    });
    Stage.root.listen<KeyInfo>('keyup', this, ({ keyCode }) => this.held.delete(keyCode));
    // Keys that are let go elsewhere are never heard of again.
    Stage.root.listen('blur', this, () => this.held.clear());
  }

  private step(): void {
    const player = this.player();
    const key = [...DIRECTIONS.keys()].find((one) => this.held.has(one));
    const direction = key && DIRECTIONS.get(key);
    if (!player?.parent || direction === undefined) return;
    const cells = [2, 1].map((steps) => ZelMapUtil.getPos(player.logicPos, direction as Direction, steps));
    const free = cells.find((cell) => !ZelAstar.isBlock(cell));
    if (free) player.walkTo(free.x, free.y, 0, () => this.step());
  }
}
