import type { Page, WebSocketRoute } from 'playwright-core';
import { expect, it } from 'vitest';
import { serveClient } from './client';

const LOGIN = 1000;
const CREATION = 1002;
const WELCOME = 61;

const newPage = serveClient({ gm: false });

/** Asks the client in its page. */
const ask = <T>(page: Page, code: string): Promise<T> =>
  page.evaluate(`(() => {
    const { GConst, WindowManager, Root, RoleModel } = client;
    const view = (id) => WindowManager.ins().getView(id)?.view;
    return ${code};
  })()`);

async function until(page: Page, code: string): Promise<void> {
  await expect.poll(() => ask(page, `Boolean(${code})`), { timeout: 20_000 }).toBe(true);
}

/** Clicks where a part of a window stands, as a player does. */
async function click(page: Page, part: string): Promise<void> {
  await until(page, part);
  const { x, y } = await ask<{ x: number; y: number }>(
    page,
    `((part) => part.toStage(part.width / 2, part.height / 2))(${part})`,
  );
  await page.mouse.click(x, y);
}

/** Types into a field of a window; the page shows one of its own over it. */
async function type(page: Page, part: string, text: string): Promise<void> {
  await click(page, part);
  await page.locator('input:focus').fill(text);
}

it('leads a new account to its role and into the game, and back there after a lost connection', async () => {
  const page = await newPage();
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  const lines: WebSocketRoute[] = [];
  await page.routeWebSocket(/./, (line) => {
    line.connectToServer();
    lines.push(line);
  });
  const role = () =>
    ask(page, '{ name: RoleModel.ins().info.name, job: RoleModel.ins().info.job, step: GConst.sceneStep }');
  const inGame = 'GConst.sceneStep === 3 && RoleModel.ins().info.name';

  await page.goto('/');
  await type(page, `view(${LOGIN})?.m_account`, 'pilgrim');
  await click(page, `view(${LOGIN}).m_btnLogin`);
  await until(page, `view(${CREATION})?.m_nameTxt.text`);
  // The mage, the second of the jobs.
  await page.mouse.click(118, 330);
  await type(page, `view(${CREATION}).m_nameTxt`, '远行客');
  await click(page, `view(${CREATION}).m_newBtn`);
  await until(page, inGame);
  expect(await role()).toEqual({ name: '远行客', job: 2, step: 3 });
  await click(page, `view(${WELCOME})?.m_startbtn`);

  await lines.at(-1)?.close();
  const reload = page.waitForEvent('load');
  await until(page, "Root.topWindow?.view?.m_msgTxt?.text.includes('连接断开')");
  await click(page, 'Root.topWindow.view.m_sureBtn');
  await reload;

  // The account is remembered: one click leads back.
  await until(page, `view(${LOGIN})?.m_account.text === 'pilgrim'`);
  await click(page, `view(${LOGIN}).m_btnLogin`);
  await until(page, inGame);
  expect(await role()).toEqual({ name: '远行客', job: 2, step: 3 });
  expect(complaints).toEqual([]);
}, 90_000);
