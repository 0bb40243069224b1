/*
 * Shows an item cell with its name, which is centred if it fits and otherwise swings between its
 * two ends. setData() clears the old item and motion, fills the cell and starts layOutName(),
 * which then alternates with turnBack() through a tween and a timer until stopName() ends both.
 */
import { TimerManager } from '../core/TimerManager';
import { ZelTo } from '../core/ZelTo';
import { UI_ItemHasNameSkin } from '../gen/Common1';
import { itemOf, type SItem } from '../item/SItem';
import type { ItemBigGrid } from './ItemBigGrid';
import type { TipsToReturnTo } from './TipManager';

const MS_A_PIXEL = 50;
const PAUSE_MS = 1000;

/** An item with its name below it; a long name runs to its end and back. */
export class ItemHasNameGrid extends UI_ItemHasNameSkin {
  girdData: SItem | null = null;
  isShowTips = true;
  otherData: TipsToReturnTo | null = null;
  private isMoving = false;

  setData(item: SItem | number): void {
    this.clear();
    const shown = typeof item === 'number' ? itemOf(item, 0) : item;
    this.girdData = shown;
    this.cell.setData(shown, 0, -1);
    const { name1 = '', field4 = '' } = shown.getLocalInfo ?? {};
    this.m_itemName.text = name1;
    if (field4) this.m_itemName.color = field4;
    // A negative x left by the former name would make the new one start with the way back.
    this.m_itemName.x = 0;
    this.layOutName();
  }

  clear(): void {
    this.stopName();
    this.girdData = null;
    this.cell.clear();
    this.m_itemName.text = '';
  }

  override dispose(): void {
    // An object that is destroyed already is left alone, since stopName() works on its name field.
    if (!this.destroyed) this.stopName();
    super.dispose();
  }

  private get cell(): ItemBigGrid {
    return this.m_itemGird as ItemBigGrid;
  }

  private stopName(): void {
    ZelTo.kill(this.m_itemName);
    TimerManager.clearAll(this);
    this.isMoving = false;
  }

  private layOutName(): void {
    const { m_itemName: name } = this;
    const overflow = name.textWidth - this.width;
    if (overflow <= 0) {
      this.stopName();
      // A name of 75 pixels in a width of 100 has an overflow of -25 and is placed at x = 12.
      name.x = Math.floor(-overflow / 2);
      return;
    }
    if (this.isMoving) return;
    this.isMoving = true;
    // With an overflow of 30 the name moves to -30 in 1500 ms, waits a second, and then returns to
    // 0.
    const x = name.x < 0 ? 0 : -Math.floor(overflow);
    ZelTo.to(name, Math.floor(MS_A_PIXEL * overflow), { x }, null, () =>
      TimerManager.once(PAUSE_MS, this, this.turnBack),
    );
  }

  private turnBack(): void {
    this.isMoving = false;
    this.layOutName();
  }
}
