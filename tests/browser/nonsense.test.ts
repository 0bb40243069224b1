/*
 * Feeds broken messages to a running client, which must neither throw nor lose its connection.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

it('goes on after five thousand broken messages', async () => {
  const { player } = await enterGame(openPage, 'listener');
  const { gold } = await player.role();
  expect(await player.nonsense.receiveNonsense()).toEqual({ thrown: 0, connected: true });
  // Gold that rises by exactly 77 shows that proper messages still get through afterwards.
  await player.command('add_gold_77');
  await expect.poll(player.role).toMatchObject({ gold: gold + 77 });
}, 120_000);
