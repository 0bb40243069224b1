import type { AssectFloorEnum } from '../core/enums';
import { Stage } from '../engine';
import type { SceneUnit } from '../figures/SceneUnit';
import { RenderEvent, type RenderInfo } from './Render';

/** Objects are added in every third frame. */
const ADD_STEP = 3;
/** The most objects that are added in one frame. */
const ADD_NUM = 30;
/** After a frame that took longer than this, nothing is added. */
const LONG_FRAME_MS = 20;
/** After this time objects are added even if all frames are long, as on a slow machine. */
const LONGEST_WAIT_MS = 300;

/** An object, and where it is put: the floor, and whether it lies below everything else there. */
type Entry = [object: SceneUnit, atBottom: boolean, floor: AssectFloorEnum];

/** Adds new objects to the screen a few at a time, so that a crowd doesn't delay a frame. */
export class AddingQueue {
  private waiting: Entry[] = [];
  private frames = 0;
  /** Milliseconds since objects were last added. */
  private waitedMs = 0;

  /** `put` adds one object to the screen. */
  constructor(private readonly put: (...entry: Entry) => void) {}

  add(...entry: Entry): void {
    this.waiting.push(entry);
    Stage.root.listen(RenderEvent.onRender, this, this.onRender);
  }

  remove(object: SceneUnit): void {
    this.waiting = this.waiting.filter(([waiting]) => waiting !== object);
  }

  /** Empties the queue and returns the objects that were still waiting. */
  clear(): SceneUnit[] {
    Stage.root.unlisten(RenderEvent.onRender, this, this.onRender);
    this.frames = 0;
    this.waitedMs = 0;
    return this.waiting.splice(0).map(([object]) => object);
  }

  private onRender({ delta }: RenderInfo): void {
    this.waitedMs += delta;
    const isLate = this.waitedMs > LONGEST_WAIT_MS;
    if (delta > LONG_FRAME_MS && !isLate) return;
    this.frames++;
    if (this.frames % ADD_STEP !== 0 && !isLate) return;
    this.waitedMs = 0;
    if (this.waiting.length === 0) this.clear();
    for (const entry of this.waiting.splice(0, ADD_NUM)) this.put(...entry);
  }
}
