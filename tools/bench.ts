import { readdirSync } from 'node:fs';
import { measureStart } from './bench/start';
import { openBrowser } from './browser';
import { serveSources } from './serve';

/** What a file `tools/bench/*.bench.ts` exports. */
interface Bench {
  name: string;
  /** The largest ratio of ours to the bare way that is good enough. */
  target: number;
  run(): Promise<{ ours: number; bare: number }>;
}

/** `npm run bench -- figures` runs that one alone. */
const only = process.argv[2] ?? '';

const { address, close } = await serveSources();
const browser = await openBrowser();
try {
  for (const file of readdirSync('tools/bench').filter(
    (one) => one.endsWith('.bench.ts') && one.includes(only),
  )) {
    // Each on a fresh page, so that none suffers from what another left behind.
    const page = await browser.newPage();
    await page.route('**/empty', (route) =>
      route.fulfill({ contentType: 'text/html', body: '<!doctype html><canvas></canvas>' }),
    );
    await page.goto(`${address}/empty`);
    const { name, target, ratio } = await page.evaluate(async (path) => {
      const bench: Bench = (await import(path)).default;
      const { ours, bare } = await bench.run();
      return { name: bench.name, target: bench.target, ratio: ours / bare };
    }, `/tools/bench/${file}`);
    console.log(`${name}  ${ratio.toFixed(2)}  (target ≤ ${target})${ratio > target ? '  MISSED' : ''}`);
    await page.close();
  }
  if ('start'.includes(only)) await measureStart(browser);
} finally {
  await browser.close();
  await close();
}
