/*
 * Tests how features plug into a role and the game: added fields, bonuses, looks and records,
 * daily values, scheduled events, and the storage keys of the items feature. A small sample
 * feature writes what it notices to the shared list `said`. The tests mostly read that list with
 * `splice(0)`, which also empties it, so each later check sees only new entries.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../src/net/Commands';
import { makePlayer } from '../../tests/player';
import { unixTime } from './base/clock';
import { makeRole, maxHpOf, recordOf } from './base/roles';
import { gameMasters } from './features/gm';
import { items } from './features/items';
import type { Feature } from './world/Game';

/**
 * Extends the type only; the values come from `fields` and `daily` below.
 */
declare module './base/records' {
  interface Role {
    favours: { made: number; granted: number };
    favoursToday: number;
  }
}

/** What the feature below has noticed. */
const said: unknown[] = [];
/** A feature that uses everything that a feature can add to a role. */
const favours: Feature = {
  fields: () => ({ favours: { made: 0, granted: 0 } }),
  daily: () => ({ favoursToday: 3 }),
  bonus: ({ favours: { made } }, column) => (column === 'hp' ? made * 10 : 0),
  looks: ({ favours: { made } }) => ({ titleId: made }),
  record: ({ favours: { made } }) => ({ favourNum: made }),
  start(game) {
    game.when('newDay', ({ role }) => said.push(`day ${role?.favoursToday}`));
    const fair = game.schedule('fair', {
      every: 600,
      lasts: 60,
      // `fair` may be used here because `begin` runs after `schedule` has returned. By then
      // `changesAt` is the end of the event, so the difference is 60.
      begin: () => said.push('begin', fair.changesAt - unixTime()),
      end: () => said.push('end'),
    });
  },
};

it('adds the fields of a feature to every role, and keeps saved values', () => {
  const { role } = makePlayer([favours], [], 0);
  const plain = maxHpOf(role);
  role.favours.made = 7;
  expect([maxHpOf(role), recordOf(role)]).toEqual([
    plain + 70,
    expect.objectContaining({ titleId: 7, favourNum: 7 }),
  ]);
  // The first role was saved without any of the fields, the second one without `granted`.
  expect(makeRole({ name: 'old' })).toMatchObject({ favours: { made: 0, granted: 0 }, favoursToday: 3 });
  // The nested `favours` must be merged, not replaced: `made` stays 2 while `granted` is filled in
  // with 0. The saved 1 also wins over the daily 3.
  const saved = JSON.parse('{ "favours": { "made": 2 }, "favoursToday": 1 }');
  expect(makeRole(saved)).toMatchObject({ favours: { made: 2, granted: 0 }, favoursToday: 1 });
});

it('begins days and scheduled events when a game master asks for it', () => {
  // Registered before the clock is faked, so that real timers return even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers());
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 12, 5) });
  const { role, say } = makePlayer([favours, gameMasters], [], 0);
  // On no map: the monsters rest, and the test is faster.
  role.sceneid = 0;
  role.favoursToday = 0;
  say('clock', 20, 35);
  vi.advanceTimersByTime(2000);
  // Changing the clock alone begins no day, so the 0 set above is still there.
  expect([said, role.favoursToday]).toEqual([[], 0]);
  say('day');
  // The daily value is already back at 3 when the listeners of `newDay` run.
  expect(said.splice(0)).toEqual(['day 3']);
  say('fair');
  vi.advanceTimersByTime(58_000);
  expect(said).toEqual(['begin', 60]);
  // 58 + 4 = 62 seconds, just past the 60 that the event lasts.
  vi.advanceTimersByTime(4000);
  expect(said.splice(0)).toEqual(['begin', 60, 'end']);
  say('fair');
  // The second call ends the event that the first one has begun.
  say('fair');
  expect(said.splice(0)).toEqual(['begin', 60, 'end']);
  // After an early end, the next regular time stays the same.
  vi.advanceTimersByTime(595_000);
  expect(said).toEqual([]);
  // The next begin thus lies between 595 and 605 seconds after the early end.
  vi.advanceTimersByTime(10_000);
  expect(said.splice(0)).toEqual(['begin', 60]);
});

it('opens a slot of the storage for each key, as long as there are closed slots', () => {
  const { role, ask, left } = makePlayer([items], [[1018173, 90]], 0);
  role.hp = 1;
  ask(Commands.C1710, 1, 5);
  expect([role.storage, ask(Commands.C1714), left()]).toEqual([5, 5, [[1018173, 85]]]);
  // Asks for 80 more, but only 75 slots are still closed: 85 - 75 leaves 10 keys.
  ask(Commands.C1710, 1, 80);
  expect([role.storage, left()]).toEqual([80, [[1018173, 10]]]);
});
