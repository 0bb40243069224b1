/*
 * Plays visits to dungeons and boss maps from entry to exit, through requests and world events.
 * `makeHealthyPlayer` builds a game with the chosen features, `ask` sends the requests, and the
 * tests compare the role, the bag and the monsters on a map. The steps of a test share their
 * state, so a refused entry that changed something would spoil the counts after it. Damage of 1e9
 * stands for a certain kill. Tests about waiting use fake timers, which `onTestFinished` sets back
 * for the next test.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import {
  CHALLENGE,
  HOME,
  HOME_KILLS,
  LAIR,
  ownBosses as ownBossRows,
  worldBosses as worldBossRows,
} from '../../content/features/bosses';
import {
  ALONE,
  GATHERING,
  MOST_ENERGY,
  realms,
  TOGETHER,
  TRIAL,
  TRIAL_TICKET,
} from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { TOWN } from '../../content/tables/scenes';
import type { Client } from '../base/Client';
import { monster } from '../base/things';
import { bossHome } from './bossHome';
import { hangUp } from './cross/hangUp';
import { demons } from './demons';
import { experience } from './experience';
import { newGuild } from './guilds/Guild';
import { guilds } from './guilds/guilds';
import { illusion } from './illusion';
import * as features from './index';
import { items } from './items';
import { ownBosses } from './ownBosses';
import { recharge } from './recharge';
import { scene } from './scene';
import { turns } from './turns';
import { worldBosses } from './worldBosses';

/** Number of bag slots for the rewards of an own boss (a boss whom a player fights alone). Money needs none. */
const OWN_BOSS_REWARDS = ownBossRows[0].rewards.length - 1;

/** The daily task that asks for killed bosses. */
const BOSS_TASK = 2;

type Player = ReturnType<typeof makePlayer>;

/** Makes a player who has enough health to enter a dungeon. */
const makeHealthyPlayer = (...options: Parameters<typeof makePlayer>): Player => {
  const player = makePlayer(...options);
  player.role.hp = 500;
  return player;
};

const enterTrial = (player: Player) => player.ask(Commands.C2222, 1);
/** Number of monsters on a map. */
const countMonsters = ({ game }: Player, where: number) =>
  [...game.world.things.values()].filter((one) => one.scene === where && one.creature).length;

/** Lets a player lose the connection and log in again. */
function reload({ game, client, role }: Omit<Player, 'meet'>, meet: Player['meet']) {
  // The old client gives up the role before `meet` makes a new one for it, so two clients don't
  // hold it at once. `beforeLogin` must come before `login`: it gets only the role, and can still
  // change the map on which the new client begins.
  game.world.events.emit('logout', client);
  client.role = null;
  const back = meet(role);
  game.world.events.emit('beforeLogin', role);
  game.world.events.emit('login', back.client);
  return back;
}

/** The ways in which a player can leave a dungeon. */
const exits: [way: string, leave: (player: Player) => void][] = [
  ['with the exit button', ({ ask }) => ask(Commands.C2227)],
  [
    'when he dies',
    ({ game, client, role }) => {
      game.combat.hurt(role.id, 1e9, 0);
      game.combat.revive(client, false);
    },
  ],
  [
    'with a teleport scroll',
    ({ game, client }) => {
      // This way out doesn't call `game.copies`, so the move to another map must itself end the
      // visit and bring the rewards.
      game.world.transfer(client, TOWN, 88, 109);
      game.world.enter(client);
    },
  ],
  [
    'when he loses the connection',
    ({ game, client, role }) => {
      // No `login` follows here. These two events alone must take the role out of the trial
      // ground, which isn't kept open for a lost connection as the map of the demons is.
      game.world.events.emit('logout', client);
      game.world.events.emit('beforeLogin', role);
    },
  ],
];

test.each(exits)(
  'a player who leaves the trial ground %s gets his rewards, and can enter again',
  (_way, leave) => {
    const player = makeHealthyPlayer([experience, scene], [], 0);
    const { game, client, role } = player;
    // Two entries are needed: the first visit leaves 1 and the second leaves 0, so going out
    // neither costs an entry nor returns one.
    Object.assign(role, { energy: 600, trialsLeft: 2, level: 20 });
    enterTrial(player);
    expect([role.sceneid, role.trialsLeft, countMonsters(player, TRIAL)]).toEqual([TRIAL, 1, 12]);
    for (const one of game.copies.visitOf(client)?.monsters.slice(0, 6) ?? [])
      game.combat.hurt(one.id, 1e9, role.id);
    leave(player);
    expect([role.sceneid, role.hp > 0, client.room, countMonsters(player, TRIAL)]).toEqual([
      TOWN,
      true,
      0,
      0,
    ]);
    expect(role.items.map(({ configId }) => configId)).toContain(12_001);
    enterTrial(player);
    expect([role.sceneid, role.trialsLeft]).toEqual([TRIAL, 0]);
  },
);

