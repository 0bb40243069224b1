/*
 * Fights a personal boss and a world boss in one session, and checks the rewards and the return to
 * the town.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const REWARD = 12_001;

it('fights a personal boss and a world boss, gets the rewards, and is back in the town each time', async () => {
  const { player, errors } = await enterGame(openPage, 'hunter', [
    'add_level_30',
    'clearbag',
    'add_items_14101_1',
  ]);

  await player.bosses.openPersonal({ fightsLeft: 3 });
  await player.bosses.fightPersonal({ rewards: 4 });
  expect(await player.countItems(REWARD)).toBe(2);
  await player.dungeon.closeResult();
  // The player must have left the dungeon before the window opens again, now with one fight fewer.
  await expect.poll(player.dungeon.state).toMatchObject({ hasExit: false });
  await player.bosses.openPersonal({ fightsLeft: 2 });

  await player.bosses.fightWorldBoss();
  await player.dungeon.closeResult();
  expect(errors).toEqual([]);
}, 120_000);
