import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../tests/items';
import { GConst } from '../../core/GConst';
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

const hall = (id: number, type: number, parameters: number) => ({ id, type, parameters, items: [], num: 0 });
const member = (id: number, level: number) => ({ id, type: 1, level: [level, 10], item: [] });
const pelvu = (id: number, giftType: number, isyesr: number, parameters: number) => ({
  ...{ id, giftType, isyesr, parameters, items: [] },
});
const rows = (list: readonly { id: number }[]) => Object.fromEntries(list.map((row) => [row.id, row]));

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

it('marks what the hall and its memberships give, the hall only for those who come through it', () => {
  const model = RuvoHallModel.ins();
  const tell = (state: object) =>
    receive(Commands.C2566, (bytes) => bytes.writeUTFString(JSON.stringify(state)));
  const state = { hall_level: 1, sardo_level: 3, login_day: 3, flag: 1, vip_level: 3, vip_flag: 1 };
  RoleModel.ins().info.zslevel = 2;
  tell(state);
  expect([model.getHallRed(), model.sardoReds, model.memberReds]).toEqual([
    ...[false, [true, false], [false, false, true]],
  ]);
  Object.assign(model, { isRuvoHallUser: true, iconhallshow: true });
  tell({ ...state, sardo_level: 7 });
  expect(model.hallReds).toEqual([false, true, true, false]);
  // A higher membership is added; the lower one stays.
  expect(memberBuffs.buffAry.map(([id]) => id)).toEqual([547, 548]);
  tell({ ...state, flag: 0b111 });
  expect([model.iconhallshow, model.getHallRed()]).toEqual([false, false]);
});

it.each([
  ['with years enough', { isvip: 1, isyear: 2, vastype: 2 }, [0, 0, 0]],
  ['of the lower kind', { isvip: 1, isyear: 1, vastype: 2 }, [0, 1, 1]],
  ['nobody', { isvip: 0, isyear: 2, vastype: 5 }, [1, 1, 1]],
])('knows which gifts a member may take: %s', (_name, membership, states) => {
  const model = PelvuMemberModel.ins();
  Object.assign(model, membership);
  model.setSerData(0);
  expect([1, 2, 3].map((id) => model.sData.get(id))).toEqual(states);
  model.setSerData(0b010);
  expect([model.sData.get(2), model.isOver(2), model.isOver(1)]).toEqual([2, true, false]);
});

it('keeps what it knows when a state can’t be read', () => {
  const model = KelvoFuliModel.ins();
  model.setSerData('{"vip_level":4,"flag":0}');
  expect(model.redLevel).toBe(true);
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  model.setSerData('{');
  expect([model.memberlevel, model.getCfgDataArr(1).map(({ state }) => state)]).toEqual([4, [0, 1]]);
});

it('tells the server where the player comes from, whatever the platform wrote', () => {
  const requests = recordRequests();
  const start = (record: object) => {
    Object.assign(GConst.loginParams, { platform: '', client: 0, loaditems: '', ext: '', ...record });
    PlatHelper.ins().start();
    const [[, , ...text]] = requests.to(Commands.C1999).slice(-1);
    return [
      PlatHelper.ins().plat,
      new TextDecoder().decode(new Uint8Array(text)),
      requests.to(1998).at(-1)?.[0],
    ];
  };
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

it('claims a gift once at a double click, and the next one at once', () => {
  const requests = recordRequests();
  const sent = [1, 1, 2].map((id) => PlatService.ins().sendPelvuGetReward(id));
  expect([sent, requests.to(Commands.C2580).length]).toEqual([[true, false, true], 2]);
});

it('writes every value of an address so that it stays one', () => {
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
  const value = (name: string) => address.searchParams.getAll(name).join();
  expect(['uname', 'money', 'game_coin', 'role', 'server'].map(value)).toEqual([
    ...['a&money=1', '30', '3000', 's12', '7'],
  ]);
  settings.sites.kelvoPay = '';
  expect(PlatHelper.ins().getRechargeEncoder(pack)).toBe('');
  // 65 cells of 3 pixels.
  expect(QRCode.create('x', 200, 200, 'L', 12).getLocalBounds().width).toBe(195);
});
