import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { UI_PopComMc, type UI_PopTipMc } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { itemOf, type SItem } from '../../model/item/SItem';
import { gradeOf } from '../../model/item/tipAttributes';
import { jobNames } from '../../model/role/jobs';
import type { ItemHasNameGrid } from '../cells/ItemHasNameGrid';
import { sections } from './sections';
import { TipManager, type TipsToReturnTo } from './TipManager';
import { TipStack } from './TipStack';
import { tipHead } from './tipHeader';

/** What the tip of a box shows: a heading, and the items that may be in the box. */
interface ShowRow {
  Text: string;
  reward: readonly [itemId: number, count: number][];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    show: Table<ShowRow>;
  }
}

const WIDTH = 320;
/** The kinds of tips, as pages of the controller `m_c1`. */
const Page = { item: 0, equipment: 1, box: 2 } as const;
/** Distance from the top of the tip to its scroll area. */
const AREA_Y = 141;
/** If the content of a tip is higher than this, it scrolls. */
const MAX_AREA_HEIGHT = 400;
/** Height of everything above the scroll area, in the tip of an item that isn't equipment. */
const ITEM_HEAD_HEIGHT = 131;
/** Height of everything above the scroll area, in the tip of a piece of equipment or a box. */
const EQUIPMENT_HEAD_HEIGHT = 141;
/**
 * Layout of the list of items in a box: number of columns and visible rows, height of a row, and x positions of the
 * heading and the list.
 */
const BOX_LIST = { columns: 3, maxRows: 3, rowHeight: 100, headingX: 18, x: 12 };

/** The tip of an item, as a part of the item's pop-up. Long tips scroll. */
export class ItemTipsCom extends UI_PopComMc {
  readonly itemWidth = WIDTH;
  /** Whether the pop-up lists the ways to get the item. */
  private showsChannels = false;
  private stack!: TipStack;
  private bodyHeight = 0;

  get itemHeight(): number {
    return this.bodyHeight;
  }

  /**
   * Shows an item. `made` is the id of the branded piece that the tip offers to make, or −1 for none. `returnTo` is the
   * pop-up that opens again after the player has looked at a material.
   */
  update(item: SItem | null, made = -1, returnTo: TipsToReturnTo | null = null, showsChannels = false): void {
    this.showsChannels = showsChannels;
    const row = item?.getLocalInfo;
    if (!item || !row) return;
    const { stack, area } = this;
    this.showHead(item, row);
    this.upEffect(row.quality);
    area.y = AREA_Y;
    stack.reset();
    const box = ConfigData.ins().show[row.entry];
    if (box) {
      this.showBoxContent(item, box);
    } else {
      for (const section of sections) section({ stack, area, item, row, compose: { made, returnTo } });
    }
    this.fitHeight(row);
  }

  /** Does nothing at present. Effects around items of high quality would start here. */
  upEffect(_quality: number): void {}

  protected override onConstruct(): void {
    this.stack = new TipStack(this.area);
    const cell = this.m_bigItem;
    cell.isShowClickTips = false;
    this.area.listen('scroll', this, this.updateMoreSign);
  }

  private get area(): UI_PopTipMc {
    return this.m_scrollMc;
  }

  private showHead(item: SItem, row: ItemCfgRow): void {
    const { type, style, family } = tipHead(row, gradeOf(item));
    const page = choosePage(row);
    this.m_nametxt.text = row.name1;
    this.m_nametxt.color = row.field4;
    this.m_bigItem.setData(item);
    this.m_c1.selectedIndex = page;
    this.m_c2.selectedIndex = style;
    this.m_typeTxt.text = page === Page.box ? '类型：消耗品' : type;
    const neededLevel = row.spquiredlevel > 0 ? `${row.spquiredlevel}转` : `${row.requiredlevel}级`;
    this.m_levelTxt.text = family ? `类型：${family}` : `要求：${neededLevel}`;
    this.m_JobTxt.text = `职业：${jobNames[row.allowableclass] || '通用'}`;
  }

  private fitHeight(row: ItemCfgRow): void {
    const { area, stack } = this;
    area.height = Math.min(stack.top, MAX_AREA_HEIGHT);
    stack.finish();
    this.updateMoreSign();
    const hasItemHead = row.type !== ItemConst.BIG_TYPE_1 && this.m_c1.selectedIndex !== Page.box;
    this.bodyHeight = area.height + (hasItemHead ? ITEM_HEAD_HEIGHT : EQUIPMENT_HEAD_HEIGHT) + this.y;
    // The tip takes the clicks on its area. A click below it must close the pop-up.
    this.height = this.bodyHeight;
  }

  /** Shows a sign at the lower edge until the player has scrolled to the end. */
  private updateMoreSign(): void {
    const { area, m_more } = this;
    m_more.visible = !(area.scroll?.atEnd ?? true);
    m_more.y = area.y + area.height - m_more.height;
  }

  private showBoxContent(box: SItem, { Text, reward }: ShowRow): void {
    const { stack, area } = this;
    const list = area.m_listPreview;
    stack.gap(10).text(`${Text}：`, { x: BOX_LIST.headingX });
    list.itemRenderer = (i, cell) => this.showReward(cell, reward[i], box);
    list.numItems = reward.length;
    const rows = Math.min(Math.ceil(reward.length / BOX_LIST.columns), BOX_LIST.maxRows);
    list.height = BOX_LIST.rowHeight * rows;
    stack.gap(5).put(list, BOX_LIST.x);
    stack.gap(5);
  }

  /** Shows an item that may be in the box. A click opens its pop-up, from which the player returns to the box. */
  private showReward(view: ItemHasNameGrid, [id, count]: readonly [number, number], box: SItem): void {
    view.setData(itemOf(id, count));
    const cell = view.m_itemGird;
    cell.isShowClickTips = false;
    cell.onRemoveRoll();
    const returnTo = { data: box, isShowChannel: this.showsChannels, hasEquip: false, isRimeMenu: false };
    view.setClick(this, () => TipManager.ins().showObtainAlert(id, true, returnTo));
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_PopComMc.URL]: ItemTipsCom;
  }
}

function choosePage({ type, entry }: ItemCfgRow): number {
  if (entry in ConfigData.ins().show) return Page.box;
  const isEquipment = type === ItemConst.BIG_TYPE_1 || BagModel.ins().isBingJia(entry);
  return isEquipment ? Page.equipment : Page.item;
}
