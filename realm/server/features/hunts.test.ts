import { expect, test } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { firstDrops, HUNTS_A_DAY, huntTables } from '../../content/features/hunts';
import { buildTables } from '../../content/tables';
import { bosses, creatures } from '../../content/tables/creatures';
import { mountGear } from '../../content/tables/equipment';
import { hunts } from './hunts';

test('a group and a day of bosses pay once, and not before they have fallen', () => {
  const { ask, say, role, left } = makePlayer([hunts], [], 0);
  const owned = () => left().find(([item]) => item === 12_002)?.[1] ?? 0;
  ask(Commands.C2681, 1);
  ask(Commands.C2683);
  expect(owned()).toBe(0);
  say('hunt', 1);
  for (const group of [1, 1, 2]) ask(Commands.C2681, group);
  expect([owned(), role.hunts.paid]).toEqual([5, [1]]);
  while (role.huntsToday.kills < HUNTS_A_DAY) say('hunt', 1);
  for (let i = 0; i < 2; i++) ask(Commands.C2683);
  expect(owned()).toBe(7);
});

test('equipment pays its finder once, and nobody after the event', () => {
  const { ask, say, role } = makePlayer([hunts], [], 0);
  expect(ask(Commands.C2639, 20_004)).toBe(1);
  say('hunt', 1);
  expect([ask(Commands.C2639, 20_004), ask(Commands.C2639, 20_004), role.gold]).toEqual([0, 1, 3000]);
  say('firstdrops');
  expect(ask(Commands.C2639, 20_005)).toBe(1);
});

test('all equipment that pays has a name, and is dropped by somebody', () => {
  const names = Object.values(huntTables.tables?.FirstEquip.Data ?? {}).map(([, , name]) => name);
  expect(names).toContain('铁盔');
  expect(names).not.toContain('');
  const dropped = new Set(creatures.flatMap(({ drops }) => drops));
  expect(firstDrops.filter(({ equip }) => !dropped.has(equip))).toEqual([]);
});

test('bosses leave what windows say that they leave', () => {
  const dropped = new Set(bosses.flatMap(({ drops }) => drops));
  const { Data, Index } = buildTables().ItemWay;
  const typical = Object.values(Data)
    .filter((row) => `${row[Index.des]}`.includes('领主掉落'))
    .map((row) => [row[Index.equipId]].flat()[0] ?? row[Index.id]);
  const missing = [...mountGear.map(({ id }) => id), ...typical].filter((id) => !dropped.has(Number(id)));
  expect([typical.length > 0, missing]).toEqual([true, []]);
});
