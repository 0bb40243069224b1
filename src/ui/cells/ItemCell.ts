import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import type { UI_ItemSkin } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { RoleModel } from '../../model/role/RoleModel';
import type { Button } from '../../toolkit';
import { TipManager } from '../tips/TipManager';
import type { CellFace } from './CellFace';

// biome-ignore lint/suspicious/noExplicitAny: only a class that may take anything can be extended unseen
type SkinClass = new (...args: any[]) => Button & Pick<UI_ItemSkin, 'm_getIcon'>;

/** What the common and the big cell of an item can both do, on the skin of either. */
export function ItemCell<Skin extends SkinClass>(skin: Skin) {
  return class Cell extends skin {
    declare data: SItem | null;
    info: SItem | null = null;
    slot = 0;
    containId = -1;
    isLock = false;
    /** A click tells about the item. */
    isShowClickTips = true;
    isUpIconShow = true;

    protected face!: CellFace;

    get iconUrl(): string {
      return this.face.iconUrl;
    }

    getItemData(): SItem | null {
      return this.info;
    }

    setGetedImg(isGot: boolean): void {
      this.m_getIcon.visible = isGot;
    }

    /** From the next item on. */
    setUpIcon(isShown: boolean): void {
      this.isUpIconShow = isShown;
    }

    disableDrag(): void {
      this.draggable = false;
    }

    onRoleEvt(): void {
      this.onClick(this, this.tellAbout);
    }

    onRemoveRoll(): void {
      this.offClick(this, this.tellAbout);
    }

    protected tellAbout(): void {
      if (this.info && this.isShowClickTips) TipManager.ins().showPopItemTip(this.info);
    }

    protected hold(item: SItem | null | undefined, slot: number, container: number, isLocked: boolean): void {
      this.info = this.data = item ?? null;
      this.slot = slot;
      this.containId = container;
      this.isLock = isLocked;
    }

    /** Marks a piece that is carried or stored and beats what the player has; without the level it must wait. */
    protected compare(row: ItemCfgRow, neededLevel: number, isBetter: () => boolean): void {
      const isOwn = this.containId === BagModel.ID_PACK || this.containId === BagModel.ID_STORE;
      if (row.type !== ItemConst.BIG_TYPE_1 || !isOwn) return;
      const { job, sex, level, zslevel } = RoleModel.ins().info;
      const isForHim = [job, 0].includes(row.allowableclass) && [sex, 0].includes(row.allowablerace);
      if (!isForHim) return;
      const canWear = row.spquiredlevel > 0 ? zslevel >= row.spquiredlevel : level >= neededLevel;
      this.face.showArrow(this.isUpIconShow && isBetter(), canWear);
    }
  };
}
