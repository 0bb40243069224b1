import type { AssectFloorEnum } from '../core/enums';
import { Stage } from '../engine';
import type { SceneUnit } from '../figures/SceneUnit';
import { RenderEvent, type RenderInfo } from './Render';

/** Every third frame, at most so many; and none while frames take long. */
const ADD_STEP = 3;
const ADD_NUM = 30;
const LONG_FRAME_MS = 20;
/** On a slow machine every frame takes long: nobody waits for ever. */
const LONGEST_WAIT_MS = 300;

type Entry = [object: SceneUnit, atBottom: boolean, floor: AssectFloorEnum];

/** Shows what comes a few at a time, so that a crowd doesn't hold up a frame. */
export class AddingQueue {
  private waiting: Entry[] = [];
  private frames = 0;
  private waited = 0;

  constructor(private readonly put: (...entry: Entry) => void) {}

  add(...entry: Entry): void {
    this.waiting.push(entry);
    Stage.root.listen<RenderInfo>(RenderEvent.onRender, this, this.onRender);
  }

  remove(object: SceneUnit): void {
    this.waiting = this.waiting.filter(([one]) => one !== object);
  }

  /** @returns those who still waited. */
  clear(): SceneUnit[] {
    Stage.root.unlisten(RenderEvent.onRender, this, this.onRender);
    this.frames = this.waited = 0;
    return this.waiting.splice(0).map(([object]) => object);
  }

  private onRender({ delta }: RenderInfo): void {
    this.waited += delta;
    const isLate = this.waited > LONGEST_WAIT_MS;
    if (delta > LONG_FRAME_MS && !isLate) return;
    this.frames++;
    if (this.frames % ADD_STEP !== 0 && !isLate) return;
    this.waited = 0;
    if (this.waiting.length === 0) this.clear();
    for (const entry of this.waiting.splice(0, ADD_NUM)) this.put(...entry);
  }
}
