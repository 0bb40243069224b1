import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { Clock, Stage, Storage } from '../../../engine';
import type { UI_headButton } from '../../../gen/Pet';
import { PetModel } from '../../../model/companion/PetModel';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { Root } from '../../../toolkit';
import { TipManager } from '../../../ui/tips/TipManager';
import { MsgTipManager } from '../../messages/MsgTipManager';
import type { PetOnePanel } from './PetOnePanel';
import { PetService } from './PetService';
import { PetView } from './PetView';
import { getHasAttStr } from './petTexts';

const NOW = 1_800_000_000;
const row = (id: number, lv: number, costNum: number, more = {}) => ({
  ...{ index: id * 10 + lv, id, lv, costType: costNum ? 7 : 0, costNum, icon: id, mod: 2200 + id },
  ...{
    name: `宠${id}`,
    des: '',
    desTips: [],
    minAttack: lv + 1,
    maxAttack: lv + 3,
    crit: 100 + lv * 50,
    ...more,
  },
});
const rows = [
  row(1, 0, 1),
  row(1, 1, 2),
  row(1, 2, 0),
  row(2, 0, 5, { des: '一|二', desTips: ['甲'] }),
  row(2, 1, 0),
];
const attribute = (id: number, name2: string, isPer2 = 0) => ({ id, name2, sign: name2, isPer2 });
serveTables({
  PetCreate: Object.fromEntries(rows.map((one) => [one.index, one])),
  PlayerBattleNum: { 1: attribute(1, 'minAttack'), 2: attribute(2, 'maxAttack'), 3: attribute(3, 'crit', 1) },
  Lang: { minAttack: { des: '攻击' }, maxAttack: { des: '攻击' }, crit: { des: '暴击' } },
  ItemCfg: { 7: { entry: 7, name1: '果', type: 0 } },
});
bindCells('Bag', 'Pet');

const tellPets = (pets: [id: number, level: number][], trial = 0) =>
  receive(Commands.C2160, (bytes) => {
    bytes.writeUint16(pets.length);
    for (const [id, level] of pets) bytes.writeInt32(id).writeInt32(level);
    bytes.writeInt32(trial);
  });
const model = () => PetModel.ins();

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW);
  GConst.MYJOB = 1;
  Object.assign(model(), { petDataList: [], petTestTime: 0 });
  model().init();
  PetService.ins();
});

it('lends the first pet until it is owned, and remembers the loan for this role alone', () => {
  tellPets([], NOW + 600);
  expect([model().petIsTest, model().hasPetNow(), Storage.get('PetTestTime')]).toEqual([
    1,
    true,
    `${NOW + 600}`,
  ]);
  tellPets([], 0);
  expect([model().petTestTime, model().petIsTest]).toEqual([NOW + 600, 0]);
  RoleModel.ins().info.id = 99;
  tellPets([], 0);
  expect([model().petTestTime, model().hasPetNow()]).toEqual([0, false]);
  tellPets([[1, 1]], NOW + 600);
  expect([model().hasPet(1), model().onLimitPetShow(), Storage.get('PetTestTime')]).toEqual([
    true,
    false,
    '0',
  ]);
});

it('tells the attributes of the own job and what the next level adds', () => {
  const plain = (lines: string[]) => lines.map((line) => line.replace(/<[^>]+>|&nbsp;/g, ''));
  const [asleep, first, second] = rows;
  // One that sleeps gives nothing yet.
  expect(plain(getHasAttStr(asleep))).toEqual(['攻击：0', '暴击：0.00%']);
  expect(plain(getHasAttStr(first, asleep))).toEqual(['攻击：2 - 4↑2-4', '暴击：1.50%↑1.5%']);
  expect(plain(getHasAttStr(second, first))).toEqual(['攻击：3 - 5↑1-1', '暴击：2.00%↑0.5%']);
  GConst.MYJOB = 2;
  expect(plain(getHasAttStr(first))).toEqual(['暴击：1.50%']);
  expect(
    model()
      .getShenJiList()
      .map(({ des, desTips }) => [des, desTips]),
  ).toEqual([
    ['', ''],
    ['一', '甲'],
    ['二', ''],
  ]);
});

it('raises a pet that can be paid, and presents it once it has risen', () => {
  const requests = recordRequests();
  const obtain = vi.spyOn(TipManager.prototype, 'showObtainAlert').mockReturnValue();
  const present = vi.spyOn(MsgTipManager.ins(), 'showGetPreView').mockReturnValue();
  const view = new PetView();
  view.show();
  const panel = view.view.m_petOne as PetOnePanel;
  const press = () => panel.m_upLvBtn.raise('click');
  press();
  expect([requests.to(Commands.C2162), obtain.mock.lastCall]).toEqual([[], [7]]);
  put(BagModel.ID_PACK, 1, 500, 7, 3);
  panel.onUpDataUI();
  expect(panel.m_hs_costtxt.text).toBe('3/1');
  Clock.step(1100);
  // A double click.
  press();
  press();
  expect(requests.to(Commands.C2162)).toEqual([[1, 0, 0, 0]]);
  tellPets([[1, 1]]);
  tellPets([[1, 1]]);
  expect([present.mock.calls, panel.m_c1.selectedIndex]).toEqual([[[{ type: 1, index: 2201 }]], 1]);
  tellPets([[1, 2]]);
  expect([present.mock.calls.length, panel.m_c1.selectedIndex]).toEqual([1, 2]);
  view.hide();
});

it('marks one pet as the one that walks along: a lent one only while it is lent and no other was chosen', () => {
  const view = new PetView();
  view.show();
  const panel = view.view.m_petOne as PetOnePanel;
  const tellShown = (pet: number) => receive(Commands.C2164, (bytes) => bytes.writeInt32(pet).writeInt32(0));
  const marked = () =>
    [0, 1].filter((row) => {
      (panel.m_typeList.getItem(row) as UI_headButton).click();
      return panel.m_showCheck.selected;
    });
  tellPets([[2, 0]], NOW + 60);
  tellShown(0);
  expect(marked()).toEqual([0]);
  tellPets([[2, 1]], NOW + 60);
  tellShown(2);
  expect(marked()).toEqual([1]);
  tellShown(1);
  expect(marked()).toEqual([0]);
  vi.spyOn(GConst.MY_LOGIN_INFO, 'serverTime', 'get').mockReturnValue(NOW + 60);
  expect(marked()).toEqual([]);
  view.hide();
});
