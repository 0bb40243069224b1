/*
 * Drives the strengthening and quenching of equipment through the model and its window, with small
 * tables as configuration and hand-made answers from the server. Answers enter through `receive`,
 * change the model, and show up in its recommendations, its red dots or the panels. Clicks travel
 * the other way and end as bytes that `recordRequests` collects. Model, bag and role are
 * singletons, so the setup before each test puts back gold, items and worn pieces.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { StrengthEvent } from '../../../core/events/StrengthEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Clock, Stage } from '../../../engine';
import { StrengthenModel } from '../../../model/equipment/StrengthenModel';
import { getAttAry, getFormatText } from '../../../model/item/attributeRows';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Question } from '../../../net/Question';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { StrengthAllService } from './StrengthAllService';
import { StrengthAllWin } from './StrengthAllWin';
import type { StrengthMaterialAlert } from './StrengthMaterialAlert';

/** Item that raises the chance of success of strengthening. */
const LUCK = 1;
/** Material for quenching. */
const IRON = 2;
/** Pieces for the first two slots that can be quenched. */
const HAT = 3;
const SHIELD = 4;
/** The highest level. */
const TOP = 3;
const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
const levels = [0, 1, 2, 3];
/**
 * Serve both as keys of `Lang` and as `name2` in `PlayerBattleNum`, so each name is its own
 * translation in the expectations.
 */
const attributes = ['minAttack', 'maxAttack', 'minMagicAttack', 'maxMagicAttack', 'minDefence', 'maxDefence'];

// Rows for levels are keyed by slot times 1000 plus level, so slot 3 at level 2 is 3002. A step
// costs 10 gold, and quenching also 5 iron; tests go just below or exactly to these amounts. The
// text `strengthen_tips1` is a bare pattern, so that the picker's message reads as count and
// chance.
serveTables({
  ItemCfg: {
    [LUCK]: { entry: LUCK, name1: 'luck', field4: '#fff', type: 0 },
    [IRON]: { entry: IRON, name1: 'iron', type: 0 },
    [HAT]: { entry: HAT, name1: 'hat', type: 1, inventorytype: 22 },
    [SHIELD]: { entry: SHIELD, name1: 'shield', type: 1, inventorytype: 23 },
  },
  Lang: Object.fromEntries(
    [...attributes, 'crit', 'strengthen_tips1', 'strengthen_tips2', 'strengthen_tips3', 'quench_tips1'].map(
      (key) => [key, { des: key === 'strengthen_tips1' ? '{0}:{1}' : key }],
    ),
  ),
  PlayerBattleNum: Object.fromEntries(
    [...attributes, 'crit'].map((name2, i) => [
      i + 1,
      { name2, sign: name2, isPer2: name2 === 'crit' ? 1 : 0 },
    ]),
  ),
  EquipStrengthen: Object.fromEntries(
    SLOTS.flatMap((equipment) =>
      levels.map((level) => [
        equipment * 1000 + level,
        {
          equipment,
          luckItem: level < TOP ? LUCK : 0,
          goldCost: level < TOP ? 10 : 0,
          luckRate: 3000,
          crit: level * 5,
        },
      ]),
    ),
  ),
  EquipQuench: Object.fromEntries(
    [1, 2].flatMap((id) =>
      levels.map((level) => [
        id * 1000 + level,
        {
          id,
          level,
          goldCost: 10,
          costItem: level < TOP ? [[IRON, 5]] : [],
          inshow: 1,
          crit: level,
          skillLv: level > 1 ? [9, level - 1] : [],
          skillName: `skill${level}`,
          text: 'text',
        },
      ]),
    ),
  ),
});
bindCells('Bag', 'Strength');

const model = () => StrengthenModel.ins();
const setGold = (gold: number) => Object.assign(RoleModel.ins().info, { gold });
/**
 * Lists of levels arrive as JSON inside one string, unlike the answers to single requests, which
 * are plain 32-bit numbers.
 */
const sendJson = (command: Commands, value: unknown) =>
  receive(command, (bytes) => bytes.writeUTFString(JSON.stringify(value)));
/** Puts items into the pack, or removes them if `num` is 0. */
const carry = (id: number, num: number) =>
  num > 0
    ? put(BagModel.ID_PACK, id, id, id, num)
    : BagModel.ins().changeItemByIndex(BagModel.ID_PACK, id, 0, null);
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const obtainAlert = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});

