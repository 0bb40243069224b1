/*
 * Runs the calendar and the activity maps on a fake clock, and checks who gets in, what the maps
 * give, and what is left when they close. Each test starts just after the minute at which its
 * activity opens and acts through the commands of the client. Several then advance the clock by
 * eight minutes, past the end of the activity. Entries are judged by `role.sceneid`, so a refused
 * one shows as the map where the player was before.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { firefox, grounds, pig, springGift, springs, TICKETS } from '../../content/features/days';
import { FLOOR_KILLS, PEERLESS } from '../../content/features/peerless';
import { activities } from '../../content/tables/daily';
import { arrivals, scenes, TOWN } from '../../content/tables/world';
import { calendar } from './calendar';
import { scene } from './scene';

/** The first two maps of the chasm. */
const [UPPER, MIDDLE] = grounds[101];
const [SPRING] = grounds[106];
const [PASTURE] = grounds[115];
const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);

/** Makes a player on a server whose clock shows some minutes past noon. */
function startAt(minute: number, things: [number, number][] = []) {
  // Noon in UTC+8 is 4:00 in UTC, so `startAt(20)` means 12:20 there. The clock is faked before
  // `makePlayer`, so that the timers of the game run on it, too.
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 4, minute) });
  const player = makePlayer([calendar, scene], things, 0);
  player.role.hp = 500;
  // Six seconds, in which the calendar can open the activity of this minute.
  minutes(0.1);
  const go = (where: number) => {
    // The first number holds the map in its low 16 bits and x above them; y is sent separately.
    player.ask(Commands.C1510, where | (arrivals[where].x << 16), arrivals[where].y);
    return player.role.sceneid;
  };
  return { ...player, go };
}

// Vitest runs the function that a `beforeEach` callback returns after the test, even after a
// failed one.
beforeEach(() => () => vi.useRealTimers());

test('three tickets let a player into the next map of the chasm, and are used up', () => {
  const { go, left } = startAt(0, [[TICKETS[0], 4]]);
  // The upper map is free and the middle one costs three tickets, so one of the four is left.
  expect([go(UPPER), go(MIDDLE), left()]).toEqual([UPPER, MIDDLE, [[TICKETS[0], 1]]]);
  // One ticket is too few: the second `go` is refused, and the player stays on the upper map.
  expect([go(UPPER), go(MIDDLE)]).toEqual([UPPER, UPPER]);
});

test('the spring gives more experience on the cells of its sources, and players can reach all of them', () => {
  const { game, role, go, left } = startAt(10);
  expect(springs.filter(([x, y]) => !game.world.isFree({ scene: SPRING, x, y }))).toEqual([]);
  expect(go(SPRING)).toBe(SPRING);
  /** The experience that the player gets in five seconds. */
  const soak = () => {
    const before = role.exp;
    // As long as `SPRING_MS`, so each call covers exactly one payment.
    vi.advanceTimersByTime(5000);
    return role.exp - before;
  };
  const plain = soak();
  const [x, y, times] = springs[0];
  // First on the source itself, then one cell above it. A payment is 6 × level × times, so the
  // quotient is the factor of the cell as long as the level stays the same.
  const gains = [0, 1].map((cellsAway) => {
    Object.assign(role, { x, y: y - cellsAway });
    return soak() / plain;
  });
  expect(gains).toEqual([times, 1]);
  minutes(8);
  expect([role.sceneid, left()]).toEqual([TOWN, springGift.map(([item, num]) => [item, num])]);
});

test('an automatic fight finds every pig, because the player sees all of them from its places', () => {
  const { game, client, role, go, ask } = startAt(20);
  go(PASTURE);
  ask(Commands.C1500);
  const places = scenes.find(({ entry }) => entry === PASTURE)?.hangUpLsit as [number, number][];
  const missed = new Set([...game.world.things.values()].filter(({ creature }) => creature === pig));
  // Without this check, an empty pasture would pass the test.
  expect(missed.size).toBe(14);
  for (const [x, y] of places) {
    Object.assign(role, { x, y });
    // Gives the server time to update `client.seen` after the move.
    vi.advanceTimersByTime(1000);
    for (const one of missed) {
      // Deleting from a set while looping over it is allowed in JavaScript. A pig counts as found
      // once it has been seen from one place.
      if (client.seen.has(one.id)) missed.delete(one);
    }
  }
  expect([...missed].map(({ x, y }) => [x, y])).toEqual([]);
});

