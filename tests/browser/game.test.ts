import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openBrowser } from '../../tools/browser';
import { type Served, serveSources } from '../../tools/serve';

let browser: Browser;
let served: Served;
beforeAll(async () => {
  [browser, served] = await Promise.all([openBrowser(), serveSources({ realm: { gm: true } })]);
});
afterAll(async () => {
  await browser?.close();
  await served?.close();
});

/** Calls the client's driver in its page; as text, because the page itself must import it. */
const drive = (page: Page, call: string) =>
  page.evaluate(`import('/tools/gallery/play.ts').then((play) => play.${call})`);

/** Monsters that show on the map, by whether they live. */
const monsters = (page: Page) =>
  page.evaluate(`(async () => {
    const { BaseSceneManager } = await import('/src/world/BaseSceneManager.ts');
    const { AnimaType } = await import('/src/scene/kinds.ts');
    const shown = BaseSceneManager.assets.getObjsByType(AnimaType.Monster);
    const dead = shown.filter((monster) => monster.isDead()).length;
    return { alive: shown.length - dead, dead };
  })()`) as Promise<{ alive: number; dead: number }>;

it('plays: a new account creates a role, walks, comes back, takes the portal and sees a monster die', async () => {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });

  await page.goto(`${served.address}/`);
  await drive(page, "enterGame('wanderer')");
  await page.waitForTimeout(500);
  // Two cells to the right, close to the townspeople but on none of them.
  await page.mouse.click(752, 430);
  await page.waitForTimeout(1000);
  const near = await drive(page, 'place()');
  expect(near).toEqual({ scene: 12, x: 90, y: 109 });
  await page.mouse.click(640, 620);
  await drive(page, `moved(${JSON.stringify(near)})`);
  await page.waitForTimeout(1500);
  const afterClick = await drive(page, 'place()');
  await page.keyboard.down('a');
  await drive(page, `moved(${JSON.stringify(afterClick)})`);
  await page.keyboard.up('a');
  await page.waitForTimeout(1000);
  const end = await drive(page, 'place()');

  await page.reload();
  await drive(page, "enterGame('wanderer')");
  expect(await drive(page, 'place()')).toEqual(end);
  // Through the portal at the edge of the town, and into the forest.
  await drive(page, "command('entermap_12_20_32')");
  await drive(page, `moved(${JSON.stringify(end)})`);
  await page.waitForTimeout(500);
  const town = await drive(page, 'place()');
  await drive(page, 'walkTo(18, 30)');
  await drive(page, `moved(${JSON.stringify(town)}, false)`);
  const forest = await drive(page, 'place()');
  expect(forest).toMatchObject({ scene: 101 });
  // And back: the other portal is near.
  await page.waitForTimeout(1500);
  await drive(page, 'walkTo(68, 86)');
  await drive(page, `moved(${JSON.stringify(forest)}, false)`);
  expect(await drive(page, 'place()')).toMatchObject({ scene: 12 });

  const soon = { timeout: 15_000 };
  await page.waitForTimeout(1500);
  await drive(page, "command('SecKillMon')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(0);
  await drive(page, "command('addmonster_2004')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(1);
  await drive(page, "command('SecKillMon')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(0);

  // Pictures that the practice realm doesn't have are no fault of the client.
  expect(complaints.filter((text) => !text.includes('404'))).toEqual([]);
}, 90_000);