test('a player on the trial ground gets the full energy of a new day at midnight', () => {
  // The fake clock must run before the player is made, because timers that were started on the
  // real one wouldn't move with it. The 700 seconds below lead from 23:50 to 00:01:40, so midnight
  // falls into the visit.
  vi.useFakeTimers({ now: new Date('2026-05-01T23:50:00+08:00') });
  onTestFinished(() => void vi.useRealTimers());
  const player = makeHealthyPlayer([experience], [], 0);
  const { role, ask } = player;
  role.energy = 900;
  enterTrial(player);
  vi.advanceTimersByTime(700_000);
  // The 900 from before midnight no longer matter: what is left is counted from 1200.
  expect([role.sceneid, ask(Commands.C2226)]).toEqual([TRIAL, 1200 - 99]);
  ask(Commands.C2227);
  expect(role.energy).toBe(1200 - 99);
});

test('a ticket for the trial ground is refused only if the player has full energy and an entry', () => {
  const { ask, role, left } = makeHealthyPlayer([experience, items], [[TRIAL_TICKET, 2]], 0);
  role.energy = MOST_ENERGY;
  const use = () => ask(Commands.C1710, role.items[0].id, 1);
  use();
  expect([left(), ask(Commands.C1409) !== undefined]).toEqual([[[TRIAL_TICKET, 2]], true]);
  // One lack is enough to use a ticket. Here the entry is missing while the energy is full. Later
  // 100 energy are missing: the last ticket fills them up, and also raises the entries from 1 to
  // 2.
  role.trialsLeft = 0;
  use();
  expect([left(), role.trialsLeft]).toEqual([[[TRIAL_TICKET, 1]], 1]);
  role.energy -= 100;
  use();
  expect([left(), role.energy, role.trialsLeft]).toEqual([[], MOST_ENERGY, 2]);
});

test('nobody enters the trial ground without entries, without energy, or by travelling to its map', () => {
  const player = makeHealthyPlayer([experience, scene], [], 0);
  const { role } = player;
  Object.assign(role, { energy: 600, trialsLeft: 0 });
  enterTrial(player);
  expect(player.ask(Commands.C2220)).toBe(1);
  Object.assign(role, { energy: 0, trialsLeft: 1 });
  enterTrial(player);
  // Tries to get around the entry request. The first number holds the map in its low 16 bits and
  // 25 in the bits above them.
  player.ask(Commands.C1510, TRIAL | (25 << 16), 42);
  expect(role.sceneid).toBe(TOWN);
});

test('demons are called only with their tokens, and players leave their dungeon to the gathering place', () => {
  const player = makeHealthyPlayer([demons], [[13_998, 30]], 0);
  const { ask, role, left, game, client } = player;
  ask(Commands.C2381);
  expect(role.sceneid).toBe(TOWN);
  role.sceneid = GATHERING;
  ask(Commands.C2381);
  for (const [token, count] of [
    [13_998, 15],
    [13_998, 6],
    [13_998, -4],
    [13_999, 1],
    [13_998, 5],
  ])
    ask(Commands.C2380, token, count);
  // At most 20 demons fit: 15 are called, 15 + 6 = 21 is refused as a whole, and 15 + 5 = 20 is
  // possible. The negative count and the token that he doesn't have change nothing, so 30 - 20 =
  // 10 tokens remain.
  expect([countMonsters(player, ALONE), left()]).toEqual([20, [[13_998, 10]]]);
  game.copies.sendHome(client, 'timeUp');
  expect([role.sceneid, countMonsters(player, ALONE)]).toEqual([GATHERING, 0]);
  game.world.events.emit('teamDepart', client, [], []);
  expect(role.sceneid).toBe(TOGETHER);
});

test('a player who reloads the page goes on with his friends among the demons, and sees the state of the hunt', () => {
  const { client, role, game, ask, meet } = makeHealthyPlayer([demons], [[13_998, 1]], 0);
  const mate = meet({ id: 2, name: '乙', sceneid: GATHERING });
  role.sceneid = GATHERING;
  game.world.events.emit('teamDepart', client, [mate.client], []);
  ask(Commands.C2380, 13_998, 1);
  // Only the friend reconnects. The player is still inside, so the friend must come back into the
  // same room and not into a new copy.
  const back = reload(mate, meet);
  expect([back.role.sceneid, back.client.room, back.count(Commands.C2382)]).toEqual([
    TOGETHER,
    client.room,
    1,
  ]);
});

