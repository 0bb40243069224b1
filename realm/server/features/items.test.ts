/*
 * Runs the item feature for simulated players: choosing from boxes, automatic potions, and using
 * stacks. Each test fills a bag, sends requests or advances fake time, and compares what is left
 * with the answers and the role's fields. Two tests go through whole item tables instead, so a new
 * row without a use, or with a wrong stack gain, makes them fail.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { boxes, choices, items as itemRows, itemTable } from '../../content/tables/items';
import { expOf } from '../../content/tables/rules';
import { FOREST, TOWN } from '../../content/tables/scenes';
import { arrivals } from '../../content/tables/world';
import type { Role } from '../base/records';
import * as features from './index';
import { items } from './items';

const BOX = 10_201;

it('gives the item that the player chooses from a box, if it is for his profession', () => {
  const { role, ask, left } = makePlayer([items], [[BOX, 1]], 0);
  const choose = (selectItemId: number) => ask(Commands.C1716, JSON.stringify({ itemId: BOX, selectItemId }));
  const offered = choices[BOX];
  // `choices` is shared by the whole module, so the changed list must be put back even when an
  // expectation fails.
  onTestFinished(() => void (choices[BOX] = offered));
  // The added choice is for profession 2, while the player has profession 1.
  choices[BOX] = [[20_002, 1, 0, 0, 2], ...offered];
  role.job = 1;
  expect([choose(20_002), choose(1_019_095), left()]).toEqual([0, 0, [[BOX, 1]]]);
  // The accepted choice uses up the only box, so the same request is refused afterwards.
  expect([choose(12_001), left(), choose(12_001)]).toEqual([1, [[12_001, 5]], 0]);
});

it('lets a hurt player drink potions that are strong enough, until he is better', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const LARGE = 10_039;
  const SMALL = 10_038;
  const { game, client, role, left } = makePlayer(
    [items],
    [LARGE, SMALL].map((id) => [id, 5] as const),
    0,
  );
  Object.assign(role, { level: 1, hp: 10 });
  game.world.enter(client);
  vi.advanceTimersByTime(60_000);
  // Level 1 rules out the large potion, which would otherwise be taken as the strongest. Three
  // small ones of 80 raise health from 10 to 90, 170 and 250. That is above two thirds of the
  // maximum, so the remaining ticks drink nothing.
  expect(left()).toEqual([
    [LARGE, 5],
    [SMALL, 2],
  ]);
  expect(role.hp).toBe(250);
});

/** Items that are only counted, such as money and honour. They are never in the bag. */
const COUNTED = [
  19_000, 19_101, 180_402, 1_010_058, 1_010_080, 1_010_221, 1_019_000, 1_019_095, 1_019_096, 1_019_112,
];
/** Items that the client uses in its own ways: cards for names and professions, talismans, gifts. */
const USED_BY_CLIENT = [10_086, 10_087, 10_089, 13_001, 13_980, 1_010_112, 1_010_113];
const EQUIPMENT = 1;
const FUSION_PART = 2;
const JEWEL = 30;

it('lets the player use every item in the bag, or leads to the window where he spends it', () => {
  // Other features register item uses as well, so all of them must be started before `itemUses` is
  // searched.
  const { game } = makePlayer(Object.values(features), [], 0);
  const useless = itemRows.filter(({ entry, type, subtype, inventorytype, operateLink }) => {
    const isPart = type === FUSION_PART && (inventorytype || subtype === JEWEL);
    // Uses are registered under an item's id or its sub-type, the same two keys that `useItem`
    // tries.
    const hasUse = [entry, Number(subtype)].some((kind) => game.itemUses.has(kind));
    const opens = operateLink || boxes[entry] || choices[entry];
    const isException = [...COUNTED, ...USED_BY_CLIENT].includes(entry);
    return type !== EQUIPMENT && !isPart && !hasUse && !opens && !isException;
  });
  expect(useless.map(({ name1 }) => name1)).toEqual([]);
});

it('uses only as many pieces as help the player, and tells him the reason when none does', () => {
  const NOTICE_SHOWN = 20;
  // Each case leaves room for exactly `count` of the five pieces. With 78 of 80 storage slots
  // bought, for example, two keys are used and three stay.
  const cases: [name: string, id: number, almost: Partial<Role>, count: number][] = [
    ['小型金创药', 10_038, { hp: 300 - 81 }, 2],
    ['经验丹', 10_301, { level: 149, exp: expOf(149) - 5001 }, 2],
    ['仓库扩充令', 1_018_173, { storage: 78 }, 2],
    ['回城卷轴', 1_010_056, { sceneid: FOREST }, 1],
  ];
  for (const [name, id, fields, needed] of cases) {
    const { role, ask, notices, left } = makePlayer([items], [[id, 5]], 0);
    // The case's fields come last, so they override the full health and the place in town.
    Object.assign(role, { hp: 300, sceneid: TOWN, ...arrivals[TOWN], ...fields });
    // The answer's first byte is the code, and the item's id follows it, so the mask cuts the id
    // off.
    const use = () => (ask(Commands.C1710, 1, 5) ?? 0) & 0xff;
    const rest = [[id, 5 - needed]];
    expect([name, use(), left(), notices.length]).toEqual([name, 0, rest, 0]);
    expect([name, use(), left(), notices.length]).toEqual([name, NOTICE_SHOWN, rest, 1]);
  }
});

it('uses up a whole stack with one click only if that brings as much as its single pieces', () => {
  const { Data, Index } = itemTable;
  const usedAtOnce = Object.values(Data).filter((row) => row[Index.itemstatscount]);
  // A new player for every call keeps gains from adding up. The sum covers whichever of gold,
  // experience or storage the item raises.
  const gainOf = (id: number, count: number) => {
    const { ask, role } = makePlayer([items], [[id, count]], 0);
    Object.assign(role, { level: 149, exp: 0 });
    ask(Commands.C1710, 1, count);
    return role.gold + role.exp + role.storage;
  };
  const gains = usedAtOnce
    .map((row) => Number(row[Index.entry]))
    .map((id) => [gainOf(id, 3), 3 * gainOf(id, 1)]);
  expect(gains).not.toEqual([]);
  // Without the check for more than 0, an item that does nothing would pass, as 0 equals 3 × 0.
  for (const [stack, pieces] of gains) expect([stack > 0, stack]).toEqual([true, pieces]);
});
