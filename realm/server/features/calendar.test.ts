import { beforeEach, expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { grounds } from '../../content/features/days';
import { TOWN } from '../../content/tables/scenes';
import { calendar } from './calendar';
import { scene } from './scene';

const CHASM = grounds[101][0];

beforeEach(() => {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 3, 58) });
  return () => vi.useRealTimers();
});

test('the way to an activity is open while it lasts, and leads home after it', () => {
  const { game, client, role, ask } = makePlayer([calendar, scene], [], 0);
  const go = () => {
    ask(Commands.C1510, CHASM | (25 << 16), 42);
    return role.sceneid;
  };
  const monsters = () => [...game.world.things.values()].filter((one) => one.scene === CHASM).length;
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  minutes(0.1);
  expect([go(), monsters()]).toEqual([TOWN, 0]);
  minutes(2);
  expect([go(), monsters() > 0]).toEqual([CHASM, true]);
  // Who lies there comes home alive, and nobody goes anywhere dead.
  game.combat.hurt(role.id, 1e9, 0);
  ask(Commands.C1510, TOWN | (88 << 16), 109);
  expect([role.sceneid, role.hp]).toEqual([CHASM, 0]);
  minutes(8);
  expect([role.sceneid, role.hp > 0, monsters(), go()]).toEqual([TOWN, true, 0, TOWN]);
  // Who lost the connection there and comes back.
  role.sceneid = CHASM;
  game.world.events.emit('enterMap', client);
  expect(role.sceneid).toBe(TOWN);
});

test('the list names one round of each activity: what runs, or comes next', () => {
  const { client, sign } = makePlayer([calendar], [], 0);
  const told: { info: string; avater: string }[] = [];
  vi.spyOn(client, 'sendSigned').mockImplementation((_type, _sub, row) => told.push(row as (typeof told)[0]));
  vi.setSystemTime(Date.UTC(2026, 11, 23, 4, 3));
  sign(146, 1, '1');
  sign(146, 1, '2');
  const hours = Object.fromEntries(told.map(({ avater, info }) => [avater, info.split('#')[1]]));
  expect(hours).toMatchObject({ 101: '12:00-12:08', 106: '12:10-12:18', 113: '12:30-12:38' });
  const running = told.filter(({ info }) => info.endsWith('参与活动'));
  // The chasm, the siege, and the flags of noon.
  expect([new Set(told.map(({ avater }) => avater)).size, running.length]).toEqual([told.length, 3]);
});
