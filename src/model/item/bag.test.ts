/*
 * Checks the pack, worn pieces, cooldowns and pop-up offers against a small set of made-up table
 * rows. The cases work on the one shared `bag`, and most of them fill a container, change a slot
 * or a level, and compare ids in slot order. Before each case, containers 0, 1 and 2 are emptied
 * and the player is put back to job 1, level 50 and reincarnation level 0. The clock and the
 * player's settings are not reset, so a new case must set what it needs of them.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { makeItem as make, put, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Clock } from '../../engine';
import { RongHunModel } from '../equipment/RongHunModel';
import { RoleModel } from '../role/RoleModel';
import { SettingModel } from '../settings/SettingModel';
import { BagModel } from './BagModel';
import { checkHasNewEquip, offerNewItem } from './newItems';
import { listOf, SItem } from './SItem';

const usable = {
  type: 0,
  subtype: 0,
  advance: 0,
  flags: 0,
  inventorytype: 0,
  requiredlevel: 1,
  spquiredlevel: 0,
};
const gear = { ...usable, type: 1, allowableclass: 0 };
/**
 * Rows 11 and 12 have the same attack, so neither beats the other, while 13 has one point more but
 * needs reincarnation level 3. Row 14 has no attributes at all. Changing one of these numbers
 * changes the expected results of several cases.
 */
const tables: Record<string, object> = {
  ItemCfg: {
    1: { ...usable, entry: 1 },
    2: { ...usable, entry: 2, subtype: 1 },
    3: { ...usable, entry: 3, subtype: 12 },
    4: { ...usable, entry: 4, subtype: 21, requiredlevel: 100 },
    5: { ...usable, entry: 5, type: 2, subtype: 3 },
    11: { ...gear, entry: 11, inventorytype: 1, maxAttack: 20, advance: 1, requiredlevel: 10 },
    12: { ...gear, entry: 12, inventorytype: 1, maxAttack: 20, advance: 2, requiredlevel: 20 },
    13: { ...gear, entry: 13, inventorytype: 1, maxAttack: 21, advance: 2, flags: 2, spquiredlevel: 3 },
    14: { ...gear, entry: 14, inventorytype: 2 },
    15: { ...gear, entry: 15, inventorytype: 68, subtype: 12 },
    1019004: { ...usable, entry: 1019004 },
    1019005: { ...usable, entry: 1019005, autoUse: 1 },
  },
  CommonParams: { 2: { Params: [2500] }, 3: { Params: [20, 40, 7] } },
};
serveTables(tables);
vi.spyOn(console, 'log').mockImplementation(() => {});
vi.spyOn(console, 'error').mockImplementation(() => {});

/**
 * `more` is spread last, so it can also replace the id, the table id or the count.
 */
const makeItem = (id: number, configId: number, num = 1, more: Partial<SItem> = {}) =>
  make({ id, configId, num, ...more });
const bag = BagModel.ins();
const ids = (items: readonly SItem[]) => items.map(({ id }) => id);
const offered: number[] = [];
// The pop-up is replaced by a note of the item's id, so `offered` shows which items were offered
// and in which order.
vi.spyOn(notices, 'newItem').mockImplementation(({ id }) => offered.push(id));

beforeEach(() => {
  GConst.MYJOB = 1;
  Object.assign(RoleModel.ins().info, { job: 1, level: 50, zslevel: 0 });
  for (const container of [0, 1, 2]) bag.saveContainerList(container, []);
  // The spy keeps writing to this same array, so it is emptied in place.
  offered.length = 0;
});

describe('an item', () => {
  it('finds its table row, if there is one', () => {
    const item = new SItem();
    item.configId = 11;
    expect([item.getLocalInfo?.entry, item.partIndex, item.itemJob]).toEqual([11, 1, 0]);
    item.configId = 1;
    expect([item.getLocalInfo?.entry, item.partIndex]).toEqual([1, undefined]);
    item.configId = 999;
    expect([item.configId, item.getLocalInfo]).toEqual([999, undefined]);
  });

  it('keeps its slot and its insurance when it copies another item', () => {
    const item = Object.assign(new SItem(), { index: 4, insurance: 1 });
    // The source has slot 9, yet the target keeps its own slot 4 and its insurance of 1.
    item.copy(makeItem(7, 11, 3, { containerId: 1, index: 9, killerName: '云' }));
    expect([item.id, item.num, item.killerName, item.index, item.insurance]).toEqual([7, 3, '云', 4, 1]);
    // Without a source, `copy` clears the item: the container becomes -1 and the table row is
    // gone.
    item.copy();
    expect([item.id, item.containerId, item.getLocalInfo, item.killerName]).toEqual([
      0,
      -1,
      undefined,
      undefined,
    ]);
  });
});

