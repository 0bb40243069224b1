import { mkdirSync } from 'node:fs';
import { createServer } from 'vite';
import { openBrowser } from './browser';
import { build } from './build';

const USAGE = `npm run shot -- component Common1/WindowFrame1 [--page c1=2] [--size 600x400] [--text title=背包]
npm run shot -- package Common1
npm run shot -- window 12
npm run shot -- game`;

/** Writes a picture of a component, a whole package, a window or the running game to `shots/`. */
async function shoot([kind, name = '', ...options]: string[]): Promise<void> {
  if (!['component', 'package', 'window', 'game'].includes(kind)) {
    console.log(USAGE);
    return;
  }
  if (!(await build())) process.exit(1);
  const server = await createServer({ server: { port: 0, hmr: false, watch: null }, logLevel: 'error' });
  await server.listen();
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: 1600, height: 900 } });
    page.on('console', (message) => {
      if (message.type() === 'error' || message.type() === 'warning')
        console.log(`${message.type()}: ${message.text()}`);
    });
    page.on('pageerror', (error) => console.log(`page: ${error.stack}`));
    const query = new URLSearchParams({ [kind]: name, bare: '1' });
    for (let i = 0; i < options.length; i += 2) query.append(options[i].slice(2), options[i + 1]);
    const open = async () => {
      await page.goto(`http://localhost:${server.config.server.port}/gallery.html?${query}`);
      const ready = await page.waitForFunction(
        () => (window as { ready?: { width: number; height: number } }).ready,
      );
      return (await ready.jsonValue()) as { width: number; height: number };
    };
    const size = await open();
    // Once more, on a page as large as what there is to see.
    await page.setViewportSize({ width: Math.ceil(size.width), height: Math.ceil(size.height) });
    await open();
    mkdirSync('shots', { recursive: true });
    const path = `shots/${[kind, name.replace('/', '-')].filter(Boolean).join('-')}.png`;
    await page.screenshot({ path });
    console.log(path);
  } finally {
    await browser.close();
    await server.close();
  }
}

await shoot(process.argv.slice(2));
process.exit(0);
