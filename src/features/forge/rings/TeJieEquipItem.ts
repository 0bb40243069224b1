import { UI_TeJieModel } from '../../../gen/TeJieEquip';
import type { SItem } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

const FRAME = 'ui://Common1/item_tejie';
/** How far the ring stands to the left of the cell's middle and above it, in pixels. */
const ASIDE = { x: 5, y: 8 };
/** Middle of the cell, in pixels. */
const MIDDLE = 40;

/** The cell of a special ring. It shows an animated ring in place of the item's picture. */
export class TeJieEquipItem extends UI_TeJieModel {
  /** Number of the slot. */
  invenSolt = 0;
  private ring!: UiEffect;
  /** An effect over the ring. */
  private mark!: UiEffect;

  get cell(): ItemBigGrid {
    return this.m_tejieGird;
  }

  get info(): SItem | null {
    return this.cell.info;
  }

  setData(item: SItem | null | undefined, slot = 0, container = -1): void {
    const { cell } = this;
    cell.setData(item, slot, container);
    const look = item?.getLocalInfo?.displayId ?? 0;
    if (look === 0) {
      this.ring.clear();
      return;
    }
    cell.iconVis = false;
    cell.m_gradeBg.visible = false;
    this.ring.loop(look, { x: cell.width / 2 - ASIDE.x, y: cell.height / 2 - ASIDE.y });
  }

  /** Plays an effect over the ring once; −1 removes it. */
  showGridEff(id = -1): void {
    if (id < 0) this.mark.clear();
    else this.mark.play(id, { x: MIDDLE, y: MIDDLE });
  }

  protected override onConstruct(): void {
    const { cell } = this;
    cell.isShowClickTips = false;
    cell.setBg(FRAME);
    this.ring = new UiEffect(cell.m_modelEff);
    this.mark = new UiEffect(this.m_modelEff);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_TeJieModel.URL]: TeJieEquipItem;
  }
}
