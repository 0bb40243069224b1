import { readdirSync } from 'node:fs';
import type { Browser } from 'playwright-core';
import { measureStart } from './bench/start';
import { openBrowser } from './browser';
import { build } from './build';
import { serveSources } from './serve';

/** What a file `tools/bench/*.bench.ts` exports. */
interface Bench {
  name: string;
  /** The largest ratio of ours to the bare way that is good enough. */
  target: number;
  run(): Promise<{ ours: number; bare: number }>;
}

/** Whoever waits longer for a bench waits for something that doesn't come. */
const LONGEST_MINUTES = 5;

/** `npm run bench -- figures` runs that one alone. */
const only = process.argv[2] ?? '';

/** Runs a bench on a fresh page, so that none suffers from what another left behind, and says how it went. */
async function measure(browser: Browser, address: string, file: string): Promise<string> {
  const page = await browser.newPage();
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    void page.close();
  }, LONGEST_MINUTES * 60_000);
  try {
    const cdp = await page.context().newCDPSession(page);
    await page.exposeFunction('usedHeap', async () => {
      await cdp.send('HeapProfiler.collectGarbage');
      return (await cdp.send('Runtime.getHeapUsage')).usedSize / 1e6;
    });
    const path = `/tools/bench/${file}`;
    const open = async () => {
      await page.goto(`${address}/tools/bench/page.html`);
      await page.evaluate(async (one) => void (await import(one)), path);
    };
    // The server prepares libraries when they are first asked for, and then wants the page to begin anew.
    await open().catch(open);
    const { name, target, ratio } = await page.evaluate(async (one) => {
      const bench: Bench = (await import(one)).default;
      const { ours, bare } = await bench.run();
      return { name: bench.name, target: bench.target, ratio: ours / bare };
    }, path);
    return `${name}  ${ratio.toFixed(2)}  (target ≤ ${target})${ratio > target ? '  MISSED' : ''}`;
  } catch (error) {
    const reason = isLate ? `not done after ${LONGEST_MINUTES} minutes` : error;
    return `${file}  FAILED: ${reason}`;
  } finally {
    clearTimeout(timer);
    await page.close();
  }
}

if (!(await build())) process.exit(1);
const { address, close } = await serveSources();
const browser = await openBrowser();
try {
  const files = readdirSync('tools/bench').filter((one) => one.endsWith('.bench.ts') && one.includes(only));
  for (const file of files) console.log(await measure(browser, address, file));
  if ('start'.includes(only)) await measureStart(browser);
} finally {
  await browser.close();
  await close();
}
