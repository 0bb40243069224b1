import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();

const GEM = 12_003;
const [PIECES, EACH] = [3, 97];
const TOTAL = PIECES * EACH;

const MODEL = 'client.TradeModel.ins()';
const INGOTS = 'RoleModel.ins().info.ingot';
const numberIn = async (page: Page, code: string) => Number(await run(page, `return ${code};`));

async function join(account: string, complaints: string[], ...lines: string[]): Promise<Page> {
  const page = await newPage();
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  // Two clients begin at once.
  await page.goto('/', { timeout: 90_000 });
  await drive(page, `enterGame('${account}')`);
  for (const line of ['clearbag', ...lines]) await drive(page, `command('${line}')`);
  return page;
}

async function typeInto(page: Page, field: string, value: number): Promise<void> {
  await clickAt(page, field);
  await until(page, `${field}.focused`);
  await page.keyboard.press('Control+A');
  await page.keyboard.type(`${value}`);
  await until(page, `${field}.text === '${value}'`);
}

/** Turns to a page of the trading bank and waits for what must be listed there. */
async function turnTo(page: Page, tab: number, test: string): Promise<void> {
  await drive(page, 'openWindow(91)');
  await clickAt(page, `view(91).m_tabList.getItem(${tab})`);
  await until(page, test);
}

/** Buys the listing at a place of the market, with both clicks of a player. */
async function buy(page: Page, place: string): Promise<void> {
  await run(page, `view(91).m_marketPnl.m_cellList.scrollTo(${place});`);
  await clickAt(page, `view(91).m_marketPnl.m_cellList.getItem(${place}).m_buyBtn`);
  await until(page, 'Root.topWindow.view?.m_sureBtn?.onStage');
  await clickAt(page, 'Root.topWindow.view.m_sureBtn');
}

it('sells a thing to another player, and buys one', async () => {
  const complaints: string[] = [];
  const seller = await join('seller', complaints, `add_items_${GEM}_5`, 'add_gamegold_5000');
  const buyer = await join('buyer', complaints, 'add_gamegold_1000');

  await turnTo(seller, 3, `find(1, ${GEM})`);
  await clickAt(seller, 'view(91).m_mySellPnl.m_itemList.getItem(0)');
  await until(seller, 'Root.topWindow.view?.m_sellBtn');
  await typeInto(seller, 'Root.topWindow.view.m_numTxt', PIECES);
  await typeInto(seller, 'Root.topWindow.view.m_onePriceTxt', EACH);
  await clickAt(seller, 'Root.topWindow.view.m_sellBtn');
  await until(seller, `${MODEL}.myPutRecords.some(({ price }) => price === ${TOTAL})`);
  expect(await numberIn(seller, `find(1, ${GEM}).num`)).toBe(5 - PIECES);

  const place = `${MODEL}.putMarketRecords.findIndex(({ price, entry }) => price === ${TOTAL} && entry === ${GEM})`;
  await turnTo(buyer, 1, `${place} >= 0`);
  await buy(buyer, place);
  await until(buyer, `find(1, ${GEM})?.num === ${PIECES}`);
  expect(await numberIn(buyer, INGOTS)).toBe(1000 - TOTAL);
  await until(seller, `${MODEL}.myPutRecords.length === 0`);

  const before = await numberIn(seller, INGOTS);
  await turnTo(seller, 1, `${MODEL}.putMarketRecords.length`);
  const price = await numberIn(seller, `${MODEL}.putMarketRecords[0].price`);
  await buy(seller, '0');
  await until(seller, `${INGOTS} === ${before - price}`);
  expect(complaints).toEqual([]);
}, 240_000);
