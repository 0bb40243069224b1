/*
 * Checks the platform models, the requests they lead to and a few results on the screen, with
 * small tables in place of the real ones. Most of the work goes through shared objects: a test
 * writes fields or feeds in a server message, then reads the state that the model has derived from
 * it. Requests are recorded instead of being judged by a server.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import type { UI_hall2list } from '../../gen/PlatRuvo';
import { KelvoFuliModel } from '../../model/platform/KelvoFuliModel';
import { PelvuMemberModel } from '../../model/platform/PelvuMemberModel';
import { PlatEnum } from '../../model/platform/PlatEnum';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { PlatService } from '../../model/platform/PlatService';
import { RuvoHallModel } from '../../model/platform/RuvoHallModel';
import { RoleModel } from '../../model/role/RoleModel';
import { memberBuffs } from '../../model/skill/memberBuffs';
import { Commands } from '../../net/Commands';
import { settings } from '../../net/settings';
import { QRCode } from './QRCode';
import { RuvoHallView } from './ruvo/RuvoHallView';

const hall = (id: number, type: number, parameters: number) => ({ id, type, parameters, items: [], num: 0 });
const member = (id: number, level: number) => ({ id, type: 1, level: [level, 10], item: [] });
const pelvu = (id: number, giftType: number, isyesr: number, parameters: number) => ({
  id,
  giftType,
  isyesr,
  parameters,
  items: [],
});
/**
 * Tables are objects with the id as key. Of two rows with the same id, only the later one would
 * stay.
 */
const rows = (list: readonly { id: number }[]) => Object.fromEntries(list.map((row) => [row.id, row]));

// Renews mocks and tables only. Models, `settings` and `GConst` are shared, and what a test writes
// there stays for the next one, so set the fields that a new test relies on.
beforeEach(() => {
  vi.restoreAllMocks();
  PlatService.ins();
  serveTables({
    RuvoPlat: rows([hall(1, 1, 0), hall(2, 2, 3), hall(3, 3, 20_000), hall(4, 5, 2), hall(5, 6, 9)]),
    RuvoMember: rows([member(1, 2), member(3, 5), member(6, 3)]),
    MemberKelvo: rows([member(1, 2), member(2, 5)]),
    MemberPelvu: rows([pelvu(1, 1, 0, 1), pelvu(2, 2, 1, 4), pelvu(3, 3, 2, 1)]),
    Buff: { 547: {}, 548: {} },
  });
});

it('shows red dots for gifts, those of the game hall only for players who come from there', () => {
  const model = RuvoHallModel.ins();
  const receiveState = (state: object) =>
    receive(Commands.C2566, (bytes) => bytes.writeUTFString(JSON.stringify(state)));
  // Of the member rows, 1 is already marked in `vip_flag`, 3 needs level 5, and 6 needs level 3,
  // which `vip_level` just reaches. That is why only the last of `memberReds` is true.
  const state = { hall_level: 1, sardo_level: 3, login_day: 3, flag: 1, vip_level: 3, vip_flag: 1 };
  RoleModel.ins().info.zslevel = 2;
  receiveState(state);
  expect([model.getHallRed(), model.sardoReds]).toEqual([false, [true, false]]);
  expect(model.memberReds).toEqual([false, false, true]);
  // The hall dots were off until now although gifts were due. With `flag` 1 the first gift counts
  // as claimed, so the second and third light up once the player counts as coming from the hall.
  Object.assign(model, { isRuvoHallUser: true, iconhallshow: true });
  receiveState({ ...state, sardo_level: 7 });
  expect(model.hallReds).toEqual([false, true, true, false]);
  // The buff of the higher membership is added to that of the lower one.
  expect(memberBuffs.buffAry.map(([id]) => id)).toEqual([547, 548]);
  // Three bits for the three hall gifts in the table: with nothing left to claim, the icon goes
  // away too.
  receiveState({ ...state, flag: 0b111 });
  expect([model.iconhallshow, model.getHallRed()]).toEqual([false, false]);
});

it('shows grey buttons that can be clicked to players who don’t come from the game hall', () => {
  bindCells('PlatRuvo');
  // With the player not from the hall, `showGift` enables the button through `!model.isHallOpen`
  // and greys it through `!canClaim`. A click can then still show the notice.
  Object.assign(RuvoHallModel.ins(), { isRuvoHallUser: false, hallloginday: 3, getFlag: 0 });
  const window = new RuvoHallView();
  window.show();
  const button = (window.view.m_signInGiftList.getItem(0) as UI_hall2list).m_getBtn;
  expect([button.grayed, button.touchable]).toEqual([true, true]);
  window.hide();
});

