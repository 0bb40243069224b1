import { expect, onTestFinished, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import {
  CHALLENGE,
  worldBosses as giants,
  HOME,
  HOME_KILLS,
  LAIR,
  ownBosses as lords,
} from '../../content/features/bosses';
import { ALONE, GATHERING, realms, TOGETHER, TRIAL } from '../../content/features/copies';
import { creatures } from '../../content/tables/creatures';
import { TOWN } from '../../content/tables/scenes';
import { monster } from '../base/things';
import { bossHome } from './bossHome';
import { hangUp } from './cross/hangUp';
import { demons } from './demons';
import { experience } from './experience';
import { newGuild } from './guilds/Guild';
import { guilds } from './guilds/guilds';
import { illusion } from './illusion';
import * as features from './index';
import { ownBosses } from './ownBosses';
import { recharge } from './recharge';
import { scene } from './scene';
import { turns } from './turns';
import { worldBosses } from './worldBosses';

/** Money doesn't go into the pack. */
const ownRewards = lords[0].rewards.length - 1;

/** The daily task that asks for them. */
const LORDS = 2;

type Player = ReturnType<typeof makePlayer>;

const alive = (...about: Parameters<typeof makePlayer>): Player => {
  const player = makePlayer(...about);
  player.role.hp = 500;
  return player;
};

const enter = (player: Player) => player.ask(Commands.C2222, 1);
const monsters = ({ game }: Player, where: number) =>
  [...game.world.things.values()].filter((one) => one.scene === where && one.creature).length;

const ways: [way: string, leave: (player: Player) => void][] = [
  ['by the button', ({ ask }) => ask(Commands.C2227)],
  [
    'when he falls',
    ({ game, client, role }) => {
      game.combat.hurt(role.id, 1e9, 0);
      game.combat.revive(client, false);
    },
  ],
  [
    'by a scroll',
    ({ game, client }) => {
      game.world.transfer(client, TOWN, 88, 109);
      game.world.enter(client);
    },
  ],
  [
    'without a connection',
    ({ game, client, role }) => {
      game.world.events.emit('logout', client);
      game.world.events.emit('beforeLogin', role);
    },
  ],
];

test.each(ways)(
  'a player leaves the trial ground %s, keeps what he has won, and can enter again',
  (_way, leave) => {
    const player = alive([experience, scene], [], 0);
    const { game, client, role } = player;
    Object.assign(role, { energy: 600, trialsLeft: 2, level: 20 });
    enter(player);
    expect([role.sceneid, role.trialsLeft, monsters(player, TRIAL)]).toEqual([TRIAL, 1, 12]);
    for (const one of game.copies.visitOf(client)?.monsters.slice(0, 6) ?? [])
      game.combat.hurt(one.id, 1e9, role.id);
    leave(player);
    expect([role.sceneid, role.hp > 0, client.room, monsters(player, TRIAL)]).toEqual([TOWN, true, 0, 0]);
    expect(role.items.map(({ configId }) => configId)).toContain(12_001);
    enter(player);
    expect([role.sceneid, role.trialsLeft]).toEqual([TRIAL, 0]);
  },
);

test('a day that begins on the trial ground brings its energy, whatever was spent before', () => {
  vi.useFakeTimers({ now: new Date('2026-05-01T23:50:00+08:00') });
  onTestFinished(() => void vi.useRealTimers());
  const player = alive([experience], [], 0);
  const { role, ask } = player;
  role.energy = 900;
  enter(player);
  vi.advanceTimersByTime(700_000);
  expect([role.sceneid, ask(Commands.C2226)]).toEqual([TRIAL, 1200 - 99]);
  ask(Commands.C2227);
  expect(role.energy).toBe(1200 - 99);
});

test('the trial ground lets nobody in without entries or energy, nor past its feature', () => {
  const player = alive([experience, scene], [], 0);
  const { role } = player;
  Object.assign(role, { energy: 600, trialsLeft: 0 });
  enter(player);
  expect(player.ask(Commands.C2220)).toBe(1);
  Object.assign(role, { energy: 0, trialsLeft: 1 });
  enter(player);
  player.ask(Commands.C1510, TRIAL | (25 << 16), 42);
  expect(role.sceneid).toBe(TOWN);
});

test('demons come for their tokens alone, and their copy leads back to the gathering place', () => {
  const player = alive([demons], [[13_998, 30]], 0);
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
  expect([monsters(player, ALONE), left()]).toEqual([20, [[13_998, 10]]]);
  game.copies.sendHome(client, 'timeUp');
  expect([role.sceneid, monsters(player, ALONE)]).toEqual([GATHERING, 0]);
  game.world.events.emit('teamDepart', client, [], []);
  expect(role.sceneid).toBe(TOGETHER);
});

test('a key opens the illusion realm once, and whoever goes on to another map leaves the first', () => {
  const [lake, ruins] = realms;
  const player = alive(
    [illusion],
    [
      [lake.key, 1],
      [ruins.key, 1],
    ],
    0,
  );
  const { ask, role } = player;
  role.level = 10;
  expect([ask(Commands.C2720, 5), ask(Commands.C2720, ruins.key)]).toEqual([1, 2]);
  role.level = 40;
  expect([ask(Commands.C2720, lake.key), role.sceneid]).toEqual([0, lake.scene]);
  ask(Commands.C2720, ruins.key);
  expect([role.sceneid, monsters(player, lake.scene), ask(Commands.C2720, lake.key)]).toEqual([
    ruins.scene,
    0,
    3,
  ]);
  ask(Commands.C2721);
  expect(role.sceneid).toBe(TOWN);
});

test('a boss of his own costs a player a token, but only the victory counts', () => {
  const player = alive([ownBosses], [[CHALLENGE, 3]], 0);
  const { ask, role, game, client, left } = player;
  role.level = 4;
  expect([ask(Commands.C2690, 1), role.sceneid]).toEqual([1, TOWN]);
  role.level = 30;
  ask(Commands.C2692, 1);
  ask(Commands.C2690, 1);
  game.combat.hurt(role.id, 1e9, 0);
  expect([ask(Commands.C2691), role.ownBossesToday, left()]).toEqual([1, {}, [[CHALLENGE, 2]]]);
  game.combat.revive(client, false);
  ask(Commands.C2690, 1);
  const [boss] = game.copies.visitOf(client)?.monsters ?? [];
  game.combat.hurt(boss.id, 1e9, role.id);
  expect([ask(Commands.C2691), role.ownBossesToday, role.sceneid]).toEqual([0, { 1: 1 }, LAIR]);
  ask(Commands.C2694);
  expect([role.sceneid, left()[0], left().length]).toEqual([TOWN, [CHALLENGE, 1], 1 + ownRewards]);
});

test('a boss of his own is a lord wherever lords are counted', () => {
  const player = alive(Object.values(features), [[CHALLENGE, 1]], 0);
  const { ask, role, game, client } = player;
  role.level = 30;
  ask(Commands.C2690, 1);
  for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  expect([role.turn.kills, role.ranks.kills, role.medal.bosses, role.lively.done[LORDS]]).toEqual([
    1, 1, 1, 1,
  ]);
});

test('nobody wins in his copy by what his poison strikes down elsewhere', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = alive([ownBosses], [[CHALLENGE, 1]], 0);
  role.level = 30;
  const deer = game.world.add({ ...monster(creatures[0], TOWN, { x: 50, y: 70, reach: 2 }), hp: 6 });
  game.combat.buffs.add(deer.id, 1, 5000, role.id);
  ask(Commands.C2690, 1);
  vi.advanceTimersByTime(1500);
  const visit = game.copies.visitOf(client);
  expect([deer.hp, visit?.monsters.length, visit?.kills, role.ownBossesToday]).toEqual([0, 1, 0, {}]);
});

