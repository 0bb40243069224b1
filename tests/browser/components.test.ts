import { expect, it } from 'vitest';
import { serveClient } from './client';

const newPage = serveClient();

it.each(['Common', 'Common1'])(
  'draws every component of %s in every page without a complaint',
  async (name) => {
    const page = await newPage();
    const complaints: string[] = [];
    page.on('pageerror', (error) => complaints.push(`${error.stack}`));
    page.on('console', (message) => {
      if (['error', 'warning'].includes(message.type())) complaints.push(message.text());
    });
    await page.goto(`/gallery.html?package=${name}&bare=1`);
    await page.waitForFunction(() => 'ready' in window);
    expect(complaints).toEqual([]);
    await page.close();
  },
);