beforeEach(() => {
  Question.forgetAll();
  Stage.root.addChild(Root);
  openMap();
  setGold(100);
  // Adding 19 turns the item id into the cell where the piece is worn: 3 gives 22 and 4 gives 23,
  // the same as `inventorytype`. A piece left by an earlier test would make its slot a candidate
  // for quenching.
  for (const id of [HAT, SHIELD]) BagModel.ins().changeItemByIndex(BagModel.ID_EQUIP, id + 19, 0, null);
  carry(LUCK, 5);
  carry(IRON, 0);
  model().initCfg();
  StrengthAllService.ins();
  // Both spies are cleared last, so that the recorded calls begin with the test's own actions.
  tip.mockClear();
  obtainAlert.mockClear();
});

it('recommends the lowest slot that the player can strengthen, and changes no level after a refusal', () => {
  // Eight slots at level 2 and two at level 1 add up to 18, the total expected below. Slots 3 and
  // 5 share the lowest level, and the lower number wins.
  sendJson(Commands.C2632, { intensify: SLOTS.map((slot) => [slot, slot === 3 || slot === 5 ? 1 : 2]) });
  expect([model().getMinStrenSolt(), model().getMaxStrenLv()]).toEqual([3, 18]);
  const results = vi.fn();
  Observer.ins().register(StrengthEvent.STRENGTH_UP_LEVEL_BACK, results, results);
  // A success carries code 0, the slot and its new level. The refusal after it consists of its
  // code alone, so there is no slot or level to read.
  receive(Commands.C2633, (bytes) => bytes.writeInt32(0).writeInt32(3).writeInt32(TOP));
  receive(Commands.C2633, (bytes) => bytes.writeInt32(1));
  expect([results.mock.calls, model().getStrenthLevel(3), model().getMinStrenSolt()]).toEqual([
    [[0], [1]],
    TOP,
    5,
  ]);
  // One gold less than a step costs: nothing can be strengthened, and slot 1 is returned as a
  // fallback.
  setGold(9);
  expect([model().hasStrenRed(), model().getMinStrenSolt()]).toEqual([false, 1]);
  // Neither `null` nor an object without a list may wipe the known levels.
  for (const broken of [null, {}]) sendJson(Commands.C2632, broken);
  expect(model().getStrenthLevel(3)).toBe(TOP);
});

it('ignores levels of slots that don’t exist', () => {
  sendJson(Commands.C2632, { intensify: [[300_000_000, 1]] });
  sendJson(Commands.C2629, { quench: [[300_000_000, 1]] });
  // Slot 1 is also the fallback when nothing can be strengthened, so the `true` beside it is
  // needed to show a real recommendation.
  expect([model().hasStrenRed(), model().getMinStrenSolt()]).toEqual([true, 1]);
});

it('recommends quenching only for slots with a piece that haven’t the highest level', () => {
  carry(IRON, 5);
  // The iron suffices exactly, but nothing is worn. The result is then -1, not slot 1 as in
  // strengthening.
  expect([model().getMinQueSoltRed(), model().getQuechCfg(1)]).toEqual([-1, undefined]);
  put(BagModel.ID_EQUIP, 22, HAT, HAT);
  put(BagModel.ID_EQUIP, 23, SHIELD, SHIELD);
  expect(model().getMinQueSoltRed()).toBe(1);
  // At the top level, slot 1 drops out and slot 2 takes over, but the row of slot 1 can still be
  // read.
  sendJson(Commands.C2629, { quench: [[1, TOP]] });
  expect([model().getMinQueSoltRed(), model().hasQuenchRed(1), model().getQuechCfg(1)?.level]).toEqual([
    2,
    false,
    TOP,
  ]);
});

it('keeps the red dots of the other slots when the player puts on a piece', () => {
  const redPoints = RedPointManager.ins();
  redPoints.start();
  carry(IRON, 5);
  put(BagModel.ID_EQUIP, 22, HAT, HAT);
  model().start();
  Clock.step(200);
  expect([RedGroupEnum.Quench, RedGroupEnum.Forging].map((id) => redPoints.getNodeState(id))).toEqual([
    true,
    true,
  ]);
  // Slot 2 has no further level, so the shield put on next adds nothing to quench. The hat in slot
  // 1 still can be quenched and must keep the dot lit.
  sendJson(Commands.C2629, { quench: [[2, TOP]] });
  put(BagModel.ID_EQUIP, 23, SHIELD, SHIELD);
  model().checkQuenchRedStarted();
  Clock.step(200);
  expect(redPoints.getNodeState(RedGroupEnum.Quench)).toBe(true);
});

