/*
 * Checks slots of the skill bar by building real ones from their layout, filling them, and moving
 * the engine's clock by hand. Notices, casts, used items and opened windows are replaced by
 * functions that write into one shared log, so a test clicks and then compares the log. The set-up
 * before each test binds the slot class, fills the model and empties the shared state, so slots
 * can be made only inside a test.
 */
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
  id,
  initSkill: id,
  originSkill: id,
  subType: 1,
  skillTypeDes: 1,
  ...more,
});
/**
 * A cooldown spreads to items with the same `type` and `subtype`. So 10038 and 10039 cool
 * together, while 10056 differs in `subtype` and stays usable.
 */
const potion = { type: 0, subtype: 1 };
const tables: Record<string, object> = {
  Skills: { 201: skill(201), 211: skill(211, { skillTypeDes: 3 }), 221: skill(221) },
  ItemCfg: { 10038: potion, 10039: potion, 10056: { type: 0, subtype: 2 } },
};
/**
 * A table that isn't listed reads as an empty object, so looking up a row in it gives undefined
 * instead of throwing.
 */
const served = new Proxy(tables, {
  get: (all, name) => all[name as string] ?? {},
}) as unknown as ConfigTables;

const model = SkillModel.ins();
const log: unknown[] = [];
/** Makes a replacement for a function, which writes `verb` and its first argument into the log. */
const logAs = (verb: string) => (argument: unknown) => void log.push(`${verb} ${argument}`);

const quickKey = (id: number, data: number) => Object.assign(new LQuickKey(), { index: 3, id, data });
/**
 * An id of 0 makes an empty slot, whatever `data` says. The `false` turns off the tip on click, so
 * a click logs nothing but its main action.
 */
function makeSlot(id = 0, data: number = Held.skill): SkillGrid {
  const grid = SkillGrid.createInstance() as SkillGrid;
  grid.setData(quickKey(id, id ? data : Held.nothing), false);
  return grid;
}
/** The covered part of the icon, from 0 to 1, and the seconds that are written on it. */
const cooldownLook = ({ m_cdMask, m_cdtxt }: SkillGrid) => [
  Math.round(m_cdMask.fillAmount * 100) / 100,
  m_cdtxt.visible ? m_cdtxt.text : '',
];

beforeEach(() => {
  vi.spyOn(ConfigData, 'ins').mockReturnValue(served);
  const markup = readFileSync('layouts/Main/SkillQuickBtn.xml', 'utf8');
  addPackage('Main', { SkillQuickBtn: markup });
  Packages.bind(UI_SkillQuickBtn.URL, SkillGrid);
  // A click first asks whether the player is dead, so it needs a scene with a player.
  openMap().state = 0;
  model.init();
  // Only 201 is learned. The cases with 221 rely on its being unknown to the player.
  model.learned.setSkillServerData({ list: [{ id: 201, intensify: 0, level: 1 }] });
  // The map is static and outlives the slots; a time left in it could make a potion of the next
  // test start on cooldown.
  SkillGrid.cdData.clear();
  vi.spyOn(Lang, 'get').mockImplementation((text) => text);
  vi.spyOn(notices, 'tip').mockImplementation(logAs('says'));
  vi.spyOn(NewSkillManager.ins(), 'useSkill').mockImplementation(logAs('casts'));
  // `push` returns the new length, which is at least 1, so the replacement reports success.
  vi.spyOn(ownItems, 'useItem').mockImplementation((id) => log.push(`uses ${id}`) > 0);
  vi.spyOn(ownItems, 'hasItem').mockImplementation((id) => id !== 10039);
  vi.spyOn(BagModel.ins(), 'getItemCd').mockReturnValue(1240);
  vi.spyOn(WindowManager.ins(), 'openWindow').mockImplementation((id, data) => {
    log.push(`opens ${id} ${JSON.stringify(data)}`);
  });
  log.length = 0;
});
afterEach(() => vi.restoreAllMocks());

it('shows how much of a cooldown is left, and writes whole seconds', () => {
  const grid = makeSlot(201);
  // With 2300 of 4600 ms left, half is covered and 2.3 s is rounded up to 3. With 900 ms left the
  // cover is 0.2, but the number is gone, as it is written only from 1000 ms up.
  NewSkillManager.ins().startCD(201, 4600);
  Clock.step(2300);
  expect(cooldownLook(grid)).toEqual([0.5, '3']);
  Clock.step(1400);
  expect(cooldownLook(grid)).toEqual([0.2, '']);
  Clock.step(1000);
  expect(cooldownLook(grid)).toEqual([0, '']);
});