test('the fox comes once, when the last pig is dead', () => {
  const { game, client, role, go, ask } = startAt(20);
  expect([go(PASTURE), ask(Commands.C2525)]).toEqual([PASTURE, 14]);
  // The map lists no monsters here: their marks would stay after their deaths.
  ask(Commands.C1500);
  // Replays each C1531 message into a fresh buffer and reads the map, then the number of monsters.
  // Other commands write nothing, so their buffers stay empty and are skipped.
  const markedMonsters = vi.mocked(client.send).mock.calls.flatMap(([command, write]) => {
    const bytes = new GameByteArray();
    if (command === Commands.C1531) write?.(bytes);
    bytes.pos = 0;
    return bytes.bytesAvailable > 0 && bytes.readUint16() === PASTURE ? [bytes.readUint16()] : [];
  });
  expect(markedMonsters).toEqual([0]);
  // Counts by `hp`, as the pasture does, so a dead monster that is still in the world doesn't
  // matter.
  const living = (entry: number) =>
    [...game.world.things.values()].filter((one) => one.creature?.entry === entry && one.hp > 0);
  for (const { id } of living(pig.entry)) game.combat.hurt(id, 1e9, role.id);
  // The reply begins with the number of living pigs, so the 0 stands for them and not for the fox.
  expect([living(firefox.entry).length, ask(Commands.C2525)]).toEqual([1, 0]);
  game.combat.hurt(living(firefox.entry)[0].id, 1e9, role.id);
  // The fox drops the ingots that the calendar promises.
  const [, [ingots, count]] = activities.find(({ id }) => id === 115)?.rewards ?? [];
  expect([...game.world.drops.values()].filter(({ itemId }) => itemId === ingots)).toHaveLength(count);
  minutes(8);
  expect([living(firefox.entry).length, role.sceneid]).toEqual([0, TOWN]);
});

test('a player who kills enough guards goes up a floor of the tower, and gets his reward once, when he leaves', () => {
  const { game, client, role, go, ask } = startAt(40);
  const [first, second, third] = PEERLESS;
  // The second floor can't be entered from outside, so the player is still in town after the first
  // `go`.
  expect([go(second), go(first)]).toEqual([TOWN, first]);
  /** Kills as many guards as a floor needs. Returns the map on which the player is then. */
  const climb = () => {
    const guards = [...game.world.things.values()].filter(
      (one) => one.scene === role.sceneid && one.creature,
    );
    for (const { id } of guards.slice(0, FLOOR_KILLS)) game.combat.hurt(id, 1e9, role.id);
    return role.sceneid;
  };
  expect([climb(), climb(), ask(Commands.C2510)]).toEqual([second, third, 3]);
  // Read after the climbs, so that only the reward makes a difference.
  const before = role.gold;
  minutes(8);
  // The reward is tied to entering a map, so the test reports the arrival in town itself. The
  // second report must pay nothing.
  game.world.events.emit('enterMap', client);
  expect([role.sceneid, role.gold - before]).toEqual([TOWN, 1500]);
  game.world.events.emit('enterMap', client);
  expect(role.gold - before).toBe(1500);
});

test('the top of the tower needs as many kills as any floor, and the player is told when he has done it', () => {
  const { client, role, go, game, ask } = startAt(40);
  go(PEERLESS[0]);
  const top = PEERLESS.length;
  // Puts the player straight on the top floor with no kills, which saves climbing all the others.
  Object.assign(role, { sceneid: PEERLESS[top - 1], peerless: { floor: top, kills: 0, best: top } });
  const sent = vi.spyOn(client, 'send').mockClear();
  const guards = [...game.world.things.values()].filter((one) => one.scene === role.sceneid && one.creature);
  const noticesAfterKill = guards.map(({ id }) => {
    game.combat.hurt(id, 1e9, role.id);
    return sent.mock.calls.filter(([command]) => command === Commands.C1409).length;
  });
  // Entry i is the number of notices after kill i + 1, so these are the counts just before, at and
  // just after the kill that completes the floor.
  expect(noticesAfterKill.slice(FLOOR_KILLS - 2, FLOOR_KILLS + 1)).toEqual([0, 1, 1]);
  // All guards are dead by now, but the counter has stopped at `FLOOR_KILLS`.
  expect([role.peerless.kills, ask(Commands.C2510)]).toEqual([FLOOR_KILLS, top]);
});
