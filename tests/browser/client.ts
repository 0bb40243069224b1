import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { Realm } from '../../realm/server/Realm';
import { limitFrameRate, openBrowser } from '../../tools/browser';
import { buildDriven } from '../../tools/client';
import { type RunningServer, serveBuilt } from '../../tools/serve';

type OpenPage = () => Promise<Page>;

/**
 * Starts a browser and a practice server for the tests of a file. Returns a function that opens an empty page. With `gm`,
 * players may use the commands of game masters.
 */
export function serveClient({ gm = true } = {}): OpenPage {
  let browser: Browser;
  let server: RunningServer;
  beforeAll(async () => {
    [browser, server] = await Promise.all([
      openBrowser(),
      serveBuilt(await buildDriven(), new Realm({ gm })),
    ]);
  });
  // A test that failed runs again. The pages of the first time would slow it down.
  afterEach(async () => {
    for (const context of browser.contexts()) await context.close();
  });
  afterAll(async () => {
    await browser?.close();
    await server?.close();
  });
  return async () => {
    const page = await browser.newPage({
      viewport: { width: 1280, height: 720 },
      // Fewer pixels are drawn faster.
      deviceScaleFactor: 0.25,
      baseURL: server.address,
    });
    await limitFrameRate(page);
    return page;
  };
}

/** Calls a function of `tools/gallery/play.ts` in the page, such as `openWindow(91)`. Returns its result. */
export const drive = (page: Page, call: string): Promise<unknown> => page.evaluate(`play.${call}`);

/** Runs commands of game masters, such as `add_level_30`. */
export async function runCommands(page: Page, commands: readonly string[]): Promise<void> {
  for (const command of commands) await drive(page, `command('${command}')`);
}

interface Player {
  page: Page;
  account: string;
  /** The errors that the client hasn't caught. The list grows while the test runs. */
  errors: string[];
}

/** Enters the game with a new role, and runs commands of game masters. */
export async function enterGame(
  openPage: OpenPage,
  name: string,
  commands: readonly string[] = [],
): Promise<Player> {
  const page = await openPage();
  const account = `${name}${Date.now()}`;
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${name}: ${error.stack}`));
  // When two clients start at once, a page needs more than the usual time.
  await page.goto('/', { timeout: 90_000 });
  await drive(page, `enterGame('${account}')`);
  await runCommands(page, commands);
  return { page, account, errors };
}

/** Names that the code for `run` may use. */
const HELPERS = `const { GConst, WindowManager, BagModel, RoleModel, CopyTypeModel, CSSocket, Root } = client;
  const windows = WindowManager.ins();
  const view = (id) => windows.getView(id)?.view;
  const exit = view(GConst.WINDOW_MODULE_MAIN)?.m_copyContainer;
  const bag = view(2);
  const findItem = (container, id) =>
    BagModel.ins().getContainerList(container).find((item) => item.configId === id);
  const pointOf = (node) => { const { x, y } = node.toStage(30, 20); return [x, y]; };`;

/**
 * Runs code in the client's page. Returns what the code returns. The code can use all exports of the client's modules as
 * members of `client`, and some names directly:
 * - `view(id)` is the content of a window, `bag` the content of the bag;
 * - `exit` is the part of the main window with which a player leaves a dungeon;
 * - `findItem(container, id)` is an item, for example in the bag (container 1);
 * - `pointOf(node)` is a point on a node, near its upper left corner.
 */
export const run = (page: Page, code: string): Promise<unknown> =>
  page.evaluate(`(async () => { ${HELPERS} ${code} })()`);

/** Waits until a condition is true in the page. It can use the same names as the code for `run`. */
export async function waitFor(page: Page, condition: string): Promise<void> {
  for (let waited = 0; !(await run(page, `return Boolean(${condition});`)); waited += 100) {
    if (waited > 30_000) throw new Error(`never came: ${condition}`);
    await page.waitForTimeout(100);
  }
}

/** Waits until an expression in the page has a value. */
export const waitForValue = (
  page: Page,
  expression: string,
  value: unknown,
  timeout = 20_000,
): Promise<void> => expect.poll(() => run(page, `return ${expression}`), { timeout }).toEqual(value);

/** Clicks a node of the stage. Waits until it has stopped moving. */
export async function clickNode(page: Page, node: string): Promise<void> {
  let point: [number, number] = [-1, -1];
  let previous = '';
  while (`${point}` !== previous) {
    previous = `${point}`;
    await page.waitForTimeout(150);
    point = (await run(page, `return pointOf(${node});`)) as [number, number];
  }
  await page.mouse.click(...point);
}

/** Clicks a node again and again until a condition is true. A pop-up may cover the node for a moment. */
export const clickUntil = (page: Page, node: string, condition: string): Promise<void> =>
  expect
    .poll(
      async () => {
        if (await run(page, `return ${condition}`)) return true;
        await clickNode(page, node);
        return false;
      },
      { timeout: 20_000, interval: 1000 },
    )
    .toBe(true);
