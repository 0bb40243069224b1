import { ItemConst } from '../../core/constants/ItemConst';
import { type ItemCfgRow, ResUrl } from '../../core/ResUrl';
import type { UI_ItemBigSkin, UI_ItemSkin } from '../../gen/Common1';
import { getHoloyAdv, isHoloy } from '../../model/equipment/ringGrades';
import { BagModel } from '../../model/item/BagModel';
import { listOf, type SItem } from '../../model/item/SItem';
import { isGodSlot } from '../../model/item/strength';
import { godStep } from '../../model/item/tipAttributes';
import { isAddress, Packages, PictureLoader } from '../../toolkit';

/** Pages of the sign at the upper left. */
const Sign = { none: 0, stage: 2, suit: 3, branded: 4 } as const;
/** Common things have no coloured ground. */
const FIRST_COLOURED = 2;
/** Medals show by their own picture. */
const MEDAL_SLOT = 11;
const MARK_FROM_RIGHT = 27;
const STAR = 'ui://Common1/img_xing1';
const HOLY_STAR = 'ui://Common1/img_xing2';

const within = (value: number, from: number, to: number) => value >= from && value <= to;

/** Draws an item into a cell: what the common and the big cell have in common. */
export class CellFace {
  /** What the picture was last asked to be. */
  iconUrl = '';
  private readonly picture = new PictureLoader();
  private superior: PictureLoader | null = null;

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

  /** Takes off all that stands around the picture. */
  clearMarks(): void {
    const { cell } = this;
    for (const part of [cell.m_slevImg, cell.m_slevText, cell.m_bind, cell.m_guard, cell.m_getIcon])
      part.visible = false;
    cell.m_conImg.visible = cell.m_time.visible = false;
    cell.m_num.text = cell.m_topLeftTxt.text = cell.m_rLvTxt.text = '';
    cell.m_c1.selectedIndex = Sign.none;
    cell.m_c3.selectedIndex = 0;
    this.dropSuperior();
  }

  clearPictures(): void {
    this.showGround('');
    this.showIcon('');
  }

  showItem(item: SItem, row: ItemCfgRow, displayId: number): void {
    const { cell, isBig } = this;
    this.showSuperior(listOf(item.longData).length);
    cell.m_guard.visible = item.insurance === 1;
    cell.m_num.text = item.num > 1 ? `${item.num}` : '';
    const hasLevel = !BagModel.ins().isItemGodEquip(item.configId) && item.sLevel > 0;
    cell.m_slevText.text = `${item.sLevel}`;
    cell.m_slevImg.visible = cell.m_slevText.visible = hasLevel;
    const hasIcon = displayId > 0 && !(row.type === 1 && row.inventorytype === MEDAL_SLOT);
    this.showIcon(hasIcon ? ResUrl.getItemIconUrl(displayId, isBig) : '');
    this.showGround(row.quality >= FIRST_COLOURED ? ResUrl.getItemIconBgUrl(row.quality, isBig) : '');
    this.showSign(item, row);
    cell.m_time.visible = item.leftTime > 0;
  }

  /** A slot without an item; worn ones show what belongs there. */
  showEmpty(container: number, slot: number, lock: string): void {
    this.showIcon(lock);
    const isWornSlot = container === BagModel.ID_EQUIP && slot !== 0;
    this.showGround(isWornSlot ? ResUrl.getDefEquipBg(slot, this.isBig) : '');
  }

  showIcon(url: string): void {
    this.iconUrl = url;
    // Signs of packages stand as they are drawn.
    this.picture.fit = isAddress(url) ? 'none' : 'contain';
    this.picture.url = url;
    this.cell.m_iconImg.visible = url !== '';
  }

  /** Says that the piece beats what the player has, and whether he can wear it now. */
  showArrow(isBetter: boolean, canWear: boolean): void {
    const { m_conImg } = this.cell;
    m_conImg.visible = isBetter;
    if (isBetter)
      m_conImg.url = `ui://Common1/icon_item_${canWear ? 'higher' : 'lower'}${this.isBig ? 2 : ''}`;
  }

  private showGround(url: string): void {
    const { m_gradeBg } = this.cell;
    m_gradeBg.url = url;
    m_gradeBg.visible = url !== '';
  }

  private showSign(item: SItem, row: ItemCfgRow): void {
    const { cell } = this;
    cell.m_starBg.url = STAR;
    if (row.type !== ItemConst.BIG_TYPE_1) return;
    const { inventorytype: slot, advance } = row;
    if (isGodSlot(slot)) this.sign(Sign.stage, Math.max(godStep(item.sLevel).order, 1));
    else if (within(slot, 22, 27)) this.sign(Sign.stage, advance);
    else if (within(slot, 68, 79)) {
      const isHoly = isHoloy(advance);
      if (isHoly) cell.m_starBg.url = HOLY_STAR;
      this.sign(Sign.suit, isHoly ? getHoloyAdv(advance) : advance);
    } else if (within(slot, 28, 37)) this.sign(Sign.branded, advance);
    else if (row.level > 0) cell.m_rLvTxt.text = `${row.level}卍`;
    else if (row.requiredlevel > 0) cell.m_rLvTxt.text = `${row.requiredlevel}级`;
  }

  private sign(page: number, value: number): void {
    this.cell.m_c1.selectedIndex = page;
    this.cell.m_topLeftTxt.text = `${value}`;
  }

  /** Marks pieces with extra attributes by how many there are. */
  private showSuperior(count: number): void {
    this.dropSuperior();
    const url = `ui://Common1/lz_jipin_${count}`;
    const image = count > 0 ? Packages.image(url) : null;
    if (!image) return;
    this.superior = new PictureLoader();
    this.superior.auto = true;
    this.superior.touchable = false;
    this.superior.url = url;
    this.superior.x = this.cell.width - MARK_FROM_RIGHT;
    this.cell.addChild(this.superior);
  }

  private dropSuperior(): void {
    this.superior?.dispose();
    this.superior = null;
  }
}
