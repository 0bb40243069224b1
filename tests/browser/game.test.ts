/*
 * Plays one account through a walk by mouse and by key, a reload, two portals and the death of
 * monsters. Each part starts where the one before has left the player, so the steps can't change
 * places. Errors of the page are collected from before the first navigation and judged only at the
 * end.
 */
import { expect, it } from 'vitest';
import { playerIn } from '../../tools/player';
import { serveClient } from './client';

const openPage = serveClient();

const TOWN = 12;
const FOREST = 101;

it('walks by mouse and keys, keeps the place after a reload, takes portals and sees monsters die', async () => {
  const page = await openPage();
  const player = playerIn(page);
  // The time gives each run an account of its own, so that no role of an earlier run decides where
  // the player starts.
  const account = `wanderer${Date.now()}`;
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(`${error.stack}`));
  page.on('console', (message) => {
    if (message.type() === 'error') errors.push(message.text());
  });

  await page.goto('/');
  await player.enterGame(account);
  await page.waitForTimeout(1500);
  const { cell, x, y } = await player.game.waitForFreeGround();
  await page.mouse.click(x, y);
  await expect.poll(player.place).toEqual({ scene: TOWN, ...cell });
  await page.waitForTimeout(500);
  const placeAfterClick = await player.place();
  await page.keyboard.down('a');
  await player.leaveCell(placeAfterClick);
  await page.keyboard.up('a');
  // Lets the walk come to rest, since the reload must bring back exactly the place that is read
  // next.
  await page.waitForTimeout(1000);
  const placeAfterKey = await player.place();

  await page.reload();
  await player.enterGame(account);
  expect(await player.place()).toEqual(placeAfterKey);

  // From the edge of the town through a portal into the forest.
  await player.command('entermap_12_20_32');
  await player.leaveCell(placeAfterKey);
  await page.waitForTimeout(500);
  const placeInTown = await player.place();
  await player.walkTo(18, 30);
  await player.leaveMap(placeInTown);
  const placeInForest = await player.place();
  expect(placeInForest).toMatchObject({ scene: FOREST });
  // Back through the portal in the forest.
  await page.waitForTimeout(1500);
  await player.walkTo(68, 86);
  await player.leaveMap(placeInForest);
  expect(await player.place()).toMatchObject({ scene: TOWN });

  await page.waitForTimeout(1500);
  // Empties the map first. Otherwise, the count of 1 after `addmonster_2004` couldn't be told from
  // monsters that were there before.
  await player.command('SecKillMon');
  await expect.poll(player.game.countMonsters).toBe(0);
  await player.command('addmonster_2004');
  await expect.poll(player.game.countMonsters).toBe(1);
  await player.command('SecKillMon');
  await expect.poll(player.game.countMonsters).toBe(0);

  // The practice server doesn't have all pictures.
  expect(errors.filter((text) => !text.includes('404'))).toEqual([]);
}, 180_000);
