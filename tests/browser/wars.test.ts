import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, run, serveClient } from './client';

const newPage = serveClient();

const becomes = (page: Page, what: string, value: unknown) =>
  expect.poll(() => run(page, `return ${what}`), { timeout: 30_000 }).toEqual(value);

const PLACE = '[GConst.curSceneId, CopyTypeModel.ins().copyType]';
const [HOME, SIEGE, ESCORT] = [
  [12, 0],
  [13, 4],
  [12, 11],
];

it('leads into the siege and home again, and pays for a cart that was lost', async () => {
  const page = await newPage();
  const account = `wars${Date.now()}`;
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('${account}')`);
  for (const line of ['add_level_60', 'join', 'add_items_13980_5']) await drive(page, `command('${line}')`);

  // It comes once an hour; here it begins now, if it isn't on.
  await becomes(page, 'client.SiegeWarModel.ins().siegeWarfareData !== undefined', true);
  if (!(await run(page, 'return client.SiegeWarModel.ins().isRunning()')))
    await drive(page, "command('siege')");
  await becomes(page, 'client.SiegeWarModel.ins().isRunning()', true);

  const goToSiege = async () => {
    await run(page, 'WindowManager.ins().openWindow(GConst.WINDOW_PK_DAILY, { tab: 2 })');
    const button = 'view(620)?.m_guildWar.node?.m_warPanel.node?.m_viewSiege.node?.m_btnGet';
    await becomes(page, `${button} !== undefined`, true);
    await run(page, `${button}.click(); WindowManager.ins().closeWindow(620)`);
    await becomes(page, PLACE, SIEGE);
  };
  await goToSiege();
  await run(page, 'CSSocket.ins().close()');
  await page.reload();
  await drive(page, `enterGame('${account}')`);
  await becomes(page, PLACE, HOME);
  await goToSiege();
  await drive(page, "command('entermap_12_88_109')");
  await becomes(page, PLACE, HOME);

  await run(page, 'WindowManager.ins().openWindow(GConst.WINDOW_MODULE_BIAOCHE, [12048])');
  await becomes(page, 'view(53)?.m_costLb1.text', '5/1');
  await run(page, 'view(53).m_gobtn.click()');
  await becomes(page, PLACE, ESCORT);
  const gold = Number(await run(page, 'return RoleModel.ins().info.gold'));
  await drive(page, "command('cart_1')");
  await becomes(page, "Root.topWindow?.view?.m_frame?.title ?? ''", '镖车被劫');
  await run(page, 'Root.topWindow.view.m_getBtn.click()');
  await becomes(page, `RoleModel.ins().info.gold > ${gold}`, true);
  await becomes(page, PLACE, HOME);
  expect(complaints).toEqual([]);
}, 180_000);
