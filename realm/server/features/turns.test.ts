/*
 * Takes players through reincarnation and the features that grow with it: souls, artifacts,
 * talisman slots and the dragon soul. Each test builds its own player with `makePlayer`, sends
 * requests with `ask`, and compares the answers with the changed role. The elements of an expected
 * array are evaluated from left to right, so a request in one element changes what the later ones
 * read, and their order is part of the test.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { LAIR } from '../../content/features/bosses';
import { artifacts } from '../../content/features/souls';
import { turnGift, turnTasks } from '../../content/features/turns';
import { levelGifts } from '../../content/features/welfare';
import { summonSlots } from '../../content/tables/companions';
import { Client } from '../base/Client';
import { makeRole } from '../base/roles';
import { companions } from './companions';
import { furnace } from './furnace';
import { growth } from './growth';
import { souls } from './souls';
import { strengthen } from './strengthen';
import { turns } from './turns';
import { welfare } from './welfare';

const FEATURES = [companions, growth, strengthen, souls, turns];
const TALISMAN = 13_001;
const CORE = 1_110_020;
const CRYSTAL = 1_110_010;
const SHARD = 12_111;

it('gets a soul for its core, raises it with crystals, and shows only a soul that the player has', () => {
  const { role, ask, left } = makePlayer(
    FEATURES,
    [
      [CORE, 1],
      [CRYSTAL, 1],
    ],
    250,
  );
  const up = (row: number) => ask(Commands.C2625, row);
  expect([up(102), up(201), up(999), ask(Commands.C2631, 1)]).toEqual([1, 1, 1, 1]);
  expect([up(101), ask(Commands.C2631, 1), role.growth.skin, left()]).toEqual([0, 0, 1, [[CRYSTAL, 1]]]);
  // Row 102, refused above, is accepted now that row 101 has put soul 1 at level 1. The crystal is
  // used up, and the gold has fallen from 250 to 50.
  expect([up(102), role.growth.souls, role.gold, left(), up(103)]).toEqual([0, { 1: 2 }, 50, [], 1]);
});

it('raises an artifact when its experience is full', () => {
  const { role, ask } = makePlayer(FEATURES, [[SHARD, 99]], 9999);
  const artifact = () => [role.growth.artifacts[1], role.growth.experience[1]];
  ask(Commands.C2624, 1);
  ask(Commands.C2624, 1);
  expect(artifact()).toEqual([2, 0]);
  // At level 2 one request leaves 100 experience; the next one fills it, so the level becomes 3
  // and the experience starts again from 0.
  expect([ask(Commands.C2624, 1), artifact()]).toEqual([0, [2, 100]]);
  expect([ask(Commands.C2624, 1), artifact(), ask(Commands.C2624, 4)]).toEqual([0, [3, 0], 1]);
});

it('sends the levels of artifacts also when the client asks as the furnace opens', () => {
  const { ask } = makePlayer([...FEATURES, furnace], [], 0);
  expect(ask(Commands.C2196)).toBe(artifacts.length);
});

it('opens a gift and a slot for talismans with reincarnation levels', () => {
  const { role, ask, sign, left } = makePlayer([...FEATURES, welfare], [[TALISMAN, 1]], 0);
  // Gifts of type 1 compare their need with the reincarnation level. The index gets 1 added
  // because claims count from 1.
  const gift = levelGifts.findIndex(({ type }) => type === 1) + 1;
  const { slot } = summonSlots.find(({ kind }) => kind === 1) ?? { slot: 0 };
  const fill = () => {
    ask(Commands.C2650);
    return ask(Commands.C2651, slot, TALISMAN);
  };
  sign(142, 2, `${gift}`);
  fill();
  expect(left()).toEqual([[TALISMAN, 1]]);
  role.turn.level = 2;
  sign(142, 2, `${gift}`);
  fill();
  expect(left().map(([item]) => item)).toEqual(levelGifts[gift - 1].rewards.map(([item]) => item));
});

it('rewards each task once, reincarnates the player after the last one, and gives one gift', () => {
  const { game, role, ask } = makePlayer(FEATURES, [], 0);
  const deed = vi.fn();
  game.when('deed', deed);
  const tasks = turnTasks.filter(({ turn }) => turn === 1);
  const claim = (index: number) => ask(Commands.C2361, index);
  // The answer begins with the number of claimed tasks, so 0 means that nothing was claimed.
  expect([claim(tasks[0].index), claim(201), role.diamond]).toEqual([0, 0, 0]);
  Object.assign(role, { level: 10, rank: 1, strengthened: { 1: 2 } });
  role.growth.souls[1] = 1;
  // The tasks are done by now but not claimed, and `canReincarnate` looks only at claims, so gift
  // 1 is refused.
  expect(ask(Commands.C2363, 1)).toBe(1);
  expect(tasks.map(({ index }) => claim(index))).toEqual([1, 2, 3, 4]);
  // The fourth claim has raised the level, so `nextTasks` no longer finds the first task and the
  // count stays 4.
  expect([claim(tasks[0].index), role.diamond, role.turn.level, deed.mock.calls.length]).toEqual([
    4, 40, 1, 1,
  ]);
  expect([ask(Commands.C2363, 2), ask(Commands.C2363, 1), ask(Commands.C2363, 1)]).toEqual([1, 0, 1]);
  expect([role.gold, deed.mock.calls.length]).toEqual([turnGift(1)[0][1], 1]);
});

it('feeds the dragon soul with kills, and bursts when any kind of boss dies', () => {
  const { game, client, role, say, ask } = makePlayer(FEATURES, [], 0);
  /** Bosses on ordinary maps have the field `boss`, those in dungeons the field `lord`. */
  const kill = (kind?: 'boss' | 'lord') =>
    game.world.events.emit(
      'kill',
      client,
      (kind ? { [kind]: {} } : {}) as never,
      { scene: role.sceneid } as never,
    );
  // Before the first reincarnation a boss counts for the tasks, but adds nothing to the dragon
  // soul.
  kill('boss');
  expect([role.dragon.value, role.turn.kills]).toEqual([0, 1]);
  say('turn');
  say('burst');
  kill();
  expect(role.bursts).toEqual({ left: 3, made: 0 });
  ask(Commands.C2728, 0);
  kill('boss');
  expect(role.bursts.left).toBe(3);
  ask(Commands.C2728, 1);
  kill('lord');
  // `supers` is 0 again: the burst has used the one that `reincarnate` added.
  expect([role.bursts, role.dragon.supers, game.world.drops.size]).toEqual([{ left: 2, made: 1 }, 0, 6]);
  expect([role.dragon.level, ask(Commands.C2727, 1), ask(Commands.C2727, 1)]).toEqual([1, 0, 1]);

  // In a dungeon the player gets the items of a burst at once.
  game.copy({ scene: LAIR }).enter(client);
  say('burst');
  const { gold } = role;
  kill('lord');
  // The 6 drops are those of the earlier burst; this one adds none to the map.
  expect([role.bursts.made, game.world.drops.size, role.gold - gold]).toEqual([2, 6, 2000]);
  game.copies.sendHome(client, 'left');

  // Players of his team get energy, too, if they are on the same map.
  const mate = new Client({ on: () => {} } as never, '', new Map());
  mate.role = makeRole({ id: 2 });
  mate.role.turn.level = 1;
  vi.spyOn(mate, 'send').mockImplementation(() => {});
  game.join(mate);
  // The stub puts both players in the same team. Team 0 means no team, so the first kill shares
  // nothing and the second brings the mate 2 energy.
  const shares = [0, 7].map((team) => {
    game.world.teamOf = () => team;
    kill();
    return mate.role?.dragon.energy;
  });
  expect(shares).toEqual([0, 2]);
});
