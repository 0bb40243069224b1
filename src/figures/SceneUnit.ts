import { AnimaType } from '../core/kinds';
import { DisplayNode, Tween } from '../engine';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { PoolAnimation } from './PoolAnimation';
import type { SceneBaseVO } from './records/SceneBaseVO';

/** Base of everything that stands on the map: it has a cell, a kind and a record. */
export class SceneUnit extends DisplayNode {
  /** Refuses objects that are made past the pool; set when the game starts. */
  static checkCreate: ((object: object) => void) | null = null;
  /** Takes objects that are no longer needed; set when the game starts. */
  static recycleHandler: ((object: object) => void) | null = null;

  readonly logicPos = { x: 0, y: 0 };
  info: SceneBaseVO | null = null;

  constructor(public type: AnimaType = AnimaType.IMG) {
    super();
    // The scene itself asks what is under the pointer.
    this.touchable = false;
    SceneUnit.checkCreate?.(this);
  }

  get id(): number {
    return this.info?.id ?? 0;
  }

  setInfo(record: SceneBaseVO): void {
    this.info = record;
    this.type = record.type;
    this.logicPos.x = record.x;
    this.logicPos.y = record.y;
  }

  /** Stands in the middle of its cell. */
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

  /** Back to the pool; whoever held it must forget it. */
  recycle(): void {
    this.reset();
    this.mouseOut();
    this.position.set(0, 0);
    this.scale.set(1);
    this.visible = true;
    this.removeSelf();
    SceneUnit.recycleHandler?.(this);
  }

  /** For objects that must not be used again. */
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
