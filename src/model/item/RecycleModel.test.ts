import { beforeEach, expect, it, vi } from 'vitest';
import { put, serveTables } from '../../../tests/items';
import { ChatModel } from '../../features/chat/ChatModel';
import { contribute } from '../../features/chat/contribute';
import { rankFor } from '../role/ranks';
import { readOthers, restoreOthers } from '../settings/otherSettings';
import { RecycleModel } from './RecycleModel';

const row = (type: number, item: number, bindings: number, defaultBindings = 0) => ({
  ...{ type, name: `类${type}`, allChoose: type, item, bindings, defaultBindings },
});
serveTables({
  equipRecover: { 1: row(2, 50, 0), 2: row(1, 60, 0, 1), 3: row(2, 70, 1) },
  CommonParams: { 81: { Params2: ['你好'] }, 99: { Params: [1, 9] } },
  VipLevel: { 0: { privilege1: 1 }, 1: {}, 2: { privilege2: 1 }, 3: { privilege1: 1 } },
});
vi.spyOn(console, 'error').mockImplementation(() => {});

contribute();

let manager: RecycleModel;
beforeEach(() => {
  manager = new RecycleModel();
  manager.initCfg();
});
const stored = { isAuto: false, isPremium: true };
const ticked = () => [1, 2, 9].filter((type) => manager.getTypeSected(type));

it('lists the kinds of things that can be recycled', () => {
  expect(manager.typeAry.map(({ type, allChoose }) => [type, allChoose])).toEqual([
    [1, true],
    [2, false],
  ]);
  put(1, 1, 5, 60);
  put(1, 2, 6, 61);
  expect(manager.getCanRecoAry().map(({ id }) => id)).toEqual([5]);
});

it('ticks the usual kinds for those who have never chosen, and none for those who chose none', () => {
  manager.initLocal({ ...stored, isSet: false });
  expect([ticked(), manager.getItemSelected(60, 1), manager.isAutoJiPinNews]).toEqual([[1, 9], true, true]);
  manager.initLocal({ ...stored, isSet: true });
  expect(ticked()).toEqual([]);
});

it('stores what is ticked; rows for both bindings count for both', () => {
  manager.setItemCfg(60, 0, true);
  manager.setItemCfg(70, 1, true);
  manager.onSetTypeValue(2);
  expect(manager.getLogcal()).toEqual({
    types: [2],
    items: [
      [60, 0],
      [60, 1],
      [70, 1],
    ],
    isAuto: false,
    isPremium: false,
    isSet: true,
  });
  manager.setItemCfg(60, 1, false);
  expect(manager.getItemSelected(60, 0)).toBe(false);
});

it('finds the lowest rank above none that has a privilege', () => {
  expect([rankFor('recycler'), rankFor('storekeeper')]).toEqual([3, 2]);
});

it('keeps what other features store', () => {
  restoreOthers({ chatEdit: ['走'], lastYaoShuangLv: 4 });
  expect(readOthers()).toEqual({
    chatEdit: ['走'],
    lastYaoShuangLv: 4,
    systemFunOpen: '',
    firstDropTodayTip: 0,
  });
  ChatModel.ins().updateServerQuickAry([]);
  restoreOthers({ chatEdit: [] });
  expect(readOthers().chatEdit).toEqual(['你好']);
});
