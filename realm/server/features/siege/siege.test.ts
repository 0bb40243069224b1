/*
 * Plays whole sieges with one player and checks soldiers, gates, scores, attack modes, rewards and
 * red bags. Each test gets a new game from `join`; there `say('siege')` begins a siege and the
 * next such call ends it. `go` moves the player between maps, which brings the soldiers when a
 * siege is open, and a hit of 1e9 stands for a kill. The holder of the city and `role.siege` carry
 * over from step to step, so the order of the steps matters.
 */
import { expect, test, vi } from 'vitest';
import { Commands } from '../../../../src/net/Commands';
import { GameByteArray } from '../../../../src/net/GameByteArray';
import { makePlayer } from '../../../../tests/player';
import { CITY, gates, PALACE } from '../../../content/features/siege';
import { TOWN } from '../../../content/tables/scenes';
import { PkMode } from '../../base/pkModes';
import { Kind } from '../../base/things';
import { newGuild } from '../guilds/Guild';
import { letters } from '../letters';
import { revival } from '../revival';
import { TOWN_GUILDS } from './Army';
import { siege } from './siege';

// No timer fires until a test advances the clock. This keeps scores exact: a broken gate gives 60,
// with no points for staying added.
vi.useFakeTimers();
/** Shortly after the last siege has ended. */
vi.setSystemTime(1_700_000_100_000 + 700_000 - (1_700_000_100_000 % 900_000));

function join() {
  const player = makePlayer([letters, revival, siege], [], 0);
  const { game, client, role } = player;
  // Guild 40 isn't one of `TOWN_GUILDS`, so the player begins as an enemy of all soldiers and may
  // break the gates.
  Object.assign(role, { hp: 5000, name: '我', guild: newGuild(40, '我会', '', '我') });
  const go = (scene: number) => {
    game.world.transfer(client, scene, 25, 42);
    game.world.enter(client);
  };
  const people = (scene: number) =>
    [...game.world.things.values()].filter(
      (one) => one.kind === Kind.Player && one.scene === scene && one.hp > 0,
    );
  return { ...player, go, people };
}

test('soldiers fight for the city while players are there, and everybody leaves when the siege ends', () => {
  const { say, role, go, people, ask, game } = join();
  say('siege');
  expect(people(CITY)).toHaveLength(0);
  // Entering musters 13 fields times 8 = 104 soldiers, and 4 guards in the palace. The player
  // himself isn't among `things`.
  go(CITY);
  expect([people(CITY).length, people(PALACE).length]).toEqual([104, 4]);
  const crowd = people(CITY).filter((one) =>
    gates.some((gate) => Math.hypot(gate.x - one.x, gate.y - one.y) < 3),
  );
  expect([crowd.length, new Set(people(CITY).map(({ name }) => name)).size]).toEqual([0, 104]);
  const gate = [...game.world.things.values()].find(({ entry }) => entry === gates[0].entry);
  game.combat.hurt(gate?.id ?? 0, 1e9, role.id);
  expect(role.siege.score).toBe(60);
  // Reward 13 is bit 12 of `taken`. The second claim finds the bit set and gives nothing.
  ask(Commands.C1930, 13);
  ask(Commands.C1930, 13);
  expect([role.siege.taken, role.items.length]).toEqual([1 << 12, 0]);
  say('siege');
  expect([role.sceneid, people(CITY).length]).toEqual([TOWN, 0]);
  // In the next siege the score begins at 0 again, and the player is told.
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
  // `begin` resets only the roles in `roles.all`, hence the mock. The score goes from 60 to 0, and
  // `taken` loses bit 12 because only `FIRST_GIFT` is kept.
  say('siege');
  expect([ask(Commands.C1929), ask(Commands.C1930, 0)]).toEqual([0, 0]);
});

