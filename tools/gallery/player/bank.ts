import { GConst } from '../../../src/core/GConst';
import { MessageAlert } from '../../../src/features/messages/MessageAlert';
import { TradeModel } from '../../../src/features/trade/bank/TradeModel';
import { TradingBankWin } from '../../../src/features/trade/bank/TradingBankWin';
import { TradingSellTip } from '../../../src/features/trade/bank/TradingSellTip';
import { click, contentOf, typeInto, waitFor } from '../controls';
import { countItems, openWindow } from '../play';

// Tabs of the trading bank.
const MARKET_TAB = 1;
const SELL_TAB = 3;

const bank = () => contentOf(TradingBankWin);
const offers = () => TradeModel.ins().putMarketRecords;

async function openTab(tab: number): Promise<void> {
  await openWindow(GConst.WINDOW_MODULE_TRADE_BLANK);
  await click(() => bank()?.m_tabList.getItem(tab));
}

/** Offers the first item of the bag to other players. Waits until the offer is listed. */
export async function sell(offer: { item: number; count: number; priceEach: number }): Promise<void> {
  await openTab(SELL_TAB);
  await waitFor(() => countItems(offer.item));
  await click(() => bank()?.m_mySellPnl.m_itemList.getItem(0));
  const form = await waitFor(() => contentOf(TradingSellTip));
  await typeInto(() => form.m_numTxt, `${offer.count}`);
  await typeInto(() => form.m_onePriceTxt, `${offer.priceEach}`);
  await click(() => form.m_sellBtn);
  await waitFor(() =>
    TradeModel.ins().myPutRecords.some(({ price }) => price === offer.count * offer.priceEach),
  );
}

/** How many offers of the player are listed. */
export const countOwnOffers = () => TradeModel.ins().myPutRecords.length;

/** Buys the offer with this index from the market, and confirms. */
async function buy(index: number): Promise<void> {
  const list = () => bank()?.m_marketPnl.m_cellList;
  list()?.scrollTo(index);
  await click(() => list()?.getItem(index)?.m_buyBtn);
  await click(() => contentOf(MessageAlert)?.m_sureBtn);
}

/** Buys an item that another player offers at a price. */
export async function buyFromPlayer(item: number, price: number): Promise<void> {
  const findOffer = () => offers().findIndex((offer) => offer.price === price && offer.entry === item);
  await openTab(MARKET_TAB);
  await waitFor(() => findOffer() >= 0);
  await buy(findOffer());
}

/** Buys the first offer of the market. Returns its price. */
export async function buyFirstOffer(): Promise<number> {
  await openTab(MARKET_TAB);
  const { price } = await waitFor(() => offers()[0]);
  await buy(0);
  return price;
}
