import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, serveClient } from './client';

const newPage = serveClient();

/** Runs in the client's page and shares its modules. */
const ask = (page: Page, body: string) =>
  page.evaluate(`(async () => {
    const { GConst, WindowManager, CopyTypeModel, BagModel, CSSocket, Root } = client;
    const windows = WindowManager.ins();
    const view = (id) => windows.getView(id)?.view;
    const exit = view(GConst.WINDOW_MODULE_MAIN)?.m_copyContainer;
    const point = (node) => { const { x, y } = node.toStage(node.width / 2, node.height / 4); return [x, y]; };
    ${body}
  })()`);

const soon = { timeout: 20_000 };
const becomes = (page: Page, what: string, value: unknown) =>
  expect.poll(() => ask(page, `return ${what}`), soon).toEqual(value);
/** Clicks until it has led on: news that come in between lie over everything for a moment. */
const click = (page: Page, node: string, done: string) =>
  expect
    .poll(
      async () => {
        if (await ask(page, `return ${done}`)) return true;
        const [x, y] = (await ask(page, `return point(${node})`)) as [number, number];
        await page.mouse.click(x, y);
        return false;
      },
      { ...soon, interval: 1000 },
    )
    .toBe(true);
const openTrial = async (page: Page) => {
  await ask(page, 'windows.openWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW)');
  await becomes(page, "Number(view(361)?.m_txtTimes.text ?? '0') > 0", true);
  await click(page, 'view(361).m_enterBtn', '!windows.isShow(361)');
  await becomes(page, '[GConst.curSceneId, CopyTypeModel.ins.copyType, exit.visible]', [400, 1, true]);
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
  await click(page, 'exit.m_exitBtn', '!exit.visible');
  await becomes(page, 'view(309)?.m_rewardList.numItems ?? 0', 3);
  expect(await ask(page, 'return BagModel.ins.getItemCount(15200)')).toBeGreaterThan(0);
  await page.mouse.click(640, 700);
  const atHome = '[GConst.curSceneId, CopyTypeModel.ins.copyType, exit.visible, windows.isShow(309)]';
  await becomes(page, atHome, [12, 0, false, false]);

  await openTrial(page);
  await ask(page, 'CSSocket.ins().close()');
  await page.reload();
  await drive(page, `enterGame('${account}')`);
  await becomes(page, atHome, [12, 0, false, false]);
  await drive(page, "command('energy_600')");
  await openTrial(page);
  expect(complaints).toEqual([]);
}, 120_000);
