/*
 * Plays through the uses of the bag in a real browser against the practice server: wearing,
 * drinking, and moving a scroll to the storage and back.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const CLOTHES = 20_104;
const POTION = 10_038;
const SCROLL = 1_010_055;

it('wears, drinks, stores and takes back items from the bag', async () => {
  const { player, errors } = await enterGame(openPage, 'keeper', [
    'add_level_30',
    // The bag holds so few items that all of them are visible.
    'clearbag',
    `add_items_${CLOTHES}_1`,
    `add_items_${POTION}_5`,
    `add_items_${SCROLL}_5`,
  ]);
  // Waits for the items given last, as they may reach the client after the command.
  await expect.poll(() => player.countItems(SCROLL)).toBe(5);

  await player.bag.open();
  await player.bag.wear(CLOTHES);
  await player.bag.drink(POTION);
  await player.bag.openStorage();
  await player.bag.store(SCROLL);
  await player.bag.takeBack(SCROLL);
  expect(errors).toEqual([]);
}, 90_000);
