import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { Realm } from '../../realm/server/Realm';
import { limitFrameRate, openBrowser } from '../../tools/browser';
import { buildDriven } from '../../tools/client';
import { type RunningServer, serveBuilt } from '../../tools/serve';

/** Serves the client to the tests of a file, with a realm of its own; returns what opens an empty page. */
export function serveClient({ gm = true } = {}): () => Promise<Page> {
  let browser: Browser;
  let served: RunningServer;
  beforeAll(async () => {
    [browser, served] = await Promise.all([
      openBrowser(),
      serveBuilt(await buildDriven(), new Realm({ gm })),
    ]);
  });
  // Who tries again would share the processor with the pages of the first time.
  afterEach(async () => {
    for (const context of browser.contexts()) await context.close();
  });
  afterAll(async () => {
    await browser?.close();
    await served?.close();
  });
  return async () => {
    const page = await browser.newPage({
      viewport: { width: 1280, height: 720 },
      // Nobody looks: fewer pixels are drawn sooner, and leave the processor to the other pages.
      deviceScaleFactor: 0.25,
      baseURL: served.address,
    });
    await limitFrameRate(page);
    return page;
  };
}

/** Calls the client's driver in its page. */
export const drive = (page: Page, call: string): Promise<unknown> => page.evaluate(`play.${call}`);

const HELPERS = `const { GConst, WindowManager, BagModel, RoleModel, CopyTypeModel, CSSocket, Root } = client;
  const windows = WindowManager.ins();
  const view = (id) => windows.getView(id)?.view;
  const exit = view(GConst.WINDOW_MODULE_MAIN)?.m_copyContainer;
  const bag = view(2);
  const find = (container, id) => BagModel.ins().getContainerList(container).find((one) => one.configId === id);
  const point = (node) => { const { x, y } = node.toStage(30, 20); return [x, y]; };`;

/**
 * Runs in the client's page, with some of its classes at hand: `view` is the content of a window, `bag` that of the
 * bag, `exit` what leads out of copies, and `find` the item of a kind in a container. All others are in `client`.
 */
export const run = (page: Page, code: string): Promise<unknown> =>
  page.evaluate(`(async () => { ${HELPERS} ${code} })()`);

export const until = async (page: Page, test: string): Promise<void> => {
  for (let waited = 0; !(await run(page, `return Boolean(${test});`)); waited += 100) {
    if (waited > 30_000) throw new Error(`never came: ${test}`);
    await page.waitForTimeout(100);
  }
};

/** Clicks a node when it has come to rest: where it stands may change with the next frame. */
export const clickAt = async (page: Page, node: string): Promise<void> => {
  let at: [number, number] = [-1, -1];
  for (let before = ''; `${at}` !== before; ) {
    before = `${at}`;
    await page.waitForTimeout(150);
    at = (await run(page, `return point(${node});`)) as [number, number];
  }
  await page.mouse.click(...at);
};

/** Waits until something in the page is as expected. */
export const becomes = (page: Page, what: string, value: unknown, timeout = 20_000): Promise<void> =>
  expect.poll(() => run(page, `return ${what}`), { timeout }).toEqual(value);

/** Clicks until it has led on: news that come in between lie over everything for a moment. */
export const clickUntil = (page: Page, node: string, done: string): Promise<void> =>
  expect
    .poll(
      async () => {
        if (await run(page, `return ${done}`)) return true;
        await clickAt(page, node);
        return false;
      },
      { timeout: 20_000, interval: 1000 },
    )
    .toBe(true);
