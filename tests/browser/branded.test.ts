/*
 * Forges a branded weapon and upgrades it in the browser, and pays with diamonds given by command.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

/** The window of the branded pieces. */
const BRANDED = 600;
const DIAMOND = 1_010_080;
const FIRST_BLADE = 28_128;
const SECOND_BLADE = 28_228;

it('forges a branded piece, which is worn at once, and upgrades it', async () => {
  const { player, errors } = await enterGame(openPage, 'brand', [
    'add_level_20',
    'clearbag',
    `add_items_${DIAMOND}_30`,
  ]);
  // The diamond items count as a balance of the role. Both steps together must use up all 30.
  await expect.poll(player.role).toMatchObject({ diamond: 30 });
  await player.openWindow(BRANDED);
  await player.branded.makeWeapon(FIRST_BLADE);
  await player.branded.makeWeapon(SECOND_BLADE);
  expect(await player.role()).toMatchObject({ diamond: 0 });
  expect(errors).toEqual([]);
}, 90_000);
