import type { Browser } from 'playwright-core';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Realm } from '../../realm/server/Realm';
import { limitFrameRate, openBrowser } from '../../tools/browser';
import { buildDelivered } from '../../tools/client';
import { type RunningServer, serveBuilt } from '../../tools/serve';

let realm: Realm;
let browser: Browser;
let served: RunningServer;
beforeEach(async () => {
  realm = new Realm();
  served = await serveBuilt(await buildDelivered(), realm);
  browser = await openBrowser();
});
afterEach(async () => {
  await browser?.close();
  await served?.close();
});

const FIELD = [674, 416] as const;

it('gives a field the focus within the tap, or phones would show no keyboard, and loses nothing typed', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, hasTouch: true });
  await page.addInitScript(() => {
    addEventListener('pointerup', () => {
      document.body.title = `${document.activeElement?.tagName}`;
    });
  });
  await limitFrameRate(page);
  await page.goto(served.address);
  await expect
    .poll(
      async () => {
        await page.touchscreen.tap(...FIELD);
        return page.evaluate(() => document.body.title);
      },
      { timeout: 30_000 },
    )
    .toBe('INPUT');
  await page.keyboard.type('ann');
  expect(await page.locator('input:focus').inputValue()).toBe('ann');

  // The button takes the word that the keyboard was still putting together.
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'ie', selectionStart: 2, selectionEnd: 2 });
  await page.touchscreen.tap(630, 537);
  await expect
    .poll(
      async () => {
        if (realm.roles.all.length === 0) await page.touchscreen.tap(640, 664);
        return realm.roles.all[0]?.account;
      },
      { timeout: 30_000, interval: 1000 },
    )
    .toBe('annie');
  await page.close();
}, 60_000);

it('brings letters along for systems that have none for Chinese', async () => {
  const page = await browser.newPage();
  // There every letter that is asked about is the same box.
  await page.addInitScript(() => {
    const { measureText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.measureText = function (text) {
      return measureText.call(this, this.font.startsWith('100px') ? '□' : text);
    };
  });
  await page.goto(served.address);
  const loaded = () =>
    page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'loaded').length);
  await expect.poll(loaded, { timeout: 30_000 }).toBeGreaterThan(90);
  await page.close();
}, 60_000);

it('leads from the login to a walk on the map, as delivered, by pointer and keys alone', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  const role = () => realm.roles.all[0];
  /** Clicks at a point until it has led on: windows take their time to come. */
  const clickUntil = (x: number, y: number, done: () => unknown) =>
    expect
      .poll(
        async () => {
          if (!done()) await page.mouse.click(x, y);
          return Boolean(done());
        },
        { timeout: 30_000, interval: 1000 },
      )
      .toBe(true);

  await limitFrameRate(page);
  await page.goto(served.address);
  const field = page.locator('input:focus');
  await expect
    .poll(
      async () => {
        await page.mouse.click(...FIELD);
        return field.count();
      },
      { timeout: 30_000 },
    )
    .toBe(1);
  await page.keyboard.type('traveller');
  await page.mouse.click(630, 537);
  await clickUntil(640, 664, role);
  expect(role().account).toBe('traveller');

  // The welcome's button, and then the ground beside the player.
  await page.waitForTimeout(4000);
  await page.mouse.click(640, 523);
  await page.waitForTimeout(1000);
  const { x, y } = role();
  await clickUntil(440, 460, () => role().x !== x || role().y !== y);
  expect(complaints).toEqual([]);
}, 120_000);
