import { type DisplayNode, Stage } from '../../engine';
import { WindowManager } from './WindowManager';

/**
 * The base class of scenes. A scene is a part of the client's run, such as the login or the game. It adds its layers to
 * the stage. When the next scene begins, these layers and all windows are removed.
 */
export class BaseScene {
  private readonly layers: DisplayNode[] = [];

  onEnter(): void {}

  onExit(): void {
    WindowManager.ins().closeAll(true);
    this.removeAllLayer();
  }

  /** Adds a layer above all others. */
  addLayer(layer: DisplayNode): void {
    this.addLayerAt(layer, Stage.root.children.length);
  }

  addLayerAt(layer: DisplayNode, position: number): void {
    layer.removeSelf();
    Stage.root.addChildAt(layer, Math.min(position, Stage.root.children.length));
    this.layers.push(layer);
  }

  removeLayer(layer: DisplayNode): void {
    layer.removeSelf();
    const index = this.layers.indexOf(layer);
    if (index >= 0) this.layers.splice(index, 1);
  }

  layerRemoveAllChild(layer: DisplayNode): void {
    layer.removeChildren();
  }

  removeAllLayer(): void {
    for (const layer of [...this.layers]) {
      this.layerRemoveAllChild(layer);
      this.removeLayer(layer);
    }
  }
}
