import { AnimaType } from '../core/kinds';
import { DisplayNode, Tween } from '../engine';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { PoolAnimation } from './PoolAnimation';
import type { SceneBaseVO } from './records/SceneBaseVO';

/** Base of all objects on the map. It has a kind, a cell and data from the server or a table. */
export class SceneUnit extends DisplayNode {
  /** Throws an error for objects that weren't created by the pool. Set at the start of the game. */
  static checkCreate: ((object: object) => void) | null = null;
  /** Gives an object back to the pool. Set at the start of the game. */
  static recycleHandler: ((object: object) => void) | null = null;

  /** The object's cell in the walk grid. */
  readonly logicPos = { x: 0, y: 0 };
  /** The object's data; null while the object is in the pool. */
  info: SceneBaseVO | null = null;

  constructor(public type: AnimaType = AnimaType.IMG) {
    super();
    // `SceneTables` finds the object under the pointer, not the engine.
    this.touchable = false;
    SceneUnit.checkCreate?.(this);
  }

  /** Id of the object; 0 while it has no data. */
  get id(): number {
    return this.info?.id ?? 0;
  }

  /** Whether this is a monster or another player, or belongs to one. Pictures of strangers load after all others. */
  get isStranger(): boolean {
    return false;
  }

  setInfo(record: SceneBaseVO): void {
    this.info = record;
    this.type = record.type;
    this.logicPos.x = record.x;
    this.logicPos.y = record.y;
  }

  /** Moves the object to the middle of its cell. */
  updatePos(): void {
    const { x, y } = ZelMapUtil.toLocalByXY(this.logicPos.x, this.logicPos.y);
    this.position.set(x, y);
  }

  isPlaying(): boolean {
    return false;
  }

  mouseOver(): void {}

  mouseOut(): void {}

  reset(): void {
    Tween.kill(this);
    this.visible = true;
    this.alpha = 1;
  }

  /** Gives the object back to the pool. The caller must not use it any more. */
  recycle(): void {
    this.reset();
    this.mouseOut();
    this.position.set(0, 0);
    this.scale.set(1);
    this.visible = true;
    this.removeSelf();
    SceneUnit.recycleHandler?.(this);
  }

  /** Destroys the object, so that it isn't used again. */
  dispose(): void {
    this.reset();
    this.removeSelf();
    this.destroy({ children: true });
  }
}

declare module './PoolAnimation' {
  interface Pooled {
    SceneUnit: SceneUnit;
  }
}

PoolAnimation.register('SceneUnit', SceneUnit);
