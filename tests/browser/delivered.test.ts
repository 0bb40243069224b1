import type { Browser, Page } from 'playwright-core';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { Realm } from '../../realm/server/Realm';
import { limitFrameRate, openBrowser } from '../../tools/browser';
import { buildDelivered } from '../../tools/client';
import { type RunningServer, serveBuilt } from '../../tools/serve';
import { ship } from '../../tools/ship';

// Tests of the client as players get it. They can't look into the client: they click at points of the page, and look at
// what the practice server knows.

let realm: Realm;
let browser: Browser;
let server: RunningServer;
beforeEach(async () => {
  realm = new Realm();
  server = await serveBuilt(await buildDelivered(), realm);
  browser = await openBrowser();
});
afterEach(async () => {
  await browser?.close();
  await server?.close();
});

// Points of the page.
const ACCOUNT_FIELD = [674, 416] as const;
const LOGIN_BUTTON = [630, 537] as const;
const CREATE_ROLE_BUTTON = [640, 664] as const;
const WELCOME_BUTTON = [640, 523] as const;
const GROUND = [440, 460] as const;

/** Repeats an action until it returns the expected value. Windows need some time to open. */
const repeatUntil = <T>(act: () => Promise<T>, expected: T, interval = 50) =>
  expect.poll(act, { timeout: 30_000, interval }).toBe(expected);

/** Clicks a point every second until a condition is true. */
const clickUntil = (page: Page, point: readonly [number, number], isDone: () => boolean) =>
  repeatUntil(
    async () => {
      if (!isDone()) await page.mouse.click(...point);
      return isDone();
    },
    true,
    1000,
  );

it('focuses a text field during the tap, so that phones show a keyboard, and keeps everything typed', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 }, hasTouch: true });
  // Notes in the title which element has the focus at the end of each tap.
  await page.addInitScript(() => {
    addEventListener('pointerup', () => {
      document.body.title = `${document.activeElement?.tagName}`;
    });
  });
  await limitFrameRate(page);
  await page.goto(server.address);
  await repeatUntil(async () => {
    await page.touchscreen.tap(...ACCOUNT_FIELD);
    return page.evaluate(() => document.body.title);
  }, 'INPUT');
  await page.keyboard.type('ann');
  expect(await page.locator('input:focus').inputValue()).toBe('ann');

  // The keyboards of phones compose words. Here, the last letters are still being composed when the player taps the button.
  const keyboard = await page.context().newCDPSession(page);
  await keyboard.send('Input.imeSetComposition', { text: 'ie', selectionStart: 2, selectionEnd: 2 });
  await page.touchscreen.tap(...LOGIN_BUTTON);
  await repeatUntil(
    async () => {
      if (realm.roles.all.length === 0) await page.touchscreen.tap(...CREATE_ROLE_BUTTON);
      return realm.roles.all[0]?.account;
    },
    'annie',
    1000,
  );
  await page.close();
}, 60_000);

it('loads a Chinese font if the system has none', async () => {
  const page = await browser.newPage();
  // Imitates such a system: all characters that the client measures to find out look like the same box.
  await page.addInitScript(() => {
    const { measureText } = CanvasRenderingContext2D.prototype;
    CanvasRenderingContext2D.prototype.measureText = function (text) {
      return measureText.call(this, this.font.startsWith('100px') ? '□' : text);
    };
  });
  await page.goto(server.address);
  const countLoadedFonts = () =>
    page.evaluate(() => [...document.fonts].filter(({ status }) => status === 'loaded').length);
  await expect.poll(countLoadedFonts, { timeout: 30_000 }).toBeGreaterThan(90);
  await page.close();
}, 60_000);

it('logs in, creates a role and walks on the map', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.stack}`));
  await limitFrameRate(page);
  await page.goto(server.address);
  await repeatUntil(async () => {
    await page.mouse.click(...ACCOUNT_FIELD);
    return page.locator('input:focus').count();
  }, 1);
  await page.keyboard.type('traveller');
  await page.mouse.click(...LOGIN_BUTTON);
  await clickUntil(page, CREATE_ROLE_BUTTON, () => realm.roles.all.length > 0);
  const getRole = () => realm.roles.all[0];
  expect(getRole().account).toBe('traveller');

  await page.waitForTimeout(4000);
  await page.mouse.click(...WELCOME_BUTTON);
  await page.waitForTimeout(1000);
  const { x, y } = getRole();
  await clickUntil(page, GROUND, () => getRole().x !== x || getRole().y !== y);
  expect(errors).toEqual([]);
}, 120_000);

/** Stands in for the phone app around the page. It answers nothing. */
function addNativeShell(): void {
  const nothing = () => {};
  const classOf = () => ({ call: nothing, callWithBack: nothing });
  const nativeShell = { classOf, onNetwork: nothing, onBackKey: nothing, deviceInfo: () => '{}' };
  Object.assign(globalThis, { nativeShell });
}

it('loads the layouts of its own release, also in the phone app', async () => {
  const outDir = 'node_modules/.cache/release';
  await ship({ outDir });
  const release = await serveBuilt(outDir);
  for (const prepare of [() => {}, addNativeShell]) {
    const page = await browser.newPage();
    await page.addInitScript(prepare);
    const layouts: string[] = [];
    page.on('response', (response) => {
      const [, path] = response.url().split('/res/gui/');
      if (path) layouts.push(`${response.status()} ${path.replace(/\d{10}/, 'RELEASE').split('?')[0]}`);
    });
    await page.goto(release.address);
    await expect.poll(() => layouts, { timeout: 30_000 }).toContain('200 RELEASE/Login.webp');
    expect(layouts.filter((layout) => !layout.startsWith('200 RELEASE/'))).toEqual([]);
    await page.close();
  }
  await release.close();
}, 90_000);