// The last list holds the states of rows 1 to 3: 0 is due, 1 is closed. The first two cases differ
// only in `isyear`, and going from 2 to 1 closes rows 2 and 3. The third shows that `isyear` and
// `vastype` open nothing while `isvip` is 0.
it.each([
  ['a high yearly membership', { isvip: 1, isyear: 2, vastype: 2 }, [0, 0, 0]],
  ['a low membership', { isvip: 1, isyear: 1, vastype: 2 }, [0, 1, 1]],
  ['no membership', { isvip: 0, isyear: 2, vastype: 5 }, [1, 1, 1]],
])('decides which gifts can be claimed with %s', (_name, membership, states) => {
  const model = PelvuMemberModel.ins();
  Object.assign(model, membership);
  model.setSerData(0);
  expect([1, 2, 3].map((id) => model.sData.get(id))).toEqual(states);
  // Bit 1 belongs to row 2, which turns to state 2, claimed. It is the only row of its type, so
  // that type is over, while type 1 still has row 1.
  model.setSerData(0b010);
  expect([model.sData.get(2), model.isOver(2), model.isOver(1)]).toEqual([2, true, false]);
});

it('keeps the old state when the new one can’t be read', () => {
  const model = KelvoFuliModel.ins();
  model.setSerData('{"vip_level":4,"flag":0}');
  expect(model.redLevel).toBe(true);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  model.setSerData('{');
  // Level 4 is enough for the row that starts at 2 but not for the one that starts at 5, hence 0
  // and 1. Both values come from the first message, as the broken one must change nothing.
  expect([model.memberlevel, model.getCfgDataArr(1).map(({ state }) => state)]).toEqual([4, [0, 1]]);
});

it('sends the server the data of the platform, or an empty object if they can’t be read', () => {
  const requests = recordRequests();
  const start = (record: object) => {
    // The defaults come before `record`, so nothing from the previous call of `start` leaks into
    // this one.
    Object.assign(GConst.loginParams, { platform: '', client: 0, loaditems: '', ext: '', ...record });
    PlatHelper.ins().start();
    // Takes the newest request, skips its first two values and reads the rest as UTF-8 bytes. If
    // none was sent, the destructuring throws and the test fails.
    const [[, , ...text]] = requests.to(Commands.C1999).slice(-1);
    return [
      PlatHelper.ins().plat,
      new TextDecoder().decode(new Uint8Array(text)),
      requests.to(1998).at(-1)?.[0],
    ];
  };
  // The data travel as JSON in base64, encoded once more for a URL. `%%%` below already breaks the
  // outermost of these layers.
  const ext = encodeURIComponent(btoa('{"IsVip":1,"VasType":5}'));
  expect([
    start({ platform: PlatEnum.ruvo, client: 2 }),
    start({ platform: PlatEnum.pelvu, ext }),
    start({ platform: PlatEnum.pelvu, ext: '%%%' }),
    start({}),
  ]).toEqual([
    ['ruvoh5', '{}', 2],
    ['pelvuh5', '{"IsVip":1,"VasType":5}', 0],
    ['pelvuh5', '{}', 0],
    ['kelvo', '{}', 0],
  ]);
});

it('opens the shop where players buy ingots, also on platforms without a page for payments', () => {
  const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockReturnValue();
  // Takes the platforms from the enum, so a newly added one is tested without a change here.
  const platforms = Object.values(PlatEnum);
  for (const platform of platforms) {
    GConst.loginParams.platform = platform;
    PlatHelper.ins().openRecharge();
  }
  expect(open.mock.calls).toEqual(platforms.map(() => [GConst.WINDOW_SHOP, [2]]));
});

it('claims a gift only once for a double click, but another gift at once', () => {
  const requests = recordRequests();
  // The result matters to the windows: their `claim` functions let the items fly only when it is
  // true.
  const sent = [1, 1, 2].map((id) => PlatService.ins().sendPelvuGetReward(id));
  expect([sent, requests.to(Commands.C2580).length]).toEqual([[true, false, true], 2]);
});

it('encodes the values in the address of a payment', () => {
  settings.sites.kelvoPay = 'https://pay.example';
  GConst.MYID = 12;
  Object.assign(GConst.loginParams, {
    platform: PlatEnum.pKelvo,
    account: 'a&money=1',
    server_id: 7,
    gameID: 'g',
  });
  const pack = { id: 1, money: 30, text: '' };
  const address = new URL(PlatHelper.ins().getRechargeEncoder(pack));
  // `getAll` reveals a value that slipped in unencoded: the `&money=1` in the account would then
  // give `money` a second value beside 30.
  const value = (name: string) => address.searchParams.getAll(name).join();
  const values = ['uname', 'money', 'game_coin', 'role', 'server'].map(value);
  expect(values).toEqual(['a&money=1', '30', '3000', 's12', '7']);
  settings.sites.kelvoPay = '';
  expect(PlatHelper.ins().getRechargeEncoder(pack)).toBe('');
  // A code of type 12 has 65 cells in a row. Each one is 3 pixels wide.
  expect(QRCode.create('x', 200, 200, 'L', 12).getLocalBounds().width).toBe(195);
});
