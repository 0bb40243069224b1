/*
 * Checks what the item cells, the attribute row and the money frame display, by filling real
 * components and reading their controls. The item table is served from the rows below, and the
 * cells are bound once when the module loads, before a component is created. The models are shared
 * by all tests, so the player's level and containers 0 and 1 are reset before each one. Time moves
 * only by `Clock.step`, so timed results are exact.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { bindCells, makeItem, put, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { Clock, Stage } from '../../engine';
import {
  UI_ItemBigSkin,
  UI_ItemCostSkin,
  UI_ItemHasNameSkin,
  UI_ItemSkin,
  UI_ProValueItem,
  UI_WindowFrame1,
} from '../../gen/Common1';
import { BagModel } from '../../model/item/BagModel';
import { RoleModel } from '../../model/role/RoleModel';
import { Packages } from '../../toolkit';
import type { AttrKVItem } from '../AttrKVItem';
import type { MoneyWindowFrame } from '../MoneyWindowFrame';
import { TipManager } from '../tips/TipManager';
import type { ItemBigGrid } from './ItemBigGrid';
import type { ItemCostGrid } from './ItemCostGrid';
import type { ItemGrid } from './ItemGrid';
import type { ItemHasNameGrid } from './ItemHasNameGrid';

/** Rows of the item table: something to use, and a piece of equipment. */
const potionRow = {
  type: 0,
  subtype: 1,
  quality: 1,
  displayId: 5,
  advance: 0,
  requiredlevel: 1,
  level: 0,
  name1: '药',
  field4: '#fff',
};
/**
 * The zeros in `allowableclass` and `allowablerace` let any player wear the piece. With
 * `spquiredlevel` 0, the arrow compares the player's level with `itemlevel`, not with
 * `requiredlevel`.
 */
