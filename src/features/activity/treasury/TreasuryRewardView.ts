import { Popup } from '../../../core/windows/Popup';
import { TreasuryBinder, UI_TreasuryRewardView } from '../../../gen/Treasury';
import { itemOf } from '../../../model/item/SItem';
import { TreasuryEvent, TreasuryModel } from '../../../model/map/TreasuryModel';

/** The pages of the window: there are layers left, or the player has passed all of them. */
const Page = { layersLeft: 0, allPassed: 1 } as const;

/** The rewards of all layers of the treasury. Those that the player has got are marked. */
export class TreasuryRewardView extends Popup<UI_TreasuryRewardView> {
  private readonly model = TreasuryModel.ins();

  constructor() {
    super(UI_TreasuryRewardView);
    TreasuryBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_closeBtn.onClick(this, this.hide);
    this.view.m_rewardList.itemRenderer = (i, grid) => {
      const { layer, itemId, num } = this.model.layerRewards[i];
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
    const layersLeft = model.layers - model.curPassedLayer;
    view.m_c1.selectedIndex = layersLeft > 0 ? Page.layersLeft : Page.allPassed;
    view.m_tips.setVar('num', `${layersLeft}`);
    view.m_rewardList.numItems = model.layerRewards.length;
  }
}
