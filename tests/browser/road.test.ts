import type { Page, WebSocketRoute } from 'playwright-core';
import { expect, it } from 'vitest';
import { run, serveClient, waitFor } from './client';

const openPage = serveClient({ gm: false });

// Numbers of windows.
const LOGIN = 1000;
const ROLE_CREATION = 1002;
const WELCOME = 61;

const MAGE = 2;
/** Value of `GConst.sceneStep` while the player is in the game. */
const IN_GAME = 3;

/** Waits for a part of a window and clicks its middle. */
async function click(page: Page, part: string): Promise<void> {
  await waitFor(page, part);
  const { x, y } = (await run(
    page,
    `const part = ${part}; return part.toStage(part.width / 2, part.height / 2);`,
  )) as { x: number; y: number };
  await page.mouse.click(x, y);
}

/** Types into a text field of a window. After the click, an input element of the page lies over it. */
async function type(page: Page, field: string, text: string): Promise<void> {
  await click(page, field);
  await page.locator('input:focus').fill(text);
}

it('creates a role for a new account, and returns to the game after a lost connection', async () => {
  const page = await openPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.stack}`));
  const connections: WebSocketRoute[] = [];
  await page.routeWebSocket(/./, (connection) => {
    connection.connectToServer();
    connections.push(connection);
  });
  const readRole = () =>
    run(page, 'const { name, job } = RoleModel.ins().info; return { name, job, step: GConst.sceneStep };');
  const isInGame = `GConst.sceneStep === ${IN_GAME} && RoleModel.ins().info.name`;
  const expectedRole = { name: '远行客', job: MAGE, step: IN_GAME };

  await page.goto('/');
  await type(page, `view(${LOGIN})?.m_account`, 'pilgrim');
  await click(page, `view(${LOGIN}).m_btnLogin`);
  await waitFor(page, `view(${ROLE_CREATION})?.m_nameTxt.text`);
  // The picture of the mage.
  await page.mouse.click(118, 330);
  await type(page, `view(${ROLE_CREATION}).m_nameTxt`, expectedRole.name);
  await click(page, `view(${ROLE_CREATION}).m_newBtn`);
  await waitFor(page, isInGame);
  expect(await readRole()).toEqual(expectedRole);
  await click(page, `view(${WELCOME})?.m_startbtn`);

  await connections.at(-1)?.close();
  const reload = page.waitForEvent('load');
  await waitFor(page, "Root.topWindow?.view?.m_msgTxt?.text.includes('连接断开')");
  await click(page, 'Root.topWindow.view.m_sureBtn');
  await reload;

  // The client remembers the account.
  await waitFor(page, `view(${LOGIN})?.m_account.text === 'pilgrim'`);
  await click(page, `view(${LOGIN}).m_btnLogin`);
  await waitFor(page, isInGame);
  expect(await readRole()).toEqual(expectedRole);
  expect(errors).toEqual([]);
}, 90_000);
