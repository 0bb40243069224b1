/*
 * Takes one player through the siege and then through the escort of a cart. The map and the kind
 * of dungeon tell where he is, and each part waits for them before it goes on.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

// The map, and the kind of dungeon or event in which the player is (0 for none).
const IN_TOWN = { map: 12, kind: 0 };
const IN_SIEGE = { map: 13, kind: 4 };
const ESCORTING_CART = { map: 12, kind: 11 };

it('enters the siege, also after a lost connection, and gets gold for a cart that was robbed', async () => {
  const { player, page, account, errors } = await enterGame(openPage, 'wars', [
    'add_level_60',
    'join',
    'add_items_13980_5',
  ]);
  await player.wars.startSiege();
  await player.wars.enterSiege();
  await expect.poll(player.dungeon.state).toMatchObject(IN_SIEGE);
  await player.disconnect();
  await page.reload();
  await player.enterGame(account);
  // The player comes back in town and not in the siege, so he has to enter it a second time.
  await expect.poll(player.dungeon.state).toMatchObject(IN_TOWN);
  await player.wars.enterSiege();
  await expect.poll(player.dungeon.state).toMatchObject(IN_SIEGE);
  // Leaves the siege by a change of the map, so that the escort starts from kind 0.
  await player.command('entermap_12_88_109');
  await expect.poll(player.dungeon.state).toMatchObject(IN_TOWN);

  await player.wars.escortCart();
  await expect.poll(player.dungeon.state).toMatchObject(ESCORTING_CART);
  // Read before the cart is robbed. The amount of the compensation isn't fixed here; the gold only
  // has to grow.
  const { gold } = await player.role();
  await player.command('cart_1');
  await player.wars.claimRobbedCart();
  await expect.poll(async () => (await player.role()).gold).toBeGreaterThan(gold);
  await expect.poll(player.dungeon.state).toMatchObject(IN_TOWN);
  expect(errors).toEqual([]);
}, 180_000);