test('a player who reloads the page alone among the demons finds them as he has left them', () => {
  const player = makeHealthyPlayer([demons], [[13_998, 3]], 0);
  const { role, ask, meet } = player;
  role.sceneid = GATHERING;
  ask(Commands.C2381);
  ask(Commands.C2380, 13_998, 3);
  // Nobody is inside between the logout and the login. The copy must outlast this gap, or the
  // three demons that he has paid for would be lost.
  const back = reload(player, meet);
  expect([back.role.sceneid, countMonsters(player, ALONE), back.count(Commands.C2382)]).toEqual([
    ALONE,
    3,
    1,
  ]);
});

test('computer players of a team wait inside for a lost connection, but nobody moves them after they have left', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { client, role, game, meet } = makeHealthyPlayer([demons], [], 0);
  const friend = meet({ id: 2, name: '乙', hp: 500, sceneid: GATHERING });
  role.sceneid = GATHERING;
  const helper = [...game.world.things.values()].find(
    ({ mind, scene }) => mind === 'stroll' && scene === TOWN,
  );
  if (!helper) throw new Error('nobody strolls through the town');
  const depart = (...friends: Client[]) => game.world.events.emit('teamDepart', client, friends, [helper]);
  const state = () => [helper.scene, helper.mind];
  depart(friend.client);
  game.world.events.emit('logout', friend.client);
  // Must be read before `sendHome`, because `state` looks at the helper himself, who changes.
  const fighting = state();
  game.copies.sendHome(client, 'left');
  expect([fighting, state()]).toEqual([
    [TOGETHER, 'adventure'],
    [TOWN, 'stroll'],
  ]);
  // Now the player goes without his friend, and loses the connection himself. After 50 seconds the
  // helper still fights in the copy, waiting for him.
  depart();
  game.world.events.emit('logout', client);
  vi.advanceTimersByTime(50_000);
  expect(state()).toEqual([TOGETHER, 'adventure']);
  // The team breaks up, and its computer players go somewhere else.
  game.world.place(helper, { scene: GATHERING, x: 25, y: 36 });
  // At 70 seconds after the logout, the wait is over. The helper strolls again, but must stay on
  // the map where he is now instead of being taken back to the town.
  vi.advanceTimersByTime(20_000);
  expect(state()).toEqual([GATHERING, 'stroll']);
});

test('a key lets a player into the illusion once, and he leaves one map when he enters another', () => {
  const [lake, ruins] = realms;
  const player = makeHealthyPlayer(
    [illusion],
    [
      [lake.key, 1],
      [ruins.key, 1],
    ],
    0,
  );
  const { ask, role } = player;
  role.level = 10;
  // The player has no key 5, which gets 1. He has the other key, but level 10 is too low for it,
  // which gets 2. The same key works at level 40.
  expect([ask(Commands.C2720, 5), ask(Commands.C2720, ruins.key)]).toEqual([1, 2]);
  role.level = 40;
  expect([ask(Commands.C2720, lake.key), role.sceneid]).toEqual([0, lake.scene]);
  ask(Commands.C2720, ruins.key);
  // Entering the ruins closes the lake, so no monster remains there. His only lake key has already
  // let him in once, hence the 3.
  expect([role.sceneid, countMonsters(player, lake.scene), ask(Commands.C2720, lake.key)]).toEqual([
    ruins.scene,
    0,
    3,
  ]);
  ask(Commands.C2721);
  expect(role.sceneid).toBe(TOWN);
});

test('an own boss costs a token each time, but counts only when the player has killed it', () => {
  const player = makeHealthyPlayer([ownBosses], [[CHALLENGE, 3]], 0);
  const { ask, role, game, client, left } = player;
  role.level = 4;
  expect([ask(Commands.C2690, 1), role.sceneid]).toEqual([1, TOWN]);
  role.level = 30;
  ask(Commands.C2692, 1);
  ask(Commands.C2690, 1);
  // The player dies before the boss does. The token is gone, 3 - 1 = 2, but `ownBossesToday` stays
  // empty, so the lost fight doesn't count for the day.
  game.combat.hurt(role.id, 1e9, 0);
  expect([ask(Commands.C2691), role.ownBossesToday, left()]).toEqual([1, {}, [[CHALLENGE, 2]]]);
  game.combat.revive(client, false);
  ask(Commands.C2690, 1);
  const [boss] = game.copies.visitOf(client)?.monsters ?? [];
  game.combat.hurt(boss.id, 1e9, role.id);
  expect([ask(Commands.C2691), role.ownBossesToday, role.sceneid]).toEqual([0, { 1: 1 }, LAIR]);
  ask(Commands.C2694);
  expect([role.sceneid, left()[0], left().length]).toEqual([TOWN, [CHALLENGE, 1], 1 + OWN_BOSS_REWARDS]);
});

