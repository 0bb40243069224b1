import { type DisplayNode, Stage } from '../../engine';
import { WindowManager } from './WindowManager';

/** A stage of the client's run. It brings its layers, and takes them and every window away at its end. */
export class BaseScene {
  private readonly layers: DisplayNode[] = [];

  onEnter(): void {}

  onExit(): void {
    WindowManager.ins().closeAll(true);
    this.removeAllLayer();
  }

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
    const at = this.layers.indexOf(layer);
    if (at >= 0) this.layers.splice(at, 1);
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
