/*
 * Checks the grade of the branded suit, the choice of the slot to fill next, the announcement of
 * new pieces, and the two windows that show them. Made-up tables are served first, then the
 * feature is registered, and a hook puts the shared role, bag and model back to a known state
 * before each test. Tests change what the player wears or owns and then ask the model or read the
 * texts of an open window. Since ids are built from grade and slot, an expected id such as 129
 * reads as grade 1 in slot 29.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { YaoShuangSuitEvent } from '../../../core/events/YaoShuangSuitEvent';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { openFacts } from '../../../core/opening/openFacts';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Clock, Stage } from '../../../engine';
import { getRimeTile, getYaoShuang4AttStr, getYaoShuangTitlStr } from '../../../model/equipment/brandedTexts';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';
import { readOthers, restoreOthers } from '../../../model/settings/otherSettings';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { composeBranded } from '../../../ui/menus/brandedCompose';
import { TipManager } from '../../../ui/tips/TipManager';
import { equipFlights } from '../../bag/equipFlights';
import { contribute } from './contribute';
import { OtherRimeglowEquip } from './OtherRimeglowEquip';
import { RimeglowEquipView } from './RimeglowEquipView';

/** Slots of the suit. */
const SUIT = [28, 29, 30, 31, 32, 33];
/** Slots of all branded pieces. */
const ALL = [...SUIT, 34, 35, 36, 37];
/** The highest grade. */
const GRADES = 12;
/** Item that the four other pieces cost. */
const STONE = 5;
/** Configuration id of a piece. */
const idOf = (grade: number, slot: number) => grade * 100 + slot;
const grades = Array.from({ length: GRADES }, (_, i) => i + 1);
/**
 * 12 grades times 10 slots give 120 pieces, with ids from 128 to 1237.
 */
const pieces = grades.flatMap((grade) => ALL.map((slot) => ({ grade, slot, id: idOf(grade, slot) })));
/**
 * Each text is its own key followed by three placeholders, so a result shows which text was chosen
 * and what was filled in. A placeholder that gets no value stays visible, such as `{2}`.
 */
const lang = (...keys: string[]) =>
  Object.fromEntries(keys.map((key) => [key, { des: `${key}|{0}|{1}|{2}` }]));

// The numbers here decide the expected results below. Making grade 5 of a suit piece costs 50
// diamonds, and grades 11 and 12 need reincarnation level 1. `Rimeglowsuit` stops at grade 3, so a
// suit of grade 3 has no next grade to show.
serveTables({
  ItemCfg: {
    [STONE]: { entry: STONE, type: 2 },
    ...Object.fromEntries(
      pieces.map(({ grade, slot, id }) => [
        id,
        {
          entry: id,
          type: 1,
          subtype: slot < 34 ? 8 : 15,
          inventorytype: slot,
          advance: grade,
          antiCritHurt: 250,
        },
      ]),
    ),
  },
  // Pieces of the suit cost more diamonds in each grade. The four other pieces cost a stone.
  ItemsCompose: Object.fromEntries(
    pieces.map(({ grade, slot, id }) => [
      id,
      {
        nextId: grade < GRADES ? idOf(grade + 1, slot) : 0,
        needTurn: grade > 10 ? 1 : 0,
        consumeGold: 0,
        consumeIngot: 0,
        consumeDiamond: slot < 34 ? grade * 10 : 0,
        item: [...(grade > 1 ? [[idOf(grade - 1, slot), 1]] : []), ...(slot < 34 ? [] : [[STONE, 1]])],
      },
    ]),
  ),
  CommonParams: {
    53: { Params2: ['刃', '甲', '盔', '腕', '带', '靴'] },
    110: { Params: SUIT.map((slot) => idOf(1, slot)) },
    111: { Params: [34, 35, 36, 37].map((slot) => idOf(1, slot)) },
  },
  Rimeglowsuit: {
    1: { level: 1, shield: 1, boss: 2, monster: [7, 8], skill: 'a' },
    2: { level: 2, shield: 1, boss: 3, monster: [9], skill: 'a' },
    3: { level: 3, shield: 4, boss: 5, monster: [9], skill: 'b' },
  },
  Fourelephants: { 1: { item: idOf(1, 34), ratio: 1234, attack: 60 }, 2: { item: idOf(1, 35) } },
  Lang: lang('rimeglowEquipTips1', 'yaoshuang_1', 'yaoshuang_2', 'Four_elephants1', 'Four_elephants3'),
  SystemOpenBtnInfo: {
    600: { key: 1, mid: 600, subType: 0, openType: 1, needValue: [5] },
    ...Object.fromEntries(
      YaoShuangEquipModel.equip4OpenId.map((key, i) => [
        key,
        { key, mid: 600, subType: i + 1, openType: 1, needValue: [i < 2 ? 5 : 99], name: '四象' },
      ]),
    ),
  },
});
bindCells('RimeglowEquip', 'Strength');
// The tests of saving and of new pieces depend on this: it adds the saved setting and passes the
// answers on to the model.
contribute();

