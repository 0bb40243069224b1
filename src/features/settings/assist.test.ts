/*
 * Tests the three pages of the settings window and the rows of its pick list, each page created on
 * its own without the window. A test clicks or types in real controls, moves the clock on, and
 * then reads the shared settings in `data`, the boxes, or the recorded requests. Config tables,
 * the saving of settings and the learned summon are replaced by fixed answers. The models are
 * singletons, so what one test changes is still there in the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { recordRequests } from '../../../tests/items';
import { addLayouts } from '../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { UI_BasicView, UI_Component2, UI_FightView, UI_PickView } from '../../gen/AssistWindow';
import { MergeJobEvent } from '../../model/role/MergeJobEvent';
import { RoleModel } from '../../model/role/RoleModel';
import { Commands } from '../../net/Commands';
import { type Button, Packages } from '../../toolkit';
import '../../play/skill/jobs/known';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import { SettingService } from '../../model/settings/SettingService';
import { SkillModel } from '../../model/skill/SkillModel';
import { AssistBasicPanel } from './AssistBasicPanel';
import { AssistFightPanel } from './AssistFightPanel';
import { AssistPickPanel } from './AssistPickPanel';
import { AssistPickRow } from './AssistPickRow';

// The layouts name pictures that don't exist in this test.
vi.spyOn(console, 'warn').mockImplementation(() => {});
addLayouts('Common1', 'AssistWindow');
// `AssistWindowView` makes the same bindings in its constructor. No window is created here, so
// without these lines `Packages.create` wouldn't return our page classes.
Packages.bind(UI_BasicView.URL, AssistBasicPanel);
Packages.bind(UI_FightView.URL, AssistFightPanel);
Packages.bind(UI_PickView.URL, AssistPickPanel);
Packages.bind(UI_Component2.URL, AssistPickRow);

const skill = (id: number) => ({ id, name: `技能${id}`, originSkill: id, initSkill: id });
const item = (entry: number, setType: number, requiredlevel: number) => ({
  entry,
  setType,
  requiredlevel,
  name1: `物品${entry}`,
});
/**
 * Items 1 to 3 are of kind 1, with the required levels 5, 5 and 9. Item 4 is of another kind, so
 * it must not turn up in a request for kind 1.
 */
const tables = {
  Skills: {
    ...Object.fromEntries([301, 311, 321, 4311].map((id) => [id, skill(id)])),
    // A passive skill, which has no box.
    341: { ...skill(341), subType: 0 },
  },
  // The skill of a taoist who has learned from warriors.
  ProfessionalMerge: { 31: { mergeSkill: 4311 } },
  ItemCfg: Object.fromEntries(
    [item(1, 1, 5), item(2, 1, 5), item(3, 1, 9), item(4, 14, 1)].map((row) => [row.entry, row]),
  ),
};
// Stands before the first use of the singletons below, so that one which reads its tables on
// creation gets these rows.
vi.spyOn(ConfigData, 'ins').mockReturnValue(tables as unknown as ConfigTables);
const requests = recordRequests();
/** The items in the last request: each id is multiplied by 4, and the lowest two bits are its two settings. */
const savedItems = () => {
  // Takes the latest request and skips its first two values. If none was sent, the result is an
  // empty list.
  const [, , ...bytes] = requests.to(Commands.C1215).at(-1) ?? [];
  // Each item takes four bytes, and the first is enough for the small ids used here: item 3 with
  // settings 2 gives 3 × 4 + 2 = 14.
  return bytes.filter((_byte, i) => i % 4 === 0);
};
/**
 * Saves are only counted, not carried out.
 */
const saved = vi.spyOn(SettingService.ins(), 'saveCookie').mockImplementation(() => {});
const { data } = SettingModel.ins();
AssistSettingManager.ins();
// No stored settings arrive in a test, so the flags are set by hand.
Object.assign(SettingModel.ins(), { hasHangupData: true, canStore: true });
// Together with `job_blend` 1, which a later test sets, job 3 leads to row 31 of
// `ProfessionalMerge`.
RoleModel.ins().info.job = 3;

beforeEach(() => {
  // Lets delayed work of the previous test finish before the recorded calls are cleared; otherwise
  // it could count in the next test. Clearing keeps the replaced implementations.
  Clock.step(1000);
  vi.clearAllMocks();
});

test('a preset ticks the boxes of its effects, and a click on a box selects the player’s own choice', () => {
  const page = Packages.create(UI_BasicView.URL) as AssistBasicPanel;
  page.show();
  // A function, because the values have to be read anew after each click.
  const shown = () => [
    data.showTitle,
    data.showSkillEff,
    data.showOtherDragon,
    data.showAllPlayer,
    data.showOhterHarm,
  ];
  // Steps the clock twice, so that work which the first step puts off is also done before the
  // values are read.
  const click = (button: Button) => {
    button.click();
    Clock.step(40);
    Clock.step(40);
  };
  click(page.m_easyBtn);
  expect([shown(), data.easyBtn, data.normalBtn]).toEqual([[false, false, false, true, true], true, false]);
  click(page.m_emptyBtn);
  // This preset switches off all five, but leaves the fire wall on.
  expect([shown(), data.showFireWall]).toEqual([[false, false, false, false, false], true]);
  click(page.m_chkShowOtherTitle);
  // Only the clicked setting changes. The other four keep the values of the preset.
  expect([shown(), data.customBtn, data.emptyBtn]).toEqual([[true, false, false, false, false], true, false]);
  // One save for each click, although a preset changes several settings at once.
  expect(saved).toHaveBeenCalledTimes(3);
  page.hide();

  // The page shows the stored settings without changing them.
  page.show();
  expect(page.m_chkShowOtherTitle.selected).toBe(true);
  expect(page.m_chkShowSkillEff.selected).toBe(false);
  page.hide();
});

