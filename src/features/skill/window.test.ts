import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { addLayouts } from '../../../tests/markup';
import { openMap } from '../../../tests/scene';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { notices } from '../../core/notices';
import { Lang } from '../../core/texts/Lang';
import { UI_SkillSetNewPanel } from '../../gen/Skill';
import { BagModel } from '../../model/item/BagModel';
import { RoleModel } from '../../model/role/RoleModel';
import { TipManager } from '../../ui/tips/TipManager';
import '../../figures/pooled';
import { bindHeadBars } from '../../figures/bars/bindHeadBars';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import type { SideEvents } from './PlanSide';
import { bindSkillWindows } from './SkillBinderEx';
import { chooseLearned } from './SkillKeyWin';
import { learn } from './skillTexts';
import { WheelSide } from './WheelSide';

/**
 * `more` is spread last, so its fields replace the defaults. The default `needLevel` of 5 is below
 * the level 10 that the setup gives the player.
 */
const skill = (id: number, more: object = {}) => ({
  id,
  name: `s${id}`,
  initSkill: id,
  originSkill: id,
  type: 1,
  subType: 1,
  job: 10,
  cMax: 3,
  cd: 1000,
  index: id,
  yesorno: 0,
  needLevel: 5,
  spquiredLevel: 0,
  generalAttack: 0,
  ...more,
});
/**
 * The skills the player has learned. Skill 171 is in the table but not here, so tests can use it
 * as one that is still unlearned.
 */
const ids = [101, 111, 121, 131, 141, 151, 161];
/**
 * Skill 101 is the plain attack. Learning 171 takes two of item 7, while the next level of 111,
 * requested as 112, takes no books. The 99 at index 4 of row 92 returns in the notice for slot 4,
 * which stays closed in these tests.
 */
const tables: Record<string, object> = {
  Skills: Object.fromEntries(
    [...ids, 171].map((id) => [id, skill(id, { generalAttack: id === 101 ? 1 : 0 })]),
  ),
  SkillLevel: { 17101: { skillBook: [[7, 2]] }, 11201: { skillBook: [] } },
  CommonParams: { 92: { Params: [0, 0, 0, 0, 99] }, 125: { Params: [0, 0] } },
};
const notes: string[] = [];
/** Ids of the skills that the player has asked to learn. */
const learnRequests: number[] = [];
const model = SkillModel.ins();
const events: SideEvents = { onChoice: () => {}, onChanged: () => {} };
let side: WheelSide;

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // A table that isn't listed reads as an empty object, so looking up a row in it gives undefined
  // instead of throwing.
  vi.spyOn(ConfigData, 'ins').mockReturnValue(
    new Proxy(tables, { get: (all, name: string) => all[name] ?? {} }) as unknown as ConfigTables,
  );
  // Texts become the key followed by its values, for example "skill_Tips3 5", so expectations
  // don't depend on the real wording.
  vi.spyOn(Lang, 'get').mockImplementation((key, ...values) => [key, ...values].join(' '));
  vi.spyOn(notices, 'tip').mockImplementation((text) => notes.push(text));
  vi.spyOn(SkillService.ins(), 'learn').mockImplementation((id) => learnRequests.push(id));
  addLayouts('Common1');
  bindHeadBars();
  addLayouts('Skill');
  bindSkillWindows();
  openMap();
  // One test lowers the level to 4 and then 5. Restoring the mocks doesn't undo that, so the level
  // is set again here.
  Object.assign(RoleModel.ins().info, { job: 1, job_blend: 0, level: 10, zslevel: 0 });
  model.init();
  model.learned.setSkillServerData({ list: ids.map((id) => ({ id, intensify: 0, level: 1 })) });
  // Plan 1 starts with skills in slots 0 and 1; a 0 is an empty slot.
  model.plans.skillSetDic = { 1: [111, 121, 0, 0, 0] };
  const { m_skill1, m_skill2, m_skill3, m_skill4, m_skill5 } =
    UI_SkillSetNewPanel.createInstance() as UI_SkillSetNewPanel;
  side = new WheelSide([m_skill1, m_skill2, m_skill3, m_skill4, m_skill5], events);
  side.showLocks();
  side.show();
  // Both arrays are shared by all tests, so they are emptied after the setup to leave only what
  // the test itself causes.
  notes.length = 0;
  learnRequests.length = 0;
});
afterEach(() => vi.restoreAllMocks());

