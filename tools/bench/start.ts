import type { Browser } from 'playwright-core';
import { build } from 'vite';
import { drivenBy } from '../client';
import { serveBuilt } from '../serve';

/** How long a player may wait, in milliseconds. */
const TARGETS = { login: 1000, game: 2000 };
const ROUNDS = 3;
const OUT = 'node_modules/.cache/start';

interface Driver {
  loginShown(): Promise<number>;
  enter(account: string): Promise<number>;
}
type DrivenPage = { start: Driver };

/** Times the way from a cold page to the login window, and from the last click into the game, as delivered. */
export async function measureStart(browser: Browser): Promise<void> {
  await build({
    build: { outDir: OUT, emptyOutDir: true },
    plugins: [drivenBy('/tools/bench/startDriver.ts')],
    logLevel: 'error',
  });
  const { address, close } = await serveBuilt(OUT);
  const best = { login: Number.POSITIVE_INFINITY, game: Number.POSITIVE_INFINITY };
  try {
    for (let round = 0; round < ROUNDS; round++) {
      // A context of its own has nothing in its cache.
      const context = await browser.newContext({ viewport: { width: 1280, height: 720 } });
      const page = await context.newPage();
      await page.goto(address, { waitUntil: 'commit' });
      await page.waitForFunction(() => 'start' in window);
      best.login = Math.min(
        best.login,
        await page.evaluate(() => (window as unknown as DrivenPage).start.loginShown()),
      );
      best.game = Math.min(
        best.game,
        await page.evaluate(
          (name) => (window as unknown as DrivenPage).start.enter(name),
          `start${Date.now() % 1e6}`,
        ),
      );
      await context.close();
    }
  } finally {
    await close();
  }
  const report = (what: string, took: number, target: number) =>
    console.log(`${what}  ${Math.round(took)} ms  (target ≤ ${target} ms)${took > target ? '  MISSED' : ''}`);
  report('cold page to login', best.login, TARGETS.login);
  report('last click to game', best.game, TARGETS.game);
}