test('nobody breaks the gates of the guild that holds the city, and the rule changes with the holder', () => {
  const { say, role, go, game, people } = join();
  // The third town guild holds the city in a new realm, so `mayHurt` refuses his blows at the
  // gates.
  role.guild = newGuild(TOWN_GUILDS[2].id, TOWN_GUILDS[2].name, '', '我');
  say('siege');
  go(CITY);
  const gateHealths = () =>
    gates.map(({ entry }) => [...game.world.things.values()].find((one) => one.entry === entry)?.hp ?? 0);
  const strike = (entry: number) => {
    const gate = [...game.world.things.values()].find((one) => one.entry === entry);
    game.combat.hurt(gate?.id ?? 0, 1e9, role.id);
  };
  const full = gateHealths();
  strike(gates[0].entry);
  expect([gateHealths(), role.siege.score]).toEqual([full, 0]);
  // Another guild takes the city.
  const others = newGuild(40, '我会', '', '我');
  role.guild = others;
  go(PALACE);
  for (const { id } of people(PALACE)) game.combat.hurt(id, 1e9, role.id);
  // Long enough for one `update`, which finds guild 40 alone in the palace and makes it the
  // holder.
  vi.advanceTimersByTime(2500);
  strike(gates[0].entry);
  role.guild = newGuild(TOWN_GUILDS[2].id, TOWN_GUILDS[2].name, '', '我');
  strike(gates[1].entry);
  expect(gateHealths()).toEqual([full[0], 0, full[2]]);
});

test('a dead player stays in the siege, and gets back his attack mode when he leaves it', () => {
  const { say, role, go, game, client, ask } = join();
  say('siege');
  client.setPkMode(PkMode.All);
  for (const scene of [CITY, PALACE]) {
    go(scene);
    expect(client.pkMode).toBe(PkMode.Guild);
    game.combat.hurt(role.id, 1e9, 0);
    ask(Commands.C1614, 0);
    expect([role.hp > 0, role.sceneid, role.x, role.y]).toEqual([true, CITY, 88, 109]);
  }
  go(TOWN);
  expect(client.pkMode).toBe(PkMode.All);
  // He goes from one war to another. The end of the first one mustn't change the mode of the second one.
  go(CITY);
  client.imposePkMode(PkMode.Sides);
  // Leaving the city restores only from `PkMode.Guild`, so the mode imposed since then stays.
  go(TOWN);
  expect(client.pkMode).toBe(PkMode.Sides);
  client.restorePkMode(PkMode.Sides);
  expect(client.pkMode).toBe(PkMode.All);
  // Without a guild he can't go back.
  role.guild = null;
  // `travel` is used here because `go` transfers him directly.
  game.travel(client, CITY, 88, 109);
  expect(role.sceneid).toBe(TOWN);
});

test('a guild gets the city when it is the only one in the palace', () => {
  const { say, role, go, people, sign, game, client, ask, meet } = join();
  say('siege');
  go(CITY);
  go(PALACE);
  // The guards still live, so two guilds are in the palace and the holder stays.
  vi.advanceTimersByTime(2500);
  expect(sign(48, 3)).toBe('0');
  for (const { id } of people(PALACE)) game.combat.hurt(id, 1e9, role.id);
  vi.advanceTimersByTime(2500);
  vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
  role.letters = [];
  // A fixed score replaces the points from the fight, so that exactly one score reward is due
  // later.
  role.siege.score = 60;
  const reminded = vi.spyOn(client, 'sendSigned');
  say('siege');
  expect(sign(48, 3)).toBe('20');
  expect(reminded).toHaveBeenCalledWith(18, 3, expect.anything());
  // Other players see in their lists who has taken a red bag.
  const { count } = meet({ id: 2, name: '客' });
  ask(Commands.C2450);
  expect(count(Commands.C2451)).toBe(1);
  // Only the winners are told of the red bags.
  reminded.mockClear();
  const { guild } = role;
  role.guild = newGuild(41, '他会', '', '我');
  // This beginning resets the score of 60 and posts the letter for it; the end then finds 0 and
  // posts nothing. `refill` also clears the takers, so only his guild keeps him from being told.
  say('siege');
  say('siege');
  expect(reminded).not.toHaveBeenCalled();
  role.guild = guild;
  // The client is told the holder's members, also when it is a guild of players.
  const told: string[] = [];
  // Runs each message's writer on a fresh byte array, so that the text in `C1928` can be searched.
  vi.mocked(client.send).mockImplementation((command, write) => {
    const bytes = new GameByteArray();
    write?.(bytes);
    if (command === Commands.C1928) told.push(Buffer.from(bytes.buffer).toString());
  });
  ask(Commands.C1928);
  expect(told.join()).toContain(role.name);
  // A reward that he hasn't claimed comes in a letter when the next siege begins.
  say('siege');
  expect(role.letters.map(({ title }) => title)).toEqual(['参与奖励', '占城公会奖励', '积分奖励']);
});
