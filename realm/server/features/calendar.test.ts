/*
 * Moves a fake clock across the rounds of activities and checks who may be on their maps, how
 * joining is counted and what the list shows. The calendar compares the clock with its table every
 * second, so advancing the timers opens and closes maps. The list needs no timer: it is worked out
 * from the clock on request.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { grounds } from '../../content/features/days';
import { TOWN } from '../../content/tables/scenes';
import { calendar } from './calendar';
import { liveness } from './liveness';
import { scene } from './scene';

const CHASM = grounds[101][0];
/** The daily task that asks for activities. */
const JOIN_TASK = 5;

beforeEach(() => {
  // The game's clock is eight hours ahead of UTC, so each test starts at 11:58, two minutes before
  // the chasm opens. The clock must be faked before `makePlayer` starts the calendar's timer.
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 3, 58) });
  return () => vi.useRealTimers();
});

test('players can enter the map of an activity only while it runs, and are sent to the town at its end', () => {
  const { game, client, role, ask } = makePlayer([calendar, scene], [], 0);
  const goToChasm = () => {
    // The scene is in the low 16 bits of the first number. A refused request leaves `sceneid` as
    // it was.
    ask(Commands.C1510, CHASM | (25 << 16), 42);
    return role.sceneid;
  };
  const countMonsters = () => [...game.world.things.values()].filter((one) => one.scene === CHASM).length;
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  minutes(0.1);
  expect([goToChasm(), countMonsters()]).toEqual([TOWN, 0]);
  minutes(2);
  expect([goToChasm(), countMonsters() > 0]).toEqual([CHASM, true]);
  // Dead players can't travel, but they revive when the end of the activity sends them to the town.
  game.combat.hurt(role.id, 1e9, 0);
  ask(Commands.C1510, TOWN | (88 << 16), 109);
  expect([role.sceneid, role.hp]).toEqual([CHASM, 0]);
  // The time is now 12:08:06. The end minute doesn't belong to the round, so the chasm has closed.
  minutes(8);
  expect([role.sceneid, role.hp > 0, countMonsters(), goToChasm()]).toEqual([TOWN, true, 0, TOWN]);
  // A player who comes back after the activity is still saved on its map.
  role.sceneid = CHASM;
  game.world.events.emit('enterMap', client);
  expect(role.sceneid).toBe(TOWN);
});

test.each([
  ['reloads the page during an activity has still joined only one', 0, 1],
  ['comes back there during the next one has joined two', 60, 2],
])('a player who %s', (_what, minutesAway, joined) => {
  const { ask, meet, client, role, game } = makePlayer([calendar, scene, liveness], [], 0);
  vi.advanceTimersByTime(3 * 60_000);
  ask(Commands.C1510, CHASM | (25 << 16), 42);
  ask(Commands.C1500);
  game.world.events.emit('logout', client);
  client.role = null;
  // With 60 minutes, the clock goes from 12:01 to 13:01. The round ends at 12:08 while the player
  // is away, so his role stays on the chasm, which is open again when he returns.
  vi.advanceTimersByTime(minutesAway * 60_000);
  const back = meet(role);
  back.ask(Commands.C1500);
  expect([back.role.sceneid, back.role.lively.done]).toEqual([CHASM, { [JOIN_TASK]: joined }]);
});

test('the list contains one round of each activity: the one that runs or comes next', () => {
  const { client, sign } = makePlayer([calendar], [], 0);
  const rows: { info: string; avater: string }[] = [];
  vi.spyOn(client, 'sendSigned').mockImplementation((_type, _sub, row) => rows.push(row as (typeof rows)[0]));
  // This sets the clock to 12:03 without running timers, so no activity has been begun by the
  // calendar.
  vi.setSystemTime(Date.UTC(2026, 11, 23, 4, 3));
  sign(146, 1, '1');
  // Only part '1' is answered with rows. An answer to part '2' as well would list activities
  // twice.
  sign(146, 1, '2');
  const hours = Object.fromEntries(rows.map(({ avater, info }) => [avater, info.split('#')[1]]));
  expect(hours).toMatchObject({ 101: '12:00-12:08', 106: '12:10-12:18', 113: '12:30-12:38' });
  const running = rows.filter(({ info }) => info.endsWith('参与活动'));
  // The chasm, the siege, the guild boss and the fight for the flags run at this time.
  expect([new Set(rows.map(({ avater }) => avater)).size, running.length]).toEqual([rows.length, 4]);
});
