import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { teams } from './teams';

it('waits for who loads the page anew, and goes on without who stays away', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { client, role, ask } = makePlayer([teams], [], 0);
  const beAway = (seconds: number) => {
    client.role = null;
    vi.advanceTimersByTime(seconds * 1000);
    client.role = role;
    return ask(Commands.C1841);
  };
  ask(Commands.C1830, 1, '远行');
  const team = ask(Commands.C1841);
  expect(team).toBeGreaterThan(0);
  expect([beAway(20), beAway(70)]).toEqual([team, 0]);
});
