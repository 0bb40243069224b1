/*
 * The list has one row for each entry of the table `Mining`, built once when the window is set up.
 * A click passes that entry to `dig`, which checks the price before the service sends the request.
 */
import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { type UI_DigMineSelectItemView, UI_DigMineSelectListView } from '../../../gen/digMine';
import { itemOf } from '../../../model/item/SItem';
import { canPay } from '../../../ui/costs';
import { showRewards } from '../../../ui/rewards';
import { DigMineService } from './DigMineService';
import { pickaxeUrl } from './pickaxe';
import type { MiningRow } from './records';

/** The pop-up in which the player buys a pickaxe and starts to dig. An expensive pickaxe brings a better reward. */
export class DigMineSelectView extends Popup<UI_DigMineSelectListView> {
  private rows: readonly MiningRow[] = [];

  constructor() {
    super(UI_DigMineSelectListView);
  }

  override InitUI(): void {
    this.rows = Object.values(ConfigData.ins().Mining).sort((a, b) => a.type - b.type);
    const list = this.view.m_selectList;
    list.renderOwner = this;
    list.itemRenderer = this.showRow;
    // Setting the count makes the list ask for rows, so `rows` and the renderer have to be set
    // first.
    list.numItems = this.rows.length;
  }

  private showRow(index: number, cell: UI_DigMineSelectItemView): void {
    const row = this.rows[index];
    // Only the first entry of `cost` counts, here and in `dig`. It holds an item id and an amount.
    const [price] = row.cost;
    cell.m_nameTxt.text = row.name;
    cell.m_mineIcon.url = pickaxeUrl(row.type);
    cell.m_costTxt.text = `${price[1]}`;
    cell.m_costItem.setData(itemOf(price[0]));
    showRewards(cell.m_rewardList, row.reward);
    cell.m_digBtn.setClick(this, () => this.dig(row));
  }

  private dig({ type, cost: [price] }: MiningRow): void {
    // Without enough of the item, nothing is sent and the pop-up stays open for another choice.
    if (!canPay([price])) return;
    DigMineService.ins().dig(type);
    this.hide();
  }
}
