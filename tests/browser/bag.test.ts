import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, serveClient } from './client';

const newPage = serveClient();

const MODULES = {
  GConst: 'core/GConst',
  WindowManager: 'core/WindowManager',
  BagModel: 'model/item/BagModel',
  RoleModel: 'model/role/RoleModel',
  Root: 'toolkit/index',
};
/** Runs in the client's page, with some of its classes at hand; `bag` is the bag's content. */
const run = (page: Page, code: string): Promise<unknown> => {
  const imports = Object.entries(MODULES).map(
    ([name, path]) => `const { ${name} } = await import('/src/${path}.ts');`,
  );
  const helpers = `const bag = WindowManager.ins().getView(2)?.view;
    const find = (container, id) => BagModel.ins.getContainerList(container).find((one) => one.configId === id);
    const point = (node) => { const { x, y } = node.toStage(30, 20); return [x, y]; };`;
  return page.evaluate(`(async () => { ${imports.join('\n')} ${helpers} ${code} })()`);
};
const until = async (page: Page, test: string): Promise<void> => {
  for (let waited = 0; !(await run(page, `return Boolean(${test});`)); waited += 100) {
    if (waited > 10_000) throw new Error(`never came: ${test}`);
    await page.waitForTimeout(100);
  }
};
const clickAt = async (page: Page, node: string): Promise<void> => {
  const [x, y] = (await run(page, `return point(${node});`)) as [number, number];
  await page.mouse.click(x, y);
};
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
  await drive(page, "enterGame('keeper')");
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