test('an own boss counts for all features that count killed bosses', () => {
  // Loads all features of the index, because the kill is read from four counters. Exactly 1 in
  // each also shows that none of them counts the boss twice.
  const player = makeHealthyPlayer(Object.values(features), [[CHALLENGE, 1]], 0);
  const { ask, role, game, client } = player;
  role.level = 30;
  ask(Commands.C2690, 1);
  for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  expect([role.turn.kills, role.ranks.kills, role.medal.bosses, role.lively.done[BOSS_TASK]]).toEqual([
    1, 1, 1, 1,
  ]);
});

test('a monster that dies elsewhere of the player’s poison does not count in his dungeon', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = makeHealthyPlayer([ownBosses], [[CHALLENGE, 1]], 0);
  role.level = 30;
  const deer = game.world.add({ ...monster(creatures[0], TOWN, { x: 50, y: 70, reach: 2 }), hp: 6 });
  // The poison belongs to the player, so the deer's death is his kill. With 6 health it dies
  // within 1500 milliseconds, when he is already in the lair. The visit must ignore it, as the
  // deer isn't one of its monsters.
  game.combat.buffs.add(deer.id, 1, 5000, role.id);
  ask(Commands.C2690, 1);
  vi.advanceTimersByTime(1500);
  const visit = game.copies.visitOf(client);
  expect([deer.hp, visit?.monsters.length, visit?.kills, role.ownBossesToday]).toEqual([0, 1, 0, {}]);
});

test.each([
  ['the hang-up map', Commands.C2561],
  ['the guild boss', Commands.C2330],
])(
  'a second request to enter the map of %s changes nothing, and the player still sees his drops there',
  (_what, enter) => {
    const player = makeHealthyPlayer([hangUp, guilds, recharge], [], 0);
    const { ask, role, game, client, say } = player;
    vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
    Object.assign(role, { rechargedToday: 1e6, guild: newGuild(40, '我会', '', role.name) });
    say('guildboss');
    ask(enter);
    const before = countMonsters(player, role.sceneid);
    ask(enter);
    // The first value shows that there were monsters to count. Without it, two requests that both
    // did nothing could pass with equal counts of 0.
    expect([before > 0, countMonsters(player, role.sceneid)]).toEqual([true, before]);
    game.world.dropFor(client, 12_001);
    game.world.enter(client);
    expect([...game.world.drops.keys()].every((id) => client.seen.has(id))).toBe(true);
  },
);

test('a world boss belongs to its first attacker, then to the player who kills that one', () => {
  const player = makeHealthyPlayer([worldBosses, turns], [], 0);
  const { ask, role, game, client } = player;
  const [row] = worldBossRows;
  expect([ask(Commands.C2700, 1), role.sceneid]).toEqual([1, TOWN]);
  role.level = 40;
  expect([ask(Commands.C2700, 1), role.sceneid, role.worldBoss.used]).toEqual([0, row.scene, 1]);
  const things = [...game.world.things.values()].filter(({ room }) => room === client.room);
  const boss = things.find(({ entry }) => entry === row.creature.entry);
  const rival = things.find(({ job }) => job);
  if (!boss || !rival) throw new Error('the boss or its attacker is missing');
  // One point of damage is enough to own the boss. Whoever kills the owner takes the boss over,
  // even without having touched it.
  game.combat.hurt(boss.id, 1, rival.id);
  expect(boss.belongId).toBe(rival.id);
  game.combat.hurt(rival.id, 1e9, role.id);
  expect(boss.belongId).toBe(role.id);
  game.combat.hurt(role.id, 1e9, boss.id);
  game.combat.revive(client, false);
  // The copy is closed after its last player, so the next visit begins with a new boss.
  expect([role.sceneid, countMonsters(player, row.scene), boss.belongId]).toEqual([TOWN, 0, 0]);
  ask(Commands.C2700, 1);
  ask(Commands.C2706);
  // The visits add up: one ended with his death, one just now, and the third still answers 0. The
  // fourth is refused with 4.
  expect([ask(Commands.C2700, 1), ask(Commands.C2706), ask(Commands.C2700, 1)]).toEqual([0, 0, 4]);
});

