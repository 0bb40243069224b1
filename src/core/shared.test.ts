/*
 * Checks table lookups, conversions between Unix seconds and server dates, and countdowns. The
 * tests share one server object and a fake system date. They set `serverTime` first, because later
 * readings are that value plus the time by which the fake date has advanced since.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Clock } from '../engine';
import type { Table } from './ConfigData';
import { GConst } from './GConst';
import { allBy, firstBy } from './lookups';
import { Scope } from './Scope';
import { dayStart, isToday, serverDate, serverTimeAt, todayAt } from './serverDate';
import { dateText } from './texts/times';

const server = GConst.MY_LOGIN_INFO;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 });
});
afterEach(() => {
  // The server object outlives a test, and one test sets its zone to -5.
  server.zone = 8;
  vi.useRealTimers();
});

it('finds rows by the values of their columns, in the order of the table', () => {
  const rows: Table<{ id: number; kind: number; name: string; cost: number[] }> = {
    3: { id: 3, kind: 1, name: 'c', cost: [] },
    1: { id: 1, kind: 1, name: 'a', cost: [] },
    12: { id: 12, kind: 2, name: 'a', cost: [] },
  };
  // Row 3 is written first, but JavaScript lists whole-number keys in ascending order, so row 1
  // comes first.
  expect(allBy(rows, { kind: 1 }).map(({ id }) => id)).toEqual([1, 3]);
  expect(firstBy(rows, { name: 'a' })?.id).toBe(1);
  expect(firstBy(rows, { name: 'a', kind: 2 })?.id).toBe(12);
  expect([firstBy(rows, { kind: 3 }), allBy(rows, { kind: 3 })]).toEqual([undefined, []]);
});

it('writes and reads times in the time zone of the server, not of the device', () => {
  // Saturday, 20:30 in UTC.
  server.serverTime = Date.UTC(2026, 1, 28, 20, 30) / 1000;
  expect(serverDate()).toEqual({
    year: 2026,
    month: 3,
    day: 1,
    weekday: 0,
    hours: 4,
    minutes: 30,
    seconds: 0,
  });
  expect([serverDate().weekday, dateText(server.serverTime)]).toEqual([0, '2026-03-01 04:30:00']);
  expect(serverTimeAt(serverDate(), 4, 30)).toBe(server.serverTime);
  expect(todayAt('05:00') - server.serverTime).toBe(1800);
  expect([todayAt('0500'), dayStart() - 1, dayStart(1)].map(isToday)).toEqual([true, false, false]);
  server.zone = -5;
  expect([serverDate().weekday, serverDate().hours]).toEqual([6, 15]);
});

it('counts down by the server’s clock, also after the page was asleep, and ends once', () => {
  const scope = new Scope({});
  /** The seconds that the countdown has shown, and 'over' for its end. */
  const shown: (number | string)[] = [];
  const show = (left: number) => shown.push(left);
  // Moves the date by the full time but steps the clock only once, like a page that wakes up.
  const pass = (seconds: number) => {
    vi.setSystemTime(Date.now() + seconds * 1000);
    Clock.step(250);
  };
  server.serverTime = 500;
  pass(0.9);
  expect(server.serverTime).toBe(500);
  server.serverTime = 500;
  scope.countdown(560, show);
  scope.countdown(510, show, () => shown.push('over'));
  // The server's time becomes 501, 507, 527 and 528. The countdown to 510 has replaced the one to
  // 560, so 59 doesn't appear. It shows 9 and 3, ends at 527 with 0, and stays silent at 528.
  for (const seconds of [1, 6, 20, 1]) pass(seconds);
  expect(shown).toEqual([60, 10, 9, 3, 0, 'over']);

  shown.length = 0;
  scope.countdown(server.serverTime + 5, show, () => shown.push('over'));
  scope.release();
  pass(9);
  expect(shown).toEqual([5]);
});
