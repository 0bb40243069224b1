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
