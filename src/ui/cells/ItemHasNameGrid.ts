import { UI_ItemHasNameSkin } from '../../gen/Common1';
import { itemOf, type SItem } from '../../model/item/SItem';
import { SwingingName } from '../SwingingName';
import type { ItemBigGrid } from './ItemBigGrid';

const PACE = { msAPixel: 50, pauseMs: 1000 };

/** An item cell with the item's name below it. A long name scrolls. */
export class ItemHasNameGrid extends UI_ItemHasNameSkin {
  girdData: SItem | null = null;
  private title!: SwingingName;

  /** `item` is an item, or the id of its row in the item table. */
  setData(item: SItem | number): void {
    this.clear();
    const shown = typeof item === 'number' ? itemOf(item, 0) : item;
    this.girdData = shown;
    this.cell.setData(shown, 0, -1);
    const { name1 = '', field4 = '' } = shown.getLocalInfo ?? {};
    this.title.show(name1, field4);
  }

  clear(): void {
    this.title.stop();
    this.girdData = null;
    this.cell.clear();
    this.m_itemName.text = '';
  }

  override dispose(): void {
    if (!this.destroyed) this.title.stop();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.title = new SwingingName(this.m_itemName, this, PACE);
  }

  private get cell(): ItemBigGrid {
    return this.m_itemGird;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ItemHasNameSkin.URL]: ItemHasNameGrid;
  }
}
