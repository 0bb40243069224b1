import { execFileSync } from 'node:child_process';
import { type Browser, chromium, type Page } from 'playwright-core';

const PROGRAM_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
/** Milliseconds that a page with few frames waits before each frame. */
const FRAME_DELAY = 90;

/** The path of the installed browser; `null` if there is none. The variable CHROMIUM has precedence. */
function findChromium(): string | null {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of PROGRAM_NAMES) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8' }).trim();
    } catch {
      // `which` fails for a program that isn't installed: try the next name.
    }
  }
  return null;
}

/** Starts the browser without a window. The processor draws, so no graphics card is needed. */
export async function openBrowser(): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath) throw new Error('No Chromium found: install it, or name it in the variable CHROMIUM.');
  return chromium.launch({
    executablePath,
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      '--disable-component-update',
      '--disable-sync',
      '--no-first-run',
      '--mute-audio',
    ],
  });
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
