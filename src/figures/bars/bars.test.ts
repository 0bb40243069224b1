/*
 * Builds bars and the list of a boss's drops from the layout files on disk, and reads back what
 * their labels and controls show. The package and the classes are registered once, when the module
 * loads, since every test creates its objects from them. The configuration is reset before each
 * test. Bars draw on a timer, so a test changes a value, moves `Clock` forward by hand and only
 * then looks at the text.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { addPackage } from '../../../tests/markup';
import { ConfigData } from '../../core/ConfigData';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { UI_BossDropList, UI_ItemSkin, UI_MonsterHPBar, UI_nameStr, UI_RoleHPBar } from '../../gen/Common1';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { EquipComparison } from '../../model/item/EquipComparison';
import { MyDetailService } from '../../model/role/MyDetailService';
import { Packages } from '../../toolkit';
import { ItemGrid } from '../../ui/cells/ItemGrid';
import type { BossDropList } from './BossDropList';
import { bindHeadBars } from './bindHeadBars';
import type { MonsterHeadBar } from './MonsterHeadBar';
import type { NameHeadBar } from './NameHeadBar';
import type { PlayerHeadBar } from './PlayerHeadBar';

const folder = join(import.meta.dirname, '../../../layouts/Common1');
const names = ['RoleHPBar', 'MonsterHPBar', 'GreenBar', 'RedBar', 'BossDropList', 'ItemSkin', 'nameStr'];
const markup = names.map((name) => [name, readFileSync(join(folder, `${name}.xml`), 'utf8')]);
addPackage('Common1', Object.fromEntries(markup));
bindHeadBars();
Packages.bind(UI_ItemSkin.URL, ItemGrid);

/**
 * The cast isn't checked: `T` has to be the class that is bound to `url`.
 */
const create = <T>(url: string) => Packages.create(url) as T;
/**
 * 120 ms is longer than the bars' delay of 100 ms, so a waiting change has been drawn afterwards.
 */
const waitForDrawing = () => Clock.step(120);

beforeEach(() => {
  ConfigData.reset();
  // `Index` gives the column of each field. The medal is looked up by its id 12, not by the key 1
  // of its row.
  ConfigData.setConfig({
    Meritorious: { Index: { id: 0, name: 1, nameColor: 2 }, Data: { 1: [12, '百夫长', '#ffcc00'] } },
  });
});

describe("a player's bar", () => {
  it('shows medal, guild and name on lines of their own, and forgets them before its next player', () => {
    const bar = create<PlayerHeadBar>(UI_RoleHPBar.URL);
    bar.updateName('<b>青锋');
    bar.updateFaction('雾岭盟');
    bar.meritorious = 12;
    // All three changes wait for the same timer, so nothing is written yet.
    expect(bar.m_nameLab.text).toBe('');
    waitForDrawing();
    expect(bar.m_nameLab.text.split('<br>')).toEqual([
      "<span color='#ffcc00'>【百夫长】</span>",
      '雾岭盟',
      '&lt;b&gt;青锋',
    ]);
    // `clear` also empties the stored guild and medal; otherwise they would stand above the next
    // player's name.
    bar.clear();
    bar.updateName('白露');
    waitForDrawing();
    expect(bar.m_nameLab.text).toBe('白露');
  });

  it('keeps its maximum when a change without one follows at once', () => {
    const bar = create<PlayerHeadBar>(UI_RoleHPBar.URL);
    bar.updateHp(120, 120);
    // Replaces the waiting health, 120, by 119. The maximum of 120 survives because it is kept in
    // a field, not among the timer's arguments.
    bar.updateHp(119);
    waitForDrawing();
    expect(bar.m_hpbar.m_title.text).toBe('119/120');
  });

  // Each row holds the first job, the second job and the number of the icon; 0 stands for a pair
  // without an icon.
  it.each([
    [1, 3, 2],
    [3, 2, 6],
    [2, 0, 0],
    [1, 1, 0],
  ])('shows the icon for the merged jobs %i and %i', (job, merged, icon) => {
    const bar = create<PlayerHeadBar>(UI_RoleHPBar.URL);
    // Shows icon 1 first, so that the pairs without an icon must really hide it.
    bar.updateMergeJob(1, 2);
    bar.updateMergeJob(job, merged);
    expect(bar.m_mergeJob.visible).toBe(icon > 0);
    if (icon > 0) expect(bar.m_mergeJob.url).toBe(`ui://Common1/img_zyrh_${icon}`);
  });
});