it('lists attributes: attacks of the player’s job, ranges in one line, and percentages with two decimals', () => {
  GConst.MYJOB = 2;
  const source = {
    minAttack: 10,
    maxAttack: 20,
    minMagicAttack: 5,
    maxMagicAttack: 9,
    minDefence: 3,
    crit: 5,
  };
  // 5 and 9 merge into one row under the name of the upper bound, and the lone `minDefence` gives
  // no row. `crit` counts in hundredths of a percent, so 5 becomes 0.05%. `hurt` is in no table
  // here, yet gets a label and keeps its plain number.
  expect(getAttAry({ ...source, hurt: 7 }, false, true, '-').map(({ name, value }) => [name, value])).toEqual(
    [
      ['maxMagicAttack', '5-9'],
      ['crit', '0.05%'],
      ['伤害', 7],
    ],
  );
  // Two characters get seven spaces between them, three get two and then one, and four stay as
  // they are. Spaces and `&NBSP;` already in the name are dropped first.
  const gap = (count: number) => '&nbsp;'.repeat(count);
  expect(['攻击', '攻 击&NBSP;力', '暴击伤害', '攻', ''].map(getFormatText)).toEqual([
    `攻${gap(7)}击`,
    `攻${gap(2)}击${gap(1)}力`,
    '暴击伤害',
    '攻',
    '',
  ]);
});

/**
 * Without a tab, the window opens on the strengthening panel; tab 2 leads to quenching.
 */
function open(tab?: number): StrengthAllWin {
  const win = new StrengthAllWin();
  win.data = tab ? { tab } : null;
  win.show();
  return win;
}

it('keeps the chosen slot when the pack changes', () => {
  const win = open();
  const panel = win.view.m_strenPanel;
  panel.m_equip5.click();
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, [] as never);
  expect([panel.m_equip1.selected, panel.m_equip5.selected]).toEqual([false, true]);
  win.hideImmediately();
});

it('strengthens with the luck items that the player has chosen', () => {
  const sent = recordRequests();
  const win = open();
  const panel = win.view.m_strenPanel;
  panel.m_strenBtn.click();
  expect([tip.mock.lastCall, sent.to(Commands.C2633)]).toEqual([['strengthen_tips3'], []]);
  panel.m_itemList.raise('clickItem', {});
  const picker = (panel as unknown as { alert: StrengthMaterialAlert }).alert.view;
  expect(picker.m_list.numItems).toBe(12);
  // One click chooses as many items as are useful, here four of the five in the bag. Their sum of
  // 120 percent is shown as 100.
  picker.m_checkBtn.click();
  // Each item adds 30 percent: four make the success certain, so the fifth is refused.
  expect(picker.m_msgTxt.text).toBe('4:100');
  (picker.m_list.getItem(4) as unknown as { click(): void }).click();
  expect([tip.mock.lastCall, picker.m_msgTxt.text]).toEqual([['strengthen_tips2'], '4:100']);
  // A click on a chosen cell takes the item back, and the next one chooses it again, so four items
  // go to the panel.
  const cell = picker.m_list.getItem(3) as unknown as { click(): void };
  cell.click();
  expect(picker.m_msgTxt.text).toBe('3:90');
  cell.click();
  picker.m_getBtn.click();
  expect([panel.m_successTxt.text, panel.m_itemList.numItems]).toEqual(['成功率：100%', 5]);
  // Too little gold stops the request, but the chosen luck items survive the attempt.
  setGold(9);
  panel.m_strenBtn.click();
  expect(sent.to(Commands.C2633)).toEqual([]);
  setGold(10);
  panel.m_strenBtn.click();
  // Two 32-bit numbers, lowest byte first: slot 1 and four luck items.
  expect(sent.to(Commands.C2633)).toEqual([[1, 0, 0, 0, 4, 0, 0, 0]]);
  // The choice is emptied when the request is sent, before any answer comes.
  expect([panel.m_successTxt.text, panel.m_itemList.numItems]).toEqual(['成功率：0%', 3]);
  win.hideImmediately();
});

it('follows the bag while the player chooses luck items, and keeps his choice as far as they suffice', () => {
  const win = open();
  const panel = win.view.m_strenPanel;
  const haveLuck = (count: number) => {
    carry(LUCK, count);
    Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, [] as never);
  };
  haveLuck(0);
  panel.m_itemList.raise('clickItem', {});
  const picker = (panel as unknown as { alert: StrengthMaterialAlert }).alert.view;
  const choose = (index: number) => (picker.m_list.getItem(index) as unknown as { click(): void }).click();
  choose(0);
  expect(picker.m_msgTxt.text).toBe('0:0');
  haveLuck(4);
  for (const index of [1, 2, 3]) choose(index);
  expect(picker.m_msgTxt.text).toBe('3:90');
  // The clicked cells were 1 to 3, and three items now fill only cells 0 to 2. The choice still
  // holds three, because the number of items counts, not the cells that were clicked.
  haveLuck(3);
  expect(picker.m_msgTxt.text).toBe('3:90');
  haveLuck(2);
  expect(picker.m_msgTxt.text).toBe('2:60');
  // Two items are handed to the panel. When the bag is down to one, the panel cuts its own choice
  // too, hence 30 percent.
  picker.m_getBtn.click();
  haveLuck(1);
  expect(panel.m_successTxt.text).toBe('成功率：30%');
  win.hideImmediately();
});

