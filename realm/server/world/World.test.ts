/*
 * Registers a failing and a working callback for a timer, a monster and an event, then advances
 * fake time to check that the working ones still run.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { makePlayer } from '../../../tests/player';
import { Kind } from '../base/things';

it('goes on after errors in timers, monsters and events, and logs each of them once a minute', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { game, client, role } = makePlayer([], [], 0);
  const { world } = game;
  const logError = vi.mocked(console.error).mockReturnValue();
  // The message changes with the time, so the limit on logging can't depend on equal messages.
  const fail = () => {
    throw new Error(`failed at ${Date.now()}`);
  };
  const runTimer = vi.fn();
  const moveSoldier = vi.fn();
  const hearEvent = vi.fn();

  game.every(1000, fail);
  game.every(1000, runTimer);
  world.fightInWar = ({ name }) => (name === 'broken' ? fail() : moveSoldier());
  const home = { x: role.x, y: role.y, reach: 3 };
  // Both stand on the player's map, since soldiers on maps without players don't act.
  for (const name of ['broken', 'good'])
    world.add({ kind: Kind.Monster, scene: role.sceneid, home, name, mind: 'soldier' });
  game.when('levelUp', fail);
  game.when('levelUp', hearEvent);
  vi.advanceTimersByTime(20_000);
  world.events.emit('levelUp', client);

  expect(runTimer.mock.calls.length).toBeGreaterThan(15);
  expect(moveSoldier.mock.calls.length).toBeGreaterThan(15);
  expect(hearEvent).toHaveBeenCalledOnce();
  expect(logError.mock.calls.map(([subject]) => subject).sort()).toEqual(['broken:', 'levelUp:', 'task:']);
  vi.advanceTimersByTime(60_000);
  // The three from before, plus `task:` and `broken:` again; `levelUp` was emitted only once.
  expect(logError).toHaveBeenCalledTimes(5);
  logError.mockClear();
});
