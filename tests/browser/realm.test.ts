/*
 * Takes one player through a win, a death and a second try in the secret realm, and tells by the
 * scene where he is.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const IN_SECRET_REALM = { scene: 419 };
const IN_TOWN = { scene: 12 };

it('wins on a floor of the secret realm, dies on the next one, and tries again', async () => {
  const { player, errors } = await enterGame(openPage, 'climber', ['add_level_40', 'clearbag']);
  await player.realm.enter({ floor: 1 });
  await expect.poll(player.place).toMatchObject(IN_SECRET_REALM);
  // The player fights automatically and then walks to the exit.
  await player.realm.goOn({ rewards: 2 });
  await player.command('die');
  // The return to town must be seen first. Otherwise, the last check for scene 419 could pass
  // without a new entry.
  await expect.poll(player.place).toMatchObject(IN_TOWN);
  await player.realm.tryAgain();
  await expect.poll(player.place).toMatchObject(IN_SECRET_REALM);
  expect(errors).toEqual([]);
}, 180_000);
