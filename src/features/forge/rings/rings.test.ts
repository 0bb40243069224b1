/*
 * Tests the window of rings and pearls together with the models behind it, on small tables made
 * for this purpose. Tables, cells and `contribute` are set up once when the module loads, and each
 * test then gets a new view. The window tests put pieces into the bag model and read texts or
 * raise clicks. The cooldown tests need no window: they feed buffs to the skill model and step the
 * clock by hand.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { Observer } from '../../../core/Observer';
import { Clock, Stage } from '../../../engine';
import { EquipSuitModel } from '../../../model/equipment/EquipSuitModel';
import { getHoloyAdv, isHoloy } from '../../../model/equipment/ringGrades';
import { BagModel } from '../../../model/item/BagModel';
import { ItemCdEvent } from '../../../model/item/events';
import { ItemService } from '../../../model/item/ItemService';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { SkillModel } from '../../../model/skill/SkillModel';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import { TeJieEquipView } from './TeJieEquipView';

/** The buff that stands for the cooldown of a ring. */
const COOLDOWN_BUFF = 579;
/** Slots of the pearls. */
const PEARLS = [74, 75, 76, 77, 78, 79];
/**
 * Grades 1 to 20. The tables split them in two lists: 1 to 10 are plain, 11 to 20 are holy.
 */
const grades = Array.from({ length: 20 }, (_, i) => i + 1);
/** Configuration id of a piece. */
const idOf = (grade: number, slot: number) => grade * 100 + slot;

// Ids follow `idOf`, so grade 12 in slot 74 is 1274. Pieces exist up to grade 20, but suits only
// up to tier 11, which makes 11 the highest grade that a suit can show.
serveTables({
  ItemCfg: Object.fromEntries(
    grades.flatMap((advance) =>
      [68, ...PEARLS].map((slot) => [
        idOf(advance, slot),
        { entry: idOf(advance, slot), type: 1, subtype: slot < 74 ? 12 : 13, inventorytype: slot, advance },
      ]),
    ),
  ),
  CommonParams: {
    62: { Params: grades.slice(0, 10) },
    63: { Params: grades.slice(10) },
    64: { Params2: ['天', '地', '水', '火', '风', '雷'] },
  },
  EquipSuitInfo: Object.fromEntries(
    grades.slice(0, 11).map((tier) => [tier, { suitType: 3, suitAdvance: tier, hp: tier }]),
  ),
  PlayerBattleNum: { 1: { id: 1, name2: 'hp', sign: 'hp', isPer2: 0 } },
  ItemWay: { 68: { equipId: [idOf(1, 68)] } },
  Buff: { [COOLDOWN_BUFF]: { duration: 10_000 }, 5: {} },
  Lang: { teJieEquipTips1: { des: '{0} {1} {2}/{3}' }, hp: { des: '生命' } },
});
bindCells('TeJieEquip');
contribute();

/** Makes the player wear pearls of the given grades, and no others. */
const wear = (...worn: readonly number[]) => {
  // Empties each slot before filling it, so pieces from an earlier test don't stay. A missing
  // grade leaves the slot empty: `wear(3)` puts piece 374 in slot 74 and clears 75 to 79.
  for (const [i, slot] of PEARLS.entries()) {
    BagModel.ins().changeItemByIndex(BagModel.ID_EQUIP, slot, 0, null);
    if (worn[i]) put(BagModel.ID_EQUIP, slot, slot, idOf(worn[i], slot));
  }
};
let view: TeJieEquipView;
/** The texts for the present grade of the suit, and for the next one if there is one. */
const texts = () => {
  const { m_TxtSuit1, m_TxtEquip1, m_TxtEquip2, m_TxtSuit2, m_TxtEquip7, m_TxtEquip8, m_c1 } = view.view;
  const now = [m_TxtSuit1.text, m_TxtEquip1.text, m_TxtEquip2.text];
  // Page 0 is the one with a next grade. On another page the second group of texts is left out, so
  // a test expects three texts instead of six.
  return m_c1.selectedIndex === 0 ? [...now, m_TxtSuit2.text, m_TxtEquip7.text, m_TxtEquip8.text] : now;
};

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  // On the first run there is no view yet, hence the optional call.
  view?.hideImmediately();
  view = new TeJieEquipView();
});

