/*
 * Checks the models behind the furnace: fusions, enchantments, god equipment, souls and jewels.
 * `serveTables` gives them small tables, `put` places items into numbered containers, and the
 * tests read texts, lists and red dots from the models without opening a window. The models are
 * singletons, so what one test stores is visible to the next. `beforeEach` empties the containers
 * and resets the role, but it doesn't reset god levels, souls or jewel slots, so some tests depend
 * on their order.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { makeItem, put, serveTables } from '../../../../tests/items';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { EquipEnchantModel } from '../../../model/equipment/EquipEnchantModel';
import { ForgeModel } from '../../../model/equipment/ForgeModel';
import { JewelModel } from '../../../model/equipment/JewelModel';
import { MergeModel } from '../../../model/equipment/MergeModel';
import { getMeargeData } from '../../../model/equipment/mergeData';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';

/** Pieces that the player can wear. */
const SWORD = 1;
const HELMET = 2;
/** Materials for fusions. */
const STONE = 11;
const SILK = 12;
/** Item that recasts and enchantments cost. */
const RUNE = 21;
/**
 * Ruby and pearl share level 3 but differ in `jewelType`; opal has the ruby's type and level 5.
 * The sorting test needs both differences.
 */
const RUBY = 31;
const PEARL = 32;
const OPAL = 33;
/**
 * `more` is spread last, so a caller can override each default, as the helmet does with `subtype`
 * 9.
 */
const row = (type: number, inventorytype: number, more = {}) => ({
  type,
  inventorytype,
  subtype: 0,
  isStrengthen: type === 1 ? 1 : 0,
  advance: 1,
  itemlevel: 1,
  ...more,
});
const jewel = (itemlevel: number, more = {}) => row(2, 0, { itemlevel, ...more });
// The rows are chosen for edge cases: `SetJewel` names position 3 twice for type 2, `EquipPage`
// isn't in the order of `index`, and the enchantment for slot 3 costs nothing.
serveTables({
  ItemCfg: {
    [SWORD]: row(1, 1, { subtype: 9 }),
    [HELMET]: row(1, 3, { subtype: 9 }),
    [STONE]: row(2, 1),
    [SILK]: row(2, 4),
    [RUNE]: row(0, 0),
    [RUBY]: jewel(3),
    [PEARL]: jewel(3, { hp: 5 }),
    [OPAL]: jewel(5),
  },
  JewelType: { [RUBY]: { jewelType: 2 }, [PEARL]: { jewelType: 1 }, [OPAL]: { jewelType: 2 } },
  SetJewel: [
    { positionId: 3, holeId: 1, jewelType: 2 },
    { positionId: 3, holeId: 2, jewelType: 2 },
    { positionId: 1, holeId: 1, jewelType: 1 },
  ],
  PlayerBattleNum: {
    1: { name2: 'hp', sign: 'hp', colour: 'aabbcc' },
    2: { name2: 'crit', sign: 'crit', colour: 'ddeeff', isPer: 1 },
    3: { name2: 'luck', sign: '' },
  },
  Lang: { hp: { des: '生命' }, crit: { des: '暴击' } },
  FusionEquipEntry: [
    { type: 1, name: '长生', ratioType: 0 },
    { type: 2, name: '会心', ratioType: 1 },
  ],
  FusionEquipWash: [{ type: 1, grade: 2, normalWashNeed: [RUNE, 2], coinNeed: 10, lockNeed: [5] }],
  EquipEnchantInfo: [
    { equipment: 1, star: 0, item: RUNE, num: 1, consume: 5 },
    { equipment: 3, star: 0, item: 0, num: 0, consume: 0 },
  ],
  EquipPage: [
    { index: 99, subType: 0, showTurn: 0, inventorytypeS: 1, inventorytypeE: 10 },
    { index: 1, subType: 10, showTurn: 1, inventorytypeS: 1, inventorytypeE: 2, advanceE: 1 },
    { index: 0, subType: 9, showTurn: 0, inventorytypeS: 3, inventorytypeE: 3, advanceE: 1 },
  ],
  EquipSoul: [{ subtype: 9 }, { subtype: 10 }],
});
// `console.error` stays audible.
for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
// A fixed answer for the whole file, so the red dots don't depend on what the player's progress
// would open.
vi.spyOn(ViewOpenManager.ins(), 'onFurnaceOpen').mockReturnValue({ 1: [[0, 1]], 2: [[0, 1]] });

const merge = MergeModel.ins();
const bag = BagModel.ins();
// Container 0 holds worn pieces, 1 the pack, 3 the jewels in holes and 4 the loose jewels. Tests
// change the role and `marksRecast`, so both are set again here.
beforeEach(() => {
  for (const container of [0, 1, 3, 4]) bag.saveContainerList(container, []);
  Object.assign(RoleModel.ins().info, { gold: 100, sex: 1, job: 1, zslevel: 0 });
  merge.marksRecast = true;
});