test('a killed boss counts for its owner, even if somebody else has struck the last blow', () => {
  const { ask, role, game, client } = makeHealthyPlayer([worldBosses, bossHome, turns], [], 0);
  role.level = 40;
  ask(Commands.C2700, 1);
  const things = [...game.world.things.values()].filter(({ room }) => room === client.room);
  const boss = things.find(({ bosstype }) => bosstype);
  const rival = things.find(({ job }) => job);
  if (!boss || !rival) throw new Error('the boss or its attacker is missing');
  // This blow takes only 1 health but makes the player the owner. The rival kills the boss, yet
  // `bossKills` goes by the owner.
  game.combat.hurt(boss.id, 1, role.id);
  game.combat.hurt(boss.id, 1e9, rival.id);
  expect(role.bossKills).toBe(1);
});

test('guild members come to help at every boss, even if the last one died before they had come', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = makeHealthyPlayer([worldBosses, turns], [], 0);
  Object.assign(role, { level: 99, guild: newGuild(40, '我会', '', role.name) });
  role.turn.level = 9;
  /** Calls for help at a boss, then kills it. Returns how many have come. */
  const callForHelp = (id: number) => {
    ask(Commands.C2700, id);
    // Counts fighters with a `job` who are in a copy, since room 0 is left out. Those who are
    // there from the start are in `before`, and are subtracted.
    const countPeople = () => [...game.world.things.values()].filter(({ room, job }) => room && job).length;
    const before = countPeople();
    ask(Commands.C2705);
    vi.advanceTimersByTime(5000);
    const came = countPeople() - before;
    const [boss] = game.copies.visitOf(client)?.monsters ?? [];
    // The boss dies soon after the call, and one more second lets the world react before the
    // player leaves. If anything of this call remained, the next boss would get no help.
    game.combat.hurt(boss.id, 1e9, role.id);
    vi.advanceTimersByTime(1000);
    ask(Commands.C2706);
    return came;
  };
  expect([callForHelp(1), callForHelp(2)]).toEqual([1, 1]);
});

test('a guild hears at once when a member calls for help, and when the boss is dead', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = makeHealthyPlayer([worldBosses, turns], [], 0);
  Object.assign(role, { level: 99, guild: newGuild(40, '我会', '', role.name) });
  ask(Commands.C2700, 2);
  const send = vi.mocked(client.send);
  // Drops the messages from before the call for help, so that the lists are counted from 0.
  send.mockClear();
  const countLists = () => send.mock.calls.filter(([command]) => command === Commands.C2707).length;
  ask(Commands.C2705);
  // No time has passed since the call, so the list can't wait for a timer. The 2 below includes
  // this one.
  expect(countLists()).toBe(1);
  const [boss] = game.copies.visitOf(client)?.monsters ?? [];
  game.combat.hurt(boss.id, 1e9, role.id);
  vi.advanceTimersByTime(1000);
  expect(countLists()).toBe(2);
});

test('a dungeon stays open as long as a called demon is alive', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = makeHealthyPlayer([demons], [[13_998, 5]], 0);
  role.sceneid = GATHERING;
  ask(Commands.C2381);
  ask(Commands.C2380, 13_998, 1);
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  // Twelve minutes with a living demon don't close the map, though six are enough once it is dead.
  minutes(12);
  expect(role.sceneid).toBe(ALONE);
  for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  minutes(6);
  expect(role.sceneid).toBe(GATHERING);
});

test('a player can enter the home of the bosses twice a day, after he has killed enough bosses', () => {
  const player = makeHealthyPlayer([bossHome, turns], [], 0);
  const { ask, role, game, client } = player;
  // Without enough kills the answer is 3. After two visits it is 1, although he then has more
  // kills than he needs.
  expect([ask(Commands.C2133), role.sceneid]).toEqual([3, TOWN]);
  role.bossKills = HOME_KILLS;
  for (let visit = 0; visit < 2; visit++) {
    expect([ask(Commands.C2133), role.sceneid, countMonsters(player, HOME)]).toEqual([0, HOME, 4]);
    const [first] = game.copies.visitOf(client)?.monsters ?? [];
    game.combat.hurt(first.id, 1e9, role.id);
    ask(Commands.C2134);
    // The kills open the map but aren't spent. Each visit adds its own: `HOME_KILLS + 1` after the
    // first, `HOME_KILLS + 2` after the second.
    expect([role.sceneid, role.bossKills]).toEqual([TOWN, HOME_KILLS + visit + 1]);
  }
  expect([ask(Commands.C2133), role.sceneid]).toEqual([1, TOWN]);
});
