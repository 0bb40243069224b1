import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll } from 'vitest';
import { openBrowser } from '../../tools/browser';
import { type Served, serveSources } from '../../tools/serve';

/** Serves the client to the tests of a file; returns what opens an empty page, with the client at `/`. */
export function serveClient({ gm = true } = {}): () => Promise<Page> {
  let browser: Browser;
  let served: Served;
  beforeAll(async () => {
    [browser, served] = await Promise.all([openBrowser(), serveSources({ realm: { gm } })]);
  });
  afterAll(async () => {
    await browser?.close();
    await served?.close();
  });
  return () => browser.newPage({ viewport: { width: 1280, height: 720 }, baseURL: served.address });
}

/** Calls the client's driver in its page; as text, because the page itself must import it. */
export const drive = (page: Page, call: string): Promise<unknown> =>
  page.evaluate(`import('/tools/gallery/play.ts').then((play) => play.${call})`);

const MODULES = {
  GConst: 'core/GConst',
  WindowManager: 'core/windows/WindowManager',
  BagModel: 'model/item/BagModel',
  RoleModel: 'model/role/RoleModel',
  Root: 'toolkit/index',
};
/**
 * Runs in the client's page, with some of its classes at hand: `view` is the content of a window, `bag` that of the
 * bag, and `find` the item of a kind in a container.
 */
export const run = (page: Page, code: string): Promise<unknown> => {
  const imports = Object.entries(MODULES).map(
    ([name, path]) => `const { ${name} } = await import('/src/${path}.ts');`,
  );
  const helpers = `const view = (id) => WindowManager.ins().getView(id)?.view;
    const bag = view(2);
    const find = (container, id) => BagModel.ins.getContainerList(container).find((one) => one.configId === id);
    const point = (node) => { const { x, y } = node.toStage(30, 20); return [x, y]; };`;
  return page.evaluate(`(async () => { ${imports.join('\n')} ${helpers} ${code} })()`);
};

export const until = async (page: Page, test: string): Promise<void> => {
  for (let waited = 0; !(await run(page, `return Boolean(${test});`)); waited += 100) {
    if (waited > 10_000) throw new Error(`never came: ${test}`);
    await page.waitForTimeout(100);
  }
};

export const clickAt = async (page: Page, node: string): Promise<void> => {
  const [x, y] = (await run(page, `return point(${node});`)) as [number, number];
  await page.mouse.click(x, y);
};
