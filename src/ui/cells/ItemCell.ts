import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import type { UI_ItemSkin } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import type { Button } from '../../toolkit';
import { TipManager } from '../tips/TipManager';
import type { CellFace } from './CellFace';

// biome-ignore lint/suspicious/noExplicitAny: a mixin's base class needs a constructor with any arguments
type SkinClass = new (...args: any[]) => Button & Pick<UI_ItemSkin, 'm_getIcon'>;

/** Whether a piece is made for the player's job and sex. In the table, 0 stands for all. */
function isForPlayer({ allowableclass, allowablerace }: ItemCfgRow): boolean {
  const { job, sex } = RoleModel.ins().info;
  return [job, 0].includes(allowableclass) && [sex, 0].includes(allowablerace);
}

/**
 * Creates the base class of an item cell from a class of the layout. It has everything that the small and the large
 * cell share.
 */
export function ItemCell<Skin extends SkinClass>(skin: Skin) {
  return class Cell extends skin {
    declare data: SItem | null;
    /** The shown item; null for none. */
    info: SItem | null = null;
    slot = 0;
    /** Id of the container that the item is in, such as the bag; −1 for none. */
    containId = -1;
    isLock = false;
    /** Whether a click shows the item's tip. */
    isShowClickTips = true;
    /** Whether an arrow marks pieces that are better than the player's own. */
    isUpIconShow = true;

    protected face!: CellFace;

    get iconUrl(): string {
      return this.face.iconUrl;
    }

    getItemData(): SItem | null {
      return this.info;
    }

    /** Marks the item as received, for rewards. */
    setGetedImg(isGot: boolean): void {
      this.m_getIcon.visible = isGot;
    }

    /** Sets whether an arrow marks better pieces. The cell changes only when its next item is set. */
    setUpIcon(isShown: boolean): void {
      this.isUpIconShow = isShown;
    }

    disableDrag(): void {
      this.draggable = false;
    }

    /** Lets a click show the item's tip. */
    onRoleEvt(): void {
      this.onClick(this, this.showTip);
    }

    /** Stops clicks from showing the item's tip. */
    onRemoveRoll(): void {
      this.offClick(this, this.showTip);
    }

    protected showTip(): void {
      if (this.info && this.isShowClickTips) TipManager.ins().showPopItemTip(this.info);
    }

    /** Remembers the item and its place. */
    protected hold(item: SItem | null | undefined, slot: number, container: number, isLocked: boolean): void {
      this.info = item ?? null;
      this.data = this.info;
      this.slot = slot;
      this.containId = container;
      this.isLock = isLocked;
    }

    /**
     * Shows an arrow if a piece in the bag or the storage is better than the player's own. `neededLevel` is the level
     * that he needs to wear it; pieces for reincarnated players need a reincarnation level instead.
     */
    protected compare(row: ItemCfgRow, neededLevel: number, isBetter: () => boolean): void {
      const isOwn = this.containId === BagModel.ID_PACK || this.containId === BagModel.ID_STORE;
      if (row.type !== ItemConst.BIG_TYPE_1 || !isOwn || !isForPlayer(row)) return;
      const { level, zslevel } = RoleModel.ins().info;
      const canWear = row.spquiredlevel > 0 ? zslevel >= row.spquiredlevel : level >= neededLevel;
      this.face.showArrow(this.isUpIconShow && isBetter(), canWear);
    }
  };
}