test.each([
  ['the wilds', Commands.C2561],
  ['the guilds’ boss', Commands.C2330],
])(
  'who asks once more to be let in to %s finds all as it was, and what falls for him lies there',
  (_what, enter) => {
    const player = alive([hangUp, guilds, recharge], [], 0);
    const { ask, role, game, client, say } = player;
    vi.spyOn(game.roles, 'all', 'get').mockReturnValue([role]);
    Object.assign(role, { rechargedToday: 1e6, guild: newGuild(40, '我会', '', role.name) });
    say('guildboss');
    ask(enter);
    const before = monsters(player, role.sceneid);
    ask(enter);
    expect([before > 0, monsters(player, role.sceneid)]).toEqual([true, before]);
    game.world.dropFor(client, 12_001);
    game.world.enter(client);
    expect([...game.world.drops.keys()].every((id) => client.seen.has(id))).toBe(true);
  },
);

test('a world boss belongs to whoever strikes it first, or strikes down its owner', () => {
  const player = alive([worldBosses, turns], [], 0);
  const { ask, role, game, client } = player;
  const [giant] = giants;
  expect([ask(Commands.C2700, 1), role.sceneid]).toEqual([1, TOWN]);
  role.level = 40;
  expect([ask(Commands.C2700, 1), role.sceneid, role.worldBoss.used]).toEqual([0, giant.scene, 1]);
  const things = [...game.world.things.values()].filter(({ room }) => room === client.room);
  const boss = things.find(({ entry }) => entry === giant.creature.entry);
  const rival = things.find(({ job }) => job);
  if (!boss || !rival) throw new Error('nobody is there');
  game.combat.hurt(boss.id, 1, rival.id);
  expect(boss.belongId).toBe(rival.id);
  game.combat.hurt(rival.id, 1e9, role.id);
  expect(boss.belongId).toBe(role.id);
  game.combat.hurt(role.id, 1e9, boss.id);
  game.combat.revive(client, false);
  // Nobody is left: who comes next finds it whole.
  expect([role.sceneid, monsters(player, giant.scene), boss.belongId]).toEqual([TOWN, 0, 0]);
  ask(Commands.C2700, 1);
  ask(Commands.C2706);
  expect([ask(Commands.C2700, 1), ask(Commands.C2706), ask(Commands.C2700, 1)]).toEqual([0, 0, 4]);
});