// Grade 12 is the second in the holy list and so counts as 2, while the plain grade 10 stays 10. 0
// and 21 are in neither list, so they aren't holy.
it('counts holy grades from 1 again, and names them', () => {
  expect([0, 10, 12, 21].map((grade) => isHoloy(grade))).toEqual([false, false, true, false]);
  expect([10, 12].map((grade) => getHoloyAdv(grade))).toEqual([10, 2]);
});

// In the second case all six pearls reach grade 10, which gives 6/6. The next tier is 11, the
// first holy one, and only the pearl of grade 12 reaches it, so the count is 1/6. That pearl shows
// its own grade in both groups, while the next one shows the grade it still needs.
it.each([
  ['no pearls', [], ['1 #ff2222 0/6', '1阶天', '1阶地', '2 #ff2222 0/6', '2阶天', '2阶地']],
  [
    'a suit that has a holy pearl',
    [12, 10, 10, 10, 10, 10],
    ['10 #FF6D33 6/6', '2阶神圣天', '10阶地', '1 #ff2222 1/6', '2阶神圣天', '1阶神圣地'],
  ],
  ['a suit of the highest grade', [11, 11, 11, 11, 11, 11], ['1 #FF6D33 6/6', '1阶神圣天', '1阶神圣地']],
])('the window shows %s', (_name, worn, expected) => {
  wear(...worn);
  view.show();
  expect(texts()).toEqual(expected);
});

it('counts the cooldown of each slot, and updates the cells until the last one is over', () => {
  const updated = vi.fn();
  Observer.ins().register(ItemCdEvent.UPDATE_CD, updated, updated);
  // The notification reaches the suit model through the listener that `contribute` has registered.
  const startCooldown = (slot: number, left: number) => {
    SkillModel.ins().upBuffList(COOLDOWN_BUFF, left, true, 0, slot);
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  };
  startCooldown(68, 1500);
  startCooldown(69, 5000);
  const model = EquipSuitModel.ins();
  const cooldowns = () => [68, 69, 70].map((slot) => model.getCdById(slot));
  // The longest time is the buff's duration from the table, 10,000, and not the 5,000 that slot 69
  // has left.
  expect([cooldowns(), model.getMaxCdTime(), updated.mock.calls.length]).toEqual([
    [1500, 5000, 0],
    10_000,
    2,
  ]);
  Clock.step(1000);
  expect(cooldowns()).toEqual([500, 4000, 0]);
  for (let i = 0; i < 4; i++) Clock.step(1000);
  // After five seconds both cooldowns stand at 0 and haven't gone below it. The five steps add
  // only two updates to the first two, not one for each step.
  expect([cooldowns(), updated.mock.calls.length]).toEqual([[0, 0, 0], 4]);
  // With no cooldown left, a buff update doesn't update the cells any more.
  Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  expect(updated.mock.calls.length).toBe(4);
});

it('ends only the cooldown that is due when the server ends a buff, not that of another ring', () => {
  for (const [slot, left] of [
    [68, 9000],
    [69, 1000],
  ])
    SkillModel.ins().upBuffList(COOLDOWN_BUFF, left, true, 0, slot);
  // This call names no slot, so the model has to choose: it ends the one with 1,000 left and keeps
  // the one with 9,000. A second call finds nothing that is due and changes nothing.
  const endBuff = () => SkillModel.ins().upBuffList(COOLDOWN_BUFF, 0, false);
  const cooldowns = () => [68, 69].map((slot) => EquipSuitModel.ins().getCdById(slot));
  endBuff();
  expect(cooldowns()).toEqual([9000, 0]);
  endBuff();
  expect(cooldowns()).toEqual([9000, 0]);
});

it('shows a typical piece for an empty slot, and takes a worn piece off on a double click', () => {
  // Both calls are replaced, so no tip opens and no request is sent.
  const shown = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockReturnValue();
  const takenOff = vi.spyOn(ItemService.ins(), 'reqItemUnloadEquip').mockReturnValue(undefined as never);
  wear(3);
  view.show();
  const ring = view.view.m_Model68;
  const pearl = view.view.m_Equip74;
  ring.raise('click');
  // Piece 168 is grade 1 for slot 68, the one that the `ItemWay` table names.
  expect(shown.mock.calls.map(([{ configId }, slot]) => [configId, slot])).toEqual([[168, 68]]);
  // The clock doesn't move between these two clicks, so they make one double click and a single
  // request.
  pearl.raise('click');
  pearl.raise('click');
  expect(takenOff.mock.calls.length).toBe(1);
});
