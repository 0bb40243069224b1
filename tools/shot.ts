import { mkdirSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { openBrowser } from './browser';
import { build } from './build';
import { serveSources } from './serve';

const USAGE = `npm run shot -- component Common1/WindowFrame1 [--page c1=2] [--size 600x400] [--text title=背包]
npm run shot -- package Common1
npm run shot -- window 12
npm run shot -- game`;

/** Shows a component or a package on a page that is as large as what there is to see. */
async function showComponents(page: Page, address: string, query: URLSearchParams): Promise<void> {
  const open = async () => {
    await page.goto(`${address}/gallery.html?${query}`);
    const ready = await page.waitForFunction(
      () => (window as { ready?: { width: number; height: number } }).ready,
    );
    return (await ready.jsonValue()) as { width: number; height: number };
  };
  const { width, height } = await open();
  await page.setViewportSize({ width: Math.ceil(width), height: Math.ceil(height) });
  await open();
}

/** Plays into the game with a new role, and opens a window there. */
async function showGame(page: Page, address: string, window: string): Promise<void> {
  await page.goto(`${address}/`);
  await page.evaluate(
    async ([path, account, id]) => {
      const play: typeof import('./gallery/play') = await import(path);
      await play.enterGame(account);
      if (id) await play.openWindow(Number(id));
    },
    ['/tools/gallery/play.ts', `shot${Date.now() % 100_000}`, window],
  );
  // Pictures arrive, and windows finish gliding in.
  await page.waitForTimeout(1500);
}

/** Writes a picture of a component, a whole package, a window or the running game to `shots/`. */
async function shoot([kind, name = '', ...options]: string[]): Promise<boolean> {
  const isGame = kind === 'game' || kind === 'window';
  if (!isGame && !((kind === 'component' || kind === 'package') && name)) {
    console.log(USAGE);
    return false;
  }
  if (!(await build({ content: isGame }))) return false;
  const { address, close } = await serveSources({ realm: { gm: true } });
  const browser = await openBrowser();
  try {
    const viewport = isGame ? { width: 1280, height: 720 } : { width: 1600, height: 900 };
    const page = await browser.newPage({ viewport });
    page.on('console', (message) => {
      if (message.type() === 'error' || message.type() === 'warning')
        console.log(`${message.type()}: ${message.text()}`);
    });
    page.on('pageerror', (error) => console.log(`page: ${error.stack}`));
    let reached = true;
    if (isGame) {
      // A picture of where it got stuck says more than none.
      await showGame(page, address, name).catch((error) => {
        console.error(error.message);
        reached = false;
      });
    } else {
      const query = new URLSearchParams({ [kind]: name, bare: '1' });
      for (let i = 0; i < options.length; i += 2) query.append(options[i].slice(2), options[i + 1]);
      await showComponents(page, address, query);
    }
    mkdirSync('shots', { recursive: true });
    const path = `shots/${[kind, name.replace('/', '-')].filter(Boolean).join('-')}.png`;
    await page.screenshot({ path });
    console.log(path);
    return reached;
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    return false;
  } finally {
    await browser.close();
    await close();
  }
}

process.exit((await shoot(process.argv.slice(2))) ? 0 : 1);
