import { UI_ShopList } from '../../../gen/Market';
import { StepArrows } from '../../../ui/StepArrows';
import { MarketCfgModel, type MarketOffer, TierKind } from './MarketCfgModel';

/** Pixels by which an arrow scrolls the row. */
const SCROLL_STEP = 186;

/** The level or day from which an offer is open. */
function limitText({ shopType, shopLimit }: MarketOffer): string {
  if (shopType === TierKind.level) return `${shopLimit}<br/>级`;
  return shopType === TierKind.day ? `第<br/>${shopLimit}<br/>天` : `${shopLimit}<br/>转`;
}

/** A row with the offers of a tier. Sold-out offers come last. */
export class MarketShopList extends UI_ShopList {
  private offers: readonly MarketOffer[] = [];
  private arrows!: StepArrows;

  setData(offers: readonly MarketOffer[]): void {
    const soldOut = (offer: MarketOffer) => (MarketCfgModel.ins().purchasesLeft(offer) === 0 ? 1 : 0);
    this.offers = [...offers].sort((a, b) => soldOut(a) - soldOut(b) || a.id - b.id);
    this.m_list.numItems = offers.length;
    this.arrows.follow(this.m_list);
    this.m_limi.text = limitText(offers[0]);
  }

  protected override onConstruct(): void {
    this.m_list.itemRenderer = (i, cell) => cell.setData(this.offers[i]);
    this.arrows = new StepArrows(this.m_left, this.m_right, SCROLL_STEP);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ShopList.URL]: MarketShopList;
  }
}