describe('containers', () => {
  it('keep all their lists up to date and in order when a slot changes', () => {
    const equipment = bag.getEquipListPack();
    bag.saveContainerList(1, [
      makeItem(1, 1, 5, { index: 3 }),
      makeItem(2, 11, 1, { index: 1 }),
      makeItem(3, 1, 0, { index: 2 }),
    ]);
    // The piece counts as equipment and the stack of 0 adds nothing to the 5. The list fetched
    // before the save is still empty, so callers must fetch it again after a change.
    expect([bag.getItemCount(1), ids(bag.getEquipListPack()), equipment]).toEqual([5, [2], []]);
    // The arguments are container, slot, item id, table id and count. Item 4 pushes item 1 out of
    // slot 3, item 2 is written again to its own slot, and item 5 opens slot 9. The 5 pieces of
    // item 1 leave the count and 7 come in, which gives 7.
    put(1, 3, 4, 12);
    put(1, 1, 2, 11, 1);
    put(1, 9, 5, 1, 7);
    expect([ids(bag.getContainerList(1)), bag.getItemCount(1), bag.getItemInfoById(1)]).toEqual([
      [4, 2, 3, 5],
      7,
      undefined,
    ]);
    // The search by table id returns item 3 from slot 2, although its count is 0 and item 5 has 7.
    expect([ids(bag.getEquipListPack()), bag.getSItemByConfigId(1)?.id]).toEqual([[2, 4], 3]);
    // Emptying a slot that is already empty must change nothing. Three items remain, which leaves
    // 47 free cells.
    bag.changeItemByIndex(1, 1, 0, null);
    bag.changeItemByIndex(1, 1, 0, null);
    expect([
      ids(bag.getEquipListPack()),
      bag.getItemInfoByInventorytype(1, 1)?.id,
      bag.residueGridNum(),
    ]).toEqual([[4], 4, 47]);
  });

  it('ignore changes of containers that the client doesn’t keep', () => {
    bag.changeItemByIndex(4, 1, 1, makeItem(1, 1));
    expect([bag.getContainerList(4), bag.getItemCount(1, 4), bag.getItemInfoById(1, 4)]).toEqual([
      [],
      0,
      undefined,
    ]);
  });

  it('have a red dot while they hold an item that gives experience', () => {
    // A special ring has the same subtype, but gives no experience.
    bag.saveContainerList(1, [makeItem(1, 15, 1, { index: 1 })]);
    expect([bag.checkBagItemRed(), bag.getcheckItemId(15)]).toEqual([false, false]);
    // Row 3 shares subtype 12 with the ring in row 15 but has type 0, so the subtype alone can't
    // decide.
    bag.saveContainerList(1, [makeItem(1, 3, 2, { index: 1 })]);
    expect([bag.checkBagItemRed(), bag.getcheckItemId(3)]).toEqual([true, true]);
    bag.saveContainerList(1, []);
    expect([bag.checkBagItemRed(), bag.getcheckItemId(3)]).toEqual([false, false]);
  });
});

test('the cooldown of an item runs out with the clock', () => {
  bag.setItemCdById({ cd: bag.getItemCd(2), itemId: 2 });
  const left = () => bag.getItemCdById(2);
  const seen = [left()];
  for (let i = 0; i < 3; i++) {
    // Time passes only by these steps, so the remaining time is exact: 2500, 1500, 500. It then
    // falls below 0 instead of stopping there, so callers must not compare it with 0 for equality.
    Clock.step(1000);
    seen.push(left());
  }
  expect(seen).toEqual([2500, 1500, 500, -500]);
  // Items without a cooldown of their own get 500, even for id 0, which has no row. An item whose
  // cooldown was never started has 0 left.
  expect([bag.getItemCd(1), bag.getItemCd(0), bag.getItemCdById(1)]).toEqual([500, 500, 0]);
});

