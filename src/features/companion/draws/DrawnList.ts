import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import type { DrawReward } from '../../../core/events/HeroDrawEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import type { ItemClick, List, UiObject } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';

/** From so many on the list can be moved. */
const SCROLLS = 5;
const CARD = 19;

/** The companion that a thing brings; 0 for other things. */
function companionOf(item: number): number {
  const row = ConfigData.ins().ItemCfg[item];
  if (row?.type !== ItemConst.BIG_TYPE_0 || row.subtype !== CARD) return 0;
  const id = Number(row.useParams?.[0]);
  return HeroModel.ins().getHeroCfg(id) ? id : 0;
}

/** A list of what draws bring; a click on the card of a companion tells about him. */
export class DrawnList {
  private rewards: readonly DrawReward[] = [];

  constructor(
    private readonly list: List,
    tellAbout: (companion: number) => void,
  ) {
    list.renderOwner = this;
    list.itemRenderer = this.showCell;
    list.listen<ItemClick>('clickItem', this, ({ index }) => {
      const companion = companionOf(this.rewards[index][0]);
      if (companion > 0) tellAbout(companion);
    });
  }

  show(rewards: readonly DrawReward[]): void {
    this.rewards = rewards;
    this.list.scrollable = rewards.length > SCROLLS;
    this.list.numItems = rewards.length;
  }

  getCell(index: number): ItemBigGrid | null {
    return this.list.getItem(index) as ItemBigGrid | null;
  }

  private showCell(index: number, item: UiObject): void {
    const cell = item as ItemBigGrid;
    const [id, count] = this.rewards[index];
    cell.isShowClickTips = companionOf(id) === 0;
    cell.setData(ConfigData.ins().ItemCfg[id] ? itemOf(id, count) : null, 0, BagModel.ID_PACK);
  }
}
