/*
 * Checks the text and layout of item tips against a small set of served tables. One tip component
 * is created once and shared by the tests of its head and sections: `fill` gives it another item,
 * and the tests read back its fields and the parts that its sections have added to the scroll
 * pane. Because the component lives on between tests, anything that an item left behind would turn
 * up under the next one. The last test builds an `ItemTips` window instead, as it is about the
 * time before a window has a view.
 */
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { bindCells, makeItem, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { CommonBinder } from '../../gen/Common';
import { UI_PopComMc } from '../../gen/Common1';
import { SoulRankService } from '../../model/role/SoulRankService';
import { Packages, plainText, type UiObject } from '../../toolkit';
import type { ItemHasNameGrid } from '../cells/ItemHasNameGrid';
import { ItemTips } from './ItemTips';
import type { ItemTipsCom } from './ItemTipsCom';
import { TipManager } from './TipManager';

/** Rows of the item table: something to use, and a piece of equipment. */
const thingRow = {
  type: 0,
  subtype: 0,
  quality: 1,
  displayId: 0,
  advance: 0,
  flags: 0,
  inventorytype: 0,
  level: 0,
  requiredlevel: 5,
  spquiredlevel: 0,
  allowableclass: 0,
  name1: '物',
  field4: '#fff',
  description: '',
  useParams: [],
};
const pieceRow = { ...thingRow, type: 1, inventorytype: 1, hp: 10 };
const rewards = (count: number) => Array.from({ length: count }, () => [1, 2]);
// The slots cover different ways to find a name. Item 30 takes 30 - 28 = 2, the third name of row
// 53, and item 12 takes 68 - 68 = 0, the first name of row 97. Item 15 is on a further page, where
// 49 - 48 + 1 = 2 leads back to ordinary slot 2. Item 14 has such a subtype too, but its slot 4 is
// below the page's first slot, so it keeps its ordinary name and shows its stage.
serveTables({
  ItemCfg: {
    1: { ...thingRow, entry: 1, description: '一行\n两行' },
    2: { ...thingRow, entry: 2, type: 2 },
    11: { ...pieceRow, entry: 11, allowableclass: 2, equipDes: '旧物', description: '剑' },
    12: { ...pieceRow, entry: 12, subtype: 12, inventorytype: 68, description: '戒', slay: 5 },
    13: { ...pieceRow, entry: 13, inventorytype: 13 },
    14: { ...pieceRow, entry: 14, subtype: 9, inventorytype: 4, advance: 2 },
    15: { ...pieceRow, entry: 15, subtype: 10, inventorytype: 49, advance: 2 },
    18: { ...pieceRow, entry: 18, subtype: 6, inventorytype: 18 },
    22: { ...pieceRow, entry: 22, subtype: 7, inventorytype: 22, advance: 2, spquiredlevel: 3 },
    30: { ...pieceRow, entry: 30, subtype: 8, inventorytype: 30, advance: 1 },
    40: { ...thingRow, entry: 40 },
    41: { ...thingRow, entry: 41 },
  },
  PlayerBattleNum: {
    1: { name2: 'hp', sign: 'hp', AttributeShow: 1 },
    2: { name2: 'slay', sign: 'hp', AttributeShow: 1, special: 1 },
  },
  Lang: { hp: { des: '生命' } },
  CommonParams: { 53: { Params2: ['曜剑', '曜衣', '曜盔'] }, 97: { Params2: ['麻痹'] } },
  show: { 40: { Text: '内有', reward: rewards(7) }, 41: { Text: '内有', reward: rewards(10) } },
  EquipEnchantInfo: Object.fromEntries([9, 10, 25].map((star) => [star, { equipment: 1, star }])),
  ItemsCompose: { 30: { needTurn: 2, consumeDiamond: 50, item: [] } },
});
// Whatever the code logs, for example about the broken data below, stays out of the test output.
for (const level of ['log', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {});
// The classes are bound to their layouts before the tip is created from its URL, because the cast
// to `ItemTipsCom` relies on that.
bindCells('Common');
CommonBinder.bindAll();
const tip = Packages.create(UI_PopComMc.URL) as ItemTipsCom;
/**
 * Values in `more` replace the defaults. The `id` of 7 is the one that a request about the item
 * has to carry.
 */
const fill = (configId: number, more = {}, made = -1) =>
  tip.update(makeItem({ id: 7, configId, num: 1, ...more }), made);
/** The components that the sections have added. */
const parts = () => [...tip.m_scrollMc.content.children] as UiObject[];
/** Every text in the tip, from top to bottom. */
const texts = () =>
  parts()
    .sort((a, b) => a.y - b.y)
    .flatMap((part) => [part.text, (part as { m_nameTxt?: UiObject }).m_nameTxt?.text ?? ''])
    .map((text) => plainText(text).trim())
    .filter(Boolean);
/** The signs of strength: "star" or "moon". */
const pictures = () => parts().flatMap(({ icon }) => /icon_(\w+)_1/.exec(icon)?.[1] ?? []);

beforeEach(() => {
  GConst.MYJOB = 1;
});

test.each([
  [1, '类型：消耗品', '要求：5级', '职业：通用', 0, 0],
  [2, '类型：材料', '要求：5级', '职业：通用', 0, 0],
  [11, '部位：武器', '要求：5级', '职业：法师', 1, 0],
  [12, '部位：麻痹', '类型：特戒', '职业：通用', 1, 3],
  [13, '部位：神器', '要求：5级', '职业：通用', 1, 1],
  [14, '部位：项链', '要求：5级', '职业：通用', 1, 1],
  [15, '部位：衣服', '要求：5级', '职业：通用', 1, 0],
  [18, '部位：坐骑缰绳', '要求：5级', '职业：通用', 1, 0],
  [22, '部位：斗笠', '要求：3转', '职业：通用', 1, 1],
  [30, '部位：曜盔', '类型：曜霜装备', '职业：通用', 1, 2],
  [40, '类型：消耗品', '要求：5级', '职业：通用', 2, 0],
])('the head of the tip for item %i', (configId, ...head) => {
  fill(configId);
  const { m_typeTxt, m_levelTxt, m_JobTxt, m_c1, m_c2 } = tip;
  // The last number is the page that `tipHead` chooses as `style`. Item 15 has an `advance` of 2
  // and still expects 0, since pieces on further pages never get the staged look.
  expect([m_typeTxt.text, m_levelTxt.text, m_JobTxt.text, m_c1.selectedIndex, m_c2.selectedIndex]).toEqual(
    head,
  );
});

describe('the sections of a tip', () => {
  it('show the description of an item that isn’t equipment', () => {
    fill(1);
    const text = parts().find((part) => part.text !== '') as UiObject;
    expect([texts(), text.y]).toEqual([['一行\n两行'], 10]);
    // The first 10 is the gap above the text, the same as its `y`. The height has to follow the
    // text, which has two lines here.
    expect(tip.itemHeight).toBe(131 + 10 + text.height + 10 + 18);
  });

  it('tell where a piece dropped, unless the piece doesn’t come from the server', () => {
    // The monster's name contains markup on purpose. It has to appear in the tip literally, as
    // part of the name.
    fill(11, { killerName: '云', dropMapId: 3, dropMonsterName: '<b>魔' });
    expect(texts()).toEqual(['基础属性', '道具描述', '剑', '旧物\n来源：<b>魔\n归属：云']);
    expect(tip.m_scrollMc.m_listBase.numItems).toBe(1);
    fill(11, { killerName: '无', dropMapId: 0 });
    expect(texts().at(-1)).toBe('旧物\n来源：NPC制造');
    // Without any data about a drop, the line from `equipDes` disappears together with the source.
    fill(11);
    expect(texts()).toEqual(['基础属性', '道具描述', '剑']);
  });

  it('leave out everything of the item that was shown before', () => {
    // Three kinds of item pass through the same component. Neither the source of the first nor the
    // description of the second may remain.
    fill(11, { killerName: '云' });
    fill(1);
    fill(12);
    expect(texts()).toEqual(['基础属性', '特殊效果\n戒']);
  });

  // The three levels above 0 each give nine signs. Level 10 turns one star into a moon, so 1 moon
  // and 8 stars remain, and level 25 doesn't go beyond nine moons.
  it.each([
    [0, ''],
    [9, 'star '.repeat(9)],
    [10, `moon ${'star '.repeat(8)}`],
    [25, 'moon '.repeat(9)],
  ])('show the strength level %i as stars and moons', (sLevel, signs) => {
    fill(11, { sLevel });
    expect(pictures()).toEqual(signs.split(' ').filter(Boolean));
  });

  it('have a switch for the power of a fusion if the player wears the piece', () => {
    const ask = vi.spyOn(SoulRankService.ins(), 'reqPreUseBingJia').mockImplementation(() => {});
    const mergeData = '{"attr":[],"entry":1,"show":true}';
    // Searches again on each call, because a fill can replace the parts.
    const title = () =>
      parts().find(
        (part) => (part as { m_nameTxt?: UiObject }).m_nameTxt?.text === '神级属性',
      ) as unknown as {
        m_c1: { selectedIndex: number };
        m_bin: UiObject & { selected: boolean };
      };
    fill(11, { mergeData, containerId: 1 });
    expect(title().m_c1.selectedIndex).toBe(0);
    fill(11, { mergeData, containerId: 0 });
    // The switch exists only for container 0, and it starts as selected because `show` is true in
    // the data.
    expect([title().m_c1.selectedIndex, title().m_bin.selected]).toEqual([1, true]);
    title().m_bin.raise('click', {});
    expect(ask).toHaveBeenCalledWith(7);
    for (const blank of ['', ' ']) {
      fill(11, { mergeData: blank });
      expect(title()).toBeUndefined();
    }
  });

  it('ignore broken data of fusions and extra attributes', () => {
    // Neither string can be parsed as JSON. The tip must still be filled, just without the
    // sections that need this data.
    fill(18, { mergeData: 'broken', longData: '{' });
    expect(texts()).toEqual(['基础属性']);
  });

  it('show what it takes to make a branded piece', () => {
    // The third argument selects row 30 of `ItemsCompose`, whose `needTurn` of 2 and
    // `consumeDiamond` of 50 appear in the panel.
    fill(30, {}, 30);
    const panel = parts().find((part) => 'm_turnTxt' in part) as unknown as Record<string, UiObject>;
    expect([panel.m_turnTxt.text, panel.m_numTxt.text]).toEqual(['角色2转', '0/50']);
  });
});

test.each([[40], [41]])(
  'the tip of box %i shows three rows of its content, and a click opens the tip of a reward',
  (configId) => {
    const show = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
    fill(configId);
    const list = tip.m_scrollMc.m_listPreview;
    // Seven and ten rewards give the same height, so a longer list doesn't make the tip taller.
    expect(list.height).toBe(300);
    (list.getItem(0) as ItemHasNameGrid).raise('click', {});
    // The first argument comes from the reward, while the item handed over is still the box, with
    // `configId` 40 or 41.
    expect(show).toHaveBeenCalledWith(
      1,
      true,
      expect.objectContaining({ data: expect.objectContaining({ configId }) }),
    );
    show.mockRestore();
  },
);

test('the tip in a window of its own shows an item that was set before it was opened', () => {
  const window = new ItemTips();
  window.update(makeItem({ configId: 1, num: 3 }));
  // There is no view yet, so the window has to keep the item and fill the view in when it is
  // shown.
  expect(window.view).toBeUndefined();
  window.show();
  expect([window.view.m_itemCon.m_zuTxt.text, window.itemWidth]).toEqual(['本组：3', 326]);
  window.update(makeItem({ configId: 11, bind: 1, insurance: 1 }));
  // The item is both bound and insured, and the text for the insurance wins.
  expect([window.itemWidth, window.view.m_itemCon.m_bindTxt.text]).toEqual([304, '(已投保)']);
  window.hideImmediately();
});
