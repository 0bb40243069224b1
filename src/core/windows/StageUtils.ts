import { Host, Stage } from '../../engine';

/** The design size and the stage's size now; one side is the design's, the other follows the screen. */
export class StageUtils {
  static setDesignSize(width: number, height: number): void {
    Stage.designWidth = Stage.width = width;
    Stage.designHeight = Stage.height = height;
  }

  /** Works the size out from the screen before the stage has reported any. */
  static preResize(): void {
    const { width, height } = Host.screenSize;
    Stage.fit(width, height);
  }

  static get designWidth(): number {
    return Stage.designWidth;
  }

  static get designHeight(): number {
    return Stage.designHeight;
  }

  static get width(): number {
    return Stage.width;
  }

  static get height(): number {
    return Stage.height;
  }
}
