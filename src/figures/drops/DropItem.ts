import { LoaderRes } from '../../core/LoaderRes';
import { ObjectPool } from '../../core/ObjectPool';
import { ResUrl } from '../../core/ResUrl';
import { SettingModel } from '../../model/settings/SettingModel';
import { isPickCardItem } from '../../model/task/firstFinds';
import { PoolAnimation } from '../PoolAnimation';
import type { SceneDropItem } from '../records';
import { DroppedUnit } from './DroppedUnit';

/** Where the picture's corner lies from the item's place. */
const ICON_X = -11;
const ICON_Y = -1;
const PICK_CARD_EFFECT = 5653;
/** The better ones glow. */
const Q_EFF_ID: Record<number, number> = { 5: 5653, 6: 5654, 7: 5655, 8: 5655 };

/** An item that lies on the ground. */
export class DropItem extends DroppedUnit {
  /** Pictures that were loaded for the items of this map. */
  private static readonly RES_DIC = new Set<string>();

  /** How many items show each of them. */
  private static readonly users = new Map<string, number>();
  private path = '';

  /** Frees the pictures; the next map shows others. Items that lie there already keep theirs. */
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
    this.use(path);
    this.icon.position.set(ICON_X, ICON_Y);
    this.icon.load(path, () => DropItem.RES_DIC.add(path));
  }

  override createEff(): void {
    const { itemId = 0, item } = this.info ?? {};
    if (isPickCardItem(itemId)) this.showEff(PICK_CARD_EFFECT);
    else if (SettingModel.ins().showItemName(itemId)) this.showEff(Q_EFF_ID[item?.quality ?? 0]);
  }

  /** The player has changed which drops it wants to notice. */
  onSettingOne(): void {
    const isShown = SettingModel.ins().showItemName(this.info?.itemId ?? 0);
    if (this.glow) this.glow.visible = isShown;
    else if (isShown) this.createEff();
  }

  override reset(): void {
    super.reset();
    this.use('');
  }

  /** The record is the item's; the light under it only borrows it. */
  override recycle(): void {
    this.info?.reset();
    ObjectPool.recycle(this.info);
    super.recycle();
  }

  private use(path: string): void {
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
