/*
 * While switched on, shows the frame rate since its last update and the number of display nodes
 * under the stage root. Each update moves the starting marks forward, so a rate covers one
 * interval only.
 */
import { TimerManager } from '../../core/TimerManager';
import { LayerManager } from '../../core/windows/LayerManager';
import { Clock, type DisplayNode, Stage } from '../../engine';
import { TextField } from '../../toolkit';

const EVERY_MS = 500;

const count = (node: DisplayNode): number =>
  node.children.reduce((sum, child) => sum + count(child as DisplayNode), 1);

/** How fast the client draws and how much, for those who look for what makes it slow. */
export class Statistics extends TextField {
  private frames = 0;
  private since = 0;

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
    // Stopping and detaching first means that a repeated call with true restarts the measurement.
    TimerManager.clear(this, this.update);
    this.removeSelf();
    if (!on) return;
    this.frames = Clock.frame;
    this.since = Clock.now;
    LayerManager.LAYER_OTHER.addChild(this);
    TimerManager.loop(EVERY_MS, this, this.update);
  }

  private update(): void {
    const seconds = (Clock.now - this.since) / 1000;
    // 30 frames in 500 ms give 30 / 0.5 = 60.
    const rate = Math.round((Clock.frame - this.frames) / seconds);
    this.text = `${rate} FPS\n${count(Stage.root)} 个对象`;
    this.frames = Clock.frame;
    this.since = Clock.now;
  }
}
