import { LoaderRes } from '../../core/LoaderRes';
import { ObjectPool } from '../../core/ObjectPool';
import { ResUrl } from '../../core/ResUrl';
import { SettingModel } from '../../model/settings/SettingModel';
import { isPickCardItem } from '../../model/task/firstFinds';
import { PoolAnimation } from '../PoolAnimation';
import type { SceneDropItem } from '../records';
import { DroppedUnit } from './DroppedUnit';

/** Place of the picture's upper left corner, in pixels from the middle of the cell. */
const ICON_X = -11;
const ICON_Y = -1;
/** Glow of an item that a new player should notice. */
const PICK_CARD_EFFECT = 5653;
/** Glow of items of a high quality, by the quality. */
const Q_EFF_ID: Record<number, number> = { 5: 5653, 6: 5654, 7: 5655, 8: 5655 };

/** A drop: an item that lies on the ground. */
export class DropItem extends DroppedUnit {
  /** Addresses of the pictures that were loaded for drops. */
  private static readonly RES_DIC = new Set<string>();

  /** How many drops show each picture, by its address. */
  private static readonly users = new Map<string, number>();
  /** Address of the picture that this drop shows; empty for none. */
  private path = '';

  /** Frees the pictures that no drop shows any more. */
  static clearItemRecource(): void {
    for (const path of [...DropItem.RES_DIC]) {
      if (DropItem.users.has(path)) continue;
      LoaderRes.unLoadAll(path);
      DropItem.RES_DIC.delete(path);
    }
  }

  override setInfo(record: SceneDropItem): void {
    super.setInfo(record);
    if (!record.item) return;
    const path = ResUrl.getStoneUrl(record.item.displayId);
    this.countPicture(path);
    this.icon.position.set(ICON_X, ICON_Y);
    this.icon.load(path, () => DropItem.RES_DIC.add(path));
  }

  /** Shows a glow under an item of a high quality. */
  override createEff(): void {
    const { itemId = 0, item } = this.info ?? {};
    if (isPickCardItem(itemId)) this.showEff(PICK_CARD_EFFECT);
    else if (SettingModel.ins().showItemName(itemId)) this.showEff(Q_EFF_ID[item?.quality ?? 0]);
  }

  /** Shows or hides the glow after the player has changed which items he wants to see. */
  onSettingOne(): void {
    const isShown = SettingModel.ins().showItemName(this.info?.itemId ?? 0);
    if (this.glow) this.glow.visible = isShown;
    else if (isShown) this.createEff();
  }

  override reset(): void {
    super.reset();
    this.countPicture('');
  }

  /**
   * Gives the drop's data back to the pool, too. The glow under the drop uses the same data, but never gives it back.
   */
  override recycle(): void {
    this.info?.reset();
    ObjectPool.recycle(this.info);
    super.recycle();
  }

  /** The drop now shows the picture `path` in place of its last one; empty for none. */
  private countPicture(path: string): void {
    const { users } = DropItem;
    const others = (users.get(this.path) ?? 0) - 1;
    if (others > 0) users.set(this.path, others);
    else users.delete(this.path);
    if (path) users.set(path, (users.get(path) ?? 0) + 1);
    this.path = path;
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    DropItem: DropItem;
  }
}

PoolAnimation.register('DropItem', DropItem);
