import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { clickUntil, drive, enterGame, run, serveClient, waitForValue } from './client';

const openPage = serveClient();

// Numbers of windows.
const TRIAL = 361;
const RESULT = 309;
// Numbers of maps.
const TOWN = 12;
const TRIAL_MAP = 400;

/** Map, kind of dungeon (0 for none), whether the exit is shown, and whether the result is shown. */
const STATE = `[GConst.curSceneId, CopyTypeModel.ins().copyType, exit.visible, windows.isShow(${RESULT})]`;
const IN_TOWN = [TOWN, 0, false, false];

/** Enters the dungeon that gives experience. */
async function enterTrial(page: Page): Promise<void> {
  await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_SINGLEFUBENVIEW)');
  await waitForValue(page, `Number(view(${TRIAL})?.m_txtTimes.text ?? '0') > 0`, true);
  await clickUntil(page, `view(${TRIAL}).m_enterBtn`, `!windows.isShow(${TRIAL})`);
  await waitForValue(page, '[GConst.curSceneId, CopyTypeModel.ins().copyType, exit.visible]', [
    TRIAL_MAP,
    1,
    true,
  ]);
}

it('gets the rewards of a dungeon, and can enter it again after losing the connection inside', async () => {
  const { page, account, errors } = await enterGame(openPage, 'trial', ['add_level_30', 'clearbag']);

  await enterTrial(page);
  await drive(page, "command('SecKillMon')");
  await page.waitForTimeout(500);
  await clickUntil(page, 'exit.m_exitBtn', '!exit.visible');
  await waitForValue(page, `view(${RESULT})?.m_rewardList.numItems ?? 0`, 3);
  expect(await run(page, 'return BagModel.ins().getItemCount(15200)')).toBeGreaterThan(0);
  // A click beside the window closes it.
  await page.mouse.click(640, 700);
  await waitForValue(page, STATE, IN_TOWN);

  await enterTrial(page);
  await run(page, 'CSSocket.ins().close()');
  await page.reload();
  await drive(page, `enterGame('${account}')`);
  await waitForValue(page, STATE, IN_TOWN);
  await drive(page, "command('energy_600')");
  await enterTrial(page);
  expect(errors).toEqual([]);
}, 120_000);