describe('item rules', () => {
  it('use gold automatically only if the player’s settings say so', () => {
    const { data } = SettingModel.ins();
    data.autoUseMoneyProp = false;
    // 1019005 has `autoUse` in its row and ignores the setting. 1019004 lacks it and depends on
    // the setting alone.
    expect([1019004, 1019005, 1, 0, 999].map((id) => bag.isAutoUse(id))).toEqual([
      false,
      true,
      false,
      false,
      false,
    ]);
    data.autoUseMoneyProp = true;
    expect(bag.isAutoUse(1019004)).toBe(true);
  });

  it('compare a piece with the worn one by the attack of the player’s job', () => {
    expect(bag.theEquipIsHigh(12)).toBe(true);
    put(0, 1, 1, 11);
    // Equal attack, 20 against 20, is not higher, but 21 is. Row 14 belongs to the empty slot 2
    // and counts as higher without any attributes.
    expect([12, 13, 14, 999].map((id) => bag.theEquipIsHigh(id))).toEqual([false, true, true, false]);
    // With row 11 worn in slot 1, the answer turns from true to false between 10 and 11. The empty
    // slot 2 gives false even for 1.
    expect([bag.theEquipCanRey(1, 10), bag.theEquipCanRey(1, 11), bag.theEquipCanRey(2, 1)]).toEqual([
      true,
      false,
      false,
    ]);
    expect(bag.isWearInRole(13)).toBe(false);
    put(0, 1, 1, 13);
    expect(bag.isWearInRole(13)).toBe(true);
  });

  it('take a single space for no fusion', () => {
    // An empty JSON object already counts as a fusion, although it holds no values.
    const merged = ['', ' ', '{}'].map((mergeData) => bag.isBingJiaEquip(makeItem(1, 11, 1, { mergeData })));
    expect(merged).toEqual([false, false, true]);
  });

  it('offer a new item only if the player can use it', () => {
    const offer = (configId: number, level: number) => {
      RoleModel.ins().info.level = level;
      offered.length = 0;
      offerNewItem(makeItem(7, configId));
      return offered.length;
    };
    // The pill is refused from level 200 on, although its row asks for just 100. Row 11 starts
    // exactly at its required level 10. Row 13 is judged by reincarnation level, so level 150
    // doesn't help.
    expect([
      offer(4, 150),
      offer(4, 200),
      offer(11, 9),
      offer(11, 10),
      offer(13, 150),
      offer(999, 150),
    ]).toEqual([1, 0, 0, 1, 0, 0]);
    // With wearing forbidden, the piece is dropped but row 5 still passes, because it counts as a
    // skill book. The mock must be restored, as the next case needs the real check.
    const wearing = vi.spyOn(RongHunModel.ins(), 'isCanWearEquip').mockReturnValue(false);
    expect([offer(11, 10), offer(5, 10)]).toEqual([0, 1]);
    wearing.mockRestore();
  });

  it('offer every piece in the pack that is better than the worn one', () => {
    // Each item gets its table id as its id, so `offered` can be read as table ids.
    for (const [i, configId] of [11, 12, 13, 14, 1].entries()) put(1, i + 1, configId, configId);
    checkHasNewEquip();
    put(0, 1, 9, 11);
    checkHasNewEquip();
    // Both offers come from the first check, against an empty slot. Once row 11 is worn, row 12
    // with its equal 20 is no gain, so the second check adds nothing.
    expect(offered).toEqual([11, 12]);
  });
});

it('reads only lists of numbers from the JSON of an item, and not too many', () => {
  // Numeric text is converted, so "4" becomes 4. One entry with markup discards its whole inner
  // list, not just that entry.
  expect(listOf('[5, null, "x", {"a":1}, [1, "<b>2</b>", 3], ["4", 5]]')).toEqual([[4, 5]]);
  expect(listOf(JSON.stringify(Array(5000).fill([1, 2]))).length).toBeLessThan(100);
  // Text that is no JSON list gives an empty list instead of an exception.
  expect([' ', '', 'oops', '{}'].map((text) => listOf(text))).toEqual([[], [], [], []]);
});
