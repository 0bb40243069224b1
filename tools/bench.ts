import { readdirSync } from 'node:fs';
import type { Browser, Page } from 'playwright-core';
import { measureStart } from './bench/start';
import { openBrowser } from './browser';
import { build } from './build';
import { serveSources } from './serve';

/** The default export of each file `tools/bench/*.bench.ts`. */
interface Bench {
  name: string;
  /** The largest `ours / bare` that is good enough. */
  target: number;
  /** Measures the client (`ours`), and what it is compared with (`bare`), in the same unit. */
  run(): Promise<{ ours: number; bare: number }>;
}

/** A bench that takes longer has got stuck. */
const MAX_MINUTES = 5;

/** Gives the page a function `usedHeap()`, which returns the used memory in megabytes after a garbage collection. */
async function exposeUsedHeap(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  await page.exposeFunction('usedHeap', async () => {
    await devTools.send('HeapProfiler.collectGarbage');
    return (await devTools.send('Runtime.getHeapUsage')).usedSize / 1e6;
  });
}

/** Opens the empty page for benches and loads the bench's module into it. */
async function openBenchPage(page: Page, address: string, module: string): Promise<void> {
  const open = async () => {
    await page.goto(`${address}/tools/bench/page.html`);
    await page.evaluate(async (path) => void (await import(path)), module);
  };
  // The server compiles a library when it is first requested, and then reloads the page. So the first try may fail.
  await open().catch(open);
}

/** Runs a bench on a new page, so that no bench slows down the next one. Returns the line to print. */
async function measure(browser: Browser, address: string, file: string): Promise<string> {
  const page = await browser.newPage();
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    void page.close();
  }, MAX_MINUTES * 60_000);
  try {
    const module = `/tools/bench/${file}`;
    await exposeUsedHeap(page);
    await openBenchPage(page, address, module);
    const { name, target, ratio } = await page.evaluate(async (path) => {
      const bench: Bench = (await import(path)).default;
      const { ours, bare } = await bench.run();
      return { name: bench.name, target: bench.target, ratio: ours / bare };
    }, module);
    return `${name}  ${ratio.toFixed(2)}  (target ≤ ${target})${ratio > target ? '  MISSED' : ''}`;
  } catch (error) {
    const reason = isLate ? `not done after ${MAX_MINUTES} minutes` : error;
    return `${file}  FAILED: ${reason}`;
  } finally {
    clearTimeout(timer);
    await page.close();
  }
}

/** Runs the benches whose file name contains `filter`; '' runs all. `npm run bench -- figures` passes "figures". */
async function runBenches(filter: string): Promise<void> {
  const { address, close } = await serveSources();
  const browser = await openBrowser();
  try {
    const files = readdirSync('tools/bench').filter(
      (file) => file.endsWith('.bench.ts') && file.includes(filter),
    );
    for (const file of files) console.log(await measure(browser, address, file));
    if ('start'.includes(filter)) await measureStart(browser);
  } finally {
    await browser.close();
    await close();
  }
}

if (!(await build())) process.exit(1);
await runBenches(process.argv[2] ?? '');