it('health that changes without a pause is drawn every 100 ms', () => {
  const player = create<PlayerHeadBar>(UI_RoleHPBar.URL);
  const monster = create<MonsterHeadBar>(UI_MonsterHPBar.URL);
  const shown = () => [player.m_hpbar.m_title.text, monster.m_hpbar.m_hpTxt.text];
  const seen = new Set<string>();
  // 400 changes, 2 ms apart, take 800 ms. The first drawing comes after 50 of them, when the
  // health is 1000 - 49 = 951. A timer that each change started anew would draw nothing during the
  // loop.
  for (let hp = 1000; hp > 600; hp--) {
    for (const bar of [player, monster]) bar.updateHp(hp, 1000);
    Clock.step(2);
    seen.add(`${shown()}`);
  }
  // The first texts are those of the layouts.
  expect([...seen].slice(1, 3)).toEqual(['951/1000,951/1000', '901/1000,901/1000']);
  // The layouts' own texts and eight drawings, from 951 down to 601 in steps of 50.
  expect(seen.size).toBe(9);
  waitForDrawing();
  expect(shown()).toEqual(['601/1000', '601/1000']);
});

// 90,000 is below the limit of 100,000 and keeps page 0, with the bar at y 2; 3,900,000,000
// selects page 1, with the bar at y 9.
it.each([
  ['beside a short text', 90_000, 2],
  ['below a text that is wider than the bar', 3_900_000_000, 9],
])('a player’s health bar can be seen %s', (_place, hp, y) => {
  const player = create<PlayerHeadBar>(UI_RoleHPBar.URL);
  player.updateHp(hp, hp);
  waitForDrawing();
  expect(player.m_hpbar.getChild('bar')?.y).toBe(y);
});

it('shows markup in a name as plain text', () => {
  const bar = create<NameHeadBar>(UI_nameStr.URL);
  bar.updateName('<img src=x>的宝宝');
  expect(bar.m_name.text).toBe('&lt;img src=x&gt;的宝宝');
});

it("a monster's bar has the colours of its kind, and keeps its maximum when none is sent", () => {
  const bar = create<MonsterHeadBar>(UI_MonsterHPBar.URL);
  bar.init({ entry: 1, name: '', colorId: 4 });
  bar.updateHp(50, 60);
  waitForDrawing();
  // A maximum of 0 means that none was sent, so the 60 from the first call stays.
  bar.updateHp(40, 0);
  waitForDrawing();
  expect([bar.m_c1.selectedIndex, bar.m_hpbar.m_hpTxt.text]).toEqual([4, '40/60']);
});

it("the list of a boss's drops is wide enough for all items", () => {
  const row = create<BossDropList>(UI_BossDropList.URL);
  row.init();
  row.setData(Array.from({ length: 9 }, (_, i) => ({ itemId: i, itemCount: 1 })));
  const last = row.m_list.getItem(8);
  expect(row.width).toBe(9 * 55);
  // Places inside the list are in its unscaled units, so the right edge of the last item is scaled
  // before it is compared with the row's width.
  expect(((last?.x ?? 0) + (last?.width ?? 0)) * row.m_list.scaleX).toBeLessThanOrEqual(row.width);
});

it("a piece in the list of a boss's drops has an arrow while it is better than the player's own", () => {
  ConfigData.reset();
  const Index = { id: 0, type: 1, allowableclass: 2, allowablerace: 3 };
  ConfigData.setConfig({ ItemCfg: { Index, Data: { 5: [5, 1, 0, 0] } } });
  vi.spyOn(RongHunModel.ins(), 'isCanWearEquip').mockReturnValue(true);
  const isBetter = vi.spyOn(EquipComparison.ins(), 'isBetterForEquip').mockReturnValue(true);
  const row = create<BossDropList>(UI_BossDropList.URL);
  row.init();
  row.setData([{ itemId: 5, itemCount: 1 }]);
  const cell = row.m_list.getItem(0) as ItemGrid;
  expect(cell.m_conImg.visible).toBe(true);
  isBetter.mockReturnValue(false);
  // The cell has to compare again on this event alone, as `setData` isn't called a second time.
  Observer.ins().notify(MyDetailService.UPDATE_ROLE_ONE_EQUIP, [null]);
  expect(cell.m_conImg.visible).toBe(false);
});
