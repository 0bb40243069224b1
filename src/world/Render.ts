import { BaseClass, SingletonError } from '../core/BaseClass';
import { GConst } from '../core/GConst';
import { Clock, FrameOrder, Stage } from '../engine';

/** Raised on the stage every frame. */
export const RenderEvent = { onRender: 'onRender' } as const;

export interface RenderInfo {
  /** Milliseconds since the last frame. */
  delta: number;
  /** Milliseconds on the game's clock. */
  now: number;
}

declare module '../engine/EventTypes' {
  interface EventTypes<Source> {
    onRender: RenderInfo;
  }
}

let made = false;

/** Raises `onRender` on the stage in every frame, for the objects on the map. */
export class Render extends BaseClass {
  static readonly PerFrameTime = 1000 / GConst.BASIC_FPS;
  static deltaTime = 0;

  constructor() {
    super();
    if (made) throw new SingletonError(this);
    made = true;
    Clock.onFrame(this, this.onFrame, FrameOrder.logic);
  }

  onFrame(delta: number): void {
    Render.deltaTime = delta;
    Stage.root.raise(RenderEvent.onRender, { delta, now: Clock.now } satisfies RenderInfo);
  }
}
