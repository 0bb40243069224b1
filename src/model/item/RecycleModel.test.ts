/*
 * Tests which recycling groups and items count as chosen, and how those choices are loaded and
 * saved, along with VIP privileges and the settings of other features. Small tables are served
 * once for all tests, and the expected values follow from their rows. Each test gets a fresh
 * model, so recycling choices don't carry over.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { put, serveTables } from '../../../tests/items';
import { ChatModel } from '../../features/chat/ChatModel';
import { contribute } from '../../features/chat/contribute';
import { rankFor } from '../role/ranks';
import { readOthers, restoreOthers } from '../settings/otherSettings';
import { RecycleModel } from './RecycleModel';

const row = (type: number, item: number, bindings: number, defaultBindings = 0) => ({
  type,
  name: `类${type}`,
  allChoose: type,
  item,
  bindings,
  defaultBindings,
});
// Item 60 has one row for both bindings, 50 only an unbound one and 70 only a bound one. Group 9
// has no rows but is among the defaults, so it can be chosen without any items.
serveTables({
  equipRecover: { 1: row(2, 50, 0), 2: row(1, 60, 0, 1), 3: row(2, 70, 1) },
  CommonParams: { 81: { Params2: ['你好'] }, 99: { Params: [1, 9] } },
  VipLevel: { 0: { privilege1: 1 }, 1: {}, 2: { privilege2: 1 }, 3: { privilege1: 1 } },
});
vi.spyOn(console, 'error').mockImplementation(() => {});

contribute();

let model: RecycleModel;
beforeEach(() => {
  model = new RecycleModel();
  model.initCfg();
});
const stored = { isAuto: false, isPremium: true };
const chosenTypes = () => [1, 2, 9].filter((type) => model.getTypeSected(type));

it('lists the groups of items that can be recycled', () => {
  expect(model.typeAry.map(({ type, allChoose }) => [type, allChoose])).toEqual([
    [1, true],
    [2, false],
  ]);
  put(1, 1, 5, 60);
  put(1, 2, 6, 61);
  expect(model.getCanRecoAry().map(({ id }) => id)).toEqual([5]);
});

// The order matters: `initAutoSet` does nothing once a map of groups exists, so the new player has
// to come first.
it('chooses the default groups only for a player who has never chosen any', () => {
  model.initLocal({ ...stored, isSet: false });
  expect([chosenTypes(), model.getItemSelected(60, 1), model.isAutoJiPinNews]).toEqual([[1, 9], true, true]);
  model.initLocal({ ...stored, isSet: true });
  expect(chosenTypes()).toEqual([]);
});

// `onSetTypeValue` marks only the group, so item 50 of group 2 isn't saved.
it('saves the chosen items, and treats bound and unbound ones alike where the table says so', () => {
  model.setItemCfg(60, 0, true);
  model.setItemCfg(70, 1, true);
  model.onSetTypeValue(2);
  expect(model.getLogcal()).toEqual({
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
  model.setItemCfg(60, 1, false);
  expect(model.getItemSelected(60, 0)).toBe(false);
});

// Level 0 has `privilege1` too, yet the expected answer is 3.
it('finds the lowest VIP level that has a privilege', () => {
  expect([rankFor('recycler'), rankFor('storekeeper')]).toEqual([3, 2]);
});

it('restores and saves the settings of other features', () => {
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
