/*
 * Checks how extra attributes of equipment are written, and how the transfer panel moves one from
 * a piece to another. The second test is one continuous visit to the window: each step supplies
 * the next thing that the button demands, from source, target and attribute to material and gold,
 * until a request leaves. A refusal and a success are then answered in turn, while
 * `EquipEntryUtil.longEquipId` tells which piece is awaited.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { notices } from '../../../core/notices';
import { Clock, Stage } from '../../../engine';
import { EquipEntryUtil } from '../../../model/equipment/EquipEntryUtil';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { type Button, type List, Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { StrengthAllWin } from './StrengthAllWin';

/** Pieces for two different slots. */
const HELMET = 1;
const RING = 2;
/** Material that a transfer costs. */
const IRON = 3;
/** Ids of extra attributes. */
const HP = 1;
const CRIT = 2;
const SKILL = 3;
const piece = (entry: number, inventorytype: number) => ({
  entry,
  name1: '',
  type: 1,
  inventorytype,
  advance: 1,
});

// `EquipEntryNum` is keyed by attribute id times 100 plus level, so id 2 at level 1 is 201. Its
// rows cover three forms: a plain number, a percentage in hundredths, and a skill, whose number is
// a level. A transfer costs 2 iron and 50 gold.
serveTables({
  ItemCfg: {
    [HELMET]: piece(HELMET, 3),
    [RING]: piece(RING, 7),
    [IRON]: { entry: IRON, name1: '', type: 0 },
  },
  EquipPage: { 99: { inventorytypeS: 1, inventorytypeE: 10 } },
  PlayerBattleNum: { 1: { name2: 'hp', isPer2: 0 }, 2: { name2: 'crit', isPer2: 1 } },
  EquipEntryLevel: { [HP]: { name: ' hp ' }, [CRIT]: { name: 'crit' }, [SKILL]: { name: 'skill' } },
  EquipEntryNum: {
    101: { attributeType: 1, attributeNum: 60, magID: 0 },
    201: { attributeType: 2, attributeNum: 150, magID: 0 },
    301: { attributeType: 0, attributeNum: 2, magID: 9 },
  },
  EquipTransfer: { 101: { cost: [[IRON, 2]], gold: 50 } },
  Lang: Object.fromEntries([1, 2, 3].map((i) => [`equipTransfer_tips${i}`, { des: `${i}` }])),
});
bindCells('Bag', 'Strength');

const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const obtainAlert = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
});

it('writes extra attributes as numbers, percentages or skill levels, and nothing for unknown ones', () => {
  const write = (id: number, level = 1) => EquipEntryUtil.ins().getDanAttTips(id, level, '', '', '#fff');
  const text = (name: string, value: string) =>
    `<font color='#00FF00'>${name}</font><font color='#fff'>${value}</font>`;
  // The 150 hundredths become 1.5%, and the spaces around `hp` in the table are cut off.
  expect([HP, CRIT, SKILL].map((id) => write(id))).toEqual([
    text('hp：', '60'),
    text('crit：', '1.5%'),
    text('skill等级+', '2'),
  ]);
  // Id 9 has no rows, and `HP` has none for level 7. Both give an empty text, and the list leaves
  // such entries out instead of keeping a blank line.
  expect([write(9), write(HP, 7), EquipEntryUtil.ins().getAllAttrString([[9, 1]])]).toEqual(['', '', []]);
});

it('moves extra attributes between pieces for the same slot if the player can pay', () => {
  const sent = recordRequests();
  const add = (index: number, configId: number, entries: number[][]) => {
    // A piece without extra attributes gets a blank string here, which isn't valid JSON, so the
    // code that reads it has to cope with that.
    const longData = entries.length > 0 ? JSON.stringify(entries) : ' ';
    Object.assign(put(BagModel.ID_PACK, index, 100 + index, configId), { longData });
  };
  add(1, HELMET, [
    [HP, 1],
    [CRIT, 1],
  ]);
  add(2, HELMET, [[CRIT, 1]]);
  add(3, HELMET, []);
  add(4, RING, [[HP, 1]]);
  const win = new StrengthAllWin();
  win.data = { tab: 3 };
  win.show();
  const panel = win.view.m_transfer;
  const cells = (list: List) => [0, 1, 2, 3].map((i) => list.getItem(i) as Button);
  /** Whether the player can click each of the four pieces. */
  const clickable = () => cells(panel.m_bagList).map(({ touchable }) => touchable);
  const transfer = () => panel.m_btnGo.click();
  transfer();
  // Before a choice, the pieces with extra attributes can be clicked; the bare third helmet can't.
  expect(clickable()).toEqual([true, true, false, true]);
  cells(panel.m_bagList)[0].click();
  transfer();
  // With a helmet as the source, the ring is locked too, because it belongs to another slot.
  expect(clickable()).toEqual([true, true, false, false]);
  cells(panel.m_bagList)[1].click();
  transfer();
  expect(tip.mock.calls).toEqual([['1'], ['2'], ['3']]);

  const first = panel.m_attrList1.getItem(0) as unknown as { m_checkMc: Button };
  first.m_checkMc.click();
  // First the iron is missing, then one gold, and neither attempt sends anything.
  transfer();
  put(BagModel.ID_PACK, 9, 109, IRON, 2);
  RoleModel.ins().info.gold = 49;
  transfer();
  expect([obtainAlert.mock.calls, sent.to(Commands.C2628)]).toEqual([[[IRON], [1019000]], []]);
  RoleModel.ins().info.gold = 50;
  transfer();
  // Each number takes four bytes, lowest first. The ids of source and target lead, and the chosen
  // attribute comes last.
  const numbers = [101, 102, 1, HP].flatMap((number) => [number, 0, 0, 0]);
  expect([sent.to(Commands.C2628), EquipEntryUtil.longEquipId]).toEqual([[numbers], 102]);
  // After a refusal, the choice stays, and later changes of the piece aren't announced as a success.
  receive(Commands.C2628, (bytes) => bytes.writeInt32(1));
  expect([panel.m_c1.selectedIndex, EquipEntryUtil.longEquipId]).toEqual([3, 0]);
  Clock.step(400);
  transfer();
  receive(Commands.C2628, (bytes) => bytes.writeInt32(0));
  // A success resets the panel, but the id of the target stays until the window is hidden.
  expect([panel.m_c1.selectedIndex, EquipEntryUtil.longEquipId]).toEqual([0, 102]);
  win.hideImmediately();
  expect(EquipEntryUtil.longEquipId).toBe(0);
});
