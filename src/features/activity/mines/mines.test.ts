import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import { Clock } from '../../../engine';
import type { UI_DigMineRobLogItemView } from '../../../gen/digMine';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { SOCKET_CLOSE } from '../../../net/CSSocket';
import { writeFields } from '../../../net/fields';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import { DigMineModel } from './DigMineModel';
import { DigMineRewardView } from './DigMineRewardView';
import { DigMineRobFightView } from './DigMineRobFightView';
import { DigMineRobLogView } from './DigMineRobLogView';
import { DigMineRobResultView } from './DigMineRobResultView';
import { DigMineRobView } from './DigMineRobView';
import { DigMineSelectView } from './DigMineSelectView';
import { DigMineService } from './DigMineService';
import { DigMineWin } from './DigMineWin';
import { MINE, type Mine } from './records';

const [ME, GOLD] = [7, 1019000];
const DAY = { year: 2026, month: 5, day: 4 };
const info = GConst.MY_LOGIN_INFO;
const tables = {
  CommonParams: { 103: { Params: [10] }, 104: { Params: [3, 2] }, 105: { Params: [1000, 2200] } },
  ItemCfg: { [GOLD]: { entry: GOLD, name1: '金币', field4: '#ffffff' } },
  Mining: {
    1: {
      type: 1,
      name: '铜镐',
      cost: [[GOLD, 50]],
      reward: [[GOLD, 500, 1]],
      reward2: [[GOLD, 100, 1]],
      reward3: [[GOLD, 100, 1]],
      effect: 0,
    },
  },
  StrongWay: { 2: { way: [[9, 0]], des: '神炉', icon: [['furnace']] } },
};
serveTables(tables);
bindCells('digMine');
contribute();
registries.services.run();
const sent = recordRequests();
const model = DigMineModel.ins();
const tip = vi.spyOn(notices, 'tip');
const pass = (ms: number) => {
  for (let gone = 0; gone < ms; gone += 100) Clock.step(100);
};
const wait = (seconds: number) => {
  for (let i = 0; i < seconds; i++) {
    info.serverTime++;
    pass(1000);
  }
};

function mines(list: Partial<Mine>[], digs = 0, robs = 0): void {
  receive(Commands.C2713, (bytes) => {
    bytes.writeInt32(list.length);
    for (const mine of list) writeFields(bytes, MINE, { type: 1, ...mine });
    bytes.writeInt32(digs).writeInt32(robs);
  });
}

const others = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ playerId: 100 + i, mineId: i + 1, name: `p${i}` }));

let window: DigMineWin | undefined;

function open(): DigMineWin {
  window = new DigMineWin();
  window.show();
  return window;
}

afterEach(() => window?.hideImmediately());

beforeEach(() => {
  GConst.MYID = RoleModel.ins().info.id = ME;
  info.serverTime = serverTimeAt(DAY, 12);
  model.refreshAt = 0;
  mines([]);
  sent.clear();
  tip.mockClear();
});

it('reads the mines as the server writes them', () => {
  receive(Commands.C2713, (bytes) => {
    bytes.writeInt32(1).writeInt32(5).writeInt32(6).writeInt32(0).writeInt32(99).writeInt32(1);
    bytes.writeUTFString('甲').writeInt32(1).writeInt32(2).writeInt32(333).writeUTFString('盟');
    bytes.writeUTFString('乙').writeInt32(2).writeInt32(3).writeInt32(1).writeInt32(2);
  });
  expect(model.getDigMineInfoList()).toEqual([
    {
      ...{ playerId: 5, mineId: 6, robId: 0, digEndTime: 99, type: 1, name: '甲', robTime: 1 },
      ...{ robBackTime: 2, power: 333, guildName: '盟', robName: '乙', sex: 2, job: 3 },
    },
  ]);
  expect([model.getDigTimes(), model.getLeftRobTimes()]).toEqual([1, 0]);
});