test('numbers stay in their range, but a field may be empty while the player types', () => {
  const page = Packages.create(UI_FightView.URL) as AssistFightPanel;
  page.show();
  // Acts as the player: sets the text, raises the event, and waits. Returns the text that is then
  // in the field and the value that is stored.
  const type = (text: string, event: 'input' | 'blur' = 'input') => {
    page.m_textGoHome.text = text;
    page.m_textGoHome.raise(event);
    Clock.step(200);
    return [page.m_textGoHome.text, data.hpAutoBackValue];
  };
  // 150 is cut to 100, and 0 is raised to 1. An emptied field keeps the stored 30 while the player
  // types, and becomes 1 only when he leaves it.
  expect([type('150'), type('0'), type('30'), type(''), type('', 'blur')]).toEqual([
    ['100', 100],
    ['1', 1],
    ['30', 30],
    ['', 30],
    ['1', 1],
  ]);
  page.hide();
});

test('automatic fights always use the plain attack, and only one of the two summons', () => {
  const page = Packages.create(UI_FightView.URL) as AssistFightPanel;
  page.show();
  const boxes = [page.m_chkSkill1, page.m_chkSkill2, page.m_chkSkill3, page.m_chkSkill4];
  const ofSecondJob = page.m_chkSkill11;
  expect(ofSecondJob.visible).toBe(false);
  RoleModel.ins().info.job_blend = 1;
  // The page is already open, so it learns of the second job only through this event.
  Observer.ins().notify(MergeJobEvent.MergeJobUpdate);
  expect([ofSecondJob.visible, ofSecondJob.title]).toEqual([true, '技能4311']);
  // The fourth box belongs to the passive skill 341 and is hidden, which `visible && title` turns
  // into `false`.
  expect(boxes.map(({ title, visible }) => visible && title)).toEqual([
    '技能301',
    '技能311',
    '技能321',
    false,
  ]);
  for (const box of boxes.slice(0, 3)) box.click();
  // All three were clicked, but the box of the plain attack, 301, stays ticked.
  expect(boxes.slice(0, 3).map(({ selected }) => selected)).toEqual([true, false, false]);
  expect(data.autoSKills).toMatchObject({ 311: 0, 321: 0, 331: 0 });
  // From here on the player has learned summon 331, so the third box switches that one on and
  // leaves 321 at 0.
  vi.spyOn(SkillModel.ins().learned, 'getSkillIdByGroup').mockImplementation((group) =>
    group === 331 ? 331 : 0,
  );
  page.m_chkSkill3.click();
  expect([data.autoSKills[321], data.autoSKills[331], page.m_chkSkill3.selected]).toEqual([0, 1, true]);
  page.hide();
});

test('a setting for a kind, or for a required level, changes all of its items', () => {
  const page = Packages.create(UI_PickView.URL) as AssistPickPanel;
  const popup = page.m_subView;
  page.show();
  const row = page.m_list.getItem(0) as unknown as { m_btnAutoPick: Button; m_lbLook: Button };
  row.m_btnAutoPick.click();
  // Items 1, 2 and 3 now have the settings 2: 1 × 4 + 2 = 6, and so on.
  expect(savedItems()).toEqual([6, 10, 14]);

  row.m_lbLook.click();
  const level = popup.m_list.getItem(0) as unknown as {
    m_btnShowDropSub: Button;
    m_lbName: { text: string };
  };
  // Kind 1 has items of the levels 5 and 9, hence two rows, with the lower level first.
  expect([popup.visible, popup.m_list.numItems, level.m_lbName.text]).toEqual([true, 2, '5级装备']);
  level.m_btnShowDropSub.click();
  // The new request contains the change of the first one, which isn't answered yet.
  expect(savedItems()).toEqual([4, 8]);

  // Gives all items of the kind the same settings, from which the event has to work out the
  // settings of the kind.
  for (const id of [1, 2, 3]) SettingModel.ins().pickSetsItem.set(id, [0, 1]);
  Observer.ins().notify(MyselfEvent.SETTING_PICK_CHANGE_TYPE);
  expect(SettingModel.ins().pickSetsType.get(1)).toEqual([0, 1]);
  // The popup is still open, so this click closes it. The next one opens it again, to show that a
  // click elsewhere on the page closes it too.
  row.m_lbLook.click();
  expect(popup.visible).toBe(false);
  row.m_lbLook.click();
  page.m_chkPet.click();
  expect(popup.visible).toBe(false);
  page.hide();
});
