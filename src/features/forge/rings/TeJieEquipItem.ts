import { UI_TeJieModel } from '../../../gen/TeJieEquip';
import type { SItem } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';

const FRAME = 'ui://Common1/item_tejie';
/** How far the ring stands from the middle of its cell. */
const ASIDE = { x: 5, y: 8 };
const MIDDLE = 40;

/** The place of a special ring, which moves there in its own light. */
export class TeJieEquipItem extends UI_TeJieModel {
  invenSolt = 0;
  private ring!: UiEffect;
  private mark!: UiEffect;

  get cell(): ItemBigGrid {
    return this.m_tejieGird as ItemBigGrid;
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
    cell.iconVis = cell.m_gradeBg.visible = false;
    this.ring.loop(look, { x: cell.width / 2 - ASIDE.x, y: cell.height / 2 - ASIDE.y });
  }

  /** Plays an effect on the ring once; none takes it off. */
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
