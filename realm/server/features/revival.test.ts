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

const [SAFE, HERE] = [0, 1];
const FOREST = 101;

function fighter(ingots: number) {
  const player = makePlayer([revival, flagFight, worldBosses, turns], [], 0);
  const { role, game, ask } = player;
  Object.assign(role, { ingot: ingots, hp: 100, level: 50, ...arrivals[FOREST], sceneid: FOREST });
  /** Falls, and comes to life again: what it cost, and whether he stands. */
  const rise = (way: number) => {
    const before = role.ingot;
    game.combat.hurt(role.id, 1e9, 0);
    ask(Commands.C1614, way);
    return [before - role.ingot, role.hp > 0, role.sceneid];
  };
  return { ...player, rise };
}

it('takes ingots for coming to life on the spot, three times a day, and nothing where it is safe', () => {
  const { rise, role } = fighter(35);
  expect([rise(HERE), rise(HERE), rise(HERE)]).toEqual(Array(3).fill([10, true, FOREST]));
  expect(rise(HERE)).toEqual([0, false, FOREST]);
  expect(rise(SAFE)).toEqual([0, true, TOWN]);
  expect(role.revivals).toEqual({ paid: 3, free: 0 });
  const poor = fighter(9);
  expect([poor.rise(HERE), poor.rise(SAFE)]).toEqual([
    [0, false, FOREST],
    [0, true, TOWN],
  ]);
});

it('lets the tower give three for nothing, and a world boss take its own price', () => {
  const climber = fighter(10);
  climber.role.sceneid = PEERLESS[0];
  expect([1, 2, 3, 4].map(() => climber.rise(HERE)[0])).toEqual([0, 0, 0, 10]);
  const hunter = fighter(40);
  hunter.ask(Commands.C2700, 1);
  expect([hunter.rise(HERE)[0], hunter.rise(HERE)[0], hunter.role.revivals.paid]).toEqual([20, 20, 0]);
});

it('keeps who fights for a side on the field', () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 12, 5), toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { rise, role, ask } = fighter(0);
  ask(Commands.C2591);
  Object.assign(role, { x: 25, y: 30 });
  expect([rise(SAFE), Math.abs(role.y - arrivals[FLAGS].y) <= 2]).toEqual([[0, true, FLAGS], true]);
});
