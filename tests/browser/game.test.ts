import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { drive, serveClient } from './client';

const openPage = serveClient();

const TOWN = 12;
const FOREST = 101;
const SOON = { timeout: 15_000 };

/** A cell without people or objects near the player, and a point of the page on it. */
interface FreeGround {
  cell: { x: number; y: number };
  x: number;
  y: number;
}

/** Number of living monsters that the client shows. */
const countMonsters = (page: Page) =>
  page.evaluate(`(async () => {
    const { BaseSceneManager, AnimaType } = client;
    const monsters = BaseSceneManager.assets.getObjsByType(AnimaType.Monster);
    return monsters.filter((monster) => !monster.isDead()).length;
  })()`) as Promise<number>;

const findFreeGround = (page: Page) =>
  page.evaluate(`(async () => {
    const { BaseSceneManager, ZelAstar, ZelMapUtil, AnimaType: { Player, Monster, NPC, Collection, ITEM, Port } } = client;
    const { assets, myPlayer } = BaseSceneManager;
    const obstacles = [Player, Monster, NPC, Collection, ITEM, Port].flatMap((kind) => assets.getObjsByType(kind));
    const steps = [2, 3, 4, -2, -3, -4];
    const offsets = steps.flatMap((dx) => [0, ...steps].map((dy) => [dx, dy]));
    for (const [dx, dy] of offsets) {
      const cell = { x: myPlayer.logicPos.x + dx, y: myPlayer.logicPos.y + dy };
      const point = ZelMapUtil.toLocal(cell);
      const { x, y } = assets.toStage(point.x, point.y);
      const isFree = !ZelAstar.isBlock(cell) && !obstacles.some((one) => one.hitTestPoint(x, y));
      if (isFree) return { cell, x, y };
    }
    return null;
  })()`) as Promise<FreeGround | null>;

/** People walk around everywhere, so it may take a while until a cell near the player is free. */
async function waitForFreeGround(page: Page): Promise<FreeGround> {
  for (let waited = 0; waited < 45_000; waited += 300) {
    const ground = await findFreeGround(page);
    if (ground) return ground;
    await page.waitForTimeout(300);
  }
  throw new Error('no free ground: a crowd on every side, or no map yet');
}

const readPlace = (page: Page) => drive(page, 'place()');
/** Waits until the player has left a cell. */
const leaveCell = (page: Page, place: unknown) => drive(page, `leaveCell(${JSON.stringify(place)})`);
/** Waits until the player has left a map. */
const leaveMap = (page: Page, place: unknown) => drive(page, `leaveMap(${JSON.stringify(place)})`);

it('walks by mouse and keys, keeps the place after a reload, takes portals and sees monsters die', async () => {
  const page = await openPage();
  const account = `wanderer${Date.now()}`;
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.stack}`));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });

  await page.goto('/');
  await drive(page, `enterGame('${account}')`);
  await page.waitForTimeout(1500);
  const { cell, x, y } = await waitForFreeGround(page);
  await page.mouse.click(x, y);
  await expect.poll(() => readPlace(page), SOON).toEqual({ scene: TOWN, ...cell });
  await page.waitForTimeout(500);
  const placeAfterClick = await readPlace(page);
  await page.keyboard.down('a');
  await leaveCell(page, placeAfterClick);
  await page.keyboard.up('a');
  await page.waitForTimeout(1000);
  const placeAfterKey = await readPlace(page);

  await page.reload();
  await drive(page, `enterGame('${account}')`);
  expect(await readPlace(page)).toEqual(placeAfterKey);

  // From the edge of the town through a portal into the forest.
  await drive(page, "command('entermap_12_20_32')");
  await leaveCell(page, placeAfterKey);
  await page.waitForTimeout(500);
  const placeInTown = await readPlace(page);
  await drive(page, 'walkTo(18, 30)');
  await leaveMap(page, placeInTown);
  const placeInForest = await readPlace(page);
  expect(placeInForest).toMatchObject({ scene: FOREST });
  // Back through the portal in the forest.
  await page.waitForTimeout(1500);
  await drive(page, 'walkTo(68, 86)');
  await leaveMap(page, placeInForest);
  expect(await readPlace(page)).toMatchObject({ scene: TOWN });

  await page.waitForTimeout(1500);
  await drive(page, "command('SecKillMon')");
  await expect.poll(() => countMonsters(page), SOON).toBe(0);
  await drive(page, "command('addmonster_2004')");
  await expect.poll(() => countMonsters(page), SOON).toBe(1);
  await drive(page, "command('SecKillMon')");
  await expect.poll(() => countMonsters(page), SOON).toBe(0);

  // The practice server doesn't have all pictures.
  expect(errors.filter((text) => !text.includes('404'))).toEqual([]);
}, 180_000);
