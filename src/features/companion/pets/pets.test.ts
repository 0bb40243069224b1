/*
 * Drives the pet model, service and view together: the tests feed in small tables and simulated
 * server messages, then compare the model's state, the recorded requests and the texts on the
 * panel. The tables are served once, when the module loads, while `beforeEach` resets the pets,
 * loan, clock and job, because the singletons outlive a single test. Within a test the steps build
 * on each other, so their order matters.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { Clock, Stage, Storage } from '../../../engine';
import type { UI_headButton } from '../../../gen/Pet';
import { PetModel, type PetRow } from '../../../model/companion/PetModel';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { MsgTipManager } from '../../messages/MsgTipManager';
import { PetService } from './PetService';
import { PetView } from './PetView';
import { getHasAttStr } from './petTexts';

/** The server's time, in Unix seconds. */
const NOW = 1_800_000_000;
/** The item that pets cost. */
const FRUIT = 7;

/** The row of a pet at a level. `costNum` is the price of the next level, or 0 for the highest level. */
const petRow = (id: number, lv: number, costNum: number, more = {}) => ({
  index: id * 10 + lv,
  id,
  lv,
  costType: costNum ? FRUIT : 0,
  costNum,
  icon: id,
  mod: 2200 + id,
  name: `宠${id}`,
  des: '',
  desTips: [],
  minAttack: lv + 1,
  maxAttack: lv + 3,
  crit: 100 + lv * 50,
  ...more,
});
/**
 * The tests pick rows by position: the first three are pet 1 at levels 0, 1 and 2, so reordering
 * them would break the expected numbers.
 */
const rows = [
  petRow(1, 0, 1),
  petRow(1, 1, 2),
  petRow(1, 2, 0),
  petRow(2, 0, 5, { des: '一|二', desTips: ['甲'] }),
  petRow(2, 1, 0),
];
const attributeRow = (id: number, name2: string, isPer2 = 0) => ({ id, name2, sign: name2, isPer2 });
serveTables({
  PetCreate: Object.fromEntries(rows.map((row) => [row.index, row])),
  PlayerBattleNum: {
    1: attributeRow(1, 'minAttack'),
    2: attributeRow(2, 'maxAttack'),
    3: attributeRow(3, 'crit', 1),
  },
  Lang: { minAttack: { des: '攻击' }, maxAttack: { des: '攻击' }, crit: { des: '暴击' } },
  ItemCfg: { [FRUIT]: { entry: FRUIT, name1: '果', type: 0 } },
});
bindCells('Bag', 'Pet');

/**
 * Sends the player's pets. `loanEnd` is the time at which the lent pet leaves, in Unix seconds; 0 if the server doesn't
 * send it.
 */
const receivePets = (pets: [id: number, level: number][], loanEnd = 0) =>
  receive(Commands.C2160, (bytes) => {
    // Order and widths must match what the handler reads: a 16-bit count, a 32-bit id and level
    // per pet, then the end of the loan.
    bytes.writeUint16(pets.length);
    for (const [id, level] of pets) bytes.writeInt32(id).writeInt32(level);
    bytes.writeInt32(loanEnd);
  });
const model = () => PetModel.ins();

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW);
  GConst.MYJOB = 1;
  Object.assign(model(), { petDataList: [], petTestTime: 0 });
  model().init();
  // Creates the service up front, since some tests send it messages without opening a view.
  PetService.ins();
});

it('lends the first pet until the player has it, and stores the end of the loan only for this player', () => {
  const loanEnd = NOW + 600;
  receivePets([], loanEnd);
  expect([model().petIsTest, model().hasPetNow(), Storage.get('PetTestTime')]).toEqual([
    1,
    true,
    `${loanEnd}`,
  ]);
  // Without an end from the server the stored one stays, yet the pet no longer counts as lent.
  receivePets([], 0);
  expect([model().petTestTime, model().petIsTest]).toEqual([loanEnd, 0]);
  // A different player id must not inherit the stored loan, so the end falls back to 0.
  RoleModel.ins().info.id = 99;
  receivePets([], 0);
  expect([model().petTestTime, model().hasPetNow()]).toEqual([0, false]);
  // Owning pet 1 cancels the loan even though this message still carries an end.
  receivePets([[1, 1]], loanEnd);
  expect([model().hasPet(1), model().onLimitPetShow(), Storage.get('PetTestTime')]).toEqual([
    true,
    false,
    '0',
  ]);
});

