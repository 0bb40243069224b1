/*
 * Checks what happens to goods for which the bag has no slot. Something bought is refused before
 * the price is taken, something made from a last pile may use the slot which that pile frees, and
 * rewards go into a letter instead. Most tests fill the bag with single swords and load all
 * features, since the requests belong to different ones; the last calls `giveAll` directly, for
 * the separate jewel bag.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { CHALLENGE } from '../../content/features/bosses';
import { marketOffers } from '../../content/features/market';
import { packs } from '../../content/features/openServer';
import { GOLD } from '../../content/tables/money';
import { offers } from '../../content/tables/shop';
import { giveAll } from '../base/bag';
import { Container } from '../base/records';
import * as features from './index';

type Player = ReturnType<typeof makePlayer>;

const SWORD = 20_001;
/** Number of slots in the bag. */
const BAG_SLOTS = 50;
/** The notice that the bag is full. */
const BAG_FULL = 4;
const idOf = (row: { id: number } | undefined) => row?.id ?? 0;

it.each([
  ['the shop', Commands.C2711, [idOf(offers.find(({ entry }) => entry === 20_401)), 1]],
  ['the market', Commands.C2807, [idOf(marketOffers.find(({ kind }) => kind === 1))]],
  ['a pack of the first weeks of the server', Commands.C2741, [idOf(packs[0])]],
  ['a draw of companions', Commands.C2651, [1]],
])('a player with a full bag pays nothing for %s, and is told why', (_goods, command, numbers) => {
  const things = Array.from({ length: BAG_SLOTS }, () => [SWORD, 1] as const);
  const { role, ask } = makePlayer(Object.values(features), things, 1e6);
  // Money, level and health are ample, so that the full bag is the only reason left for a refusal.
  Object.assign(role, { ingot: 1e6, level: 100, hp: 100 });
  ask(command, ...numbers);
  expect([ask(Commands.C1409), role.gold, role.ingot, role.items.length]).toEqual([
    BAG_FULL,
    1e6,
    1e6,
    BAG_SLOTS,
  ]);
});

it.each([
  ['an item that the furnace makes of the last herbs', 11_001, 2, [Commands.C2201, 1, 10_038, 0]],
  [
    'an item that the player chooses out of his last box',
    10_201,
    1,
    [Commands.C1716, '{"itemId":10201,"selectItemId":12001}'],
  ],
  ['the item of a draw that uses the last scroll', 13_031, 1, [Commands.C2651, 1]],
] as const)('a full bag has room for %s', (_item, spent, num, [command, ...request]) => {
  // Of the items that a draw may yield, one kind isn't in the bag yet.
  const piles = [13_022, 13_023, 13_024].map((id) => [id, 1] as const);
  // One pile to spend, three others and 46 swords make 50 slots, so the only room is the slot of
  // the spent pile.
  const rest = Array.from({ length: 46 }, () => [SWORD, 1] as const);
  const { ask, left } = makePlayer(Object.values(features), [[spent, num], ...piles, ...rest], 0);
  ask(command, ...request);
  expect([ask(Commands.C1409), left().filter(([id]) => id === spent)]).toEqual([undefined, []]);
});

it.each([
  [
    'an own boss',
    ({ ask, game, client, role }: Player) => {
      ask(Commands.C2690, 1);
      // Without a visit the loop does nothing, and the test fails for want of a letter.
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
    'a reset of the companions’ level',
    ({ ask, role }: Player) => {
      role.formation.level = 5;
      ask(Commands.C2649, role.companions[0].id);
    },
  ],
])('the items from %s come with a letter when the bag is full', (_source, win) => {
  // The challenges share one slot: if the boss uses one up, the other still holds it, and the bag
  // stays full with the 49 swords.
  const things = [
    [CHALLENGE, 2] as const,
    ...Array.from({ length: BAG_SLOTS - 1 }, () => [SWORD, 1] as const),
  ];
  const player = makePlayer(Object.values(features), things, 0);
  player.role.level = 60;
  // Letters that are there from the start don't count, only those that `win` adds.
  const lettersBefore = player.role.letters.length;
  win(player);
  expect(player.role.letters.slice(lettersBefore).flatMap(({ items }) => items).length).toBeGreaterThan(0);
});

it('takes no price for a jewel when the bag for jewels is full', () => {
  const jewels = Array.from({ length: 160 }, () => [120_001, 1, Container.JewelBag] as const);
  const { client, role } = makePlayer([], jewels, 500);
  expect([giveAll(client, [[120_003, 1]], [[GOLD, 500]]), role.gold]).toEqual([false, 500]);
  // With 159 jewels left there is a slot again, and the same call takes all 500 gold.
  role.items.pop();
  expect([giveAll(client, [[120_003, 1]], [[GOLD, 500]]), role.gold]).toEqual([true, 0]);
});
