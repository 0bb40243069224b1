import { expect, it, vi } from 'vitest';
import { bindCells, recordRequests, serveTables } from '../../../tests/items';
import { Clock } from '../../engine';
import { MainBinder, UI_HpAndShop } from '../../gen/Main';
import { HeroModel } from '../../model/companion/HeroModel';
import { Commands } from '../../net/Commands';
import type { HpAndPanel } from './HpAndPanel';
import { MainBinderEx } from './MainBinderEx';

it('changes how the companion fights, once for a double click', () => {
  serveTables({});
  bindCells('Main');
  MainBinder.bindAll();
  MainBinderEx.bindAll();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const requests = recordRequests();
  HeroModel.ins().heroState = 1;
  const bar = UI_HpAndShop.createInstance() as HpAndPanel;
  bar.initPanel();
  expect(bar.m_heroBtn.m_c1.selectedIndex).toBe(2);
  bar.m_heroBtn.click();
  bar.m_heroBtn.click();
  expect(requests.to(Commands.C2657)).toEqual([[2, 0, 0, 0]]);
  for (let i = 0; i < 30; i++) Clock.step(20);
  HeroModel.ins().heroState = 2;
  bar.m_heroBtn.click();
  expect(requests.to(Commands.C2657)).toHaveLength(2);
});