describe('a fusion', () => {
  it('is described by its attributes; other data in its text are ignored', () => {
    // An entry is type, level and value. Types 3 and 9 have no row in `FusionEquipEntry`, and the
    // other odd entries aren't valid triples.
    const entries = [[1, 2, 30], [2, 5, 5], [3, 1, 1], ['<b>', 1, 1], 'x', [9, 1, 1]];
    const plain = (text: string) => text.replace(/&nbsp;|<[^>]*>/g, '');
    // With `ratioType` 1 the value counts hundredths of a percent, so 5 becomes 0.05%. With
    // `ratioType` 0 it is shown as it is.
    expect(plain(merge.getMergeTip(entries))).toBe('生命：30暴击：0.05%');
    // 250 would be 2.5%, which this text rounds to 3%.
    expect(merge.getMergeOneTip([2, 5, 250])).toContain("<font color='#FF0000'>Lv.5&nbsp;会心：3%");
    // An unknown type keeps its level but has neither name nor value.
    expect(plain(merge.getMergeOneTip([7, 1, 4]))).toBe('Lv.1：');
  });

  it('is a power only if it comes from a fate item', () => {
    // When a type occurs twice, the later value wins: hp is 7, not 11. The attribute with value 0
    // is left out.
    const power = getMeargeData('{"attr":[[1,1,4],[1,1,7],[2,1,0]],"show":1,"entry":9}');
    expect(power).toEqual({ hp: 7, show: 1, entry: 9 });
    // A plain list of attributes is a normal fusion and gives no power; broken JSON gives null
    // instead of throwing.
    for (const text of ['', ' ', '[[1,1,4]]', '{"attr"', '{}']) expect(getMeargeData(text)).toBeNull();
  });

  it.each([
    ['nothing is worn', [], '[[1,1,1]]', false],
    ['the worn piece has no fusion', [SWORD], '', true],
    ['a space stands for no fusion', [SWORD], ' ', true],
    ['the worn piece has a fusion', [SWORD], '[[1,1,1]]', false],
    ['only another slot has a piece', [HELMET], '', false],
  ])('has a red dot if a material in the pack fits the worn pieces: %s', (_case, worn, mergeData, isRed) => {
    put(1, 1, 50, STONE).mergeData = '[[1,1,1]]';
    // This sword lies in the pack and has no fusion, yet it must not count as a piece to fuse: the
    // first case expects no red dot.
    put(1, 2, 51, SWORD);
    // The arguments of `put` are container, slot, item id and config id. Adding 100 keeps the ids
    // apart from 50 and 51.
    for (const id of worn) put(0, id, 100 + id, id).mergeData = mergeData;
    expect(merge.hasMergeRed()).toBe(isRed);
  });

  it('has a red dot when the player can pay for a recast, unless he has switched that off', () => {
    const piece = put(1, 1, 50, STONE);
    piece.mergeData = '[[1,1,1],[2,1,1]]';
    const red = () => [merge.getItemCanRecast(piece), merge.getRecastRed()];
    // The gold suffices (100 against 10), but the two runes are missing.
    expect(red()).toEqual([false, false]);
    put(1, 2, 51, RUNE, 2);
    expect(red()).toEqual([true, true]);
    // The switch silences only the red dot; whether the piece can be recast stays true.
    merge.marksRecast = false;
    expect(red()).toEqual([true, false]);
    // A recast result that still waits for the player's choice brings the red dot back, even while
    // the switch is off.
    piece.recastMergeData = '[[1,2,2],[2,1,1]]';
    expect(red()).toEqual([true, true]);
    piece.recastMergeData = '';
    merge.marksRecast = true;
    // None of these can be recast: one attribute finds no price, since the only row is for grade
    // 2, a fate item is excluded, and the last text is broken JSON.
    for (const text of ['[[1,1,1]]', '{"attr":[[1,1,1],[2,1,1]],"entry":9}', '[[1']) {
      piece.mergeData = text;
      expect(red()).toEqual([false, false]);
    }
  });
});

it('the furnace has a red dot for enchantments only if the player can pay for one', () => {
  // The enchantment of slot 3 names item 0 and costs nothing. That must not count as one the
  // player can pay for.
  put(0, 3, 1, HELMET);
  put(1, 1, 2, RUNE);
  expect(EquipEnchantModel.ins().isHasFMRedTip()).toBe(false);
  put(0, 1, 3, SWORD);
  expect(EquipEnchantModel.ins().isHasFMRedTip()).toBe(true);
  // The sword's enchantment costs one rune and 5 gold, so 4 gold is just too little.
  RoleModel.ins().info.gold = 4;
  expect(EquipEnchantModel.ins().isHasFMRedTip()).toBe(false);
});

