/*
 * Plays requests of a made-up player against the features and compares the answers with the state
 * of his role. Each test builds its own player with the features, items and gold it needs, so no
 * state passes between tests. New jades and fate items come through `give`, which lets
 * `finishItem` write their attributes into `merged`. `ask` then sends a command with its numbers,
 * and its result stands beside the changed fields in one `expect`. The array there is filled from
 * left to right, so a request always runs before the fields after it are read.
 */
import { expect, it, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { jadeOf, SOUL, SPIRIT_BOX } from '../../content/features/fusion';
import { attributes } from '../../content/tables/attributes';
import { give } from '../base/bag';
import { Container } from '../base/records';
import { furnace } from './furnace';
import { fusion } from './fusion';
import { items } from './items';
import { recycling } from './recycling';
import { tasks } from './tasks';

/**
 * The last digit of HELMET and RING is their slot, which is why RING accepts `jadeOf(1, 7)`.
 */
const SWORD = 20_005;
const HELMET = 22_303;
const RING = 22_307;
const RUNE = 26_900;
const FATE = 26_301;
const { Worn } = Container;

it('fuses a jade into a piece of its slot, and gives it back with the same attributes', () => {
  const { client, role, ask, left, game } = makePlayer(
    [fusion, tasks],
    [
      [SWORD, 1, Worn],
      [HELMET, 1],
    ],
    1000,
  );
  // `fuse` reports a deed only on success, so the refused attempt with the helmet must not add a
  // call.
  const deed = vi.fn();
  game.when('deed', deed);
  give(client, jadeOf(0, 1), 1);
  const [sword, helmet, jade] = role.items;
  const { merged } = jade;
  expect(JSON.parse(merged ?? '')).toHaveLength(2);
  // The helmet has another slot than the jade, so `canFuse` refuses before `pay` and the gold
  // stays at 1000.
  expect([ask(Commands.C2197, helmet.id, jade.id), role.gold]).toEqual([0, 1000]);
  expect([ask(Commands.C2197, sword.id, jade.id), sword.merged, role.gold]).toEqual([1, merged, 780]);
  expect([left().length, deed.mock.calls.length]).toEqual([2, 1]);
  // Splitting costs the same 220 as fusing: 1000 to 780, then 780 to 560.
  expect([ask(Commands.C2198, sword.id), sword.merged, role.gold]).toEqual([1, undefined, 560]);
  // `give` would draw new attributes for the returned jade, so an equal `merged` shows that
  // `split` has put the old ones back.
  expect(role.items[2]).toMatchObject({ configId: jadeOf(0, 1), merged });
  // The sword is free again and the jade fits, so only the missing gold can refuse here, and all
  // three items remain.
  role.gold = 0;
  expect([ask(Commands.C2197, sword.id, role.items[2].id), left().length]).toEqual([0, 3]);
});

it('gives jades no attack of another profession', () => {
  const { client, role } = makePlayer([fusion], [], 0);
  role.job = 2;
  // The attributes are random, so a single jade would prove little. Twenty give a wrong one many
  // chances to appear.
  for (let i = 0; i < 20; i++) give(client, jadeOf(1, 7), 1);
  const columns = role.items.flatMap(({ merged }) =>
    JSON.parse(merged ?? '').map(([attribute]: number[]) => attributes[attribute - 1][0]),
  );
  expect(columns).toContain('maxMagicAttack');
  expect(columns.filter((column) => ['maxAttack', 'maxTao'].includes(column))).toEqual([]);
});

it('recasts the attributes that are not locked, and lets the player choose the old or the new ones', () => {
  const { client, role, ask } = makePlayer([fusion], [[RUNE, 20]], 5000);
  role.ingot = 100;
  give(client, jadeOf(1, 7), 1);
  const jade = role.items[1];
  const before = JSON.parse(jade.merged ?? '');
  // After the id come the count of locks, which the server skips, and the locked places counted
  // from 0: here the second and fourth attributes.
  ask(Commands.C2573, jade.id, 2, 1, 3);
  const fresh = JSON.parse(jade.recast ?? '');
  expect([fresh.length, fresh[1], fresh[3]]).toEqual([4, before[1], before[3]]);
  // The attributes drawn must not repeat a locked one, so four different numbers are expected.
  expect(new Set(fresh.map(([attribute]: number[]) => attribute)).size).toBe(4);
  // One recasting takes 4 runes (20 to 16) and 400 gold. Two locks cost 30 ingots together (100 to
  // 70).
  expect([role.items[0].num, role.gold, role.ingot]).toEqual([16, 4600, 70]);
  // The first result still waits for a choice, so a second recasting is refused and takes no
  // runes.
  ask(Commands.C2573, jade.id, 0);
  expect(role.items[0].num).toBe(16);
  // The player can still choose after he has fused the jade into a piece.
  give(client, RING, 1);
  const ring = role.items[2];
  ask(Commands.C2197, ring.id, jade.id);
  ask(Commands.C2574, ring.id, 1);
  expect([JSON.parse(ring.merged ?? ''), ring.recast]).toEqual([fresh, undefined]);
  // With all four places locked nothing would be left to draw, so the request is refused.
  ask(Commands.C2573, ring.id, 4, 0, 1, 2, 3);
  expect(ring.recast).toBeUndefined();
});

it('moves a fate item to the piece that replaces the one with it', () => {
  const OLD = 20_006;
  const NEW = 20_007;
  const things = [
    [OLD, 1, Worn],
    [NEW, 1],
  ] as const;
  // The player has no gold, which is enough because fusing a fate item is free.
  const { client, role, ask } = makePlayer([items, fusion], things, 0);
  role.level = 60;
  const [old, fresh] = role.items;
  give(client, FATE, 1);
  ask(Commands.C2197, old.id, role.items[2].id);
  const { merged } = old;
  ask(Commands.C1700, fresh.id);
  expect([fresh, old]).toMatchObject([
    { container: Worn, fate: FATE, merged },
    { fate: undefined, merged: undefined },
  ]);
  expect(merged).toContain('attr');
  // The player can't take the piece off before he has split it.
  expect([ask(Commands.C1702, fresh.id), fresh.container]).toEqual([3, Worn]);
});

it('melts a complete page of equipment into its soul, once', () => {
  // Ten pieces: two listed by id, and 22_303 to 22_310 for slots 3 to 10.
  const set = [20_005, 20_104, ...[3, 4, 5, 6, 7, 8, 9, 10].map((slot) => 22_300 + slot)];
  const { client, role, ask, left } = makePlayer(
    [fusion],
    set.map((id) => [id, 1, Worn]),
    0,
  );
  const send = vi.spyOn(client, 'send');
  // With one of the ten pieces gone the page is incomplete, so no soul may be granted.
  const last = role.items.pop();
  expect([ask(Commands.C2622, SOUL), role.souls]).toEqual([1, []]);
  if (last) role.items.push(last);
  // A piece with a fused item is refused, so that the item isn't lost.
  role.items[0].merged = '[[1,1,4]]';
  expect([ask(Commands.C2622, SOUL), role.souls]).toEqual([1, []]);
  role.items[0].merged = undefined;
  // Forgets what was sent during the refused attempts, so that the order checked below belongs to
  // the successful melting alone.
  send.mockClear();
  expect([ask(Commands.C2622, SOUL), left()]).toEqual([0, [[SPIRIT_BOX, 1]]]);
  // The client shows how the pieces melt, so they must still be there when the answer arrives.
  const sentCommands = send.mock.calls.map(([command]) => command);
  // `lastIndexOf` gives -1 if no C1701 was sent, so the check also fails when the pieces are never
  // taken away.
  expect(sentCommands.lastIndexOf(Commands.C1701)).toBeGreaterThan(sentCommands.indexOf(Commands.C2622));
  expect([ask(Commands.C2622, SOUL), ask(Commands.C2621)]).toEqual([1, 1]);
});

it.each([
  ['forged into another', Commands.C2201, [2, 22_403, 0]],
  ['taken apart', Commands.C2190, [1, 1, 1]],
  ['recycled', Commands.C1715, [1, 1, 0]],
] as const)(
  'keeps a piece with a fused jade from being %s, and tells the player why',
  (_use, command, request) => {
    const things = [HELMET, 15_200, 15_201].map((id) => [id, 99] as const);
    const { role, ask } = makePlayer([fusion, furnace, recycling], things, 1e6);
    const [piece] = role.items;
    // `num` becomes 1 so that using up one piece removes the whole entry from `role.items`, which
    // the last line relies on.
    Object.assign(piece, { num: 1, merged: '[[1,1,4]]' });
    role.level = 100;
    ask(command, ...request);
    expect([role.items.includes(piece), role.gold, ask(Commands.C1409)]).toEqual([true, 1e6, 5]);
    piece.merged = undefined;
    // The same request now succeeds, which proves that only the fused jade held it back before.
    ask(command, ...request);
    expect(role.items.includes(piece)).toBe(false);
  },
);

it('fuses one fate item without a price, and insures only equipment for reincarnated players', () => {
  const { client, role, ask, notices } = makePlayer(
    [fusion],
    [
      [20_006, 1, Worn],
      [20_008, 1],
    ],
    0,
  );
  give(client, FATE, 1);
  expect([ask(Commands.C2197, 1, role.items[2].id), role.items[0].fate]).toEqual([1, FATE]);
  give(client, FATE, 1);
  expect([ask(Commands.C2197, 1, role.items[2].id), notices.length]).toEqual([0, 1]);
  // C1717 answers 0 when done and 1 when refused, the reverse of the fusing commands. The second
  // piece can be insured, but there are no ingots yet.
  expect(ask(Commands.C1717, 2)).toBe(1);
  role.ingot = 5000;
  // The first piece is refused although the 5000 ingots are there, and costs nothing. The second
  // then takes them all.
  expect([ask(Commands.C1717, 1), ask(Commands.C1717, 2), role.ingot]).toEqual([1, 0, 0]);
  expect(ask(Commands.C1717, 2)).toBe(1);
});
