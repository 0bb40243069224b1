import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright-core';

const PROGRAM_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** The processor draws, so no graphics card is needed. */
const BROWSER_OPTIONS = [
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-first-run',
  '--mute-audio',
];
/** Milliseconds that a page with few frames waits before each frame. */
const FRAME_DELAY = 90;

/** The path of the installed browser. The variable CHROMIUM has precedence. Throws an error if there is none. */
function findChromium(): string {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of PROGRAM_NAMES) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim();
    } catch {
      // `which` fails for a program that isn't installed: try the next name.
    }
  }
  throw new Error('No Chromium found: install it, or name it in the variable CHROMIUM.');
}

/** Starts the browser without a window. */
export async function openBrowser(): Promise<Browser> {
  return chromium.launch({ executablePath: findChromium(), args: BROWSER_OPTIONS });
}

/**
 * Opens a page in a new browser with an empty cache, as a player would. No tool watches the page: a watched page starts
 * more slowly. Returns a function that closes the browser.
 */
export function openUnwatched(address: string): () => Promise<void> {
  const profile = mkdtempSync(join(tmpdir(), 'browser-'));
  const options = [...BROWSER_OPTIONS, '--headless', '--no-sandbox', `--user-data-dir=${profile}`];
  const browser = spawn(findChromium(), [...options, address], { stdio: 'ignore' });
  // The browser may end before the page is closed, so listen from the beginning.
  const exit = once(browser, 'exit');
  return async () => {
    browser.kill();
    await exit;
    // Other processes of the browser still write there for a moment.
    await rm(profile, { recursive: true, force: true, maxRetries: 10, retryDelay: 200 });
  };
}

/**
 * Makes a page draw only about ten frames a second. Its clock keeps the real time. Without a graphics card, drawing at
 * full speed would use up the processor, and tests and screenshots need few frames.
 */
export function limitFrameRate(page: Page): Promise<unknown> {
  return page.addInitScript((delay) => {
    const requestFrame = window.requestAnimationFrame.bind(window);
    window.requestAnimationFrame = (callback) => window.setTimeout(() => requestFrame(callback), delay);
  }, FRAME_DELAY);
}
