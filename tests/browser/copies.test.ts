import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { becomes, clickUntil, drive, run, serveClient } from './client';

const newPage = serveClient();

const openTrial = async (page: Page) => {
  await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW)');
  await becomes(page, "Number(view(361)?.m_txtTimes.text ?? '0') > 0", true);
  await clickUntil(page, 'view(361).m_enterBtn', '!windows.isShow(361)');
  await becomes(page, '[GConst.curSceneId, CopyTypeModel.ins().copyType, exit.visible]', [400, 1, true]);
};

it('is rewarded for a copy and comes home, and is sound after losing the connection in another', async () => {
  const page = await newPage();
  const account = `trial${Date.now()}`;
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('${account}')`);
  for (const line of ['add_level_30', 'clearbag']) await drive(page, `command('${line}')`);

  await openTrial(page);
  await drive(page, "command('SecKillMon')");
  await page.waitForTimeout(500);
  await clickUntil(page, 'exit.m_exitBtn', '!exit.visible');
  await becomes(page, 'view(309)?.m_rewardList.numItems ?? 0', 3);
  expect(await run(page, 'return BagModel.ins().getItemCount(15200)')).toBeGreaterThan(0);
  await page.mouse.click(640, 700);
  const atHome = '[GConst.curSceneId, CopyTypeModel.ins().copyType, exit.visible, windows.isShow(309)]';
  await becomes(page, atHome, [12, 0, false, false]);

  await openTrial(page);
  await run(page, 'CSSocket.ins().close()');
  await page.reload();
  await drive(page, `enterGame('${account}')`);
  await becomes(page, atHome, [12, 0, false, false]);
  await drive(page, "command('energy_600')");
  await openTrial(page);
  expect(complaints).toEqual([]);
}, 120_000);
