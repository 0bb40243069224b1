import { TimerManager } from '../../core/TimerManager';
import { LayerManager } from '../../core/windows/LayerManager';
import { Clock, type DisplayNode, Stage } from '../../engine';
import { TextField } from '../../toolkit';

const UPDATE_MS = 500;

/** The number of nodes in a tree, with its root. */
function countNodes(root: DisplayNode): number {
  return root.children.reduce((sum, child) => sum + countNodes(child as DisplayNode), 1);
}

/** Shows the frames per second and the number of display nodes over the game. */
export class Statistics extends TextField {
  /** Number of the frame in which the text was last written. */
  private lastFrame = 0;
  /** Time at which the text was last written. */
  private lastTime = 0;

  constructor() {
    super();
    this.touchable = false;
    this.color = '#5fd35f';
    this.setXY(260, 8);
  }

  get isShown(): boolean {
    return this.parent !== null;
  }

  toggle(on: boolean): void {
    TimerManager.clear(this, this.update);
    this.removeSelf();
    if (!on) return;
    this.lastFrame = Clock.frame;
    this.lastTime = Clock.now;
    LayerManager.LAYER_OTHER.addChild(this);
    TimerManager.loop(UPDATE_MS, this, this.update);
  }

  private update(): void {
    const seconds = (Clock.now - this.lastTime) / 1000;
    const framesPerSecond = Math.round((Clock.frame - this.lastFrame) / seconds);
    this.text = `${framesPerSecond} FPS\n${countNodes(Stage.root)} 个对象`;
    this.lastFrame = Clock.frame;
    this.lastTime = Clock.now;
  }
}