it('god equipment has twenty levels in each order, and level 0 until the server has sent it', () => {
  const god = ForgeModel.ins();
  expect([god.getGodEquipLevelById(21001), god.allGodLevel]).toEqual([0, 0]);
  // The second and third numbers are the level within the order and the order. For 21002 they are
  // 5 and 2, so its level is (2 − 1) × 20 + 5 = 25; 21001 has 0 and 1, which gives 0.
  god.setGodEquipData(new Map([21001, 21002].map((id, i) => [id, [id, 5 * i, 1 + i, 1]])));
  expect([21001, 21002, 21003].map((id) => god.getGodEquipLevelById(id))).toEqual([0, 25, 0]);
  expect(god.allGodLevel).toBe(25);
});

describe('souls of equipment', () => {
  it('are made of a page that is full of pieces of its grade; the page disappears then', () => {
    const souls = RongHunModel.ins();
    const { info } = RoleModel.ins();
    const pages = () => souls.equipTabAry.map(({ index }) => index);
    // Page 1 is hidden because its `showTurn` of 1 is above the role's `zslevel` of 0.
    expect([pages(), souls.hasRongRed()]).toEqual([[0, 99], false]);
    put(0, 3, 1, HELMET);
    // `currRongIdx` is the page's `subType` 9, not its `index` 0. The page covers slot 3 alone, so
    // the helmet fills it.
    expect([souls.hasRongRed(), souls.currRongIdx]).toEqual([true, 9]);
    info.zslevel = 1;
    put(0, 1, 2, SWORD);
    // The next page has two slots, so the sword alone doesn't fill it.
    souls.addRongPage(9);
    // Adding the same page again must change nothing; the count of 2 further down would otherwise
    // be 3.
    souls.addRongPage(9);
    expect([pages(), souls.hasRongRed(), souls.rongEuipNum]).toEqual([[1, 99], false, 1]);
    expect([souls.isCanWearEquip(SWORD), souls.isCanWearEquip(999)]).toEqual([false, false]);
    souls.addRongPage(10);
    // Once both souls are made, page 99 disappears as well.
    expect([pages(), souls.isActAllRong]).toEqual([[], true]);
    // The helmet in slot 3 is at index 2, one less than its slot, although the range starts at 2.
    expect(souls.getEquipByInven(2, 4)[2]?.configId).toBe(HELMET);
    expect([souls.getTaoNumByLvAt(0, 0), souls.getTaoNumByLvAt(0, 1)]).toEqual([2, 0]);
    // With the other `sex` the list is empty, even though both souls have been made.
    info.sex = 0;
    expect(souls.rongList).toEqual([]);
  });
});

describe('jewels', () => {
  const jewels = JewelModel.ins();
  it('are sorted by level and kind, and know the slots in which they would be an improvement', () => {
    // The jewels go in against the expected order, so the result can't come from their positions.
    for (const [i, id] of [OPAL, RUBY, PEARL].entries()) put(4, i + 1, 60 + i, id);
    const ids = (list: { configId: number }[]) => list.map(({ configId }) => configId);
    // Level decides first, then `jewelType`: pearl (3, 1), ruby (3, 2), opal (5, 2).
    expect(ids(jewels.getJewelBagContainerList())).toEqual([PEARL, RUBY, OPAL]);
    expect(ids(jewels.getJewelSortsByAttr('hp'))).toEqual([PEARL]);
    // Two holes of position 3 take type 2, but the position is listed once.
    expect(jewels.getEquipPosByJewelType(2)).toEqual([3]);
    jewels.setJewelSlotInfo(new Map([[9, { slot: 9, jewel: RUBY }]]));
    expect([jewels.hasHoldNotEmbeded([3]), jewels.getJewels(3, 0)]).toEqual([false, [RUBY]]);
    // Slots 9 and 12 both belong to position 3. A slot with jewel 0 is an open hole without a
    // jewel.
    jewels.setJewelSlotInfo(new Map([[12, { slot: 12, jewel: 0 }]]));
    expect([jewels.hasHoldNotEmbeded([3]), jewels.hasHoldNotEmbeded([4])]).toEqual([true, false]);
    put(3, 9, 70, RUBY);
    // Only the opal's level 5 beats the ruby's 3 in slot 9. An equal level is no improvement, and
    // the pearl's type doesn't fit position 3.
    expect([OPAL, RUBY, PEARL].map((id) => jewels.checkJewelMoreLevel(id))).toEqual([true, false, false]);
  });

  it('are new until the player has seen them, unless they come from a hole', () => {
    // Jewel 70 sat in slot 9 in the test before, and the model still knows that although the
    // container has been emptied. Run alone, this test lacks that history.
    for (const id of [70, 71]) jewels.addNewAddJewel(makeItem({ id, configId: RUBY }));
    expect([70, 71].map((id) => jewels.isNewAdd(id))).toEqual([false, true]);
    jewels.resetNewAddJewel();
    expect(jewels.isNewAdd(71)).toBe(false);
  });
});
