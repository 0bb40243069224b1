import { expect, it, onTestFinished, vi } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { boxes, choices, itemTable, items as things } from '../../content/tables/items';
import * as features from './index';
import { items } from './items';

const BOX = 10_201;

it('gives the one thing that was chosen out of a box, and only what is in it for the own job', () => {
  const { role, ask } = makePlayer([items], [[BOX, 1]], 0);
  const choose = (selectItemId: number) => ask(Commands.C1716, JSON.stringify({ itemId: BOX, selectItemId }));
  const had = () => role.items.map(({ configId, num }) => [configId, num]);
  const offered = choices[BOX];
  onTestFinished(() => void (choices[BOX] = offered));
  choices[BOX] = [[20_002, 1, 0, 0, 2], ...offered];
  role.job = 1;
  expect([choose(20_002), choose(1_019_095), had()]).toEqual([0, 0, [[BOX, 1]]]);
  expect([choose(12_001), had(), choose(12_001)]).toEqual([1, [[12_001, 5]], 0]);
});

it('has who is hurt drink a potion that heals him, until he is better', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const [LARGE, SMALL] = [10_039, 10_038];
  const { game, client, role, left } = makePlayer(
    [items],
    [LARGE, SMALL].map((id) => [id, 5] as const),
    0,
  );
  Object.assign(role, { level: 1, hp: 10 });
  game.world.enter(client);
  vi.advanceTimersByTime(60_000);
  expect(left()).toEqual([
    [LARGE, 5],
    [SMALL, 2],
  ]);
  expect(role.hp).toBe(250);
});

/** Only counted, as money and honour are: no pack ever holds them. */
const COUNTED = [
  ...[19_000, 19_101, 180_402, 1_010_058, 1_010_080, 1_010_221],
  ...[1_019_000, 1_019_095, 1_019_096, 1_019_112],
];
/** The client itself knows what to do with them: cards for names and jobs, talismans, and what people take. */
const KNOWN = [10_086, 10_087, 10_089, 13_001, 13_980, 1_010_112, 1_010_113];
const [EQUIPMENT, FUSION_PART, JEWEL] = [1, 2, 30];

it('lets everything that is carried be used, or leads to where it is spent', () => {
  const { game } = makePlayer(Object.values(features), [], 0);
  const useless = things.filter(({ entry, type, subtype, inventorytype, operateLink }) => {
    const isPart = type === FUSION_PART && (inventorytype || subtype === JEWEL);
    const hasUse = [entry, Number(subtype)].some((kind) => game.itemUses.has(kind));
    const opens = operateLink || boxes[entry] || choices[entry];
    return type !== EQUIPMENT && !isPart && !hasUse && !opens && ![...COUNTED, ...KNOWN].includes(entry);
  });
  expect(useless.map(({ name1 }) => name1)).toEqual([]);
});

it('lets a click use up a whole pile only where that brings as much as all its pieces', () => {
  const { Data, Index } = itemTable;
  const used = Object.values(Data).filter((row) => row[Index.itemstatscount]);
  const gainOf = (id: number, count: number) => {
    const { ask, role } = makePlayer([items], [[id, count]], 0);
    Object.assign(role, { level: 149, exp: 0 });
    ask(Commands.C1710, 1, count);
    return role.gold + role.exp + role.storage;
  };
  const gains = used.map((row) => Number(row[Index.entry])).map((id) => [gainOf(id, 3), 3 * gainOf(id, 1)]);
  expect(gains).not.toEqual([]);
  for (const [pile, pieces] of gains) expect([pile > 0, pile]).toEqual([true, pieces]);
});