const model = YaoShuangEquipModel.ins();
// Level 10 lies between the needed values 5 and 99, so slots 34 and 35 are open while 36 and 37
// stay locked.
openFacts.level = () => 10;
/** Makes the player wear the given branded pieces and no others. */
const wear = (...worn: readonly (readonly [slot: number, grade: number])[]) => {
  // Every branded slot is emptied first, or pieces from an earlier call would still count.
  for (const slot of ALL) BagModel.ins().changeItemByIndex(BagModel.ID_EQUIP, slot, 0, null);
  for (const [slot, grade] of worn) put(BagModel.ID_EQUIP, slot, slot, idOf(grade, slot));
};
/** Makes the player wear pieces of the given grades in the first slots of the suit. */
const wearSuit = (...all: readonly number[]) => wear(...all.map((grade, i) => [SUIT[i], grade] as const));
/**
 * Merges into the role, so fields that aren't named keep their values: `{ diamond: 10 }` leaves
 * the level at 10.
 */
const setRole = (more: object) => Object.assign(RoleModel.ins().info, more);

// The role, the bag and the model are shared by all tests, so whatever one test changes must be
// set back here. A remembered grade of 11, for example, would keep grade 10 from being announced.
beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  setRole({ level: 10, zslevel: 0, diamond: 0 });
  BagModel.ins().changeItemByIndex(BagModel.ID_PACK, 1, 0, null);
  BagModel.ins().isWornKnown = true;
  model.lastYaoShuangLv = 0;
  wear();
});

describe('the suit', () => {
  it.each([
    ['no pieces', [], 0, 0],
    ['five pieces', [9, 9, 9, 9, 9], 0, 5],
    ['six pieces', [9, 12, 9, 10, 11, 9], 9, 6],
  ])('with %s has the grade of its lowest piece, or none if it is incomplete', (_name, worn, tier, count) => {
    wearSuit(...worn);
    // The second number counts the pieces of grade 1 or higher, so it is 5 for the incomplete suit
    // although that suit has grade 0.
    expect([model.getMinTaoLv(), model.getTaoNumByTaoLv(1)]).toEqual([tier, count]);
  });

  it('announces and saves each new highest grade once', () => {
    const announced = vi.fn();
    Observer.ins().register(YaoShuangSuitEvent.ACT_YAOSHUANG_SUIT, announced, announced);
    const saved = vi.spyOn(AssistSettingManager.ins(), 'onSava').mockReturnValue();
    // 10 is new, 9 is lower, the second 10 is already known, and 11 is new again. That makes two
    // announcements and two saves.
    for (const grade of [10, 9, 10, 11]) {
      wearSuit(grade, grade, grade, grade, grade, grade);
      model.getYaoshuangSuitMax();
    }
    expect([announced.mock.calls, saved.mock.calls.length]).toEqual([[[10], [11]], 2]);
    expect(readOthers().lastYaoShuangLv).toBe(11);
    // A saved value that isn't a number must come back as 0.
    restoreOthers({ lastYaoShuangLv: 'none' });
    expect(model.lastYaoShuangLv).toBe(0);
  });

  it('lists each shield once, with the bosses of the lowest grade that breaks it', () => {
    // Grades 1 and 2 both have shield 1, so only grade 1 counts, with bosses 7 and 8 and the level
    // 2 for each. Grade 3 brings shield 4 with boss 9 and level 5. The two lists run in parallel.
    expect([model.getBossList(), model.monJie]).toEqual([
      [7, 8, 9],
      [2, 2, 5],
    ]);
  });

  it('is described in the tips of its pieces', () => {
    wearSuit(12, 9);
    const tip = itemOf(idOf(10, 28));
    // The tip is for grade 10: the worn piece of grade 12 reaches it and is green, the one of
    // grade 9 doesn't.
    expect(getYaoShuangTitlStr(tip).slice(0, 2)).toEqual([
      "<font color='#5CAC54'>[12阶刃]</font>",
      '[10阶甲]',
    ]);
    expect(getRimeTile(9)).toBe('rimeglowEquipTips1|9|#ff2222|2');
    const powers = [34, 35, 36].map((slot) => getYaoShuang4AttStr(itemOf(idOf(1, slot))).split('<br>')[2]);
    // The ratio 1234 is shown as 12.34 and the 250 of the piece as 2.5. The row for slot 35 has
    // neither ratio nor attack, so its text is empty.
    expect(powers).toEqual(['Four_elephants1|12.34|60|{2}', '', 'Four_elephants3|2.5|{1}|{2}']);
  });
});

