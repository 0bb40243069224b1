import { expect, it } from 'vitest';
import { drive, run, serveClient, until } from './client';

const newPage = serveClient();

it('fights a boss alone and another with others, is rewarded, and stands at home each time', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  await page.goto('/');
  await drive(page, `enterGame('hunter${Date.now()}')`);
  for (const line of ['add_level_30', 'clearbag', 'add_items_14101_1'])
    await drive(page, `command('${line}')`);
  const click = async (node: string, done: string) => {
    // News that come in between lie over everything for a moment.
    for (let tries = 0; tries < 20 && !(await run(page, `return Boolean(${done});`)); tries++) {
      const [x, y] = (await run(page, `return point(${node});`)) as [number, number];
      await page.mouse.click(x, y);
      await page.waitForTimeout(1000);
    }
  };
  const boss = 'view(320)?.m_mapPanel.m_personal';

  await run(page, 'WindowManager.ins().openWindow(320, [2]);');
  await until(page, `${boss}?.m_chargeNum.text === '3'`);
  await click(`${boss}.m_Gointo`, 'GConst.curSceneId === 838');
  // The three seconds before the fight, and the fight, which begins by itself.
  for (let waited = 0; waited < 40 && !(await run(page, 'return WindowManager.ins().isShow(309);')); waited++)
    await page.waitForTimeout(1000);
  await until(page, 'view(309)?.m_rewardList.numItems === 4');
  expect(await run(page, 'return BagModel.ins().getItemCount(12001);')).toBe(2);
  await page.mouse.click(640, 700);
  await until(page, 'GConst.curSceneId === 12 && !WindowManager.ins().isShow(309)');
  await until(page, '!view(GConst.WINDOW_MODULE_MAIN).m_copyContainer.visible');

  await run(page, 'WindowManager.ins().openWindow(320, [2]);');
  await until(page, `${boss}?.m_chargeNum.text === '2'`);

  // Then one together with others, of whom the list beside the tasks tells.
  const world = 'view(320)?.m_mapPanel.m_world';
  await run(page, 'WindowManager.ins().closeWindow(320); WindowManager.ins().openWindow(320, [3]);');
  await until(page, `${world}?.m_wBtime.text === '0/3'`);
  await click(`${world}.m_wBossGo`, 'GConst.curSceneId === 841');
  await until(page, 'view(GConst.WINDOW_MODULE_MAIN).m_task.m_attView.m_list.numItems > 1');
  await drive(page, "command('SecKillMon')");
  await until(page, 'view(309)?.m_rewardList.numItems > 0 && WindowManager.ins().isShow(309)');
  await page.mouse.click(640, 700);
  await until(page, 'GConst.curSceneId === 12 && !WindowManager.ins().isShow(309)');
  expect(complaints).toEqual([]);
}, 120_000);