const pieceRow = {
  ...potionRow,
  type: 1,
  subtype: 0,
  allowableclass: 0,
  allowablerace: 0,
  spquiredlevel: 0,
  itemlevel: 1,
  inventorytype: 1,
};
const POTION = 10037;
serveTables({
  ItemCfg: {
    1: { ...potionRow, entry: 1, subtype: 0, lockTips: 1 },
    2: { ...potionRow, entry: 2, subtype: 0, quality: 4, redpointShow: 1 },
    [POTION]: { ...potionRow, entry: POTION },
    11: { ...pieceRow, entry: 11, maxAttack: 5, requiredlevel: 30, quality: 3 },
    14: { ...pieceRow, entry: 14, level: 2, requiredlevel: 80 },
    12: { ...pieceRow, entry: 12, maxAttack: 9, advance: 1, requiredlevel: 70, itemlevel: 70 },
    13: { ...pieceRow, entry: 13, inventorytype: 13 },
    22: { ...pieceRow, entry: 22, inventorytype: 22, advance: 3 },
    68: { ...pieceRow, entry: 68, inventorytype: 68, advance: 4 },
    30: { ...pieceRow, entry: 30, inventorytype: 30, advance: 2 },
  },
  CommonParams: { 2: { Params: [5000] } },
});
for (const level of ['log', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
bindCells();
/** Creates a component on the stage. */
const make = <T>(url: string) => Stage.root.addChild(create(url)) as unknown as T;
/**
 * Throws the URL at once, because `make` only casts its result and a null would fail later in a
 * less obvious place. The frame test calls this directly to get a component that isn't on the
 * stage yet.
 */
function create(url: string) {
  const made = Packages.create(url);
  if (!made) throw new Error(url);
  return made;
}
/**
 * Items share the id 7 unless `more` replaces it, so what tells them apart here is `configId`.
 */
const item = (configId: number, more = {}) => makeItem({ id: 7, configId, num: 1, ...more });

beforeEach(() => {
  GConst.MYJOB = 1;
  Object.assign(RoleModel.ins().info, { job: 1, sex: 1, level: 50, zslevel: 0 });
  for (const container of [0, 1]) BagModel.ins().saveContainerList(container, []);
});

// Pieces 22, 68 and 30 show their `advance`, on a different page each. Piece 13 has `advance` 0,
// so its 3 comes from `sLevel` 41. Piece 14 shows its reincarnation level 2 instead of its
// `requiredlevel` 80.
describe('the badge shows the stage, grade or needed level of a piece', () => {
  it.each([
    [13, { sLevel: 41 }, 2, '3', ''],
    [13, {}, 2, '1', ''],
    [22, {}, 2, '3', ''],
    [68, {}, 3, '4', ''],
    [30, {}, 4, '2', ''],
    [11, {}, 0, '', '30级'],
    [14, {}, 0, '', '2转'],
    [1, {}, 0, '', ''],
  ])('item %i with %j', (configId, more, page, text, level) => {
    const cell = make<ItemBigGrid>(UI_ItemBigSkin.URL);
    cell.setData(item(configId, more));
    expect([cell.m_c1.selectedIndex, cell.m_topLeftTxt.text, cell.m_rLvTxt.text]).toEqual([
      page,
      text,
      level,
    ]);
  });
});

test('a cell shows no marks of the item that it showed before', () => {
  const cell = make<ItemGrid>(UI_ItemSkin.URL);
  cell.setData(item(11, { num: 5, sLevel: 7, insurance: 1, leftTime: 9, longData: '[[1,2]]' }), 1, 1);
  // A function, because the visibility has to be read again after each `setData`.
  const marks = () =>
    [cell.m_slevImg, cell.m_guard, cell.m_time, cell.m_iconImg, cell.m_gradeBg].map(({ visible }) => visible);
  expect([marks(), cell.m_num.text, cell.iconUrl]).toEqual([
    [true, true, true, true, true],
    '5',
    'res/image/item/small/5.png',
  ]);
  // Only the picture may stay visible among these marks. A count of 1 shows no number, and the
  // bind mark needs both `bind` 1 on the item and `lockTips` 1 in its row.
  cell.setData(item(1, { bind: 1 }), 1, 1);
  expect([marks(), cell.m_num.text, cell.m_bind.visible]).toEqual([
    [false, false, false, true, false],
    '',
    true,
  ]);
  // An empty equipment slot shows a background for its own place, hence the 3 in the picture's
  // name.
  cell.setData(null, 3, BagModel.ID_EQUIP);
  expect([cell.iconUrl, cell.m_gradeBg.url, cell.m_bind.visible]).toEqual([
    '',
    'res/image/ui/role/s_equip_3.png',
    false,
  ]);
});

test('a better piece in the bag has an arrow: up if the player can wear it now, down if his level is too low', () => {
  const cell = make<ItemGrid>(UI_ItemSkin.URL);
  const arrow = (configId: number, container: number) => {
    cell.setData(item(configId), 1, container);
    // Keeps only what follows the last underscore of the picture's URL, so that the result is the
    // direction of the arrow.
    return cell.m_conImg.visible ? cell.m_conImg.url.replace(/.*_/, '') : '';
  };
  // At level 50 the player reaches `itemlevel` 1 of piece 11 but not 70 of piece 12. The other
  // three have no arrow: container 0 is neither bag nor storage, −1 is no container, and item 1
  // isn't equipment.
  expect([arrow(11, 1), arrow(12, 1), arrow(11, 0), arrow(11, -1), arrow(1, 1)]).toEqual([
    'higher',
    'lower',
    '',
    '',
    '',
  ]);
  // Once piece 11 is worn, another one is no better, but piece 12 still is, with 9 attack against
  // 5.
  put(0, 1, 9, 11);
  expect([arrow(11, 1), arrow(12, 2)]).toEqual(['', 'lower']);
});

describe('the cooldown of an item', () => {
  // Created while the tests are being collected, before any `beforeEach`, so the cells must be
  // bound by then. Both tests share this cell.
  const cell = make<ItemBigGrid>(UI_ItemBigSkin.URL);
  const show = (configId: number) => cell.setData(item(configId), 1, 1, false, false, false, true);

  it('shades the cell and counts down, also when the cell is filled again with the same item', () => {
    BagModel.ins().setItemCdById({ cd: 2500, itemId: POTION });
    show(POTION);
    Clock.step(20);
    // After 20 ms, 2480 ms are left. The shade is 2480 / 5000 = 0.496, and the text rounds 2.48 s
    // up to 3.
    expect([cell.m_cdMask.fillAmount, cell.m_cdtxt.text]).toEqual([0.496, '3']);
    // Refills the cell without the last argument that `show` passes; the cooldown must go on all
    // the same.
    cell.setData(item(POTION), 1, 1);
    expect(cell.isCding).toBe(true);
    // Leaves 880 ms, which rounds up to 1. The next step goes past the end.
    Clock.step(1600);
    expect(cell.m_cdtxt.text).toBe('1');
    Clock.step(1000);
    expect([cell.isCding, cell.m_cdtxt.visible, cell.m_cdMask.fillAmount]).toEqual([false, false, 0]);
  });

  it('disappears when the cell shows another item', () => {
    BagModel.ins().setItemCdById({ cd: 2500, itemId: POTION });
    show(POTION);
    show(1);
    expect(cell.isCding).toBe(false);
  });
});

test('a click opens the tip of the item once, or not at all if the window has switched that off', () => {
  const showTip = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockImplementation(() => {});
  const cell = make<ItemBigGrid>(UI_ItemBigSkin.URL);
  cell.setData(item(1));
  // The second filling must replace the click handler of the first, or one click would open two
  // tips.
  cell.setData(item(2));
  cell.raise('click', {});
  cell.isShowClickTips = false;
  cell.setData(item(2));
  cell.raise('click', {});
  expect(showTip).toHaveBeenCalledTimes(1);
  // `TipManager` is shared, so the stub would otherwise stay in place for later tests.
  showTip.mockRestore();
});

test.each([
  [5, '3/5', false],
  [3, '3/3', true],
])('a cost of %i is shown beside the 3 that the player has', (need, text, hasEnough) => {
  // Puts 3 of item 1 into container 1. Needing exactly 3 counts as enough.
  put(1, 1, 5, 1, 3);
  const cell = make<ItemCostGrid>(UI_ItemCostSkin.URL);
  cell.setData(1, need);
  expect([cell.m_numTxt.text, cell.hasEnough, cell.girdData?.configId]).toEqual([text, hasEnough, 1]);
});

test('a name that is too long scrolls to its end, pauses and scrolls back', () => {
  const cell = make<ItemHasNameGrid>(UI_ItemHasNameSkin.URL);
  const name = cell.m_itemName;
  // Fixes the measured width, so that the name is 30 pixels too long whatever the font.
  vi.spyOn(name, 'textWidth', 'get').mockReturnValue(cell.width + 30);
  cell.setData(1);
  // At 50 ms a pixel, 30 pixels take 1500 ms. The pause lasts until 2500 ms, so the name still
  // rests at 2460 ms, and it is back at 4000 ms, before the last check at 4060 ms.
  Clock.step(1510);
  expect(name.x).toBe(-30);
  Clock.step(950);
  expect(name.x).toBe(-30);
  Clock.step(1600);
  expect(name.x).toBe(0);
});

// Page 0 spreads two characters and page 1 three, with the colon joined to the last one. Latin
// letters, digits and markup leave the name whole on page 2, where the separate letters aren't
// checked.
test.each([
  [['攻击', 5], 0, ['攻', '击：', '']],
  [['暴击率', 5], 1, ['暴', '击', '率：']],
  [['HP', 5], 2, null],
  [['攻击2', 5], 2, null],
  [["<font color='#fff'>物理攻击：</font>", '5'], 2, null],
] as [string[], number, string[] | null][])(
  'the name in %j is spread if it has two or three characters',
  (pair, page, letters) => {
    const row = make<AttrKVItem>(UI_ProValueItem.URL);
    row.setKeyValue(pair);
    expect([row.m_c3.selectedIndex, row.m_c1.selectedIndex]).toEqual([0, page]);
    if (letters) expect([row.m_key0.text, row.m_key1.text, row.m_key2.text]).toEqual(letters);
    // An empty value turns the same row into a single line, so a reused row must switch its layout
    // too.
    row.setKeyValue(['只有一行', '']);
    expect([row.m_c3.selectedIndex, row.m_txtOne.width, row.m_txtOne.x]).toEqual([1, 283, -2]);
  },
);

test('a window’s frame shows the money only if its layout asks for it', () => {
  const frame = create(UI_WindowFrame1.URL) as MoneyWindowFrame;
  const info = RoleModel.ins().info;
  Object.assign(info, { ingot: 5, bind_ingot: 2 });
  // The frame holds 5 + 2 = 7 to show, but keeps its 0 because `m_hasCoin` isn't set.
  Stage.root.addChild(frame);
  expect(frame.m_ybTxt.text).toBe('0');
  // The frame is taken off and added again so that it reads `m_hasCoin` while it is being put on
  // the stage.
  frame.removeSelf();
  frame.m_hasCoin.selectedIndex = 1;
  Stage.root.addChild(frame);
  expect(frame.m_ybTxt.text).toBe('7');
});
