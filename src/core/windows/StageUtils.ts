import { Host, Stage } from '../../engine';

/**
 * The size for which the interface is designed, and the present size of the stage. The stage is wider or higher than
 * the design if the screen has another shape.
 */
export class StageUtils {
  static setDesignSize(width: number, height: number): void {
    Stage.designWidth = Stage.width = width;
    Stage.designHeight = Stage.height = height;
  }

  /** Computes the size of the stage from the screen, before the stage itself is started. */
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
