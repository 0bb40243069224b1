import type { Browser, Page } from 'playwright-core';
import { build } from 'vite';
import { addDriver } from '../client';
import { type Loaded, Loading } from '../loading';
import { serveBuilt } from '../serve';

/** How long a player may wait, in milliseconds. */
const TIMES = { 'cold page to login': 1000, 'last click to game': 2000 };
/** What may be loaded until then, and by any window, in megabytes. */
const SIZES = { 'loaded until the first step': 3, 'loaded by the largest window': 1 };
/** Only browsers on systems without letters for Chinese fetch these. */
const LETTERS = /\/noto-sans-sc-/;
const ROUNDS = 3;
const OUT = 'node_modules/.cache/start';

interface Driver {
  loginShown(): Promise<number>;
  enter(account: string): Promise<number>;
  windows(): number[];
  open(id: number): void;
}
type DrivenPage = { start: Driver };

const report = (what: string, measured: string, target: string, isMissed: boolean) =>
  console.log(`${what}  ${measured}  (target ≤ ${target})${isMissed ? '  MISSED' : ''}`);

function reportSize(what: keyof typeof SIZES, files: readonly Loaded[]): void {
  const megabytes = sizeOf(files) / 1e6;
  const isMissed = megabytes > SIZES[what];
  report(what, `${megabytes.toFixed(1)} MB`, `${SIZES[what]} MB`, isMissed);
  const largest = [...files].sort((a, b) => b.bytes - a.bytes).slice(0, 9);
  if (isMissed)
    for (const { path, bytes } of largest) console.log(`  ${Math.round(bytes / 1000)} kB  ${path}`);
}

const sizeOf = (files: readonly Loaded[]) => files.reduce((sum, { bytes }) => sum + bytes, 0);

function reportStart(files: readonly Loaded[]): void {
  const letters = files.filter(({ path }) => LETTERS.test(path));
  reportSize(
    'loaded until the first step',
    files.filter((file) => !letters.includes(file)),
  );
  if (letters.length > 0)
    console.log(
      `  and letters, as this system has none for Chinese: ${(sizeOf(letters) / 1e6).toFixed(1)} MB`,
    );
}

/** Opens one window after the other, and returns what the largest of them had to load. */
async function loadWindows(page: Page, loading: Loading): Promise<Loaded[]> {
  let largest: Loaded[] = [];
  await loading.settle();
  await loading.take();
  for (const id of await page.evaluate(() => (window as unknown as DrivenPage).start.windows())) {
    await page.evaluate((one) => (window as unknown as DrivenPage).start.open(one), id).catch(() => {});
    await loading.settle();
    const files = (await loading.take()).filter(({ isForMap }) => !isForMap);
    if (sizeOf(files) > sizeOf(largest)) largest = files;
  }
  return largest;
}

/** Times the way from a cold page to the login window, and from the last click into the game, as delivered. */
export async function measureStart(browser: Browser): Promise<void> {
  await build({
    build: { outDir: OUT, emptyOutDir: true },
    plugins: [addDriver('/tools/bench/startDriver.ts')],
    logLevel: 'error',
  });
  const { address, close } = await serveBuilt(OUT);
  const best = { login: Number.POSITIVE_INFINITY, game: Number.POSITIVE_INFINITY };
  try {
    for (let round = 1; round <= ROUNDS; round++) {
      // A context of its own has nothing in its cache.
      const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });
      const page = await context.newPage();
      const loading = new Loading(page);
      await page.goto(address, { waitUntil: 'commit' });
      await page.waitForFunction(() => 'start' in window);
      const login = await page.evaluate(() => (window as unknown as DrivenPage).start.loginShown());
      const account = `start${Date.now() % 1e6}`;
      const game = await page.evaluate(
        (name) => (window as unknown as DrivenPage).start.enter(name),
        account,
      );
      best.login = Math.min(best.login, login);
      best.game = Math.min(best.game, game);
      if (round === ROUNDS) {
        reportStart(await loading.take());
        reportSize('loaded by the largest window', await loadWindows(page, loading));
      }
      await context.close();
    }
  } finally {
    await close();
  }
  const reportTime = (what: keyof typeof TIMES, took: number) =>
    report(what, `${Math.round(took)} ms`, `${TIMES[what]} ms`, took > TIMES[what]);
  reportTime('cold page to login', best.login);
  reportTime('last click to game', best.game);
}
