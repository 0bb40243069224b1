import type { Browser, BrowserContext, Page } from 'playwright-core';
import { build } from 'vite';
import { addDriver } from '../client';
import { type Loaded, Loading } from '../loading';
import { type RunningServer, serveBuilt } from '../serve';
import { measureLogin } from './login';
import type { StartWindow } from './startDriver';

/** The longest times that are good enough, in milliseconds. */
const MAX_TIMES = {
  'cold page to login': 1000,
  'last click to game': 2000,
  'map to icons and NPCs on a slow connection': 10_000,
};
/** The largest downloads that are good enough, in megabytes. */
const MAX_SIZES = { 'loaded until the first step': 3, 'loaded by the largest window': 1 };
/** The connection of a phone where the network is weak. `latency` is in milliseconds, the others in bytes a second. */
const SLOW_CONNECTION = {
  offline: false,
  latency: 300,
  downloadThroughput: 187_500,
  uploadThroughput: 187_500,
};
/** Font files. Browsers load them only if the system has no Chinese font. */
const FONT_FILES = /\/noto-sans-sc-/;
const ROUNDS = 3;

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
  /** Milliseconds from the last click until the map was shown. */
  gameTime: number;
}

/** Opens the client and enters the game with a new role. With `isSlow`, the connection is slow after the last click. */
async function startGame(context: BrowserContext, address: string, isSlow = false): Promise<Start> {
  const page = await context.newPage();
  const loading = new Loading(page);
  await page.goto(address, { waitUntil: 'commit' });
  await page.waitForFunction(() => 'start' in window);
  await page.evaluate(() => (window as unknown as StartWindow).start.waitForLogin());
  const account = `start${Date.now() % 1e6}`;
  await page.evaluate((name) => (window as unknown as StartWindow).start.prepareRole(name), account);
  if (isSlow) {
    const devTools = await context.newCDPSession(page);
    await devTools.send('Network.emulateNetworkConditions', SLOW_CONNECTION);
  }
  const gameTime = await page.evaluate(() => (window as unknown as StartWindow).start.enterGame());
  return { page, loading, gameTime };
}

/** Opens a page with an empty cache. */
const openContext = (browser: Browser) => browser.newContext({ viewport: { width: 1280, height: 720 } });

/**
 * Enters the game on a slow connection. Returns the milliseconds from the map's appearance until the player sees what he
 * needs.
 */
async function measureSlowConnection(browser: Browser, address: string): Promise<number> {
  const context = await openContext(browser);
  const { page } = await startGame(context, address, true);
  const time = await page.evaluate(() => (window as unknown as StartWindow).start.waitForPictures());
  await context.close();
  return time;
}

/** Builds the client with a module that controls it, and serves it. */
async function serveWithDriver(driver: string): Promise<RunningServer> {
  const outDir = `node_modules/.cache/${driver}`;
  await build({
    build: { outDir, emptyOutDir: true },
    plugins: [addDriver(`/tools/bench/${driver}.ts`)],
    logLevel: 'error',
  });
  return serveBuilt(outDir);
}

/** Prints how long players wait for the login window. */
async function reportLogin(): Promise<void> {
  const { address, close } = await serveWithDriver('loginDriver');
  const times: number[] = [];
  try {
    for (let round = 1; round <= ROUNDS; round++) times.push(await measureLogin(address));
  } finally {
    await close();
  }
  reportTime('cold page to login', Math.min(...times));
}

/** Measures how long players wait and how much they load until they can play. Prints the results. */
export async function measureStart(browser: Browser): Promise<void> {
  await reportLogin();
  const { address, close } = await serveWithDriver('startDriver');
  const gameTimes: number[] = [];
  try {
    for (let round = 1; round <= ROUNDS; round++) {
      const context = await openContext(browser);
      const { page, loading, gameTime } = await startGame(context, address);
      gameTimes.push(gameTime);
      if (round === ROUNDS) {
        reportFirstDownload(await loading.take());
        reportSize('loaded by the largest window', await findLargestDownload(page, loading));
      }
      await context.close();
    }
    reportTime('map to icons and NPCs on a slow connection', await measureSlowConnection(browser, address));
  } finally {
    await close();
  }
  reportTime('last click to game', Math.min(...gameTimes));
}
