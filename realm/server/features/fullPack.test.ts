import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { CHALLENGE } from '../../content/features/bosses';
import { marketOffers } from '../../content/features/market';
import { packs } from '../../content/features/openServer';
import { offers } from '../../content/tables/shop';
import * as features from './index';

type Player = ReturnType<typeof makePlayer>;

const SWORD = 20_001;
const FULL = 4;
const idOf = (row: { id: number } | undefined) => row?.id ?? 0;

it.each([
  ['the shop', Commands.C2711, [idOf(offers.find(({ entry }) => entry === 20_401)), 1]],
  ['the market', Commands.C2807, [idOf(marketOffers.find(({ kind }) => kind === 1))]],
  ['a pack of the first weeks', Commands.C2741, [idOf(packs[0])]],
  ['a draw of companions', Commands.C2651, [1]],
])('a full pack keeps the price of %s, and the player hears why', (_what, command, numbers) => {
  const things = Array.from({ length: 50 }, () => [SWORD, 1] as const);
  const { role, ask } = makePlayer(Object.values(features), things, 1e6);
  Object.assign(role, { ingot: 1e6, level: 100, hp: 100 });
  ask(command, ...numbers);
  expect([ask(Commands.C1409), role.gold, role.ingot, role.items.length]).toEqual([FULL, 1e6, 1e6, 50]);
});

it.each([
  ['what the furnace makes of the last herbs', 11_001, 2, [Commands.C2201, 1, 10_038, 0]],
  [
    'what is chosen out of the last box',
    10_201,
    1,
    [Commands.C1716, '{"itemId":10201,"selectItemId":12001}'],
  ],
  ['what the last scroll of its kind draws', 13_031, 1, [Commands.C2651, 1]],
] as const)('a full pack has room for %s', (_what, spent, num, [command, ...request]) => {
  // Of all that a draw may bring one kind has no pile yet.
  const piles = [13_022, 13_023, 13_024].map((id) => [id, 1] as const);
  const rest = Array.from({ length: 46 }, () => [SWORD, 1] as const);
  const { ask, left } = makePlayer(Object.values(features), [[spent, num], ...piles, ...rest], 0);
  ask(command, ...request);
  expect([ask(Commands.C1409), left().filter(([id]) => id === spent)]).toEqual([undefined, []]);
});

it.each([
  [
    'a boss of his own',
    ({ ask, game, client, role }: Player) => {
      ask(Commands.C2690, 1);
      for (const { id } of game.copies.visitOf(client)?.monsters ?? []) game.combat.hurt(id, 1e9, role.id);
    },
  ],
  [
    'the town’s thanks',
    ({ ask, role }: Player) => {
      role.tasks.thanks = true;
      ask(Commands.C2002);
    },
  ],
  [
    'companions who are sent home',
    ({ ask, role }: Player) => {
      Object.assign(role.formation, { level: 5 });
      ask(Commands.C2649, role.companions[0].id);
    },
  ],
])('what %s bring comes by letter when the pack is full', (_what, win) => {
  const things = [[CHALLENGE, 2] as const, ...Array.from({ length: 49 }, () => [SWORD, 1] as const)];
  const player = makePlayer(Object.values(features), things, 0);
  player.role.level = 60;
  const before = player.role.letters.length;
  win(player);
  expect(player.role.letters.slice(before).flatMap(({ items }) => items).length).toBeGreaterThan(0);
});
