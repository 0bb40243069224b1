/*
 * Fuses a jade with a weapon in the forge, compares the effect, and takes the jade out again.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

/** The window with everything that improves equipment. */
const FORGE = 9;
const JADE = 26_001;

it('fuses a jade with the worn weapon, and takes it out again', async () => {
  const { player, errors } = await enterGame(openPage, 'fuser', [
    'add_level_20',
    'clearbag',
    `add_items_${JADE}_1`,
  ]);
  await expect.poll(() => player.countItems(JADE)).toBe(1);
  // Read before the fusion, so that there is an independent value to compare with what the weapon
  // has afterwards.
  const effect = await player.fusion.jadeFusion(JADE);

  await player.openWindow(FORGE);
  await player.fusion.fuse(JADE);
  expect(await player.fusion.weaponFusion()).toBe(effect);
  await player.fusion.takeOut(JADE);
  expect(errors).toEqual([]);
}, 90_000);
