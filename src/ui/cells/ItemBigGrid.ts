import { ItemConst } from '../../core/constants/ItemConst';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { UI_ItemBigSkin } from '../../gen/Common1';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { isHoloy } from '../../model/equipment/ringGrades';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { EquipComparison } from '../../model/item/EquipComparison';
import type { SItem } from '../../model/item/SItem';
import { EquipmentSlots, isInRange } from '../equipmentKinds';
import { UiEffect } from '../exhibits/UiEffect';
import { TipManager } from '../tips/TipManager';
import { CellFace } from './CellFace';
import { CooldownMask } from './CooldownMask';
import { ItemCell } from './ItemCell';

const LOCK_URL = 'ui://Common1/img_013';
/**
 * Id of the effect on pieces that can be upgraded. It is drawn from the centre of the cell, and other effects from the
 * corner.
 */
const UPGRADE_EFFECT = 17;
const CELL_CENTRE = 35;

/** The large item cell. It can also show the cooldown of its item. */
export class ItemBigGrid extends ItemCell(UI_ItemBigSkin) {
  isBagItem = false;
  /** The equipment slot that the cell stands for. The cell itself doesn't use it; windows keep it here. */
  invenSolt = 0;
  /** Whether the cell shows the cooldown of its item. */
  isShowCd = false;
  /** Whether the cell shows the item's second picture, from the column `displayId2`. */
  showDisplayId2 = false;

  private mask_!: CooldownMask;

  get isCding(): boolean {
    return this.mask_.isCding;
  }

  /** Shows an item, or an empty slot if there is none. `showsUse` allows the red dot on items that should be used. */
  setData(
    item: SItem | null | undefined,
    slot = 0,
    container = -1,
    isLocked = false,
    showsUse = false,
    isForSale = false,
    showsCooldown = false,
    showsSecond = false,
  ): void {
    if (!this.destroyed) this.removeItem(item);
    this.hold(item, slot, container, isLocked);
    this.isShowCd = showsCooldown;
    this.showDisplayId2 = showsSecond;
    this.m_redIcon.visible = false;
    this.m_holoyFlag.visible = false;
    this.m_c4.selectedIndex = isForSale ? 1 : 0;
    const row = item?.getLocalInfo;
    if (!item || !row) {
      this.face.showEmpty(container, slot, isLocked ? LOCK_URL : '');
      this.m_num.visible = false;
      return;
    }
    if (showsCooldown && !this.mask_.covers(item)) this.mask_.start(item, row);
    this.face.showItem(item, row, showsSecond ? row.displayId2 : row.displayId);
    this.m_num.visible = item.num > 1;
    this.m_holoyFlag.visible = isRing(row) && isHoloy(row.advance);
    this.m_redIcon.visible = showsUse && row.redpointShow === 1;
    if (this.isShowClickTips) this.onRoleEvt();
    this.compare(row, row.requiredlevel, () => isBest(item, row));
  }

  /** Empties the cell. If `next` shares the cooldown of the old item, the cooldown stays. */
  clear(next?: SItem | null): void {
    if (this.destroyed) return;
    this.removeItem(next);
    this.face.clearPictures();
  }

  /** Removes the cooldown, unless `next` shares it. */
  clearCd(next?: SItem | null): void {
    this.isShowCd = next ? this.mask_.covers(next) : false;
    if (!this.isShowCd) this.mask_.stop();
  }

  setBg(url: string): void {
    this.m_framebg.url = url;
  }

  /** Writes a text in place of the number of items. Anything but a string leaves the text as it is. */
  setNumLab(text: unknown, color?: string): void {
    if (typeof text === 'string') {
      this.m_num.text = text;
      this.m_num.visible = true;
    }
    if (color) this.m_num.color = color;
  }

  grayedGradeBg(isGray: boolean): void {
    this.m_gradeBg.grayed = isGray;
  }

  set iconVis(isShown: boolean) {
    if (this.m_iconImg) this.m_iconImg.visible = isShown;
    else Logger.log('---setIconVis -m_iconImg不存在了--');
  }

  /** Plays an effect on the cell; −1 removes it. */
  showGridEff(id = -1): void {
    const effect = UiEffect.at(this.m_modelEff);
    if (id < 0) {
      effect.clear();
      return;
    }
    const position = id === UPGRADE_EFFECT ? CELL_CENTRE : 0;
    effect.play(id, { x: position, y: position });
  }

  override dispose(): void {
    if (!this.destroyed) this.mask_.stop();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.data = null;
    this.face = new CellFace(this, true);
    this.mask_ = new CooldownMask(this.m_cdMask, this.m_cdtxt);
  }

  protected override showTip(): void {
    if (this.info && this.isShowClickTips)
      TipManager.ins().showPopItemTip(this.info, -1, false, this.isBagItem);
  }

  /** Forgets the item and removes its marks. Its pictures stay until `setData` or `clear` replaces them. */
  private removeItem(next?: SItem | null): void {
    this.clearCd(next);
    this.info = null;
    this.data = null;
    this.onRemoveRoll();
    this.m_ani.visible = false;
    this.m_gradeBg.grayed = false;
    this.face.clearMarks();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ItemBigSkin.URL]: ItemBigGrid;
  }
}

const isRing = ({ type, inventorytype: slot }: ItemCfgRow) =>
  type === ItemConst.BIG_TYPE_1 && isInRange(slot, EquipmentSlots.rings);

/** Whether a piece is the best that the player has for its slot. */
function isBest(item: SItem, { subtype }: ItemCfgRow): boolean {
  if (subtype === ItemConst.SUBTYPE_1_8) return YaoShuangEquipModel.ins().toYaoShuangEquip(item);
  return RongHunModel.ins().isCanWearEquip(item.configId) && EquipComparison.ins().isTheMaxHight(item);
}
