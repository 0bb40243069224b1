import type { Browser, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll } from 'vitest';
import { Realm } from '../../realm/server/Realm';
import { limitFrameRate, openBrowser } from '../../tools/browser';
import { buildDriven } from '../../tools/client';
import { playerIn } from '../../tools/player';
import { type RunningServer, serveBuilt } from '../../tools/serve';

type OpenPage = () => Promise<Page>;

/** Lets functions in the page use its mouse and keyboard. `tools/gallery/controls.ts` describes what is added. */
async function addControls(page: Page): Promise<void> {
  await page.exposeFunction('clickPage', (x: number, y: number) => page.mouse.click(x, y));
  await page.exposeFunction('typeText', async (text: string) => {
    await page.keyboard.press('Control+A');
    await page.keyboard.type(text);
  });
}

/**
 * Starts a browser and a practice server for the tests of a file. Returns a function that opens an empty page. With `gm`,
 * players may use the commands of game masters.
 */
export function serveClient({ gm = true } = {}): OpenPage {
  let browser: Browser;
  let server: RunningServer;
  beforeAll(async () => {
    [browser, server] = await Promise.all([
      openBrowser(),
      serveBuilt(await buildDriven(), new Realm({ gm })),
    ]);
  });
  // A test that failed runs again. The pages of the first time would slow it down.
  afterEach(async () => {
    for (const context of browser.contexts()) await context.close();
  });
  afterAll(async () => {
    await browser?.close();
    await server?.close();
  });
  return async () => {
    const page = await browser.newPage({
      viewport: { width: 1280, height: 720 },
      // Fewer pixels are drawn faster.
      deviceScaleFactor: 0.25,
      baseURL: server.address,
    });
    await limitFrameRate(page);
    await addControls(page);
    return page;
  };
}

/**
 * Enters the game with a new role, and runs commands of game masters, such as `add_level_30`. `player` controls the
 * player in the page. `errors` lists the errors that the client hasn't caught, and grows while the test runs.
 */
export async function enterGame(openPage: OpenPage, name: string, commands: readonly string[] = []) {
  const page = await openPage();
  const player = playerIn(page);
  const account = `${name}${Date.now()}`;
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${name}: ${error.stack}`));
  // When two clients start at once, a page needs more than the usual time.
  await page.goto('/', { timeout: 90_000 });
  await player.enterGame(account);
  for (const command of commands) await player.command(command);
  return { player, page, account, errors };
}
