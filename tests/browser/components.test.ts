/*
 * Opens the gallery page for each package and collects whatever the browser reports while the
 * components are drawn.
 */
import { expect, it } from 'vitest';
import { serveClient } from './client';

const openPage = serveClient();

it.each(['Common', 'Common1'])(
  'draws all components of the package %s on all their pages without an error or warning',
  async (name) => {
    const page = await openPage();
    const errors: string[] = [];
    // Both listeners are set before the page loads, so that early messages are caught too.
    page.on('pageerror', (error) => errors.push(`${error.stack}`));
    page.on('console', (message) => {
      if (['error', 'warning'].includes(message.type())) errors.push(message.text());
    });
    await page.goto(`/gallery.html?package=${name}&bare=1`);
    await page.waitForFunction(() => 'ready' in window);
    expect(errors).toEqual([]);
    await page.close();
  },
);
