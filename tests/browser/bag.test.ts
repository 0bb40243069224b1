import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickAt, drive, run, serveClient, until } from './client';

const newPage = serveClient();

/** Opens an item's menu in the bag's grid and takes its first choice. */
const choose = async (page: Page, id: number): Promise<void> => {
  await clickAt(page, `bag.m_list.getItem(find(1, ${id}).index - 1)`);
  await until(page, 'Root.topWindow.view?.m_popList?.numItems');
  await clickAt(page, 'Root.topWindow.view.m_popList.getItem(0)');
};

it('wears, drinks, stores and takes back what the bag holds', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('keeper${Date.now()}')`);
  const [DRESS, POTION, SCROLL] = [20_104, 10_038, 1_010_055];
  // So few things that all of them are in sight.
  for (const line of ['add_level_30', 'clearbag', `add_items_${DRESS}_1`, `add_items_${POTION}_5`])
    await drive(page, `command('${line}')`);
  await drive(page, `command('add_items_${SCROLL}_5')`);
  await until(page, `find(1, ${SCROLL})`);

  await run(page, 'WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN).getbagIcon().click();');
  await until(page, 'bag?.m_list.numItems');
  const before = await run(page, 'return RoleModel.ins().info.clothtid;');
  await choose(page, DRESS);
  await until(page, `find(0, ${DRESS}) && RoleModel.ins().info.clothtid !== ${before}`);

  const potions = Number(await run(page, `return find(1, ${POTION}).num;`));
  await choose(page, POTION);
  await until(page, `(find(1, ${POTION})?.num ?? 0) < ${potions}`);

  // From this turn on nobody needs the storekeeper.
  await run(page, 'RoleModel.ins().info.zslevel = 2;');
  await clickAt(page, 'bag.m_storehouseBtn');
  await until(page, 'bag.m_c1.selectedIndex === 1');
  await choose(page, SCROLL);
  await until(page, `find(2, ${SCROLL}) && !find(1, ${SCROLL})`);
  await clickAt(page, `bag.m_storagePnl.m_listItem.getItem(find(2, ${SCROLL}).index - 1)`);
  await until(page, 'Root.topWindow.view?.m_popList?.numItems');
  await clickAt(page, 'Root.topWindow.view.m_popList.getItem(0)');
  await until(page, `find(1, ${SCROLL}) && !find(2, ${SCROLL})`);
  expect(complaints).toEqual([]);
}, 90_000);
