import { UI_ItemCostSkin } from '../../gen/Common1';
import { isEnough } from '../../model/item/cost';
import { itemOf, type SItem } from '../../model/item/SItem';
import { showNeed } from '../costs';
import type { ItemBigGrid } from './ItemBigGrid';

/** Shows an item that something costs, with the number that the player has and the number that he needs. */
export class ItemCostGrid extends UI_ItemCostSkin {
  girdData: SItem | null = null;
  /** How many of the item the player needs. */
  private need = 0;

  /** Whether the player has as many as he needs; false if no item is shown. */
  get hasEnough(): boolean {
    return this.girdData !== null && isEnough([this.girdData.configId, this.need]);
  }

  /** `item` is an item, or the id of its row in the item table. */
  setData(item: SItem | number, need: number): void {
    this.clear();
    const shown = typeof item === 'number' ? itemOf(item, 0) : item;
    this.girdData = shown;
    this.need = need;
    this.cell.setData(shown, 0, -1);
    showNeed(this.m_numTxt, [shown.configId, need]);
  }

  clear(): void {
    this.girdData = null;
    this.cell.clear();
    this.m_numTxt.text = '';
  }

  private get cell(): ItemBigGrid {
    return this.m_item;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_ItemCostSkin.URL]: ItemCostGrid;
  }
}
