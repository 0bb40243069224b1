import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, serveClient } from './client';

const newPage = serveClient();

/** Monsters that show on the map, by whether they live. */
const monsters = (page: Page) =>
  page.evaluate(`(async () => {
    const { BaseSceneManager, AnimaType } = client;
    const shown = BaseSceneManager.assets.getObjsByType(AnimaType.Monster);
    const dead = shown.filter((monster) => monster.isDead()).length;
    return { alive: shown.length - dead, dead };
  })()`) as Promise<{ alive: number; dead: number }>;

/** A cell near the player with nobody on it, and where it is on the screen: people stroll about everywhere. */
const freeGround = async (page: Page): Promise<{ cell: { x: number; y: number }; x: number; y: number }> => {
  for (let waited = 0; waited < 45_000; waited += 300) {
    const found = await findGround(page);
    if (found) return found;
    await page.waitForTimeout(300);
  }
  throw new Error('no free ground: a crowd on every side, or no map yet');
};
const findGround = (page: Page) =>
  page.evaluate(`(async () => {
    const { BaseSceneManager, ZelAstar, ZelMapUtil, AnimaType: { Player, Monster, NPC, Collection, ITEM, Port } } = client;
    const { assets, myPlayer } = BaseSceneManager;
    const people = [Player, Monster, NPC, Collection, ITEM, Port].flatMap((kind) => assets.getObjsByType(kind));
    const steps = [2, 3, 4, -2, -3, -4];
    const near = steps.flatMap((dx) => [0, ...steps].map((dy) => [dx, dy]));
    for (const [dx, dy] of near) {
      const cell = { x: myPlayer.logicPos.x + dx, y: myPlayer.logicPos.y + dy };
      const place = ZelMapUtil.toLocal(cell);
      const { x, y } = assets.toStage(place.x, place.y);
      if (!ZelAstar.isBlock(cell) && !people.some((one) => one.hitTestPoint(x, y))) return { cell, x, y };
    }
    return null;
  })()`) as Promise<Awaited<ReturnType<typeof freeGround>> | null>;

it('plays: a new account creates a role, walks, comes back, takes the portal and sees a monster die', async () => {
  const page = await newPage();
  const account = `wanderer${Date.now()}`;
  const complaints: string[] = [];
  page.on('pageerror', (error) => complaints.push(`${error.stack}`));
  page.on('console', (message) => {
    if (message.type() === 'error') complaints.push(message.text());
  });

  await page.goto('/');
  await drive(page, `enterGame('${account}')`);
  const soon = { timeout: 15_000 };
  await page.waitForTimeout(1500);
  const { cell, x, y } = await freeGround(page);
  await page.mouse.click(x, y);
  await expect.poll(() => drive(page, 'place()'), soon).toEqual({ scene: 12, ...cell });
  await page.waitForTimeout(500);
  const afterClick = await drive(page, 'place()');
  await page.keyboard.down('a');
  await drive(page, `leaveCell(${JSON.stringify(afterClick)})`);
  await page.keyboard.up('a');
  await page.waitForTimeout(1000);
  const end = await drive(page, 'place()');

  await page.reload();
  await drive(page, `enterGame('${account}')`);
  expect(await drive(page, 'place()')).toEqual(end);
  // Through the portal at the edge of the town, and into the forest.
  await drive(page, "command('entermap_12_20_32')");
  await drive(page, `leaveCell(${JSON.stringify(end)})`);
  await page.waitForTimeout(500);
  const town = await drive(page, 'place()');
  await drive(page, 'walkTo(18, 30)');
  await drive(page, `leaveMap(${JSON.stringify(town)})`);
  const forest = await drive(page, 'place()');
  expect(forest).toMatchObject({ scene: 101 });
  // And back: the other portal is near.
  await page.waitForTimeout(1500);
  await drive(page, 'walkTo(68, 86)');
  await drive(page, `leaveMap(${JSON.stringify(forest)})`);
  expect(await drive(page, 'place()')).toMatchObject({ scene: 12 });

  await page.waitForTimeout(1500);
  await drive(page, "command('SecKillMon')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(0);
  await drive(page, "command('addmonster_2004')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(1);
  await drive(page, "command('SecKillMon')");
  await expect.poll(async () => (await monsters(page)).alive, soon).toBe(0);

  // Pictures that the practice realm doesn't have are no fault of the client.
  expect(complaints.filter((text) => !text.includes('404'))).toEqual([]);
}, 180_000);
