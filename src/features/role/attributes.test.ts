/*
 * Builds each panel from small made-up tables and reads its laid-out fields back. The tables are
 * served before a panel is filled, because `endue` and `show` look rows up in `ConfigData` at
 * once.
 */
import { expect, it } from 'vitest';
import { bindCells, serveTables } from '../../../tests/items';
import { RoleBinder, UI_AttributePnl, UI_RankView } from '../../gen/Role';
import { RoleVo } from '../../model/role/RoleVo';
import { Packages } from '../../toolkit';
import { AttributePnl } from './AttributePnl';
import { MeritoriousPanel } from './MeritoriousPanel';

it.each([
  { name: 'short lists', basic: 4, special: 4 },
  { name: 'long lists', basic: 60, special: 30 },
])('keeps $name of attributes within the panel', ({ basic, special }) => {
  const rows = (id: number, count: number) =>
    Array.from({ length: count }, (_, i) => ({ id, key: `key${i}`, name: `甲${i}`, number: 0, type: 0 }));
  serveTables({ attribute: [...rows(1, basic), ...rows(2, special)] });
  bindCells('Role', 'Bag');
  RoleBinder.bindAll();
  Packages.bind(UI_AttributePnl.URL, AttributePnl);
  const panel = AttributePnl.createInstance() as AttributePnl;
  panel.endue(new RoleVo());
  const { m_attrlist1: first, m_attrlist2: second } = panel;
  expect(first.y + first.height).toBeLessThan(second.y);
  // Four attributes in two columns need 2 rows of 32, so 64 just passes. With long lists, the
  // basic one is cut to leave 3 special rows, 96.
  expect(second.height).toBeGreaterThan(60);
  expect(second.y + second.height).toBeLessThanOrEqual(panel.height);
});

it('shows no attributes for a player without a rank', () => {
  // Row 0 has no `hp`, so a life of '0' shows that its attributes are skipped. Row 1 needs
  // `itemCost` because `show` also fills in the price.
  serveTables({ Meritorious: { 0: { name: '平民', showName: '平民' }, 1: { hp: 30, itemCost: [1, 1] } } });
  bindCells('Role', 'Bag');
  RoleBinder.bindAll();
  Packages.bind(UI_RankView.URL, MeritoriousPanel);
  const panel = MeritoriousPanel.createInstance() as MeritoriousPanel;
  panel.show();
  expect([panel.m_curRank.text, panel.m_curLife.text, panel.m_curAttack.text, panel.m_nextLife.text]).toEqual(
    ['平民', '0', '0', '30'],
  );
  panel.hide();
});
