import { ItemConst } from '../../core/constants/ItemConst';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { UI_ItemBigSkin } from '../../gen/Common1';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { isHoloy } from '../../model/equipment/ringGrades';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { EquipComparison } from '../../model/item/EquipComparison';
import type { SItem } from '../../model/item/SItem';
import { UiEffect } from '../exhibits/UiEffect';
import { TipManager } from '../tips/TipManager';
import { CellFace } from './CellFace';
import { CooldownMask } from './CooldownMask';
import { ItemCell } from './ItemCell';

const LOCK = 'ui://Common1/img_013';
/** Marks an upgrade; it stands in the middle of the cell. */
const UPGRADE = 17;
const MIDDLE = 35;

/** The big cell of an item, which also shows how long it can't be used. */
export class ItemBigGrid extends ItemCell(UI_ItemBigSkin) {
  isBagItem = false;
  /** For whoever uses the cell. */
  invenSolt = 0;
  isShowCd = false;
  showDisplayId2 = false;

  private mask_!: CooldownMask;

  get isCding(): boolean {
    return this.mask_.isCding;
  }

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
    if (!this.destroyed) this.leave(item);
    this.hold(item, slot, container, isLocked);
    this.isShowCd = showsCooldown;
    this.showDisplayId2 = showsSecond;
    this.m_redIcon.visible = this.m_holoyFlag.visible = false;
    this.m_c4.selectedIndex = isForSale ? 1 : 0;
    const row = item?.getLocalInfo;
    if (!item || !row) {
      this.face.showEmpty(container, slot, isLocked ? LOCK : '');
      this.m_num.visible = false;
      return;
    }
    if (showsCooldown && !this.mask_.covers(item)) this.mask_.start(item, row);
    this.face.showItem(item, row, showsSecond ? row.displayId2 : row.displayId);
    this.m_num.visible = item.num > 1;
    this.m_holoyFlag.visible = isSuitSlot(row) && isHoloy(row.advance);
    this.m_redIcon.visible = showsUse && row.redpointShow === 1;
    if (this.isShowClickTips) this.onRoleEvt();
    this.compare(row, row.requiredlevel, () => isBest(item, row));
  }

  /** Empties the cell; a cooldown goes on when the next item waits with this one. */
  clear(next?: SItem | null): void {
    if (this.destroyed) return;
    this.leave(next);
    this.face.clearPictures();
  }

  clearCd(next?: SItem | null): void {
    this.isShowCd = next ? this.mask_.covers(next) : false;
    if (!this.isShowCd) this.mask_.stop();
  }

  setBg(url: string): void {
    this.m_framebg.url = url;
  }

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

  /** Plays an effect on the cell; none takes it off. */
  showGridEff(id = -1): void {
    const effect = UiEffect.at(this.m_modelEff);
    const at = id === UPGRADE ? MIDDLE : 0;
    if (id < 0) effect.clear();
    else effect.play(id, { x: at, y: at });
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

  protected override tellAbout(): void {
    if (this.info && this.isShowClickTips)
      TipManager.ins().showPopItemTip(this.info, -1, false, this.isBagItem);
  }

  /** Takes leave of the item; its pictures stay for the next one, which may look the same. */
  private leave(next?: SItem | null): void {
    this.clearCd(next);
    this.info = this.data = null;
    this.onRemoveRoll();
    this.m_ani.visible = false;
    this.m_gradeBg.grayed = false;
    this.face.clearMarks();
  }
}

const isSuitSlot = ({ type, inventorytype }: ItemCfgRow) =>
  type === ItemConst.BIG_TYPE_1 && inventorytype >= 68 && inventorytype <= 79;

function isBest(item: SItem, { subtype }: ItemCfgRow): boolean {
  if (subtype === ItemConst.SUBTYPE_1_8) return YaoShuangEquipModel.ins().toYaoShuangEquip(item);
  return RongHunModel.ins().isCanWearEquip(item.configId) && EquipComparison.ins().isTheMaxHight(item);
}
