import { BaseClass } from '../../core/BaseClass';
import { ObjectPool } from '../../core/ObjectPool';
import { type DisplayNode, Stage } from '../../engine';
import { SettingModel } from '../../model/settings/SettingModel';
import type { DropItem } from './DropItem';
import { SceneItemName } from './SceneItemName';

/** Colour of names for items without a colour of their own. */
const PARCHMENT = '#e8dec5';

/** Shows the names of drops, on a layer above all figures. */
export class ConItemNameMgr extends BaseClass {
  private layer: DisplayNode | null = null;

  start(layer: DisplayNode): void {
    this.layer = layer;
  }

  /** Shows the name of a drop, or hides it if the player has set that he doesn't want to see such items. */
  showItemName(drop: DropItem): void {
    const { info } = drop;
    if (!info?.item) return;
    const isWanted = SettingModel.ins().showItemName(info.itemId ?? 0);
    const label = this.findLabel(info.id);
    if (label) {
      label.visible = isWanted;
    } else if (isWanted) {
      const text = info.num > 1 ? `${info.item.name1}x${info.num}` : info.item.name1;
      this.createItemName(info.id, text, drop.x, drop.y, info.item.field4 || PARCHMENT);
    }
  }

  createItemName(id: number, text: string, x: number, y: number, colour = PARCHMENT): void {
    const label = ObjectPool.createByClass(SceneItemName);
    label.id = id;
    label.showName(text, colour);
    label.moveTo(x, y);
    label.visible = true;
    this.layer?.addChild(label);
  }

  removeItemName(id: number): void {
    const label = this.findLabel(id);
    if (!label) return;
    label.clear();
    ObjectPool.recycle(label);
  }

  /** The visible name under the pointer; null for none. */
  getSceneItemNameUnderMouse(): SceneItemName | null {
    const x = Math.trunc(Stage.pointerX);
    const y = Math.trunc(Stage.pointerY);
    return this.labels.find((label) => label.visible && label.hitTestPoint(x, y)) ?? null;
  }

  /** The player leaves the map: removes all names. */
  reset(): void {
    for (const { id } of this.labels) this.removeItemName(id);
  }

  private get labels(): SceneItemName[] {
    return (this.layer?.children ?? []).filter(
      (child): child is SceneItemName => child instanceof SceneItemName,
    );
  }

  private findLabel(id: number): SceneItemName | undefined {
    return this.labels.find((label) => label.id === id);
  }
}
