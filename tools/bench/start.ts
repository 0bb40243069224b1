import type { Browser, BrowserContext, Page } from 'playwright-core';
import { build } from 'vite';
import { addDriver } from '../client';
import { type Loaded, Loading } from '../loading';
import { serveBuilt } from '../serve';
import type { StartWindow } from './startDriver';

/** The longest times that are good enough, in milliseconds. */
const MAX_TIMES = { 'cold page to login': 1000, 'last click to game': 2000 };
/** The largest downloads that are good enough, in megabytes. */
const MAX_SIZES = { 'loaded until the first step': 3, 'loaded by the largest window': 1 };
/** Font files. Browsers load them only if the system has no Chinese font. */
const FONT_FILES = /\/noto-sans-sc-/;
const ROUNDS = 3;
const OUT_DIR = 'node_modules/.cache/start';

const sizeOf = (files: readonly Loaded[]) => files.reduce((sum, { bytes }) => sum + bytes, 0);

const report = (name: string, result: { measured: string; target: string; isMissed: boolean }) =>
  console.log(`${name}  ${result.measured}  (target ≤ ${result.target})${result.isMissed ? '  MISSED' : ''}`);

function reportTime(name: keyof typeof MAX_TIMES, milliseconds: number): void {
  report(name, {
    measured: `${Math.round(milliseconds)} ms`,
    target: `${MAX_TIMES[name]} ms`,
    isMissed: milliseconds > MAX_TIMES[name],
  });
}

/** Prints the size of some files. If it is too large, also prints the largest files. */
function reportSize(name: keyof typeof MAX_SIZES, files: readonly Loaded[]): void {
  const megabytes = sizeOf(files) / 1e6;
  const isMissed = megabytes > MAX_SIZES[name];
  report(name, { measured: `${megabytes.toFixed(1)} MB`, target: `${MAX_SIZES[name]} MB`, isMissed });
  if (!isMissed) return;
  const largest = [...files].sort((a, b) => b.bytes - a.bytes).slice(0, 9);
  for (const { path, bytes } of largest) console.log(`  ${Math.round(bytes / 1000)} kB  ${path}`);
}

/** Prints the size of everything that was loaded until the player can play. Fonts are listed separately. */
function reportFirstDownload(files: readonly Loaded[]): void {
  const fonts = files.filter(({ path }) => FONT_FILES.test(path));
  const others = files.filter(({ path }) => !FONT_FILES.test(path));
  reportSize('loaded until the first step', others);
  if (fonts.length === 0) return;
  const megabytes = (sizeOf(fonts) / 1e6).toFixed(1);
  console.log(`  and letters, as this system has none for Chinese: ${megabytes} MB`);
}

/** Opens all windows one after the other. Returns the files of the window that had to load most. */
async function findLargestDownload(page: Page, loading: Loading): Promise<Loaded[]> {
  let largest: Loaded[] = [];
  await loading.settle();
  await loading.take();
  for (const id of await page.evaluate(() => (window as unknown as StartWindow).start.windowIds())) {
    // Some windows can't be opened by their id alone. They are left out.
    await page
      .evaluate((windowId) => (window as unknown as StartWindow).start.openWindow(windowId), id)
      .catch(() => {});
    await loading.settle();
    const files = (await loading.take()).filter(({ isForMap }) => !isForMap);
    if (sizeOf(files) > sizeOf(largest)) largest = files;
  }
  return largest;
}

interface Start {
  page: Page;
  loading: Loading;
  /** Milliseconds until the login window was shown. */
  loginTime: number;
  /** Milliseconds from the last click until the map was shown. */
  gameTime: number;
}

/** Opens the client and enters the game with a new role. */
async function startGame(context: BrowserContext, address: string): Promise<Start> {
  const page = await context.newPage();
  const loading = new Loading(page);
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(() => 'start' in window);
  const loginTime = await page.evaluate(() => (window as unknown as StartWindow).start.waitForLogin());
  const account = `start${Date.now() % 1e6}`;
  const gameTime = await page.evaluate(
    (name) => (window as unknown as StartWindow).start.enterGame(name),
    account,
  );
  return { page, loading, loginTime, gameTime };
}

/** Measures how long players wait and how much they load until they can play. Prints the results. */
export async function measureStart(browser: Browser): Promise<void> {
  await build({
    build: { outDir: OUT_DIR, emptyOutDir: true },
    plugins: [addDriver('/tools/bench/startDriver.ts')],
    logLevel: 'error',
  });
  const { address, close } = await serveBuilt(OUT_DIR);
  const loginTimes: number[] = [];
  const gameTimes: number[] = [];
  try {
    for (let round = 1; round <= ROUNDS; round++) {
      // A new context has an empty cache.
      const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });
      const { page, loading, loginTime, gameTime } = await startGame(context, address);
      loginTimes.push(loginTime);
      gameTimes.push(gameTime);
      if (round === ROUNDS) {
        reportFirstDownload(await loading.take());
        reportSize('loaded by the largest window', await findLargestDownload(page, loading));
      }
      await context.close();
    }
  } finally {
    await close();
  }
  reportTime('cold page to login', Math.min(...loginTimes));
  reportTime('last click to game', Math.min(...gameTimes));
}
