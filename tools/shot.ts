import { mkdirSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { limitFrameRate, openBrowser } from './browser';
import { build } from './build';
import { buildDriven } from './client';
import { Loading } from './loading';
import { type Player, playerIn } from './player';
import { serveBuilt } from './serve';

const USAGE = `npm run shot -- game [--click 1240,400]
npm run shot -- window 2 603 [--tab 2] [--click 640,360] [--gm add_level_50] [--size 1600x760]
npm run shot -- component Common1/WindowFrame1 [--page c1=2] [--size 600x400] [--text title=背包]
npm run shot -- package Common1

--gm runs a game master's command before the first picture (\`--gm help\` lists them in the chat). --tab chooses a tab
of the window, the first one being 1. --click clicks at a point of the stage. --gm and --click may be given several
times. The order is: commands, then for each window its tab and the clicks.`;

interface Size {
  width: number;
  height: number;
}

const { values: options, positionals } = parseArgs({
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

/** Reads "1280x720" or "640,360". */
const parsePair = (text: string) => text.split(/[x,]/).map(Number) as [number, number];

async function saveScreenshot(page: Page, ...nameParts: string[]): Promise<void> {
  mkdirSync('shots', { recursive: true });
  const path = `shots/${nameParts.join('-').replaceAll('/', '-')}.png`;
  await page.screenshot({ path });
  console.log(path);
}

/** Opens the component gallery and waits until everything is drawn. Returns the size of what it shows. */
async function openGallery(page: Page, url: string): Promise<Size> {
  await page.goto(url);
  const ready = await page.waitForFunction(() => (window as { ready?: Size }).ready);
  return (await ready.jsonValue()) as Size;
}

/** Takes a picture of one component, or of all components of a package. `kind` says which of the two. */
async function shootComponents(page: Page, address: string, kind: string, name: string): Promise<void> {
  const query = new URLSearchParams({ [kind]: name, bare: '1' });
  for (const value of options.page) query.append('page', value);
  for (const value of options.text) query.append('text', value);
  if (options.size) query.append('size', options.size);
  const url = `${address}/gallery.html?${query}`;
  // The gallery draws on a stage as large as the page. So its size is measured first, and then it is opened again.
  const { width, height } = await openGallery(page, url);
  await page.setViewportSize({ width: Math.ceil(width), height: Math.ceil(height) });
  await openGallery(page, url);
  await saveScreenshot(page, kind, name);
}

/** Plays the game in a page, and takes pictures of it. */
class GameShooter {
  private readonly loading: Loading;
  private readonly player: Player;

  constructor(private readonly page: Page) {
    this.loading = new Loading(page);
    this.player = playerIn(page);
  }

  /** Enters the game with a new role and runs the commands that were given. */
  async enter(address: string): Promise<void> {
    await limitFrameRate(this.page);
    await this.page.goto(`${address}/`);
    await this.player.enterGame(`shot${Date.now() % 100_000}`);
    for (const command of options.gm) {
      await this.player.command(command);
      await this.loading.settle();
    }
  }

  async shootMap(): Promise<void> {
    await this.loading.settle();
    await this.clickGivenPoints();
    await saveScreenshot(this.page, 'game');
  }

  async shootWindow(id: number): Promise<void> {
    await this.player.openWindow(id);
    await this.loading.settle();
    if (options.tab) await this.click(await this.player.tabOnPage(id, Number(options.tab)));
    await this.clickGivenPoints();
    await saveScreenshot(this.page, 'window', `${id}`, ...(options.tab ? [options.tab] : []));
  }

  private async clickGivenPoints(): Promise<void> {
    for (const stagePoint of options.click)
      await this.click(await this.player.onPage(...parsePair(stagePoint)));
  }

  private async click({ x, y }: { x: number; y: number }): Promise<void> {
    await this.page.mouse.click(x, y);
    await this.loading.settle();
  }
}

/** Takes pictures of some windows; without any, of the map. */
async function shootGame(page: Page, address: string, windowIds: readonly number[]): Promise<void> {
  const shooter = new GameShooter(page);
  try {
    await shooter.enter(address);
    if (windowIds.length === 0) await shooter.shootMap();
    for (const id of windowIds) await shooter.shootWindow(id);
  } catch (error) {
    // The picture shows where the game got stuck.
    await saveScreenshot(page, 'stuck');
    throw error;
  }
}

function printMistakes(page: Page): void {
  page.on('console', (message) => {
    if (message.type() === 'error' || message.type() === 'warning')
      console.log(`${message.type()}: ${message.text()}`);
  });
  page.on('pageerror', (error) => console.log(`page: ${error.stack}`));
}

/** Whether the command line asks for something that can be shot. */
function isValidRequest(kind: string | undefined, names: readonly string[]): boolean {
  if (kind === 'game') return true;
  return ['window', 'component', 'package'].includes(kind ?? '') && names.length > 0;
}

/** Writes pictures to `shots/`: of components, a package, windows or the map. Returns false when it failed. */
async function shoot([kind, ...names]: string[]): Promise<boolean> {
  if (!isValidRequest(kind, names)) {
    console.log(USAGE);
    return false;
  }
  const isGame = kind === 'game' || kind === 'window';
  const openingBrowser = openBrowser();
  if (!(await build({ content: isGame }))) return false;
  const { address, close } = await serveBuilt(await buildDriven());
  const browser = await openingBrowser;
  try {
    const [width, height] = isGame ? parsePair(options.size ?? '1280x720') : [1600, 900];
    const page = await browser.newPage({ viewport: { width, height } });
    printMistakes(page);
    if (isGame) await shootGame(page, address, names.map(Number));
    else {
      for (const name of names) await shootComponents(page, address, kind, name);
    }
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
