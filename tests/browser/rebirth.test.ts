/*
 * Plays the first reincarnation step by step. A helper that rejects ends the test, so each step
 * runs only after the one before.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

it('finishes the tasks of the first reincarnation, takes the gift, and wakes the soul', async () => {
  const { player, errors } = await enterGame(openPage, 'pilgrim', ['prove']);
  await player.rebirth.finishTasks();
  await player.rebirth.takeGift();
  await player.rebirth.wakeSoul();
  expect(errors).toEqual([]);
}, 90_000);
