import { UI_ShopList } from '../../../gen/Market';
import { StepArrows } from '../../../ui/StepArrows';
import { MarketCfgModel, type MarketOffer, TierKind } from './MarketCfgModel';
import type { MarketShopItem } from './MarketShopItem';

const STEP = 186;

function thresholdOf({ shopType, shopLimit }: MarketOffer): string {
  if (shopType === TierKind.level) return `${shopLimit}<br/>级`;
  return shopType === TierKind.day ? `第<br/>${shopLimit}<br/>天` : `${shopLimit}<br/>转`;
}

/** A tier of the market; what can still be bought comes first. */
export class MarketShopList extends UI_ShopList {
  private offers: readonly MarketOffer[] = [];
  private arrows!: StepArrows;

  setData(offers: readonly MarketOffer[]): void {
    const isGone = (offer: MarketOffer) => Number(MarketCfgModel.ins().leftOf(offer) === 0);
    this.offers = [...offers].sort((a, b) => isGone(a) - isGone(b) || a.id - b.id);
    this.m_list.numItems = offers.length;
    this.arrows.follow(this.m_list);
    this.m_limi.text = thresholdOf(offers[0]);
  }

  protected override onConstruct(): void {
    this.m_list.itemRenderer = (i, cell) => (cell as MarketShopItem).setData(this.offers[i]);
    this.arrows = new StepArrows(this.m_left, this.m_right, STEP);
  }
}