describe('the slot for which the player should make a piece', () => {
  // Each row gives the worn pieces, the diamonds and the expected slot, where 0 means none. In the
  // second row, slot 31 goes from grade 3 to 4 for 40 of the 100 diamonds. In the third, grade 5
  // would cost 50, one more than the player has. In the fourth, grade 11 needs reincarnation level
  // 1 and he has 0, so his 1000 diamonds don't help.
  it.each([
    [
      'the first empty slot',
      [
        [28, 1],
        [30, 1],
      ],
      20,
      29,
    ],
    ['the one with the lowest grade', SUIT.map((slot) => [slot, slot === 31 ? 3 : 4]), 100, 31],
    ['none if he can’t pay', SUIT.map((slot) => [slot, 4]), 49, 0],
    ['none if he needs a higher reincarnation level', SUIT.map((slot) => [slot, 10]), 1000, 0],
    ['none if all have the highest grade', SUIT.map((slot) => [slot, 12]), 1000, 0],
  ] as [string, [number, number][], number, number][])('is %s', (_name, worn, diamond, ready) => {
    wear(...worn);
    setRole({ diamond });
    expect([model.findReady(), model.hasYaoShuangRed()]).toEqual([ready, ready > 0]);
  });

  it('is one of the four other slots only if that one is open, and none while the window can’t open', () => {
    put(BagModel.ID_PACK, 1, 1, STONE);
    wear(...SUIT.map((slot) => [slot, 12] as const), [34, 1]);
    // The suit can't rise above grade 12, so the stone goes to slot 35, which is open and empty,
    // before the piece of grade 1 in slot 34.
    expect(model.findReady()).toBe(35);
    wear(...SUIT.map((slot) => [slot, 12] as const), [34, 12], [35, 12]);
    // Slots 36 and 37 are empty and the stone would pay for them, but they are locked.
    expect(model.findReady()).toBe(0);
    wear();
    vi.spyOn(ViewOpenManager.ins(), 'isOpenByWinId').mockReturnValueOnce(false);
    // Only the first call finds the window closed. The second is true without any diamonds,
    // because the stone pays for a first piece in an open slot.
    expect([model.hasYaoShuangRed(), model.hasYaoShuangRed()]).toEqual([false, true]);
    BagModel.ins().isWornKnown = false;
    expect(model.hasYaoShuangRed()).toBe(false);
  });
});

it.each([
  ['announces a new piece only once, although two kinds of answers can come', 0, [[128]]],
  ['announces no new piece after a refusal', 1, []],
])('%s', (_name, result, expected) => {
  const made = vi.fn();
  Observer.ins().register(YaoShuangSuitEvent.MADE, made, made);
  const sent = recordRequests();
  FurnaceService.ins();
  RoleModel.ins().info.diamond = 1000;
  expect(composeBranded(128, 0, () => {})).toBe('sent');
  expect(sent.to(Commands.C2201).length).toBe(1);
  // Three answers of two kinds follow a single request. With result 0 only the first may announce
  // piece 128; with result 1 none may.
  for (const command of [Commands.C2201, Commands.C2203, Commands.C2201])
    receive(command, (bytes) => bytes.writeByte(result));
  expect(made.mock.calls).toEqual(expected);
});

