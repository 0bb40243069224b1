/*
 * Plays escorts through the commands that a client sends, and checks the answers, the role's
 * fields and the cart in the world. Each test makes its own player. Timers are fake, so the world
 * moves on only when a test advances them; some tests place the cart or use game master commands
 * instead of waiting for the drive.
 */
import { expect, test, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { carts, DESTINATION, DOUBLE_HOUR, LIMITS, PERMIT } from '../../content/features/escort';
import { escort } from './escort';

const [GRAIN] = carts;

vi.useFakeTimers();
/**
 * Months count from 0: this is 5 May, 04:00 UTC, which is 12:00 on a clock eight hours ahead.
 */
const NOON = Date.UTC(2026, 4, 5, 4);

/** Makes a player who hires a cart at noon. `code` is the answer, 0 for success. */
function hireCart() {
  vi.setSystemTime(NOON);
  const player = makePlayer([escort], [[PERMIT, 20]], 0);
  // Without health the hire would be refused.
  player.role.hp = 500;
  const code = player.ask(Commands.C2025, GRAIN.id);
  // Searches anew on each call, so it gives undefined once the cart has gone.
  const cart = () => [...player.game.world.things.values()].find(({ ownerId }) => ownerId === player.role.id);
  return { ...player, code, cart };
}

test('a cart costs permits once, brings its reward when it arrives, and then another one can be hired', () => {
  const { ask, role, left, code, cart } = hireCart();
  expect([code, left(), ask(Commands.C2025, GRAIN.id)]).toEqual([0, [[PERMIT, 19]], 1]);
  expect(ask(Commands.C2026, 0)).toBe(1);
  Object.assign(cart() ?? {}, { scene: DESTINATION.scene, x: DESTINATION.x, y: DESTINATION.y });
  expect(ask(Commands.C2022)).toBe(DESTINATION.scene);
  const { gold } = role;
  vi.advanceTimersByTime(1300);
  expect([cart(), role.escortPay, ask(Commands.C2023)]).toEqual([
    undefined,
    { cart: GRAIN.id, result: 1 },
    0,
  ]);
  // One ingot short: the larger claim is refused but leaves the reward open, so the plain claim
  // then works, once.
  role.ingot = GRAIN.more.ingots - 1;
  expect([ask(Commands.C2026, 1), ask(Commands.C2026, 0), ask(Commands.C2026, 0)]).toEqual([1, 0, 1]);
  expect(role.gold - gold).toBe(GRAIN.win[0][1]);
  expect(ask(Commands.C2025, GRAIN.id)).toBe(0);
});

test('a destroyed cart brings a small reward, and one that the player gives up brings none', () => {
  const { game, ask, role, cart } = hireCart();
  game.combat.hurt(cart()?.id ?? 0, 1e9, 0);
  const { gold } = role;
  expect([role.escortPay.result, ask(Commands.C2026, 0), role.gold - gold]).toEqual([2, 0, GRAIN.fail[0][1]]);
  ask(Commands.C2025, GRAIN.id);
  ask(Commands.C2021);
  // Giving up leaves nothing to claim, yet both hires still count for the day.
  expect([ask(Commands.C2023), ask(Commands.C2026, 0), role.escorts]).toEqual([0, 1, 2]);
  role.escorts = LIMITS.escorts;
  expect(ask(Commands.C2025, GRAIN.id)).toBe(1);
});

test('in the hour of double rewards a cart brings twice as much', () => {
  const { ask, role, say } = hireCart();
  say('cart');
  // The hour of the claim decides about doubling, so the clock moves only after the arrival.
  vi.setSystemTime(NOON + (DOUBLE_HOUR - 12) * 3_600_000);
  const { gold } = role;
  ask(Commands.C2026, 0);
  expect(role.gold - gold).toBe(GRAIN.win[0][1] * 2);
});

test('robbers stop the cart, and its owner is told', () => {
  const { cart, notices, role, say } = hireCart();
  const { scene = 0, x = 0, y = 0 } = cart() ?? {};
  Object.assign(role, { sceneid: scene, x, y });
  vi.advanceTimersByTime(1300);
  expect(cart()?.goal).toBeTruthy();
  say('robbers');
  vi.advanceTimersByTime(1300);
  expect([cart()?.goal, notices]).toEqual([null, ['劫匪拦住了镖车，快击退他们！']]);
});

test('the cart disappears while its owner has no connection, and is back after his return as it was', () => {
  const { game, client, ask, cart, say } = hireCart();
  // Call this only while the cart exists: without it, things that have no foe would match, too.
  const robbers = () => [...game.world.things.values()].filter(({ foe, hp }) => foe === cart()?.id && hp > 0);
  say('robbers');
  // A dead robber and a damaged cart make this state differ from a fresh one.
  game.combat.hurt(robbers()[0].id, 1e9, 0);
  game.combat.hurt(cart()?.id ?? 0, 100, 0);
  vi.advanceTimersByTime(1300);
  const before = [cart()?.hp, robbers().length];
  game.world.events.emit('logout', client);
  expect(cart()).toBeUndefined();
  expect(ask(Commands.C2023)).toBe(GRAIN.id);
  expect([cart()?.hp, robbers().length]).toEqual(before);
});
