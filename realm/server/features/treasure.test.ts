import { expect, it } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { draws, goods, TOKEN } from '../../content/features/treasure';
import { Container } from '../base/records';
import { treasure } from './treasure';

const drawn = ({ role }: ReturnType<typeof makePlayer>) =>
  role.items.filter(({ container }) => container === Container.Treasure);

it('lays what is drawn into the treasure bag, and takes it out as far as there is room', () => {
  const player = makePlayer([treasure], [[TOKEN, 11]], 0);
  const { ask, role } = player;
  expect(ask(Commands.C2818, 3)).toBeUndefined();
  ask(Commands.C2818, 2);
  const found = drawn(player).length;
  expect([found > 0, role.hunt.points, role.huntToday.draws]).toEqual([true, 10, 10]);
  ask(Commands.C2816);
  expect([drawn(player).length, player.left().length > 1]).toEqual([0, true]);
});

it('loses nothing of a draw for which the treasure bag has no room', () => {
  const full = Array.from({ length: 299 }, () => [TOKEN, 1, Container.Treasure] as const);
  const player = makePlayer([treasure], [...full, [TOKEN, draws[2].price]], 0);
  player.ask(Commands.C2818, 3);
  const told = player.role.items.filter(({ container }) => container === Container.Pack);
  expect([drawn(player).length, told.length > 0]).toEqual([300, true]);
});

it('gives each reward of the day once, and things for points within their limit', () => {
  const { ask, role } = makePlayer([treasure], [], 0);
  role.huntToday.draws = 5;
  for (const id of [1, 1, 3]) ask(Commands.C2820, id);
  expect(role.huntToday.taken).toEqual([1]);
  const row = goods.findIndex(({ limit }) => limit > 0) + 1;
  const { price, limit } = goods[row - 1];
  role.hunt.points = price * (limit + 1);
  ask(Commands.C2819, row, limit + 1);
  ask(Commands.C2819, row, -1);
  expect(role.hunt.points).toBe(price * (limit + 1));
  ask(Commands.C2819, row, limit);
  ask(Commands.C2819, row, 1);
  expect(role.hunt.points).toBe(price);
});
