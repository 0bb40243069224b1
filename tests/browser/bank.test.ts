import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickNode, drive, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

const GEM = 12_003;
const SOLD_GEMS = 3;
const PRICE_EACH = 97;
const TOTAL_PRICE = SOLD_GEMS * PRICE_EACH;

/** The window of the trading bank, and its tabs. */
const BANK = 91;
const MARKET_TAB = 1;
const SELL_TAB = 3;

const TRADE = 'client.TradeModel.ins()';
const INGOTS = 'RoleModel.ins().info.ingot';
const readNumber = async (page: Page, code: string) => Number(await run(page, `return ${code};`));

async function typeInto(page: Page, field: string, value: number): Promise<void> {
  await clickNode(page, field);
  await waitFor(page, `${field}.focused`);
  await page.keyboard.press('Control+A');
  await page.keyboard.type(`${value}`);
  await waitFor(page, `${field}.text === '${value}'`);
}

/** Opens a tab of the trading bank and waits until a condition is true. */
async function openTab(page: Page, tab: number, condition: string): Promise<void> {
  await drive(page, `openWindow(${BANK})`);
  await clickNode(page, `view(${BANK}).m_tabList.getItem(${tab})`);
  await waitFor(page, condition);
}

/** Buys the offer with this index from the market, and confirms. */
async function buy(page: Page, index: string): Promise<void> {
  const list = `view(${BANK}).m_marketPnl.m_cellList`;
  await run(page, `${list}.scrollTo(${index});`);
  await clickNode(page, `${list}.getItem(${index}).m_buyBtn`);
  await waitFor(page, 'Root.topWindow.view?.m_sureBtn?.onStage');
  await clickNode(page, 'Root.topWindow.view.m_sureBtn');
}

it('sells items to another player, and buys an offer', async () => {
  const { page: seller, errors: sellerErrors } = await enterGame(openPage, 'seller', [
    'clearbag',
    `add_items_${GEM}_5`,
    'add_gamegold_5000',
  ]);
  const { page: buyer, errors: buyerErrors } = await enterGame(openPage, 'buyer', [
    'clearbag',
    'add_gamegold_1000',
  ]);

  await openTab(seller, SELL_TAB, `findItem(1, ${GEM})`);
  await clickNode(seller, `view(${BANK}).m_mySellPnl.m_itemList.getItem(0)`);
  await waitFor(seller, 'Root.topWindow.view?.m_sellBtn');
  await typeInto(seller, 'Root.topWindow.view.m_numTxt', SOLD_GEMS);
  await typeInto(seller, 'Root.topWindow.view.m_onePriceTxt', PRICE_EACH);
  await clickNode(seller, 'Root.topWindow.view.m_sellBtn');
  await waitFor(seller, `${TRADE}.myPutRecords.some(({ price }) => price === ${TOTAL_PRICE})`);
  expect(await readNumber(seller, `findItem(1, ${GEM}).num`)).toBe(5 - SOLD_GEMS);

  const isTheOffer = `({ price, entry }) => price === ${TOTAL_PRICE} && entry === ${GEM}`;
  const offerIndex = `${TRADE}.putMarketRecords.findIndex(${isTheOffer})`;
  await openTab(buyer, MARKET_TAB, `${offerIndex} >= 0`);
  await buy(buyer, offerIndex);
  await waitFor(buyer, `findItem(1, ${GEM})?.num === ${SOLD_GEMS}`);
  expect(await readNumber(buyer, INGOTS)).toBe(1000 - TOTAL_PRICE);
  await waitFor(seller, `${TRADE}.myPutRecords.length === 0`);

  const ingotsBefore = await readNumber(seller, INGOTS);
  await openTab(seller, MARKET_TAB, `${TRADE}.putMarketRecords.length`);
  const price = await readNumber(seller, `${TRADE}.putMarketRecords[0].price`);
  await buy(seller, '0');
  await waitFor(seller, `${INGOTS} === ${ingotsBefore - price}`);
  expect([...sellerErrors, ...buyerErrors]).toEqual([]);
}, 240_000);
