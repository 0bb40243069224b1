/*
 * Checks the functions that compare a price with what the player owns, from the bare comparison up
 * to text fields that keep themselves current. Before each test, the bag and the money are set to
 * the same small amounts, and the tests buy for exactly that much or for one more. The bag, the
 * role data, the stage and the observer are shared singletons, so a change to the starting amounts
 * shifts the expected numbers in all tests.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { bindCells, put, serveTables } from '../../tests/items';
import { ColorConst } from '../core/ColorConst';
import { ItemConst } from '../core/constants/ItemConst';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { Observer } from '../core/Observer';
import { Stage } from '../engine';
import { UI_ItemCostSkin } from '../gen/Common1';
import { BagModel } from '../model/item/BagModel';
import { type Cost, firstMissing } from '../model/item/cost';
import { BagEvent } from '../model/item/events';
import { RoleModel } from '../model/role/RoleModel';
import { List, TextField } from '../toolkit';
import type { ItemCostGrid } from './cells/ItemCostGrid';
import type { ItemGrid } from './cells/ItemGrid';
import { canPay, showCosts, showNeed } from './costs';
import { TipManager } from './tips/TipManager';

const { JIN_BI, YUAN_BAO, BINDYUAN_BAO, DIAMOND } = ItemConst;
const STONE = 50;
const row = { type: 2, subtype: 1, quality: 1, displayId: 0, advance: 0, level: 0, name1: '石' };
// Both ids need a row, because `showCosts` looks up each cost with `itemOf`, money included.
serveTables({ ItemCfg: { [STONE]: { ...row, entry: STONE }, [JIN_BI]: { ...row, entry: JIN_BI } } });
bindCells();

beforeEach(() => {
  Object.assign(RoleModel.ins().info, { gold: 100, ingot: 20, bind_ingot: 3, diamond: 4 });
  BagModel.ins().saveContainerList(BagModel.ID_PACK, []);
  // Two stacks make 5 stones, so a cost of 5 or 6 shows that stacks are added up.
  put(BagModel.ID_PACK, 1, 1, STONE, 2);
  put(BagModel.ID_PACK, 2, 2, STONE, 3);
});

test('finds the first item or money of which the player has too little', () => {
  // Owning exactly the needed amount is enough. In the third case stones (5 of 6) and diamonds (4
  // of 5) are both short, and the earlier entry is reported.
  const cases: [Cost[], number | undefined][] = [
    [[], undefined],
    [
      [
        [STONE, 5],
        [JIN_BI, 100],
        [YUAN_BAO, 20],
        [BINDYUAN_BAO, 3],
        [DIAMOND, 4],
      ],
      undefined,
    ],
    [
      [
        [JIN_BI, 100],
        [STONE, 6],
        [DIAMOND, 5],
      ],
      STONE,
    ],
    [[[JIN_BI, 101]], JIN_BI],
    [[[YUAN_BAO, 21]], YUAN_BAO],
    [[[BINDYUAN_BAO, 4]], BINDYUAN_BAO],
  ];
  for (const [costs, missing] of cases) expect(firstMissing(costs), `${costs}`).toBe(missing);
  // The given count replaces the bag: 6 stones suffice here although the bag holds 5.
  expect(firstMissing([[STONE, 6]], () => 6)).toBeUndefined();
});

test('shows where the missing item can be got, or calls `onShort` instead', () => {
  const showWays = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  expect(canPay([[STONE, 5]])).toBe(true);
  expect(showWays).not.toHaveBeenCalled();
  expect(canPay([[STONE, 6]])).toBe(false);
  expect(showWays).toHaveBeenCalledExactlyOnceWith(STONE);
  const onShort = vi.fn();
  expect(canPay([[JIN_BI, 101]], onShort)).toBe(false);
  expect(onShort).toHaveBeenCalledExactlyOnceWith(JIN_BI);
  // Still the one call from before: a given `onShort` replaces the default.
  expect(showWays).toHaveBeenCalledOnce();
});

test('lists what is needed beside what the player has, and counts again at a refresh', () => {
  const list = new List<ItemCostGrid>();
  list.defaultItem = UI_ItemCostSkin.URL;
  showCosts(list, [
    [STONE, 6],
    [JIN_BI, 100],
  ]);
  // The cells are fetched anew for each check, so the texts after the refresh come from the cells
  // then in the list.
  const cells = () => [0, 1].map((i) => list.getItem(i)!);
  const texts = () => cells().map(({ m_numTxt: { text, color } }) => [text, color]);
  expect(cells().map(({ m_item }) => (m_item as unknown as ItemGrid).info?.configId)).toEqual([
    STONE,
    JIN_BI,
  ]);
  expect(texts()).toEqual([
    ['5/6', ColorConst.UI_RED],
    ['100/100', ColorConst.UI_GREEN],
  ]);
  put(BagModel.ID_PACK, 3, 3, STONE);
  list.refresh();
  expect(texts()[0]).toEqual(['6/6', ColorConst.UI_GREEN]);
});

test('a shown number follows the bag and the money, until something else is written in its place', () => {
  const stones = new TextField();
  const gold = new TextField();
  const look = () => [stones, gold].map(({ text, color }) => `${text} ${color}`);
  const { UI_GREEN, UI_RED } = ColorConst;
  // The fields must be on the stage, since a shown need listens for changes only there.
  Stage.root.addChild(stones, gold);
  showNeed(stones, [STONE, 6]);
  showNeed(gold, [JIN_BI, 150], { needOnly: true });
  expect(look()).toEqual([`5/6 ${UI_RED}`, `150 ${UI_RED}`]);

  put(BagModel.ID_PACK, 3, 3, STONE);
  // The number is rewritten in answer to an event, so each change of the data is followed by its
  // notice.
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, { cmdid: 0 });
  RoleModel.ins().info.gold = 150;
  Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
  // The text "150" stays the same with `needOnly`; just the colour tells that the gold now
  // suffices.
  expect(look()).toEqual([`6/6 ${UI_GREEN}`, `150 ${UI_GREEN}`]);

  // While the window is closed, nothing is written. It shows the new number when it opens again.
  stones.removeSelf();
  put(BagModel.ID_PACK, 4, 4, STONE);
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, { cmdid: 0 });
  expect(stones.text).toBe('6/6');
  Stage.root.addChild(stones);
  // Being shown again triggers a count at once, without a new notice.
  expect(stones.text).toBe('7/6');

  // This differs from the last written "7/6", so the next update leaves the field alone.
  stones.text = '免费';
  put(BagModel.ID_PACK, 5, 5, STONE);
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, { cmdid: 0 });
  expect(stones.text).toBe('免费');
  for (const field of [stones, gold]) field.dispose();
});
