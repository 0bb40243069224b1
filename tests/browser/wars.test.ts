import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, enterGame, run, serveClient, waitForValue } from './client';

const openPage = serveClient();

/** Without a graphics card, a change of maps takes long. */
const TIMEOUT = 30_000;
// Numbers of windows.
const DAILY = 620;
const ESCORT = 53;

/** The map, and the kind of dungeon or event in which the player is (0 for none). */
const PLACE = '[GConst.curSceneId, CopyTypeModel.ins().copyType]';
const IN_TOWN = [12, 0];
const IN_SIEGE = [13, 4];
const ESCORTING_CART = [12, 11];

const SIEGE_MODEL = 'client.SiegeWarModel.ins()';

const expectValue = (page: Page, expression: string, value: unknown) =>
  waitForValue(page, expression, value, TIMEOUT);

/** Starts the siege, which comes once an hour, unless it is running already. */
async function startSiege(page: Page): Promise<void> {
  await expectValue(page, `${SIEGE_MODEL}.siegeWarfareData !== undefined`, true);
  const isRunning = await run(page, `return ${SIEGE_MODEL}.isRunning()`);
  if (!isRunning) await drive(page, "command('siege')");
  await expectValue(page, `${SIEGE_MODEL}.isRunning()`, true);
}

async function enterSiege(page: Page): Promise<void> {
  await run(page, 'windows.openWindow(GConst.WINDOW_PK_DAILY, { tab: 2 })');
  const button = `view(${DAILY})?.m_guildWar.node?.m_warPanel.node?.m_viewSiege.node?.m_btnGet`;
  await expectValue(page, `${button} !== undefined`, true);
  await run(page, `${button}.click(); windows.closeWindow(${DAILY})`);
  await expectValue(page, PLACE, IN_SIEGE);
}

it('enters the siege, also after a lost connection, and gets gold for a cart that was robbed', async () => {
  const { page, account, errors } = await enterGame(openPage, 'wars', [
    'add_level_60',
    'join',
    'add_items_13980_5',
  ]);
  await startSiege(page);
  await enterSiege(page);
  await run(page, 'CSSocket.ins().close()');
  await page.reload();
  await drive(page, `enterGame('${account}')`);
  await expectValue(page, PLACE, IN_TOWN);
  await enterSiege(page);
  await drive(page, "command('entermap_12_88_109')");
  await expectValue(page, PLACE, IN_TOWN);

  await run(page, 'windows.openWindow(GConst.WINDOW_MODULE_BIAOCHE, [12048])');
  await expectValue(page, `view(${ESCORT})?.m_costLb1.text`, '5/1');
  await run(page, `view(${ESCORT}).m_gobtn.click()`);
  await expectValue(page, PLACE, ESCORTING_CART);
  const gold = Number(await run(page, 'return RoleModel.ins().info.gold'));
  await drive(page, "command('cart_1')");
  await expectValue(page, "Root.topWindow?.view?.m_frame?.title ?? ''", '镖车被劫');
  await run(page, 'Root.topWindow.view.m_getBtn.click()');
  await expectValue(page, `RoleModel.ins().info.gold > ${gold}`, true);
  await expectValue(page, PLACE, IN_TOWN);
  expect(errors).toEqual([]);
}, 180_000);