describe('the window', () => {
  let view: RimeglowEquipView;
  const open = (itemId?: number) => {
    view = new RimeglowEquipView();
    view.data = itemId ? { itemId } : null;
    view.show();
  };
  /** The cell of a slot. */
  const cell = (slot: number) => {
    // The cells are named `item1` to `item10`, so slot 28 is `item1` and slot 37 is `item10`.
    const panel = view.view.m_Equip;
    return panel.getChild(`item${slot - 27}`) as ItemBigGrid;
  };

  it('shows the grade of the suit and of its pieces, and one red dot', () => {
    wearSuit(2, 1);
    setRole({ diamond: 10 });
    open();
    const { m_TxtSuit1, m_TxtEquip1, m_TxtEquip3, m_TxtSuit2, m_c1 } = view.view;
    // The suit is incomplete, so grades 1 and 2 are shown: two pieces reach grade 1 and one
    // reaches grade 2. The empty third slot is named with the shown grade 1.
    expect([
      m_TxtSuit1.text,
      m_TxtEquip1.text,
      m_TxtEquip3.text,
      m_TxtSuit2.text,
      m_c1.selectedIndex,
    ]).toEqual(['rimeglowEquipTips1|1|#ff2222|2', '2阶刃', '1阶盔', 'rimeglowEquipTips1|2|#ff2222|1', 0]);
    // Slot 30 is the first empty one, and 10 diamonds just pay for its first piece.
    expect(ALL.filter((slot) => cell(slot).m_redIcon.visible)).toEqual([30]);
    wearSuit(3, 3, 3, 3, 3, 3);
    view.onUpdate();
    // With six pieces of grade 3 the colour of the title changes, and page 1 is chosen because
    // there is no row for grade 4.
    expect([m_TxtSuit1.text, m_c1.selectedIndex]).toEqual(['rimeglowEquipTips1|3|#FF6D33|6', 1]);
    view.hideImmediately();
  });

  it('shows the first piece for an empty slot, and the reason why a slot is locked', () => {
    const shown = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReturnValue();
    const tip = vi.spyOn(notices, 'tip').mockReturnValue();
    wear([28, 2]);
    open();
    for (const slot of [28, 29, 37]) cell(slot).raise('click');
    // The last two flags are kept: whether the piece is worn, and one that the player's own window
    // sets to true. Locked slot 37 adds no tip here, only the notice counted below.
    expect(shown.mock.calls.map(([item, ...flags]) => [item.configId, flags.slice(3)])).toEqual([
      [228, [true, true]],
      [129, [false, true]],
    ]);
    expect(tip).toHaveBeenCalledTimes(1);
    view.hideImmediately();
  });

  it('shows a new piece only when its icon has flown to the cell', () => {
    wear([36, 1]);
    equipFlights.expect(36);
    open(136);
    view.onUpdate();
    // The player wears the piece already, but the cell must stay empty until the icon arrives,
    // even after an update.
    expect([cell(36).info, equipFlights.isComing(36)]).toEqual([null, true]);
    Clock.step(700);
    expect([cell(36).info?.configId, equipFlights.isComing(36)]).toEqual([136, false]);
    view.hideImmediately();
  });
});

it('another player’s window shows the grade of his suit, and only the tips of his pieces', () => {
  const shown = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReturnValue();
  // The same method was replaced in an earlier test, and its recorded calls would otherwise be
  // counted here.
  shown.mockClear();
  const worn = [3, 4, 4, 5, 6, 9].map((grade, i) => itemOf(idOf(grade, SUIT[i])));
  const page = new OtherRimeglowEquip();
  // The keys are 0 to 5, not the slots 28 to 33, so the window has to find the slots for the
  // pieces itself.
  page.open(new Map(worn.map((item, i) => [i, item])));
  const { m_TxtSuit1, m_TxtSuit2, m_TxtEquip2, m_Equip } = page.view;
  expect([m_TxtSuit1.text, m_TxtSuit2.text]).toEqual(['rimeglowEquipTips1|3|#FF6D33|6', '']);
  expect(m_TxtEquip2.text).toBe('4阶甲');
  for (const name of ['item1', 'item7']) m_Equip.getChild(name)?.raise('click');
  // Here the last flag tells whether the slot is one of the four others. `item7` is slot 34, which
  // is empty, so its first piece 134 is offered as not worn.
  expect(shown.mock.calls.map(([item, ...flags]) => [item.configId, flags.slice(3)])).toEqual([
    [328, [true, false]],
    [134, [false, true]],
  ]);
  page.hideImmediately();
});
