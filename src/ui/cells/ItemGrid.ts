import { MovieUIType } from '../../core/kinds';
import type { UIMovie } from '../../figures/movies/UIMovie';
import { PoolAnimation } from '../../figures/PoolAnimation';
import { UI_ItemSkin } from '../../gen/Common1';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { BagModel } from '../../model/item/BagModel';
import { EquipComparison } from '../../model/item/EquipComparison';
import { listOf, type SItem } from '../../model/item/SItem';
import { Packages } from '../../toolkit';
import { CellFace } from './CellFace';
import { ItemCell } from './ItemCell';

/** The effect on items that the player should use, and its position in the cell. */
const USE_EFFECT = { id: 20, x: 46, y: 8 };
/** The highest number of fused attributes that the cell can show. */
const MAX_FUSED = 5;

/**
 * Returns the picture of a locked cell: the one from the bag's layout package, or a common one if that package isn't
 * loaded.
 */
const getLockUrl = () => (Packages.isLoaded('Bag') ? 'ui://Bag/lock' : 'ui://Common1/img_013');

/** The small item cell. */
export class ItemGrid extends ItemCell(UI_ItemSkin) {
  private useEffect: UIMovie | null = null;

  /** Shows an item, or an empty slot if there is none. `showsUse` allows the effect on items that should be used. */
  setData(
    item: SItem | null | undefined,
    slot = 0,
    container = -1,
    isLocked = false,
    showsUse = false,
  ): void {
    this.removeItem();
    this.hold(item, slot, container, isLocked);
    const row = item?.getLocalInfo;
    if (!item || !row) {
      this.face.showEmpty(container, slot, isLocked ? getLockUrl() : '');
      return;
    }
    this.face.showItem(item, row, row.displayId);
    this.m_c3.selectedIndex = Math.min(listOf(item.mergeData).length, MAX_FUSED);
    this.m_bind.visible = item.bind === 1 && row.lockTips === 1;
    this.m_starBg.visible = row.advance > 0 && this.m_c1.selectedIndex !== 0;
    if (showsUse && row.redpointShow === 1) this.showUseEffect();
    if (this.isShowClickTips) this.onRoleEvt();
    this.compare(row, row.itemlevel, () => isBetterThanWorn(item));
  }

  clear(): void {
    this.removeItem();
    this.face.clearPictures();
  }

  override dispose(): void {
    this.removeUseEffect();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.face = new CellFace(this, false);
  }

  /** Forgets the item and removes its marks. Its pictures stay until `setData` or `clear` replaces them. */
  private removeItem(): void {
    this.info = null;
    this.data = null;
    this.onRemoveRoll();
    this.face.clearMarks();
    this.removeUseEffect();
  }

  private showUseEffect(): void {
    this.useEffect = PoolAnimation.createUIMovie();
    this.useEffect.moveTo(USE_EFFECT.x, USE_EFFECT.y);
    this.useEffect.play(USE_EFFECT.id, MovieUIType.EffUI, true);
    this.addChild(this.useEffect);
  }

  private removeUseEffect(): void {
    this.useEffect?.recycle();
    this.useEffect = null;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ItemSkin.URL]: ItemGrid;
  }
}

const isBetterThanWorn = (item: SItem): boolean =>
  RongHunModel.ins().isCanWearEquip(item.configId) &&
  EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP);
