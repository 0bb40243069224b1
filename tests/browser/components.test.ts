import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, inject, it } from 'vitest';
import { openBrowser } from '../../tools/browser';

let browser: Browser;
beforeAll(async () => {
  browser = await openBrowser();
});
afterAll(() => browser?.close());

it.each(['Common', 'Common1'])(
  'draws every component of %s in every page without a complaint',
  async (name) => {
    const page = await browser.newPage({ viewport: { width: 800, height: 600 } });
    const complaints: string[] = [];
    page.on('pageerror', (error) => complaints.push(`${error.stack}`));
    page.on('console', (message) => {
      if (['error', 'warning'].includes(message.type())) complaints.push(message.text());
    });
    await page.goto(`${inject('address')}/gallery.html?package=${name}&bare=1`);
    await page.waitForFunction(() => 'ready' in window);
    expect(complaints).toEqual([]);
    await page.close();
  },
);
