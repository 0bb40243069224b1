import { expect, it } from 'vitest';
import { enterGame, serveClient } from './client';

const openPage = serveClient();

const OUTSIDE = { kind: 0, hasExit: false };

/** Enters the game with a player who is strong enough for the first floors. */
async function enterStrong() {
  const entered = await enterGame(openPage, 'tower', ['add_level_49', 'clearbag']);
  await expect.poll(entered.player.role).toMatchObject({ level: 50 });
  return entered;
}

it('climbs the sky tower alone: after the choice of a buff, the player goes from floor to floor by himself', async () => {
  const { player, errors } = await enterStrong();
  await player.tower.enterAlone();
  // On the fourth floor, the next choice would cover the exit button.
  await player.tower.reachFloorAlone(3);
  await player.tower.leave();
  expect(await player.dungeon.state()).toMatchObject(OUTSIDE);
  expect(errors).toEqual([]);
}, 240_000);

it('climbs a floor of the sky tower with a team', async () => {
  const { player, errors } = await enterStrong();
  await player.tower.enterWithTeam();
  await player.tower.reachFloorWithTeam(2);
  await player.tower.leave();
  expect(await player.dungeon.state()).toMatchObject(OUTSIDE);
  expect(await player.tower.countTeamEntries()).toBe(0);
  expect(errors).toEqual([]);
}, 240_000);