it('starts the cooldown of all potions when one is used, and keeps it in a slot that is filled again', () => {
  const [potionSlot, otherPotionSlot, scrollSlot] = [10038, 10039, 10056].map((id) =>
    makeSlot(id, Held.item),
  );
  Observer.ins().notify(GameEvent.ITEM_USED, 10038);
  expect([potionSlot, otherPotionSlot, scrollSlot].map(cooldownLook)).toEqual([
    [1, '1.2'],
    [1, '1.2'],
    [0, ''],
  ]);
  // This click comes during the cooldown, so it gives only the notice. Refilling the slot stops
  // its display, which then resumes from the shared end time: 620 of 1240 ms, or 0.5.
  potionSlot.click();
  Clock.step(620);
  potionSlot.setData(quickKey(10038, Held.item), false);
  expect(cooldownLook(potionSlot)).toEqual([0.5, '0.6']);
  Clock.step(700);
  // The replaced `useItem` sends no `ITEM_USED`, so no new cooldown starts. The click on the other
  // potion logs nothing because `hasItem` is false for 10039.
  potionSlot.click();
  otherPotionSlot.click();
  expect([cooldownLook(potionSlot), log]).toEqual([
    [0, ''],
    ['says skilltips', 'uses 10038'],
  ]);
});

// Each case passes a function, because this table is built before the set-up has run.
it.each<[string, () => SkillGrid, string[]]>([
  ['a skill', () => makeSlot(201), ['casts 201']],
  ['a passive skill', () => makeSlot(211), ['says skill_errTips1']],
  ['an empty slot, when the player has few skills', () => makeSlot(), ['says skill_Tips11']],
  [
    'an empty slot, when the player has many skills',
    () => {
      model.learned.hasSkillNum = 6;
      return makeSlot();
    },
    [`opens ${GConst.WINDOW_MODULE_SKILL} {"tab":2}`],
  ],
  [
    'a locked slot',
    () => {
      const grid = makeSlot();
      grid.m_c2.selectedIndex = 1;
      model.lockStrAry = ['at level 5'];
      return grid;
    },
    ['says at level 5'],
  ],
  [
    'a locked slot after another locked one',
    () => {
      const grid = makeSlot();
      grid.m_c2.selectedIndex = 1;
      // `isOpenGrid(0)` is true for a locked slot, so slot 1 points to the one before it instead
      // of naming a level.
      grid.sKey = 1;
      return grid;
    },
    ['says skill_Tips8'],
  ],
  [
    'the skill of reincarnation',
    () => {
      const grid = makeSlot();
      grid.setZhuanId(201);
      return grid;
    },
    ['casts 201'],
  ],
  [
    'the skill of reincarnation before it is learned',
    () => {
      const grid = makeSlot();
      grid.setZhuanId(221);
      expect(grid.m_icons.grayed).toBe(true);
      return grid;
    },
    [`opens ${GConst.WINDOW_MODULE_SKILL} {"skillId":221}`],
  ],
  [
    'the skill of the transformed player',
    () => {
      const grid = makeSlot();
      // The slot's own id stays 0, so the click falls back to the special skill. This path doesn't
      // ask whether the skill is learned.
      grid.setMoShengState(221);
      return grid;
    },
    ['casts 221'],
  ],
])('answers a click on %s', (_, prepareSlot, answer) => {
  prepareSlot().click();
  expect(log).toEqual(answer);
});

it('shows the tip of a skill after a long press', () => {
  vi.spyOn(TipManager.ins(), 'showSkillTip').mockImplementation(logAs('explains'));
  const grid = makeSlot(201);
  grid.raise('down', { type: 'down' });
  // Releasing at 450 ms is short of the 500 needed, and the next second shows that the release
  // also stopped the checks. In the second press the check at 600 ms shows the tip before any
  // release.
  Clock.step(450);
  grid.raise('up', { type: 'up' });
  Clock.step(1000);
  expect(log).toEqual([]);
  grid.raise('down', { type: 'down' });
  Clock.step(650);
  expect(log).toEqual(['explains 201']);
});

it('takes skills that are dropped on it, and nothing else', () => {
  const setQuickKey = vi.spyOn(SkillService.ins(), 'setQuickKey').mockImplementation(() => {});
  const grid = makeSlot(201);
  // The 3 in the expected call is the index of the slot's quick key. The other two payloads lack
  // the right tag and are ignored.
  for (const payload of [{ tag: 'SkillDragItem', skillId: 221 }, { tag: 'item', skillId: 5 }, null])
    grid.raise('drop', { payload });
  expect(setQuickKey.mock.calls).toEqual([[3, 221, Held.skill]]);
});
