/*
 * Kills players in different places and checks what a revival costs, whether it succeeds and on
 * which map it ends. The tests share `fighter`, whose helper goes through one death and one
 * request. They cover the ordinary daily limits, the free revivals in the tower, and dungeons
 * whose own rules replace the ordinary ones.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { FLAGS } from '../../content/features/flagFight';
import { PEERLESS } from '../../content/features/peerless';
import { TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import { flagFight } from './cross/flagFight';
import { revival } from './revival';
import { turns } from './turns';
import { worldBosses } from './worldBosses';

const SAFE_PLACE = 0;
const ON_THE_SPOT = 1;
const FOREST = 101;

function fighter(ingots: number) {
  const player = makePlayer([revival, flagFight, worldBosses, turns], [], 0);
  const { role, game, ask } = player;
  Object.assign(role, { ingot: ingots, hp: 100, level: 50, ...arrivals[FOREST], sceneid: FOREST });
  /** Kills the player and lets him revive. Returns the price, whether he is alive, and his map. */
  const dieAndRevive = (way: number) => {
    const before = role.ingot;
    game.combat.hurt(role.id, 1e9, 0);
    ask(Commands.C1614, way);
    return [before - role.ingot, role.hp > 0, role.sceneid];
  };
  return { ...player, dieAndRevive };
}

it('sells three revivals on the spot a day, and revives players in the town for nothing', () => {
  const { dieAndRevive, role } = fighter(35);
  expect([dieAndRevive(ON_THE_SPOT), dieAndRevive(ON_THE_SPOT), dieAndRevive(ON_THE_SPOT)]).toEqual(
    Array(3).fill([10, true, FOREST]),
  );
  // The limit is checked before the price. The refused player stays dead, so the next call revives
  // him from this same death.
  expect(dieAndRevive(ON_THE_SPOT)).toEqual([0, false, FOREST]);
  expect(dieAndRevive(SAFE_PLACE)).toEqual([0, true, TOWN]);
  expect(role.revivals).toEqual({ paid: 3, free: 0 });
  const poor = fighter(9);
  expect([poor.dieAndRevive(ON_THE_SPOT), poor.dieAndRevive(SAFE_PLACE)]).toEqual([
    [0, false, FOREST],
    [0, true, TOWN],
  ]);
});

it('gives three free revivals in the tower, and has a price of its own at world bosses', () => {
  const climber = fighter(10);
  climber.role.sceneid = PEERLESS[0];
  // The map's id alone decides whether free revivals apply. After three of them the fourth costs
  // the usual 10.
  expect([1, 2, 3, 4].map(() => climber.dieAndRevive(ON_THE_SPOT)[0])).toEqual([0, 0, 0, 10]);
  const hunter = fighter(40);
  hunter.ask(Commands.C2700, 1);
  // The price of the dungeon is 20, and its revivals don't use up the daily ones, so `paid` stays
  // 0.
  expect([
    hunter.dieAndRevive(ON_THE_SPOT)[0],
    hunter.dieAndRevive(ON_THE_SPOT)[0],
    hunter.role.revivals.paid,
  ]).toEqual([20, 20, 0]);
});

it('revives players of the fight for flags on its map', () => {
  // Months count from 0, so this is noon in May. Only `Date` is faked, and timers stay real.
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 12, 5), toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { dieAndRevive, role, ask } = fighter(0);
  ask(Commands.C2591);
  // Moves him off first, so that his place afterwards shows where the revival put him. The
  // tolerance of 2 matches the reach in `revive`.
  Object.assign(role, { x: 25, y: 30 });
  expect([dieAndRevive(SAFE_PLACE), Math.abs(role.y - arrivals[FLAGS].y) <= 2]).toEqual([
    [0, true, FLAGS],
    true,
  ]);
});