it('shows six others, and forgets those who are gone', () => {
  const { view } = open();
  mines([{ playerId: ME }, ...others(9)]);
  const names = () => [view.m_item0, view.m_item4, view.m_item5].map(({ m_nameTxt }) => m_nameTxt.text);
  expect(names()).toEqual(['p0', 'p4', 'p5']);
  mines(others(1));
  expect(names()).toEqual(['p0', '', '']);
  view.m_item5.click();
  expect(singleton(DigMineRobView).isShowing).toBe(false);
});

it('counts a dig down, and offers its reward a second after the end', () => {
  const { view } = open();
  mines([{ playerId: ME, digEndTime: info.serverTime + 2 }]);
  expect([view.m_digBtn.visible, view.m_timeTxt.text]).toEqual([false, '挖矿中：00:02']);
  wait(2);
  expect(model.hasDigReward()).toBe(false);
  wait(1);
  expect([model.hasDigReward(), view.m_digBtn.visible, view.m_digBtn.title]).toEqual([
    true,
    true,
    ' 领取奖励',
  ]);
  view.m_digBtn.click();
  singleton(DigMineRewardView).view.m_rewardBtn.click();
  expect(sent.to(Commands.C2717)).toHaveLength(1);
  receive(Commands.C2717, (bytes) => bytes.writeUint8(0));
  expect([model.hasDigReward(), view.m_digBtn.title]).toEqual([false, ' 开始挖矿']);
});

it.each([
  ['within the last hour', 22, 59, 0, true],
  ['after it', 23, 0, 0, false],
  ['before the first', 9, 59, 0, false],
  ['without digs left', 12, 0, 3, false],
])('lets the player dig or not: %s', (_when, hour, minute, digs, isAllowed) => {
  info.serverTime = serverTimeAt(DAY, hour, minute);
  const { view } = open();
  mines([], digs);
  view.m_digBtn.click();
  const choice = singleton(DigMineSelectView);
  expect([choice.isShowing, tip.mock.calls.length]).toEqual([isAllowed, isAllowed ? 0 : 1]);
  choice.hide();
});

it('digs only for whoever can pay', () => {
  const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  const choice = singleton(DigMineSelectView);
  choice.open();
  const row = choice.view.m_selectList.getItem(0) as unknown as { m_digBtn: { click(): void } };
  RoleModel.ins().info.gold = 49;
  row.m_digBtn.click();
  expect([ways.mock.lastCall?.[0], sent.to(Commands.C2712)]).toEqual([GOLD, []]);
  RoleModel.ins().info.gold = 50;
  row.m_digBtn.click();
  expect([sent.to(Commands.C2712), choice.isShowing]).toEqual([[[1, 0, 0, 0]], false]);
});

it('digs once until the answer, and tells the end of a fight once it is known', () => {
  mines([]);
  const digs = () => {
    DigMineService.ins().dig(1);
    return sent.to(Commands.C2712).length;
  };
  const answer = (code: number) => receive(Commands.C2712, (bytes) => bytes.writeUint8(code));
  Clock.step(5000);
  expect([digs(), digs()]).toEqual([1, 1]);
  answer(4);
  expect(digs()).toBe(2);
  model.robResultData = null;
  duel([], 50);
  singleton(DigMineRobFightView).view.m_passBtn.click();
  const result = singleton(DigMineRobResultView);
  expect(result.isShowing).toBe(false);
  outcome(1, 1);
  expect(result.isShowing).toBe(true);
  result.hide();
  Observer.ins().notify(SOCKET_CLOSE);
});

it('holds the next look at the mines back, also for a window that was closed', () => {
  const first = open();
  first.view.m_refreshBtn.click();
  first.hide();
  wait(4);
  sent.clear();
  const { view } = open();
  view.m_refreshBtn.click();
  expect(tip).toHaveBeenLastCalledWith('6秒后可刷新');
  wait(6);
  view.m_refreshBtn.click();
  expect(sent.to(Commands.C2713)).toHaveLength(2);
});

