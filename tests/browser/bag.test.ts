import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickNode, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

const DRESS = 20_104;
const POTION = 10_038;
const SCROLL = 1_010_055;
// Numbers of item containers.
const WORN = 0;
const BAG = 1;
const STORAGE = 2;

const MENU = 'Root.topWindow.view?.m_popList';

/** Opens the menu of a cell and chooses the first entry. */
async function chooseFirstEntry(page: Page, cell: string): Promise<void> {
  await clickNode(page, cell);
  await waitFor(page, `${MENU}?.numItems`);
  await clickNode(page, `${MENU}.getItem(0)`);
}

const bagCellOf = (id: number) => `bag.m_list.getItem(findItem(${BAG}, ${id}).index - 1)`;

it('wears, drinks, stores and takes back items from the bag', async () => {
  // The bag holds so few items that all of them are visible.
  const commands = ['add_level_30', 'clearbag', `add_items_${DRESS}_1`, `add_items_${POTION}_5`];
  const { page, errors } = await enterGame(openPage, 'keeper', [...commands, `add_items_${SCROLL}_5`]);
  await waitFor(page, `findItem(${BAG}, ${SCROLL})`);

  await run(page, 'WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).getbagIcon().click();');
  await waitFor(page, 'bag?.m_list.numItems');
  const clothesBefore = await run(page, 'return RoleModel.ins().info.clothtid;');
  await chooseFirstEntry(page, bagCellOf(DRESS));
  await waitFor(page, `findItem(${WORN}, ${DRESS}) && RoleModel.ins().info.clothtid !== ${clothesBefore}`);

  const potions = Number(await run(page, `return findItem(${BAG}, ${POTION}).num;`));
  await chooseFirstEntry(page, bagCellOf(POTION));
  await waitFor(page, `(findItem(${BAG}, ${POTION})?.num ?? 0) < ${potions}`);

  // From the second reincarnation on, players can open their storage everywhere.
  await run(page, 'RoleModel.ins().info.zslevel = 2;');
  await clickNode(page, 'bag.m_storehouseBtn');
  await waitFor(page, 'bag.m_c1.selectedIndex === 1');
  await chooseFirstEntry(page, bagCellOf(SCROLL));
  await waitFor(page, `findItem(${STORAGE}, ${SCROLL}) && !findItem(${BAG}, ${SCROLL})`);
  const storageCell = `bag.m_storagePnl.m_listItem.getItem(findItem(${STORAGE}, ${SCROLL}).index - 1)`;
  await chooseFirstEntry(page, storageCell);
  await waitFor(page, `findItem(${BAG}, ${SCROLL}) && !findItem(${STORAGE}, ${SCROLL})`);
  expect(errors).toEqual([]);
}, 90_000);
