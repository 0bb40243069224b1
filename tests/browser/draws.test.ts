/*
 * Gives a player 90 invitations, draws until the list of companions gets longer, and sends the
 * newcomer to fight.
 */
import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

/** The window in which players draw companions. */
const DRAWS = 608;
const INVITATION = 13_031;

it('draws companions until there is a new one, and lets it fight beside the player', async () => {
  const { player, errors } = await enterGame(openPage, 'summoner', [
    'add_level_60',
    'clearbag',
    `add_items_${INVITATION}_90`,
  ]);
  await expect.poll(() => player.countItems(INVITATION)).toBe(90);
  const before = await player.draws.listCompanions();

  await player.openWindow(DRAWS);
  let after = before;
  // A draw may leave the list as it was, so the loop compares its length with the one before.
  // After nine draws without a newcomer it ends, `newCompanion` is undefined, and the expectation
  // below fails.
  for (let draws = 0; draws < 9 && after.length === before.length; draws++) {
    await player.draws.draw(INVITATION);
    after = await player.draws.listCompanions();
  }
  const [newCompanion] = after.filter((id) => !before.includes(id));
  expect(newCompanion).toBeGreaterThan(0);
  await player.draws.sendToFight(newCompanion);
  expect(errors).toEqual([]);
}, 90_000);
