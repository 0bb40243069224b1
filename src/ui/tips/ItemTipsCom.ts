import { ConfigData, type Table } from '../../core/ConfigData';
import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { UI_PopComMc, type UI_PopTipMc } from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { itemOf, type SItem } from '../../model/item/SItem';
import { advanceOf } from '../../model/item/tipAttributes';
import { jobNames } from '../../model/role/jobs';
import type { ItemBigGrid } from '../cells/ItemBigGrid';
import type { ItemHasNameGrid } from '../cells/ItemHasNameGrid';
import { sections } from './sections';
import { TipManager, type TipsToReturnTo } from './TipManager';
import { TipStack } from './TipStack';
import { tipHead } from './tipHeader';

/** What a box holds. */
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
const Page = { item: 0, equipment: 1, preview: 2 } as const;
const AREA_Y = 141;
const MOST_HEIGHT = 400;
/** Room above the sections. */
const [HEAD, EQUIPMENT_HEAD] = [131, 141];
const PREVIEW = { row: 3, cell: 100, rows: 3, x: 18, listX: 12 };

/** All that a tip tells of an item. */
export class ItemTipsCom extends UI_PopComMc {
  readonly itemWidth = WIDTH;
  private showsChannels = false;
  private stack!: TipStack;
  private bodyHeight = 0;

  get itemHeight(): number {
    return this.bodyHeight;
  }

  /** Shows an item; a branded one with what it can be made into. */
  update(item: SItem | null, made = -1, returnTo: TipsToReturnTo | null = null, showsChannels = false): void {
    this.showsChannels = showsChannels;
    const row = item?.getLocalInfo;
    if (!item || !row) return;
    const preview = ConfigData.ins().show[row.entry];
    this.showHead(item, row);
    this.upEffect(row.quality);
    this.area.y = AREA_Y;
    this.stack.reset();
    if (preview) this.showPreview(item, preview);
    else
      for (const section of sections)
        section({ stack: this.stack, area: this.area, item, row, compose: { made, returnTo } });
    this.fit(row);
  }

  /** Reserved for effects around tips of high quality. */
  upEffect(_quality: number): void {}

  protected override onConstruct(): void {
    this.stack = new TipStack(this.area);
    const cell = this.m_bigItem as ItemBigGrid;
    cell.isShowClickTips = false;
    this.area.listen('scroll', this, this.showMore);
  }

  private get area(): UI_PopTipMc {
    return this.m_scrollMc;
  }

  private showHead(item: SItem, row: ItemCfgRow): void {
    const { type, style, family } = tipHead(row, advanceOf(item));
    const isEquipment = row.type === ItemConst.BIG_TYPE_1 || BagModel.ins().isBingJia(row.entry);
    const isBox = row.entry in ConfigData.ins().show;
    this.m_nametxt.text = row.name1;
    this.m_nametxt.color = row.field4;
    (this.m_bigItem as ItemBigGrid).setData(item);
    this.m_c1.selectedIndex = isBox ? Page.preview : isEquipment ? Page.equipment : Page.item;
    this.m_c2.selectedIndex = style;
    this.m_typeTxt.text = isBox ? '类型：消耗品' : type;
    const needs = row.spquiredlevel > 0 ? `${row.spquiredlevel}转` : `${row.requiredlevel}级`;
    this.m_levelTxt.text = family ? `类型：${family}` : `要求：${needs}`;
    this.m_JobTxt.text = `职业：${jobNames[row.allowableclass] || '通用'}`;
  }

  private fit(row: ItemCfgRow): void {
    const { area, stack } = this;
    area.height = Math.min(stack.top, MOST_HEIGHT);
    stack.finish();
    this.showMore();
    const isShort = row.type !== ItemConst.BIG_TYPE_1 && this.m_c1.selectedIndex !== Page.preview;
    this.bodyHeight = area.height + (isShort ? HEAD : EQUIPMENT_HEAD) + this.y;
  }

  /** A sign at the lower edge while there is more to read. */
  private showMore(): void {
    const { area, m_more } = this;
    m_more.visible = !(area.scroll?.atEnd ?? true);
    m_more.y = area.y + area.height - m_more.height;
  }

  private showPreview(box: SItem, { Text, reward }: ShowRow): void {
    const { stack, area } = this;
    const { m_listPreview: list } = area;
    stack.gap(10).text(`${Text}：`, { x: PREVIEW.x });
    list.itemRenderer = (i, cell) => this.showReward(cell as ItemHasNameGrid, reward[i], box);
    list.numItems = reward.length;
    const rows = Math.min(Math.ceil(reward.length / PREVIEW.row), PREVIEW.rows);
    list.height = PREVIEW.cell * rows;
    stack.gap(5).put(list, PREVIEW.listX);
    stack.gap(5);
  }

  private showReward(view: ItemHasNameGrid, [id, count]: readonly [number, number], box: SItem): void {
    view.setData(itemOf(id, count));
    const cell = view.m_itemGird as ItemBigGrid;
    cell.isShowClickTips = false;
    cell.onRemoveRoll();
    const returnTo = { data: box, isShowChannel: this.showsChannels, hasEquip: false, isRimeMenu: false };
    view.setClick(this, () => TipManager.ins().showObtainAlert(id, true, returnTo));
  }
}
