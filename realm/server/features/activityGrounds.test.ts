import { beforeEach, expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { firefox, grounds, pig, springGift, springs, TICKETS } from '../../content/features/days';
import { FLOOR_KILLS, PEERLESS } from '../../content/features/peerless';
import { activities } from '../../content/tables/daily';
import { arrivals, TOWN } from '../../content/tables/world';
import { calendar } from './calendar';
import { scene } from './scene';

const [UPPER, MIDDLE] = grounds[101];
const [[SPRING], [PASTURE]] = [grounds[106], grounds[115]];
const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);

/** A player in the realm so many minutes after noon. */
function at(minute: number, things: [number, number][] = []) {
  vi.useFakeTimers({ now: Date.UTC(2026, 11, 23, 4, minute) });
  const player = makePlayer([calendar, scene], things, 0);
  player.role.hp = 500;
  minutes(0.1);
  const go = (where: number) => {
    player.ask(Commands.C1510, where | (arrivals[where].x << 16), arrivals[where].y);
    return player.role.sceneid;
  };
  return { ...player, go };
}

beforeEach(() => () => vi.useRealTimers());

test('three tickets lead a layer down, and are gone', () => {
  const { go, left } = at(0, [[TICKETS[0], 4]]);
  expect([go(UPPER), go(MIDDLE), left()]).toEqual([UPPER, MIDDLE, [[TICKETS[0], 1]]]);
  expect([go(UPPER), go(MIDDLE)]).toEqual([UPPER, UPPER]);
});

test('the spring gives more at its sources, all of which can be reached', () => {
  const { game, role, go, left } = at(10);
  expect(springs.filter(([x, y]) => !game.world.isFree({ scene: SPRING, x, y }))).toEqual([]);
  expect(go(SPRING)).toBe(SPRING);
  const soak = () => {
    const before = role.exp;
    vi.advanceTimersByTime(5000);
    return role.exp - before;
  };
  const plain = soak();
  const [x, y, times] = springs[0];
  const gains = [0, 1].map((away) => {
    Object.assign(role, { x, y: y - away });
    return soak() / plain;
  });
  // The panel beside the player knows no more of the water.
  expect(gains).toEqual([times, 1]);
  minutes(8);
  expect([role.sceneid, left()]).toEqual([TOWN, springGift.map(([item, num]) => [item, num])]);
});

test('when the last pig has fallen, the fox comes once', () => {
  const { game, client, role, go, ask } = at(20);
  expect([go(PASTURE), ask(Commands.C2525)]).toEqual([PASTURE, 14]);
  // The map names none as living here: their marks would outlast them.
  ask(Commands.C1500);
  const marked = vi.mocked(client.send).mock.calls.flatMap(([command, write]) => {
    const bytes = new GameByteArray();
    if (command === Commands.C1531) write?.(bytes);
    bytes.pos = 0;
    return bytes.bytesAvailable > 0 && bytes.readUint16() === PASTURE ? [bytes.readUint16()] : [];
  });
  expect(marked).toEqual([0]);
  const there = (entry: number) =>
    [...game.world.things.values()].filter((one) => one.creature?.entry === entry && one.hp > 0);
  for (const { id } of there(pig.entry)) game.combat.hurt(id, 1e9, role.id);
  expect([there(firefox.entry).length, ask(Commands.C2525)]).toEqual([1, 0]);
  game.combat.hurt(there(firefox.entry)[0].id, 1e9, role.id);
  // All that the calendar promises besides gold.
  const [, [ingots, count]] = activities.find(({ id }) => id === 115)?.rewards ?? [];
  expect([...game.world.drops.values()].filter(({ itemId }) => itemId === ingots)).toHaveLength(count);
  minutes(8);
  expect([there(firefox.entry).length, role.sceneid]).toEqual([0, TOWN]);
});

test('whoever fells enough on a floor of the tower comes to the next, and is rewarded when he leaves', () => {
  const { game, client, role, go, ask } = at(40);
  const [first, second, third] = PEERLESS;
  expect([go(second), go(first)]).toEqual([TOWN, first]);
  const climb = () => {
    const guards = [...game.world.things.values()].filter(
      (one) => one.scene === role.sceneid && one.creature,
    );
    for (const { id } of guards.slice(0, FLOOR_KILLS)) game.combat.hurt(id, 1e9, role.id);
    return role.sceneid;
  };
  expect([climb(), climb(), ask(Commands.C2510)]).toEqual([second, third, 3]);
  const before = role.gold;
  minutes(8);
  game.world.events.emit('enterMap', client);
  expect([role.sceneid, role.gold - before]).toEqual([TOWN, 1500]);
  game.world.events.emit('enterMap', client);
  expect(role.gold - before).toBe(1500);
});

test('the top of the tower is won with as many guards as any floor, and said to be', () => {
  const { client, role, go, game, ask } = at(40);
  go(PEERLESS[0]);
  const top = PEERLESS.length;
  Object.assign(role, { sceneid: PEERLESS[top - 1], peerless: { floor: top, kills: 0, best: top } });
  const told = vi.spyOn(client, 'send').mockClear();
  const guards = [...game.world.things.values()].filter((one) => one.scene === role.sceneid && one.creature);
  const news = guards.map(({ id }) => {
    game.combat.hurt(id, 1e9, role.id);
    return told.mock.calls.filter(([command]) => command === Commands.C1409).length;
  });
  expect(news.slice(FLOOR_KILLS - 2, FLOOR_KILLS + 1)).toEqual([0, 1, 1]);
  expect([role.peerless.kills, ask(Commands.C2510)]).toEqual([FLOOR_KILLS, top]);
});