it("lists the attributes for the player's job, and how much the next level adds", () => {
  const withoutMarkup = (lines: string[]) => lines.map((line) => line.replace(/<[^>]+>|&nbsp;/g, ''));
  const [inactive, first, second] = rows;
  expect(withoutMarkup(getHasAttStr(inactive))).toEqual(['攻击：0', '暴击：0.00%']);
  // Level 1 has an attack of 2 to 4 and a crit of 150, shown as 1.50%. The row of level 0 holds 1
  // to 3 and 100 but counts as nothing, so the gain is 2-4, not 1-1.
  expect(withoutMarkup(getHasAttStr(first, inactive))).toEqual(['2 - 4↑2-4', '1.50%↑1.5%']);
  expect(withoutMarkup(getHasAttStr(second, first))).toEqual(['3 - 5↑1-1', '2.00%↑0.5%']);
  // The attack range belongs to another job than 2, so its line disappears; crit has no such
  // limit.
  GConst.MYJOB = 2;
  expect(withoutMarkup(getHasAttStr(first))).toEqual(['暴击：1.50%']);
});

it('lists the divine skills of all pets with their explanations', () => {
  const skills = model().getShenJiList();
  // Five rows give three entries, because one row per pet is used. Pet 2's text is split at the
  // bar, and its second skill has no explanation to pair with.
  expect(skills.map(({ des, desTips }) => [des, desTips])).toEqual([
    ['', ''],
    ['一', '甲'],
    ['二', ''],
  ]);
});

it('raises the level of a pet when the player can pay, and presents a pet that was activated', () => {
  const requests = recordRequests();
  const showWays = vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  const present = vi.spyOn(MsgTipManager.ins(), 'showGetPreView').mockReturnValue();
  const view = new PetView();
  view.show();
  const panel = view.view.m_petOne;
  const clickRaise = () => panel.m_upLvBtn.raise('click');
  clickRaise();
  expect([requests.to(Commands.C2162), showWays.mock.lastCall]).toEqual([[], [FRUIT]]);
  put(BagModel.ID_PACK, 1, 500, FRUIT, 3);
  panel.onUpDataUI();
  expect(panel.m_hs_costtxt.text).toBe('3/1');
  Clock.step(1100);
  // A double click sends only one request.
  clickRaise();
  clickRaise();
  // The four bytes are the pet's id, 1, as a little-endian 32-bit integer.
  expect(requests.to(Commands.C2162)).toEqual([[1, 0, 0, 0]]);
  receivePets([[1, 1]]);
  // Repeating the same level must not present the pet a second time. The index 2201 is the row's
  // `mod`, 2200 + 1.
  receivePets([[1, 1]]);
  expect([present.mock.calls, panel.m_c1.selectedIndex]).toEqual([[[{ type: 1, index: 2201 }]], 1]);
  // Going from level 1 to 2 is no activation, so the count of presentations stays at 1.
  receivePets([[1, 2]]);
  expect([present.mock.calls.length, panel.m_c1.selectedIndex]).toEqual([1, 2]);
  view.hide();
});

it('writes numbers of up to nine digits readably into the column for the next level', () => {
  const view = new PetView();
  view.show();
  const text = view.view.m_petOne.m_hs_txt21;
  for (const digits of [4, 6, 9]) {
    const maxAttack = 3 * 10 ** (digits - 1);
    // Passing the previous level selects the two-line form. For four digits the attack is 1500 to
    // 3000, and the gain over level 1 is 1498-2996.
    const [next] = getHasAttStr({ ...rows[2], minAttack: maxAttack / 2, maxAttack } as PetRow, rows[1]);
    text.text = next;
    expect(text.textWidth).toBeLessThanOrEqual(text.width);
    // Two lines in a font of 10 pixels or more.
    expect(text.textHeight).toBeGreaterThanOrEqual(26);
  }
  view.hide();
});

it('ticks the pet that follows the player; the lent one only until its loan ends or another is chosen', () => {
  const view = new PetView();
  view.show();
  const panel = view.view.m_petOne;
  const receiveFollower = (pet: number) =>
    receive(Commands.C2164, (bytes) => bytes.writeInt32(pet).writeInt32(0));
  /** The rows of the list that show a ticked box when they are clicked. */
  const tickedRows = () =>
    [0, 1].filter((row) => {
      (panel.m_typeList.getItem(row) as UI_headButton).click();
      return panel.m_showCheck.selected;
    });
  // Pet 2 is still at level 0 and no follower is chosen, so the lent pet 1 in the first row is
  // ticked.
  receivePets([[2, 0]], NOW + 60);
  receiveFollower(0);
  expect(tickedRows()).toEqual([0]);
  receivePets([[2, 1]], NOW + 60);
  receiveFollower(2);
  expect(tickedRows()).toEqual([1]);
  receiveFollower(1);
  expect(tickedRows()).toEqual([0]);
  // The clock now equals the loan's end, which already counts as over, so pet 1 loses its tick
  // although it was the last follower received.
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW + 60);
  expect(tickedRows()).toEqual([]);
  view.hide();
});