const duel = (atk: number[][], hp2: number) =>
  receive(Commands.C2714, (bytes) =>
    bytes.writeUTFString(JSON.stringify({ atk, maxhp1: 100, maxhp2: 80, hp1: 40, hp2, name: '甲' })),
  );
const outcome = (action: number, won: number) =>
  receive(Commands.C2716, (bytes) => {
    for (const value of [3, 1, action, won]) bytes.writeInt32(value);
    bytes.writeUTFString('甲').writeInt32(9).writeInt32(1).writeInt32(2);
  });

it('plays a fight blow by blow until one falls, and shows once what came of it', () => {
  mines(others(1));
  open().view.m_item0.click();
  singleton(DigMineRobView).view.m_robBtn.click();
  expect(sent.to(Commands.C2714)).toEqual([[1, 0, 0, 0]]);
  outcome(1, 1);
  duel(
    [
      [70, 30, 50, -30],
      [40, 30, 0, -50],
    ],
    0,
  );
  const fight = singleton(DigMineRobFightView);
  // No pictures come in a test: each action ends by its longest time.
  pass(1600);
  expect([fight.view.m_myHpBar.value, fight.view.m_enemyHpBar.value]).toEqual([70, 50]);
  pass(1600);
  expect([fight.view.m_myHpBar.value, fight.view.m_enemyHpBar.value]).toEqual([40, 0]);
  pass(1600);
  const result = singleton(DigMineRobResultView);
  expect([fight.isShowing, result.isShowing, result.view.m_rewardList.numItems]).toEqual([false, true, 1]);
  // The window asks how many robberies are left, and whose the mines are now.
  expect(sent.to(Commands.C2713)).toHaveLength(2);
  wait(8);
  expect([result.isShowing, result.view.m_sureBtn.title]).toEqual([true, '确定(2)']);
  wait(1);
  expect([result.isShowing, model.robResultData]).toEqual([false, null]);
});

it('lets the loser try again, or become stronger', () => {
  outcome(2, 0);
  duel([], 50);
  const fight = singleton(DigMineRobFightView);
  pass(5000);
  expect(fight.isShowing).toBe(true);
  fight.view.m_passBtn.click();
  const { view } = singleton(DigMineRobResultView);
  expect([view.m_c1.selectedIndex, view.m_strongWayList.numItems]).toEqual([3, 1]);
  view.m_tryAgainBtn.click();
  expect([sent.to(Commands.C2715), sent.to(Commands.C2714)]).toEqual([[[3, 0, 0, 0]], []]);
});

it('offers a fight only while it can take place, and says why it doesn’t', () => {
  const service = DigMineService.ins();
  const log = singleton(DigMineRobLogView);
  log.open();
  const robbed = { playerId: ME, mineId: 4, robTime: 9 };
  mines([{ ...robbed, robBackTime: 0 }]);
  receive(Commands.C2718, (bytes) => {
    bytes.writeInt32(2);
    for (const mineId of [4, 3])
      bytes.writeInt32(mineId).writeUTFString('甲').writeInt32(mineId).writeInt32(1).writeInt32(2);
  });
  const offers = () =>
    [0, 1].map((i) => (log.view.m_logList.getItem(i) as UI_DigMineRobLogItemView).m_robBackBtn.visible);
  expect(offers()).toEqual([true, false]);
  mines([{ ...robbed, robBackTime: 10 }], 0, 2);
  expect(offers()).toEqual([false, false]);
  log.hide();
  service.rob(1);
  expect([tip.mock.lastCall, sent.to(Commands.C2714)]).toEqual([['掠夺次数不足'], []]);
  receive(Commands.C2714, (bytes) => bytes.writeUTFString('null'));
  expect(tip).toHaveBeenLastCalledWith('此矿已无法掠夺');
});