test('a boss counts for its owner, whoever strikes last', () => {
  const { ask, role, game, client } = alive([worldBosses, bossHome, turns], [], 0);
  role.level = 40;
  ask(Commands.C2700, 1);
  const things = [...game.world.things.values()].filter(({ room }) => room === client.room);
  const boss = things.find(({ bosstype }) => bosstype);
  const rival = things.find(({ job }) => job);
  if (!boss || !rival) throw new Error('nobody is there');
  game.combat.hurt(boss.id, 1, role.id);
  game.combat.hurt(boss.id, 1e9, rival.id);
  expect(role.bossKills).toBe(1);
});

test('a guild comes to help at every boss, also after one that fell with a call open', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = alive([worldBosses, turns], [], 0);
  Object.assign(role, { level: 99, guild: newGuild(40, '我会', '', role.name) });
  role.turn.level = 9;
  /** How many come when the player calls; then the boss falls. */
  const call = (id: number) => {
    ask(Commands.C2700, id);
    const people = () => [...game.world.things.values()].filter(({ room, job }) => room && job).length;
    const before = people();
    ask(Commands.C2705);
    vi.advanceTimersByTime(5000);
    const came = people() - before;
    const [boss] = game.copies.visitOf(client)?.monsters ?? [];
    game.combat.hurt(boss.id, 1e9, role.id);
    vi.advanceTimersByTime(1000);
    ask(Commands.C2706);
    return came;
  };
  expect([call(1), call(2)]).toEqual([1, 1]);
});

test('demons who were paid for are fought to the end', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { ask, role, game, client } = alive([demons], [[13_998, 5]], 0);
  role.sceneid = GATHERING;
  ask(Commands.C2381);
  ask(Commands.C2380, 13_998, 1);
  const minutes = (count: number) => vi.advanceTimersByTime(count * 60_000);
  minutes(12);
  expect(role.sceneid).toBe(ALONE);
  for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
  minutes(6);
  expect(role.sceneid).toBe(GATHERING);
});

test('the home of the bosses lets in whoever has killed enough of them today, twice', () => {
  const player = alive([bossHome, turns], [], 0);
  const { ask, role, game, client } = player;
  expect([ask(Commands.C2133), role.sceneid]).toEqual([3, TOWN]);
  role.bossKills = HOME_KILLS;
  for (let visit = 0; visit < 2; visit++) {
    expect([ask(Commands.C2133), role.sceneid, monsters(player, HOME)]).toEqual([0, HOME, 4]);
    const [first] = game.copies.visitOf(client)?.monsters ?? [];
    game.combat.hurt(first.id, 1e9, role.id);
    ask(Commands.C2134);
    expect([role.sceneid, role.bossKills]).toEqual([TOWN, HOME_KILLS + visit + 1]);
  }
  expect([ask(Commands.C2133), role.sceneid]).toEqual([1, TOWN]);
});
