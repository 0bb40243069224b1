/*
 * Plays a dungeon to its end, then enters it again and drops the connection inside. The role has
 * to be back in the town after the new login, and able to enter once more.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const REWARD = 15_200;
const IN_TOWN = { map: 12, kind: 0, hasExit: false, hasResult: false };
/**
 * Says nothing of `hasResult`, so it is compared with `toMatchObject`, while the town must match
 * exactly.
 */
const IN_TRIAL = { map: 400, kind: 1, hasExit: true };

it('gets the rewards of a dungeon, and can enter it again after losing the connection inside', async () => {
  const { player, page, account, errors } = await enterGame(openPage, 'trial', ['add_level_30', 'clearbag']);
  const enterTrial = async () => {
    await player.copies.enterTrial();
    await expect.poll(player.dungeon.state).toMatchObject(IN_TRIAL);
  };

  await enterTrial();
  await player.command('SecKillMon');
  await page.waitForTimeout(500);
  await player.copies.leave({ rewards: 3 });
  expect(await player.countItems(REWARD)).toBeGreaterThan(0);
  await player.dungeon.closeResult();
  await expect.poll(player.dungeon.state).toEqual(IN_TOWN);

  await enterTrial();
  await player.disconnect();
  await page.reload();
  // The same account brings back the same role.
  await player.enterGame(account);
  await expect.poll(player.dungeon.state).toEqual(IN_TOWN);
  await player.command('energy_600');
  await enterTrial();
  expect(errors).toEqual([]);
}, 120_000);
