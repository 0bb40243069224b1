import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { drawSeldom, openBrowser } from './browser';
import { build } from './build';
import { buildDriven } from './client';
import type { DrivenWindow } from './gallery/driver';
import { Loading } from './loading';
import { serveBuilt } from './serve';

const USAGE = `npm run shot -- game [--click 1240,400]
npm run shot -- window 2 603 [--tab 2] [--click 640,360] [--gm add_level_50] [--size 1600x760]
npm run shot -- component Common1/WindowFrame1 [--page c1=2] [--size 600x400] [--text title=背包]
npm run shot -- package Common1

--gm and --click may be given several times. Lines of game masters run first (\`--gm help\` lists them in the
chat); in each window the tab is chosen, then the clicks are made, at points of the stage; in the game only clicks.`;

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    tab: { type: 'string' },
    click: { type: 'string', multiple: true, default: [] },
    gm: { type: 'string', multiple: true, default: [] },
    size: { type: 'string' },
    page: { type: 'string', multiple: true, default: [] },
    text: { type: 'string', multiple: true, default: [] },
  },
});
const pair = (text: string) => text.split(/[x,]/).map(Number) as [number, number];

async function save(page: Page, ...names: string[]): Promise<void> {
  mkdirSync('shots', { recursive: true });
  const path = `shots/${names.join('-').replaceAll('/', '-')}.png`;
  await page.screenshot({ path });
  console.log(path);
}

/** Shows a component or a package on a page that is as large as what there is to see. */
async function shootComponents(page: Page, address: string, kind: string, name: string): Promise<void> {
  const query = new URLSearchParams({ [kind]: name, bare: '1' });
  for (const value of values.page) query.append('page', value);
  for (const value of values.text) query.append('text', value);
  if (values.size) query.append('size', values.size);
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
  await save(page, kind, name);
}

/** Plays into the game with a new role, and opens one window after the other there. */
async function shootGame(page: Page, address: string, windows: number[]): Promise<void> {
  const loading = new Loading(page);
  await drawSeldom(page);
  await page.goto(`${address}/`);
  await page.waitForFunction(() => 'play' in window);
  const account = `shot${Date.now() % 100_000}`;
  try {
    await page.evaluate((name) => (window as unknown as DrivenWindow).play.enterGame(name), account);
    for (const line of values.gm) {
      await page.evaluate((text) => (window as unknown as DrivenWindow).play.command(text), line);
      await loading.settle();
    }
    const click = async ({ x, y }: { x: number; y: number }) => {
      await page.mouse.click(x, y);
      await loading.settle();
    };
    const clickPoints = async () => {
      for (const point of values.click)
        await click(
          await page.evaluate((at) => (window as unknown as DrivenWindow).play.onPage(...at), pair(point)),
        );
    };
    if (windows.length === 0) {
      await loading.settle();
      await clickPoints();
      await save(page, 'game');
    }
    for (const id of windows) {
      await page.evaluate((one) => (window as unknown as DrivenWindow).play.openWindow(one), id);
      await loading.settle();
      if (values.tab) {
        const place = [id, Number(values.tab)] as const;
        await click(
          await page.evaluate((at) => (window as unknown as DrivenWindow).play.tabOnPage(...at), place),
        );
      }
      await clickPoints();
      await save(page, 'window', `${id}`, ...(values.tab ? [values.tab] : []));
    }
  } catch (error) {
    // A picture of where it got stuck says more than none.
    await save(page, 'stuck');
    throw error;
  }
}

/** Writes pictures of components, a whole package, windows or the running game to `shots/`. */
async function shoot([kind, ...names]: string[]): Promise<boolean> {
  const isGame = kind === 'game' || (kind === 'window' && names.length > 0);
  if (!isGame && !((kind === 'component' || kind === 'package') && names.length > 0)) {
    console.log(USAGE);
    return false;
  }
  const opening = openBrowser();
  if (!(await build({ content: isGame }))) return false;
  const { address, close } = await serveBuilt(await buildDriven());
  const browser = await opening;
  try {
    const [width, height] = isGame ? pair(values.size ?? '1280x720') : [1600, 900];
    const page = await browser.newPage({ viewport: { width, height } });
    page.on('console', (message) => {
      if (message.type() === 'error' || message.type() === 'warning')
        console.log(`${message.type()}: ${message.text()}`);
    });
    page.on('pageerror', (error) => console.log(`page: ${error.stack}`));
    if (isGame) await shootGame(page, address, names.map(Number));
    else for (const name of names) await shootComponents(page, address, kind, name);
    return true;
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    return false;
  } finally {
    await browser.close();
    await close();
  }
}

process.exit((await shoot(positionals)) ? 0 : 1);
