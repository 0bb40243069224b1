import { BaseClass } from '../BaseClass';
import type { BaseScene } from './BaseScene';

/** Ends the current scene and starts the next one. */
export class SceneManager extends BaseClass {
  private current: BaseScene | null = null;

  runScene(scene: (new () => BaseScene) | null | undefined): void {
    if (!scene) {
      console.trace('runScene:scene is null');
      return;
    }
    this.current?.onExit();
    this.current = new scene();
    this.current.onEnter();
  }
}
