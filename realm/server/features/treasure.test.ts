/*
 * Sends requests to the treasure hunt of a made-up player, then checks his bags, points and daily
 * counters. Draws are random, so the tests that draw compare sums and numbers of items, not which
 * items came. Within a test the requests build on each other, so their order matters.
 */
import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { makePlayer } from '../../../tests/player';
import { draws, goods, TOKEN } from '../../content/features/treasure';
import { INGOTS } from '../../content/tables/money';
import { Container } from '../base/records';
import { items } from './items';
import { treasure } from './treasure';

const drawn = ({ role }: ReturnType<typeof makePlayer>) =>
  role.items.filter(({ container }) => container === Container.Treasure);

it('puts drawn items into the treasure bag, and moves them into the ordinary one', () => {
  const player = makePlayer([treasure], [[TOKEN, 11]], 0);
  const { ask, role } = player;
  // Eleven tokens don't cover the third button. It is refused before anything is counted, so the
  // 10 points below come from the second button alone.
  expect(ask(Commands.C2818, 3)).toBeUndefined();
  ask(Commands.C2818, 2);
  const found = drawn(player).length;
  expect([found > 0, role.hunt.points, role.huntToday.draws]).toEqual([true, 10, 10]);
  ask(Commands.C2816);
  expect([drawn(player).length, player.left().length > 1]).toEqual([0, true]);
});

it('turns ingots into money when they are taken out, and puts two pieces into two slots', () => {
  const RING = 22_607;
  const { Pack, Treasure } = Container;
  const full = Array.from({ length: 49 }, () => [RING, 1] as const);
  const won = [
    [INGOTS, 5, Treasure],
    [RING, 2, Treasure],
  ] as const;
  const player = makePlayer([items, treasure], [...full, ...won], 0);
  const { game, client, role } = player;
  const takeOut = (slot: number) => {
    const bytes = new GameByteArray();
    bytes.writeUint8(Treasure).writeInt16(slot).writeUint8(Pack).writeInt16(50);
    // Back to the start, because the handler reads from where writing stopped.
    bytes.pos = 0;
    game.ask(client, Commands.C1706, bytes);
  };
  takeOut(50);
  expect([role.ingot, drawn(player).map(({ configId }) => configId)]).toEqual([5, [RING]]);
  // The bag has room for only one of the two rings.
  takeOut(51);
  expect(drawn(player)).toHaveLength(1);
  // With 48 rings left in the bag, two slots are free, and the pair fills them as two single
  // rings: 50 in all.
  role.items.shift();
  takeOut(51);
  expect([drawn(player), role.items.map(({ num }) => num)]).toEqual([[], Array(50).fill(1)]);
});

it('puts drawn items into the ordinary bag when the treasure bag is full', () => {
  const full = Array.from({ length: 299 }, () => [TOKEN, 1, Container.Treasure] as const);
  const player = makePlayer([treasure], [...full, [TOKEN, draws[2].price]], 0);
  // One slot is free, so the first drawn item takes it and the others go to the ordinary bag.
  // Paying uses up the tokens there, so what is found afterwards was drawn.
  player.ask(Commands.C2818, 3);
  const inBag = player.role.items.filter(({ container }) => container === Container.Pack);
  expect([drawn(player).length, inBag.length > 0]).toEqual([300, true]);
});

it('gives each daily reward once, and limits what the player can buy for points', () => {
  const { ask, role } = makePlayer([treasure], [], 0);
  role.huntToday.draws = 5;
  for (const id of [1, 1, 3]) ask(Commands.C2820, id);
  expect(role.huntToday.taken).toEqual([1]);
  const row = goods.findIndex(({ limit }) => limit > 0) + 1;
  const { price, limit } = goods[row - 1];
  // Enough for one purchase beyond the limit, so the limit refuses it and not a lack of points.
  role.hunt.points = price * (limit + 1);
  ask(Commands.C2819, row, limit + 1);
  // A negative number would make the price negative and add points.
  ask(Commands.C2819, row, -1);
  expect(role.hunt.points).toBe(price * (limit + 1));
  ask(Commands.C2819, row, limit);
  ask(Commands.C2819, row, 1);
  expect(role.hunt.points).toBe(price);
});
