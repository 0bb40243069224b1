import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, enterGame, run, serveClient, waitFor } from './client';

const openPage = serveClient();

// Numbers of windows.
const BOSSES = 320;
const RESULT = 309;
// Numbers of maps.
const TOWN = 12;
const PERSONAL_BOSS_MAP = 838;
const WORLD_BOSS_MAP = 841;

const PERSONAL = `view(${BOSSES})?.m_mapPanel.m_personal`;
const WORLD = `view(${BOSSES})?.m_mapPanel.m_world`;

/** Clicks a button until a condition is true. A pop-up may cover the button for a moment. */
async function clickUntil(page: Page, button: string, condition: string): Promise<void> {
  for (let tries = 0; tries < 20 && !(await run(page, `return Boolean(${condition});`)); tries++) {
    const [x, y] = (await run(page, `return pointOf(${button});`)) as [number, number];
    await page.mouse.click(x, y);
    await page.waitForTimeout(1000);
  }
}

/** Clicks beside the window with the result, which leads back to the town. */
async function closeResult(page: Page): Promise<void> {
  await page.mouse.click(640, 700);
  await waitFor(page, `GConst.curSceneId === ${TOWN} && !WindowManager.ins().isShow(${RESULT})`);
}

it('fights a personal boss and a world boss, gets the rewards, and is back in the town each time', async () => {
  const { page, errors } = await enterGame(openPage, 'hunter', [
    'add_level_30',
    'clearbag',
    'add_items_14101_1',
  ]);

  await run(page, `WindowManager.ins().openWindow(${BOSSES}, [2]);`);
  await waitFor(page, `${PERSONAL}?.m_chargeNum.text === '3'`);
  await clickUntil(page, `${PERSONAL}.m_Gointo`, `GConst.curSceneId === ${PERSONAL_BOSS_MAP}`);
  // The automatic fight starts after three seconds, and may take half a minute.
  const isResultShown = `return WindowManager.ins().isShow(${RESULT});`;
  for (let seconds = 0; seconds < 40 && !(await run(page, isResultShown)); seconds++)
    await page.waitForTimeout(1000);
  await waitFor(page, `view(${RESULT})?.m_rewardList.numItems === 4`);
  expect(await run(page, 'return BagModel.ins().getItemCount(12001);')).toBe(2);
  await closeResult(page);
  await waitFor(page, '!exit.visible');

  await run(page, `WindowManager.ins().openWindow(${BOSSES}, [2]);`);
  await waitFor(page, `${PERSONAL}?.m_chargeNum.text === '2'`);

  await run(
    page,
    `WindowManager.ins().closeWindow(${BOSSES}); WindowManager.ins().openWindow(${BOSSES}, [3]);`,
  );
  await waitFor(page, `${WORLD}?.m_wBtime.text === '0/3'`);
  await clickUntil(page, `${WORLD}.m_wBossGo`, `GConst.curSceneId === ${WORLD_BOSS_MAP}`);
  // Computer players fight the world boss, too. All fighters are listed beside the tasks.
  await waitFor(page, 'view(GConst.WINDOW_MODULE_MAIN).m_task.m_attView.m_list.numItems > 1');
  await drive(page, "command('SecKillMon')");
  await waitFor(page, `view(${RESULT})?.m_rewardList.numItems > 0 && WindowManager.ins().isShow(${RESULT})`);
  await closeResult(page);
  expect(errors).toEqual([]);
}, 120_000);
