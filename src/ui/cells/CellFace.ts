import { ItemConst } from '../../core/constants/ItemConst';
import { type ItemCfgRow, ResUrl } from '../../core/ResUrl';
import type { UI_ItemBigSkin, UI_ItemSkin } from '../../gen/Common1';
import { getHoloyAdv, isHoloy } from '../../model/equipment/ringGrades';
import { BagModel } from '../../model/item/BagModel';
import { listOf, type SItem } from '../../model/item/SItem';
import { isGodSlot } from '../../model/item/strength';
import { godStep } from '../../model/item/tipAttributes';
import { isAddress, Packages, PictureLoader } from '../../toolkit';
import { EquipmentSlots, isInRange } from '../equipmentKinds';

/** What the number in the upper left corner of the cell stands for: a page of the controller `m_c1`. */
const Badge = { none: 0, stage: 2, ring: 3, branded: 4 } as const;
/** Items of lower qualities have no coloured background. */
const LOWEST_COLOURED_QUALITY = 2;
/** Equipment slot of medals, which are shown without an icon. */
const MEDAL_SLOT = 11;
/** Distance from the right edge of the cell to the left edge of the mark for extra attributes. */
const MARK_OFFSET = 27;
const STAR_URL = 'ui://Common1/img_xing1';
const HOLY_STAR_URL = 'ui://Common1/img_xing2';

/** Draws an item into a cell: its picture, its background and all marks. The small and the large cell both use it. */
export class CellFace {
  /** Address of the icon that was requested last; empty for none. */
  iconUrl = '';
  private readonly picture = new PictureLoader();
  /** The mark that tells how many extra attributes the piece has; null for none. */
  private extraMark: PictureLoader | null = null;

  constructor(
    private readonly cell: UI_ItemSkin | UI_ItemBigSkin,
    private readonly isBig: boolean,
  ) {
    const { m_iconImg } = cell;
    this.picture.fit = 'contain';
    this.picture.align = 'center';
    this.picture.valign = 'middle';
    this.picture.setSize(m_iconImg.width, m_iconImg.height);
    m_iconImg.node = this.picture;
    this.clearMarks();
    this.clearPictures();
  }

  /** Removes everything except the icon and the background. */
  clearMarks(): void {
    const { cell } = this;
    cell.m_slevImg.visible = false;
    cell.m_slevText.visible = false;
    cell.m_bind.visible = false;
    cell.m_guard.visible = false;
    cell.m_getIcon.visible = false;
    cell.m_conImg.visible = false;
    cell.m_time.visible = false;
    cell.m_num.text = '';
    cell.m_topLeftTxt.text = '';
    cell.m_rLvTxt.text = '';
    cell.m_c1.selectedIndex = Badge.none;
    cell.m_c3.selectedIndex = 0;
    this.removeExtraMark();
  }

  clearPictures(): void {
    this.showBackground('');
    this.showIcon('');
  }

  showItem(item: SItem, row: ItemCfgRow, displayId: number): void {
    const { cell, isBig } = this;
    this.showExtraMark(listOf(item.longData).length);
    cell.m_guard.visible = item.insurance === 1;
    cell.m_num.text = item.num > 1 ? `${item.num}` : '';
    this.showStrength(item);
    const isMedal = row.type === ItemConst.BIG_TYPE_1 && row.inventorytype === MEDAL_SLOT;
    this.showIcon(displayId > 0 && !isMedal ? ResUrl.getItemIconUrl(displayId, isBig) : '');
    const isColoured = row.quality >= LOWEST_COLOURED_QUALITY;
    this.showBackground(isColoured ? ResUrl.getItemIconBgUrl(row.quality, isBig) : '');
    this.showBadge(item, row);
    cell.m_time.visible = item.leftTime > 0;
  }

  /** Shows a cell without an item. Equipment slots show which kind of piece belongs there. */
  showEmpty(container: number, slot: number, lockUrl: string): void {
    this.showIcon(lockUrl);
    const isEquipmentSlot = container === BagModel.ID_EQUIP && slot !== 0;
    this.showBackground(isEquipmentSlot ? ResUrl.getDefEquipBg(slot, this.isBig) : '');
  }

  showIcon(url: string): void {
    this.iconUrl = url;
    // Pictures from layout packages, such as locks, are shown in their own size.
    this.picture.fit = isAddress(url) ? 'none' : 'contain';
    this.picture.url = url;
    this.cell.m_iconImg.visible = url !== '';
  }

  /** Shows an arrow on a piece that is better than the player's own: up if he can wear it now, down if not yet. */
  showArrow(isBetter: boolean, canWear: boolean): void {
    const { m_conImg } = this.cell;
    m_conImg.visible = isBetter;
    if (!isBetter) return;
    const name = canWear ? 'higher' : 'lower';
    m_conImg.url = `ui://Common1/icon_item_${name}${this.isBig ? 2 : ''}`;
  }

  private showBackground(url: string): void {
    const { m_gradeBg } = this.cell;
    m_gradeBg.url = url;
    m_gradeBg.visible = url !== '';
  }

  /** Shows the strengthening level of a piece. God equipment has no such level. */
  private showStrength({ configId, sLevel }: SItem): void {
    const { m_slevText, m_slevImg } = this.cell;
    const hasLevel = sLevel > 0 && !BagModel.ins().isItemGodEquip(configId);
    m_slevText.text = `${sLevel}`;
    m_slevImg.visible = hasLevel;
    m_slevText.visible = hasLevel;
  }

  /** Shows the stage of a piece, or the level that the player needs for it. */
  private showBadge(item: SItem, row: ItemCfgRow): void {
    const { cell } = this;
    cell.m_starBg.url = STAR_URL;
    if (row.type !== ItemConst.BIG_TYPE_1) return;
    const { inventorytype: slot, advance } = row;
    if (isGodSlot(slot)) {
      this.setBadge(Badge.stage, Math.max(godStep(item.sLevel).order, 1));
    } else if (isInRange(slot, EquipmentSlots.accessories)) {
      this.setBadge(Badge.stage, advance);
    } else if (isInRange(slot, EquipmentSlots.rings)) {
      this.showRingGrade(advance);
    } else if (isInRange(slot, EquipmentSlots.branded)) {
      this.setBadge(Badge.branded, advance);
    } else if (row.level > 0) {
      cell.m_rLvTxt.text = `${row.level}转`;
    } else if (row.requiredlevel > 0) {
      cell.m_rLvTxt.text = `${row.requiredlevel}级`;
    }
  }

  private showRingGrade(grade: number): void {
    if (!isHoloy(grade)) {
      this.setBadge(Badge.ring, grade);
      return;
    }
    this.cell.m_starBg.url = HOLY_STAR_URL;
    this.setBadge(Badge.ring, getHoloyAdv(grade));
  }

  private setBadge(page: number, value: number): void {
    this.cell.m_c1.selectedIndex = page;
    this.cell.m_topLeftTxt.text = `${value}`;
  }

  private showExtraMark(attributeCount: number): void {
    this.removeExtraMark();
    const url = `ui://Common1/lz_jipin_${attributeCount}`;
    if (attributeCount === 0 || !Packages.image(url)) return;
    const mark = new PictureLoader();
    mark.auto = true;
    mark.touchable = false;
    mark.url = url;
    mark.x = this.cell.width - MARK_OFFSET;
    this.cell.addChild(mark);
    this.extraMark = mark;
  }

  private removeExtraMark(): void {
    this.extraMark?.dispose();
    this.extraMark = null;
  }
}