it('stays at the slot that the player has chosen while the server answers', () => {
  const sent = recordRequests();
  sendJson(Commands.C2632, { intensify: SLOTS.map((slot) => [slot, 0]) });
  const win = open();
  const panel = win.view.m_strenPanel;
  const shownSlot = () => panel.m_equip.icon;
  const answer = (slot: number) =>
    receive(Commands.C2633, (bytes) => bytes.writeInt32(0).writeInt32(slot).writeInt32(1));
  // Luck items are chosen anew each time, because sending empties the choice and a click without
  // them sends nothing.
  const strengthen = () => {
    Clock.step(1000);
    panel.m_itemList.raise('clickItem', {});
    const picker = (panel as unknown as { alert: StrengthMaterialAlert }).alert.view;
    // The button may still be selected from the last time, and another click would switch it off.
    if (!picker.m_checkBtn.selected) picker.m_checkBtn.click();
    picker.m_getBtn.click();
    panel.m_strenBtn.click();
  };
  strengthen();
  // The second click comes too late for a double click.
  Clock.step(1000);
  panel.m_strenBtn.click();
  expect([tip.mock.lastCall, sent.to(Commands.C2633).length]).toEqual([['请不要频繁点击'], 1]);
  // Slot 5 is chosen while the answer for slot 1 is outstanding. That answer must update the level
  // on the button of slot 1, but leave the panel at slot 5.
  panel.m_equip5.click();
  answer(1);
  expect([shownSlot(), panel.m_equip1.m_levelTxt.text]).toEqual(['ui://Strength/equip_5', '+1']);
  // The player hasn't chosen another slot after this request, so the next slot to strengthen is shown.
  strengthen();
  answer(5);
  expect([shownSlot(), sent.to(Commands.C2633).length]).toEqual([
    `ui://Strength/equip_${model().getMinStrenSolt()}`,
    2,
  ]);
  // Otherwise the check above would pass even if the panel had stayed at slot 5. Slots 1 and 5 are
  // now at level 1 and the others at 0, so slot 2 is next.
  expect(model().getMinStrenSolt()).not.toBe(5);
  win.hideImmediately();
});

it('tells the player what is missing for quenching, and sends a request only if he can pay', () => {
  const sent = recordRequests();
  const win = open(2);
  const panel = win.view.m_quenPanel;
  panel.m_surnBtn.click();
  expect([tip.mock.lastCall, panel.m_c2.selectedIndex]).toEqual([['quench_tips1'], 2]);
  put(BagModel.ID_EQUIP, 23, SHIELD, SHIELD);
  carry(IRON, 3);
  panel.updatePanel();
  expect([panel.m_c1.selectedIndex, panel.m_c2.selectedIndex, panel.m_attValue1.text]).toEqual([1, 0, '0']);
  // Each of these two clicks lacks one thing: first 3 of 5 iron, then 9 of 10 gold. Both open an
  // alert and send nothing.
  panel.m_surnBtn.click();
  carry(IRON, 5);
  setGold(9);
  panel.m_surnBtn.click();
  expect([obtainAlert.mock.calls.map(([id]) => id), sent.to(Commands.C2630)]).toEqual([[IRON, 1019000], []]);
  setGold(10);
  // A double click must not pay twice, so only the first click sends the number of the slot, 2.
  panel.m_surnBtn.click();
  panel.m_surnBtn.click();
  expect(sent.to(Commands.C2630)).toEqual([[2, 0, 0, 0]]);
  // The answer may come between the two clicks of a double click. After a refusal, the button works again.
  receive(Commands.C2630, (bytes) => bytes.writeInt32(1));
  panel.m_surnBtn.click();
  expect(sent.to(Commands.C2630)).toHaveLength(1);
  Clock.step(Clock.now + 500);
  panel.m_surnBtn.click();
  expect(sent.to(Commands.C2630)).toHaveLength(2);
  win.hideImmediately();
});
