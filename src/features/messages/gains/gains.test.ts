/*
 * Checks the text and timing of the counting number and of the attribute list, using real layouts
 * and a clock that is stepped by hand. The attribute table has a single row, `crit`, which is
 * marked as a percentage.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, it, vi } from 'vitest';
import { addPackage } from '../../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../../core/ConfigData';
import { Clock, Loader } from '../../../engine';
import '../../../figures/pooled';
import { AttributeBinder, UI_PowerTip } from '../../../gen/Attribute';
import { AttributeColumn } from './AttributeColumn';
import { CountUpTip } from './CountUpTip';

beforeAll(() => {
  Loader.parallel = 0;
  const markup = (name: string) => readFileSync(`layouts/Attribute/${name}.xml`, 'utf8');
  addPackage('Attribute', { PowerTip: markup('PowerTip'), AttributeTip: markup('AttributeTip') });
  AttributeBinder.bindAll();
  const tables = { PlayerBattleNum: { 1: { name2: 'crit', isPer2: 1, AttributeTip: 1 } } };
  vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
});

const wait = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 10) Clock.step(10);
};

it('counts up to a gain, adds later gains, and disappears after a while', () => {
  const view = UI_PowerTip.createInstance() as UI_PowerTip;
  const tip = new CountUpTip(view);
  const shown = () => [view.visible, view.m_value.text];
  tip.setData(100);
  wait(80);
  // The step is 100 / 20 = 5. The count starts at 5, and the first tick at 70 ms makes it 10.
  expect(shown()).toEqual([true, '+ 10']);
  wait(420);
  // The number has reached 40 here. The total becomes 200 and the step 10, so 16 more ticks finish
  // the count before the next check.
  tip.setData(100);
  wait(1500);
  expect(shown()).toEqual([true, '+ 200']);
  // The second gain arrives while the first one is still visible, so it is added to it.
  tip.setData(20);
  wait(80);
  // The count goes on from 200 with a step of 220 / 20 = 11. The next tick would give 222, but is
  // capped at 220.
  expect(shown()).toEqual([true, '+ 211']);
  wait(100);
  expect(shown()).toEqual([true, '+ 220']);
  wait(1010);
  expect(view.visible).toBe(false);
  tip.setData(7);
  wait(80);
  expect(shown()).toEqual([true, '+ 2']);
  // The gains arrive faster than the number grows.
  for (let i = 0; i < 10; i++) {
    // A gain comes every 50 ms, which is less than the 70 ms tick. If each one restarted the
    // timer, the number would stay at 2.
    tip.setData(1);
    wait(50);
  }
  expect(shown()).toEqual([true, '+ 9']);
});

it('lists twelve gains at a time, and the others after them', () => {
  const column = new AttributeColumn();
  const texts = () =>
    column.children.map((line) => (line as unknown as { m_value: { text: string } }).m_value.text);
  const gains = Array.from({ length: 14 }, (_, i) => ({
    key: i === 1 ? 'crit' : 'luck',
    value: i === 1 ? 150 : i,
  }));
  column.showAttAlert(gains);
  wait(1200);
  // The last of the twelve lines appears at 1100 ms. `crit` turns 150 into 1.5%, while `luck` has
  // no row and keeps its plain value.
  expect(texts()).toEqual(['+ 0', '+ 1.5%', ...Array.from({ length: 10 }, (_, i) => `+ ${i + 2}`)]);
  wait(3600 + 150);
  // The first page ends at 1200 + 600 + 12 * 250 = 4800 ms. At 4950 ms both remaining gains are
  // visible, the second since 4900.
  expect(texts()).toEqual(['+ 12', '+ 13']);
  wait(2000);
  expect(texts()).toEqual([]);
});
