/*
 * Plays the bounty feature through requests and game master commands, then reads the answers, the
 * bag and the role record. The claim tests depend on order: a claim before the kills must fail,
 * the first one after them must pay, and a repeat must change nothing. The last two tests start no
 * player and compare content tables with what monsters drop.
 */
import { expect, test } from 'vitest';
import { Commands } from '../../../src/net/Commands';
import { makePlayer } from '../../../tests/player';
import { firstDrops, HUNTS_A_DAY, huntTables } from '../../content/features/hunts';
import { buildTables } from '../../content/tables';
import { bosses, creatures } from '../../content/tables/creatures';
import { mountGear } from '../../content/tables/equipment';
import { hunts } from './hunts';

test('the rewards for a group of bosses, and for the kills of a day, can be claimed once, after the kills', () => {
  const { ask, say, role, left } = makePlayer([hunts], [], 0);
  const countRewards = () => left().find(([item]) => item === 12_002)?.[1] ?? 0;
  ask(Commands.C2681, 1);
  ask(Commands.C2683);
  expect(countRewards()).toBe(0);
  say('hunt', 1);
  // The second claim of group 1 finds it in `paid`, and group 2 still has living bosses, so just
  // one reward of 5 arrives.
  for (const group of [1, 1, 2]) ask(Commands.C2681, group);
  expect([countRewards(), role.hunts.paid]).toEqual([5, [1]]);
  // Repeated kills of known bosses still raise the day's count, although `killed` stays the same.
  while (role.huntsToday.kills < HUNTS_A_DAY) say('hunt', 1);
  for (let i = 0; i < 2; i++) ask(Commands.C2683);
  expect(countRewards()).toBe(7);
});

test('a first drop is rewarded once, and not after the event', () => {
  const { ask, say, role } = makePlayer([hunts], [], 0);
  expect(ask(Commands.C2639, 20_004)).toBe(1);
  say('hunt', 1);
  expect([ask(Commands.C2639, 20_004), ask(Commands.C2639, 20_004), role.gold]).toEqual([0, 1, 3000]);
  say('firstdrops');
  // The hunt command dropped 20_005 too, and nobody has claimed it, so this refusal comes from the
  // end of the event.
  expect(ask(Commands.C2639, 20_005)).toBe(1);
});

test('all equipment whose first drop is rewarded has a name, and drops from some monster', () => {
  const names = Object.values(huntTables.tables?.FirstEquip.Data ?? {}).map(([, , name]) => name);
  expect(names).toContain('铁盔');
  // An empty table would pass this check, which is why a known name is expected first.
  expect(names).not.toContain('');
  const dropped = new Set(creatures.flatMap(({ drops }) => drops));
  expect(firstDrops.filter(({ equip }) => !dropped.has(equip))).toEqual([]);
});

test('bosses drop everything that windows name as their loot', () => {
  const dropped = new Set(bosses.flatMap(({ drops }) => drops));
  const { Data, Index } = buildTables().ItemWay;
  // `equipId` may hold one id or a list. Wrapping and flattening handles both, and a row without
  // it falls back to its own id.
  const bossLoot = Object.values(Data)
    .filter((row) => `${row[Index.des]}`.includes('领主掉落'))
    .map((row) => [row[Index.equipId]].flat()[0] ?? row[Index.id]);
  const missing = [...mountGear.map(({ id }) => id), ...bossLoot].filter((id) => !dropped.has(Number(id)));
  expect([bossLoot.length > 0, missing]).toEqual([true, []]);
});
