import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../src/net/Commands';
import { makePlayer } from '../../tests/player';
import { unixTime } from './base/clock';
import { makeRole, maxHpOf, recordOf } from './base/roles';
import { gameMasters } from './features/gm';
import { items } from './features/items';
import type { Feature } from './world/Game';

declare module './base/records' {
  interface Role {
    wishes: { made: number; granted: number };
    wishesToday: number;
  }
}

const said: unknown[] = [];
const wishes: Feature = {
  fields: () => ({ wishes: { made: 0, granted: 0 } }),
  daily: () => ({ wishesToday: 3 }),
  bonus: ({ wishes: { made } }, column) => (column === 'hp' ? made * 10 : 0),
  looks: ({ wishes: { made } }) => ({ titleId: made }),
  record: ({ wishes: { made } }) => ({ wishNum: made }),
  start(game) {
    game.when('day', ({ role }) => said.push(`day ${role?.wishesToday}`));
    const fair = game.comesRound('fair', {
      every: 600,
      lasts: 60,
      begin: () => said.push('begin', fair.changesAt - unixTime()),
      end: () => said.push('end'),
    });
  },
};

it('gives every role what a feature adds, and keeps what it has', () => {
  const { role } = makePlayer([wishes], [], 0);
  const plain = maxHpOf(role);
  role.wishes.made = 7;
  expect([maxHpOf(role), recordOf(role)]).toEqual([
    plain + 70,
    expect.objectContaining({ titleId: 7, wishNum: 7 }),
  ]);
  // Saved before there were wishes, and before they were granted.
  expect(makeRole({ name: 'old' })).toMatchObject({ wishes: { made: 0, granted: 0 }, wishesToday: 3 });
  const saved = JSON.parse('{ "wishes": { "made": 2 }, "wishesToday": 1 }');
  expect(makeRole(saved)).toMatchObject({ wishes: { made: 2, granted: 0 }, wishesToday: 1 });
});

it('turns the day and the timetables when a game master says so', () => {
  onTestFinished(() => void vi.useRealTimers());
  vi.useFakeTimers({ now: new Date(2026, 4, 1, 12, 5) });
  const { role, say } = makePlayer([wishes, gameMasters], [], 0);
  // Nothing moves where nobody is.
  role.sceneid = 0;
  role.wishesToday = 0;
  say('clock', 20, 35);
  vi.advanceTimersByTime(2000);
  expect([said, role.wishesToday]).toEqual([[], 0]);
  say('day');
  expect(said.splice(0)).toEqual(['day 3']);
  say('fair');
  vi.advanceTimersByTime(58_000);
  expect(said).toEqual(['begin', 60]);
  vi.advanceTimersByTime(4000);
  expect(said.splice(0)).toEqual(['begin', 60, 'end']);
  say('fair');
  say('fair');
  expect(said.splice(0)).toEqual(['begin', 60, 'end']);
  // Its end doesn’t bring the next time forward.
  vi.advanceTimersByTime(595_000);
  expect(said).toEqual([]);
  vi.advanceTimersByTime(10_000);
  expect(said.splice(0)).toEqual(['begin', 60]);
});

it('opens a cell of the storage for each key, as far as there are cells', () => {
  const { role, ask, left } = makePlayer([items], [[1018173, 90]], 0);
  role.hp = 1;
  ask(Commands.C1710, 1, 5);
  expect([role.storage, ask(Commands.C1714), left()]).toEqual([5, 5, [[1018173, 85]]]);
  ask(Commands.C1710, 1, 80);
  expect([role.storage, left()]).toEqual([5, [[1018173, 85]]]);
});
