import { expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { carts, DOUBLE_HOUR, LIMITS, PAYS, PERMIT } from '../../content/features/escort';
import { escort } from './escort';

const [GRAIN] = carts;

vi.useFakeTimers();
const NOON = Date.UTC(2026, 4, 5, 4);

function hire() {
  vi.setSystemTime(NOON);
  const player = makePlayer([escort], [[PERMIT, 20]], 0);
  player.role.hp = 500;
  const code = player.ask(Commands.C2025, GRAIN.id);
  const cart = () => [...player.game.world.things.values()].find(({ ownerId }) => ownerId === player.role.id);
  return { ...player, code, cart };
}

test('a cart is paid for once, brings its load when it arrives, and another can be hired', () => {
  const { ask, role, left, code, cart } = hire();
  expect([code, left(), ask(Commands.C2025, GRAIN.id)]).toEqual([0, [[PERMIT, 19]], 1]);
  expect(ask(Commands.C2026, 0)).toBe(1);
  Object.assign(cart() ?? {}, { scene: PAYS.scene, x: PAYS.x, y: PAYS.y });
  expect(ask(Commands.C2022)).toBe(PAYS.scene);
  const { gold } = role;
  vi.advanceTimersByTime(1300);
  expect([cart(), role.escortPay, ask(Commands.C2023)]).toEqual([
    undefined,
    { cart: GRAIN.id, result: 1 },
    0,
  ]);
  role.ingot = GRAIN.more.ingots - 1;
  expect([ask(Commands.C2026, 1), ask(Commands.C2026, 0), ask(Commands.C2026, 0)]).toEqual([1, 0, 1]);
  expect(role.gold - gold).toBe(GRAIN.win[0][1]);
  expect(ask(Commands.C2025, GRAIN.id)).toBe(0);
});

test('a cart that is destroyed brings little, and one that is given up nothing', () => {
  const { game, ask, role, cart } = hire();
  game.combat.hurt(cart()?.id ?? 0, 1e9, 0);
  const { gold } = role;
  expect([role.escortPay.result, ask(Commands.C2026, 0), role.gold - gold]).toEqual([2, 0, GRAIN.fail[0][1]]);
  ask(Commands.C2025, GRAIN.id);
  ask(Commands.C2021);
  expect([ask(Commands.C2023), ask(Commands.C2026, 0), role.escorts]).toEqual([0, 1, 2]);
  role.escorts = LIMITS.escorts;
  expect(ask(Commands.C2025, GRAIN.id)).toBe(1);
});

test('in the hour of double escorts a cart brings twice its load', () => {
  const { ask, role, say } = hire();
  say('cart');
  vi.setSystemTime(NOON + (DOUBLE_HOUR - 12) * 3_600_000);
  const { gold } = role;
  ask(Commands.C2026, 0);
  expect(role.gold - gold).toBe(GRAIN.win[0][1] * 2);
});

test('the cart waits for a player whose connection is lost', () => {
  const { game, client, ask, cart } = hire();
  game.world.events.emit('logout', client);
  expect(cart()).toBeUndefined();
  expect(ask(Commands.C2023)).toBe(GRAIN.id);
  expect(cart()).toBeDefined();
});