const planSkills = () => model.plans.getSkillSetByType(1);
/** The `Mark` of each slot. */
const marks = () => side.slots.map((slot) => slot.m_c1.selectedIndex);
/** Drops a skill on a slot. By default it comes from the list; `more` changes the icon that it comes from. */
const drop = (skillId: number, slot: number, more: object = {}) =>
  side.slots[slot].raise('drop', {
    payload: {
      tag: 'SkillDragItem',
      skillId,
      source: { currType: 2, key: -1, isPan: false, isHeroSkill: false, ...more },
    },
  });

it('puts skills into slots by two clicks, in either order, and swaps slots', () => {
  side.clickSlot(2);
  // The chosen empty slot has mark 1, the filled slots have 2, and the other empty slots have 0.
  expect(marks()).toEqual([2, 2, 1, 0, 0]);
  expect([side.isCandidate(131), side.isCandidate(111)]).toEqual([true, false]);
  expect(side.clickSkill(131)).toBe(2);
  side.show();
  expect([planSkills(), marks()]).toEqual([
    [111, 121, 131, 0, 0],
    [0, 0, 0, 0, 0],
  ]);

  // No slot is chosen now, so the skill waits for one and the result is -1. The open empty slot 3
  // gets mark 3, while the closed slot 4 keeps 0.
  expect(side.clickSkill(141)).toBe(-1);
  expect(marks()).toEqual([2, 2, 2, 3, 0]);
  side.clickSlot(3);
  side.show();
  side.clickSlot(0);
  side.clickSlot(1);
  side.show();
  expect(planSkills()).toEqual([121, 111, 131, 141, 0]);

  // A click on a skill that has a slot chooses that slot. A second click on the slot cancels the choice.
  side.clickSkill(131);
  expect(side.chosenSlot).toBe(2);
  side.clickSlot(2);
  expect(side.chosenSlot).toBe(-1);
  side.clickSlot(4);
  expect(notes).toEqual(['skill_Tips10 99']);
});

it('takes dragged skills only in open slots, and refuses the plain attack and companion skills', () => {
  // Dragging from slot 0 to the empty slot 3 moves the skill, so slot 0 becomes empty. The later
  // drop of 131 from the list replaces 121 in slot 1.
  drop(111, 3, { key: 0, isPan: true });
  expect(planSkills()).toEqual([0, 121, 0, 111, 0]);
  side.show();
  drop(131, 1);
  expect(planSkills()).toEqual([0, 131, 0, 111, 0]);
  // Three refused drops: the plain attack, a companion skill and a closed slot. Each adds one
  // notice, in this order, and the plan stays as it was.
  drop(101, 0);
  drop(111, 0, { isHeroSkill: true });
  drop(111, 4);
  expect([notes, planSkills()]).toEqual([
    ['skill_Tips4', '请设置到对应的技能栏', 'skill_Tips10 99'],
    [0, 131, 0, 111, 0],
  ]);
});

it('learns a skill when the player has the level and the books for it', () => {
  const row = tables.Skills[171 as never] as Parameters<typeof learn>[0];
  const obtainAlert = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  // One book is fewer than the two needed, so the first call only opens the alert for item 7. With
  // two books, level 4 is refused with a notice and level 5 sends 171.
  const books = vi.spyOn(BagModel.ins(), 'getItemCount').mockReturnValue(1);
  learn(row);
  expect([obtainAlert.mock.calls, learnRequests]).toEqual([[[7]], []]);
  books.mockReturnValue(2);
  RoleModel.ins().info.level = 4;
  learn(row);
  RoleModel.ins().info.level = 5;
  learn(row);
  // Skill 111 is already learned, so the request carries the next id, 112.
  learn(tables.Skills[111 as never]);
  expect([notes, learnRequests]).toEqual([['skill_Tips3 5'], [171, 112]]);
});

it('fills a plan with the best learned skills of a set, and names important ones that are missing', () => {
  const set = [101, 171, 111, 121, 131, 141, 151].map((id, i): [number, number] => [id, 10 - i]);
  // Skill 171 comes second in the set but isn't learned, so it is named as missing and 141 takes
  // the fifth place.
  expect(chooseLearned(set, 5)).toEqual({ skills: [101, 111, 121, 131, 141], missing: ['s171'] });
  // Here five learned skills fill the plan before 171 is reached, so it isn't reported.
  expect(chooseLearned([...set.slice(2), [171, 1]], 5)).toEqual({
    skills: [111, 121, 131, 141, 151],
    missing: [],
  });
});
