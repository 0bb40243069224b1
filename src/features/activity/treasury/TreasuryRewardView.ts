import { Popup } from '../../../core/windows/Popup';
import { TreasuryBinder, UI_TreasuryRewardView } from '../../../gen/Treasury';
import { itemOf } from '../../../model/item/SItem';
import { TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';

const [SOME_LEFT, ALL_PASSED] = [0, 1];

/** Shows what every layer of the treasury holds, and what of it the player has got. */
export class TreasuryRewardView extends Popup<UI_TreasuryRewardView> {
  private readonly model = TreasuryModel.ins();

  constructor() {
    super(UI_TreasuryRewardView);
    TreasuryBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_closeBtn.onClick(this, this.hide);
    this.view.m_rewardList.itemRenderer = (i, cell) => {
      const { layer, itemId, num } = this.model.layerRewards[i];
      const grid = cell as ItemGrid;
      grid.setData(itemOf(itemId, num));
      grid.setGetedImg(layer <= this.model.curPassedLayer);
    };
  }

  override onShown(): void {
    this.scope.on(TreasuryEvent.TreasuryRewardUpdated, this.fill);
    this.scope.on(TreasuryEvent.TreasuryLayerUpdated, this.fill);
  }

  protected override fill(): void {
    const { model, view } = this;
    const left = model.layers - model.curPassedLayer;
    view.m_c1.selectedIndex = left > 0 ? SOME_LEFT : ALL_PASSED;
    view.m_tips.setVar('num', `${left}`);
    view.m_rewardList.numItems = model.layerRewards.length;
  }
}
