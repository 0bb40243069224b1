import { readFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addPackage } from '../../../../tests/markup';
import { openMap } from '../../../../tests/scene';
import { ConfigData, type ConfigTables } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Lang } from '../../../core/texts/Lang';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { BagModel } from '../../../model/item/BagModel';
import { ownItems } from '../../../model/item/ownItems';
import { TipManager } from '../../../ui/tips/TipManager';
import '../../../figures/pooled';
import { UI_SkillQuickBtn } from '../../../gen/Main';
import { Held, LQuickKey } from '../../../model/skill/LQuickKey';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SkillService } from '../../../model/skill/SkillService';
import { NewSkillManager } from '../../../play/skill/NewSkillManager';
import { Packages } from '../../../toolkit';
import { SkillGrid } from './SkillGrid';

const skill = (id: number, more: object = {}) => ({
  ...{ id, initSkill: id, originSkill: id, subType: 1, skillTypeDes: 1, ...more },
});
const potion = { type: 0, subtype: 1 };
const tables: Record<string, object> = {
  Skills: { 201: skill(201), 211: skill(211, { skillTypeDes: 3 }), 221: skill(221) },
  ItemCfg: { 10038: potion, 10039: potion, 10056: { type: 0, subtype: 2 } },
};
const served = new Proxy(tables, {
  get: (all, name) => all[name as string] ?? {},
}) as unknown as ConfigTables;

const model = SkillModel.ins();
const log: unknown[] = [];
const say = (word: string) => (what: unknown) => void log.push(`${word} ${what}`);

const key = (id: number, data: number) => Object.assign(new LQuickKey(), { index: 3, id, data });
function slot(id = 0, data: number = Held.skill): SkillGrid {
  const grid = SkillGrid.createInstance() as SkillGrid;
  grid.setData(key(id, id ? data : Held.nothing), false);
  return grid;
}
const looks = ({ m_cdMask, m_cdtxt }: SkillGrid) => [
  Math.round(m_cdMask.fillAmount * 100) / 100,
  m_cdtxt.visible ? m_cdtxt.text : '',
];

beforeEach(() => {
  vi.spyOn(ConfigData, 'ins').mockReturnValue(served);
  const markup = readFileSync('layouts/Main/SkillQuickBtn.xml', 'utf8');
  addPackage('Main', { SkillQuickBtn: markup });
  Packages.bind(UI_SkillQuickBtn.URL, SkillGrid);
  openMap().state = 0;
  model.init();
  model.learned.setSkillServerData({ list: [{ id: 201, intensify: 0, level: 1 }] });
  SkillGrid.cdData.clear();
  vi.spyOn(Lang, 'get').mockImplementation((text) => text);
  vi.spyOn(notices, 'tip').mockImplementation(say('says'));
  vi.spyOn(NewSkillManager.ins(), 'useSkill').mockImplementation(say('casts'));
  vi.spyOn(ownItems, 'useItem').mockImplementation((id) => log.push(`uses ${id}`) > 0);
  vi.spyOn(ownItems, 'hasItem').mockImplementation((id) => id !== 10039);
  vi.spyOn(BagModel.ins(), 'getItemCd').mockReturnValue(1240);
  vi.spyOn(WindowManager.ins(), 'openWindow').mockImplementation((id, data) => {
    log.push(`opens ${id} ${JSON.stringify(data)}`);
  });
  log.length = 0;
});
afterEach(() => vi.restoreAllMocks());

it('shows how much of a cooldown is left, and counts whole seconds', () => {
  const grid = slot(201);
  NewSkillManager.ins().startCD(201, 4600);
  Clock.step(2300);
  expect(looks(grid)).toEqual([0.5, '3']);
  Clock.step(1400);
  expect(looks(grid)).toEqual([0.2, '']);
  Clock.step(1000);
  expect(looks(grid)).toEqual([0, '']);
});

it('lets all potions wait when one was drunk, also in a slot that is filled anew', () => {
  const [one, other, scroll] = [10038, 10039, 10056].map((id) => slot(id, Held.item));
  Observer.ins().notify(GameEvent.ITEM_USED, 10038);
  expect([one, other, scroll].map(looks)).toEqual([
    [1, '1.2'],
    [1, '1.2'],
    [0, ''],
  ]);
  one.click();
  Clock.step(620);
  one.setData(key(10038, Held.item), false);
  expect(looks(one)).toEqual([0.5, '0.6']);
  Clock.step(700);
  one.click();
  other.click();
  expect([looks(one), log]).toEqual([
    [0, ''],
    ['says skilltips', 'uses 10038'],
  ]);
});

it.each<[string, () => SkillGrid, string[]]>([
  ['a skill', () => slot(201), ['casts 201']],
  ['one that works by itself', () => slot(211), ['says skill_errTips1']],
  ['nothing, with few skills to choose from', () => slot(), ['says skill_Tips11']],
  [
    'nothing, with enough',
    () => {
      model.learned.hasSkillNum = 6;
      return slot();
    },
    [`opens ${GConst.WINDOW_MODULE_SKILL} {"tab":2}`],
  ],
  [
    'a lock',
    () => {
      const grid = slot();
      grid.m_c2.selectedIndex = 1;
      model.lockStrAry = ['at level 5'];
      return grid;
    },
    ['says at level 5'],
  ],
  [
    'a lock behind another',
    () => {
      const grid = slot();
      grid.m_c2.selectedIndex = grid.sKey = 1;
      return grid;
    },
    ['says skill_Tips8'],
  ],
  [
    'a skill of rebirth',
    () => {
      const grid = slot();
      grid.setZhuanId(201);
      return grid;
    },
    ['casts 201'],
  ],
  [
    'one that is still to be learned',
    () => {
      const grid = slot();
      grid.setZhuanId(221);
      expect(grid.m_icons.grayed).toBe(true);
      return grid;
    },
    [`opens ${GConst.WINDOW_MODULE_SKILL} {"skillId":221}`],
  ],
  [
    'the skill of the other form',
    () => {
      const grid = slot();
      grid.setMoShengState(221);
      return grid;
    },
    ['casts 221'],
  ],
])('answers a click on %s', (_, make, answer) => {
  make().click();
  expect(log).toEqual(answer);
});

it('explains a skill that is pressed for long', () => {
  vi.spyOn(TipManager.ins(), 'showSkillTip').mockImplementation(say('explains'));
  const grid = slot(201);
  grid.raise('down', { type: 'down' });
  Clock.step(450);
  grid.raise('up', { type: 'up' });
  Clock.step(1000);
  expect(log).toEqual([]);
  grid.raise('down', { type: 'down' });
  Clock.step(650);
  expect(log).toEqual(['explains 201']);
});

it('takes skills that are dropped on it, and nothing else', () => {
  const set = vi.spyOn(SkillService.ins(), 'setQuickKey').mockImplementation(() => {});
  const grid = slot(201);
  for (const payload of [{ tag: 'SkillDragItem', skillId: 221 }, { tag: 'item', skillId: 5 }, null])
    grid.raise('drop', { payload });
  expect(set.mock.calls).toEqual([[3, 221, Held.skill]]);
});
