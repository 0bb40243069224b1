import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import type { DrawReward } from '../../../core/events/HeroDrawEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import type { ItemClick, List } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';

/** A list with more items than this can be scrolled. */
const VISIBLE_ITEMS = 5;
/** `subtype` of the cards that bring a companion. */
const COMPANION_CARD = 19;

/** Id of the companion that an item brings; 0 for items that aren't cards. */
function companionOf(item: number): number {
  const row = ConfigData.ins().ItemCfg[item];
  if (row?.type !== ItemConst.BIG_TYPE_0 || row.subtype !== COMPANION_CARD) return 0;
  const id = Number(row.useParams?.[0]);
  return HeroModel.ins().getHeroCfg(id) ? id : 0;
}

/** The list of drawn items in a window. A click on a companion's card describes the companion instead of the card. */
export class DrawnList {
  private rewards: readonly DrawReward[] = [];

  constructor(
    private readonly list: List<ItemBigGrid>,
    private readonly showCompanion: (id: number) => void,
  ) {
    list.renderOwner = this;
    list.itemRenderer = this.showCell;
    list.listen('clickItem', this, this.onClick);
  }

  show(rewards: readonly DrawReward[]): void {
    this.rewards = rewards;
    this.list.scrollable = rewards.length > VISIBLE_ITEMS;
    this.list.numItems = rewards.length;
  }

  getCell(index: number): ItemBigGrid | null {
    return this.list.getItem(index);
  }

  private showCell(index: number, cell: ItemBigGrid): void {
    const [id, count] = this.rewards[index];
    cell.isShowClickTips = companionOf(id) === 0;
    cell.setData(ConfigData.ins().ItemCfg[id] ? itemOf(id, count) : null, 0, BagModel.ID_PACK);
  }

  private onClick({ index }: ItemClick): void {
    const [item] = this.rewards[index];
    const companion = companionOf(item);
    if (companion > 0) this.showCompanion(companion);
  }
}
