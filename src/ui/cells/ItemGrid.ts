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

const USE_EFFECT = { id: 20, x: 46, y: 8 };
const MOST_FUSED = 5;
/** The bag's own lock, where the bag is there. */
const lockUrl = () => (Packages.isLoaded('Bag') ? 'ui://Bag/lock' : 'ui://Common1/img_013');

/** The common cell of an item. */
export class ItemGrid extends ItemCell(UI_ItemSkin) {
  private useEffect: UIMovie | null = null;

  setData(
    item: SItem | null | undefined,
    slot = 0,
    container = -1,
    isLocked = false,
    showsUse = false,
  ): void {
    this.leave();
    this.hold(item, slot, container, isLocked);
    const row = item?.getLocalInfo;
    if (!item || !row) {
      this.face.showEmpty(container, slot, isLocked ? lockUrl() : '');
      return;
    }
    this.face.showItem(item, row, row.displayId);
    this.m_c3.selectedIndex = Math.min(listOf(item.mergeData).length, MOST_FUSED);
    this.m_bind.visible = item.bind === 1 && row.lockTips === 1;
    this.m_starBg.visible = row.advance > 0 && this.m_c1.selectedIndex !== 0;
    if (showsUse && row.redpointShow === 1) this.showUseEffect();
    if (this.isShowClickTips) this.onRoleEvt();
    this.compare(row, row.itemlevel, () => isBetter(item));
  }

  clear(): void {
    this.leave();
    this.face.clearPictures();
  }

  override dispose(): void {
    this.dropUseEffect();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.face = new CellFace(this, false);
  }

  /** Takes leave of the item; its pictures stay for the next one, which may look the same. */
  private leave(): void {
    this.info = this.data = null;
    this.onRemoveRoll();
    this.face.clearMarks();
    this.dropUseEffect();
  }

  private showUseEffect(): void {
    this.useEffect = PoolAnimation.createUIMovie();
    this.useEffect.moveTo(USE_EFFECT.x, USE_EFFECT.y);
    this.useEffect.play(USE_EFFECT.id, MovieUIType.EffUI, true);
    this.addChild(this.useEffect);
  }

  private dropUseEffect(): void {
    this.useEffect?.recycle();
    this.useEffect = null;
  }
}

const isBetter = (item: SItem): boolean =>
  RongHunModel.ins().isCanWearEquip(item.configId) &&
  EquipComparison.ins().isBetterForEquip(item, BagModel.ID_EQUIP);
