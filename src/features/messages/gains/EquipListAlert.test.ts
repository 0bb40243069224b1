/*
 * Puts a piece into slot 39 and checks which cells the panel shows for it, and that a second call
 * keeps the panel open longer.
 */
import { expect, it, vi } from 'vitest';
import { bindCells, put, serveTables } from '../../../../tests/items';
import { Clock, Stage } from '../../../engine';
import { UI_EquipListAlert } from '../../../gen/Main';
import { Packages } from '../../../toolkit';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { EquipListAlert } from './EquipListAlert';

const gear = { type: 1, subtype: 9, inventorytype: 39, quality: 1, displayId: 0, requiredlevel: 1 };
serveTables({ ItemCfg: { 5: { ...gear, entry: 5 } } });
vi.spyOn(console, 'log').mockImplementation(() => {});
bindCells('Main');
Packages.bind(UI_EquipListAlert.URL, EquipListAlert);

it('shows the page of the new piece, and disappears after a while', () => {
  put(0, 39, 7, 5);
  const strip = Stage.root.addChild(UI_EquipListAlert.createInstance() as EquipListAlert);
  strip.showEquipAlert(39, true);
  const cells = [0, 1, 2].map((i) => strip.m_list.getItem(i) as ItemGrid);
  // Slot 39 belongs to the page that starts at 38, so the piece is in cell 1. Empty cells show the
  // slot's name instead.
  expect(cells.map(({ title, info }) => [title, info?.id])).toEqual([
    ['武器', undefined],
    ['', 7],
    ['头盔', undefined],
  ]);
  Clock.step(1400);
  // This restarts the 1500 ms timer, so closing begins at 2900 ms instead of 1500. The panel is
  // still there at 2800 and gone by 3200, after shrinking for 200 ms.
  strip.showEquipAlert(39, false);
  Clock.step(1400);
  expect(strip.parent).toBe(Stage.root);
  for (let i = 0; i < 40; i++) Clock.step(10);
  expect(strip.parent).toBeNull();
});
