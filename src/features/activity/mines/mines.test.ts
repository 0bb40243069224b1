/*
 * These tests run the mining windows, the service and the model together, with a fake server:
 * `receive` delivers its messages, and `sent` records what the game asks for. The model, the
 * service and the pop-ups are shared by all tests, so the state is reset before each one. Time has
 * two parts, the clock for animations and the server's time, which tests move separately or
 * together.
 */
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

/** Id of the player. */
const ME = 7;
/** Item id of gold. */
const GOLD = 1_019_000;
const DAY = { year: 2026, month: 5, day: 4 };
const info = GConst.MY_LOGIN_INFO;
/**
 * Some tests depend on these numbers: three digs and two robberies a day, digging from 10:00 until
 * 22:59, and a price of 50 gold.
 */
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
// Runs the function that `contribute` has added, which connects the service's `fought` hook to the
// fight window. Without it, a fight from the server would open nothing.
registries.services.run();
const sent = recordRequests();
const model = DigMineModel.ins();
const tip = vi.spyOn(notices, 'tip');
/** Lets time pass for animations. The server's clock doesn't change. */
const pass = (ms: number) => {
  // Goes in steps of 100 ms, so a time between two steps is rounded up: 1600 takes 16 steps.
  for (let passed = 0; passed < ms; passed += 100) Clock.step(100);
};
/** Lets time pass for animations and on the server's clock. */
const wait = (seconds: number) => {
  for (let i = 0; i < seconds; i++) {
    // The server's time moves first, so that a countdown that runs during the step already sees
    // the new second.
    info.serverTime++;
    pass(1000);
  }
};

/** The server sends the mines, and the player's digs and robberies today. */
function sendMines(list: Partial<Mine>[], digs = 0, robberies = 0): void {
  receive(Commands.C2713, (bytes) => {
    bytes.writeInt32(list.length);
    // A mine gets type 1, the only row in the table, unless the test gives another.
    for (const mine of list) writeFields(bytes, MINE, { type: 1, ...mine });
    // The service reads the digs before the robberies, after the whole list.
    bytes.writeInt32(digs).writeInt32(robberies);
  });
}

/** Mines of other players. */
const others = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ playerId: 100 + i, mineId: i + 1, name: `p${i}` }));

let window: DigMineWin | undefined;

function open(): DigMineWin {
  window = new DigMineWin();
  window.show();
  return window;
}

// A window left open would go on answering events and sending requests during the next test.
afterEach(() => window?.hideImmediately());

beforeEach(() => {
  GConst.MYID = RoleModel.ins().info.id = ME;
  info.serverTime = serverTimeAt(DAY, 12);
  // The model outlives the windows, so a cooldown from an earlier test would still block the
  // refresh button.
  model.refreshAt = 0;
  sendMines([]);
  // Comes after the reset message, so that each test counts only its own requests.
  sent.clear();
  tip.mockClear();
});

it('reads all fields of a mine', () => {
  receive(Commands.C2713, (bytes) => {
    bytes.writeInt32(1).writeInt32(5).writeInt32(6).writeInt32(0).writeInt32(99).writeInt32(1);
    // The power is above 2,147,483,647, so it would come out negative if it were read as a signed
    // number.
    bytes.writeUTFString('甲').writeInt32(1).writeInt32(2).writeUint32(3_000_000_000).writeUTFString('盟');
    // The last two numbers don't belong to the mine: they are one dig and two robberies. With two
    // robberies allowed, none is left.
    bytes.writeUTFString('乙').writeInt32(2).writeInt32(3).writeInt32(1).writeInt32(2);
  });
  expect(model.getDigMineInfoList()).toEqual([
    {
      playerId: 5,
      mineId: 6,
      robId: 0,
      digEndTime: 99,
      type: 1,
      name: '甲',
      robTime: 1,
      robBackTime: 2,
      power: 3_000_000_000,
      guildName: '盟',
      robName: '乙',
      sex: 2,
      job: 3,
    },
  ]);
  expect([model.getDigTimes(), model.getLeftRobTimes()]).toEqual([1, 0]);
});

it('shows the mines of six other players, and clears the places of players who have left', () => {
  const { view } = open();
  // The player's own mine takes none of the six places, so they show p0 to p5 and the other three
  // mines are left out.
  sendMines([{ playerId: ME }, ...others(9)]);
  const names = () => [view.m_item0, view.m_item4, view.m_item5].map(({ m_nameTxt }) => m_nameTxt.text);
  expect(names()).toEqual(['p0', 'p4', 'p5']);
  sendMines(others(1));
  expect(names()).toEqual(['p0', '', '']);
  // A cleared place must not open the mine that it showed before.
  view.m_item5.click();
  expect(singleton(DigMineRobView).isShowing).toBe(false);
});

it('counts down to the end of a dig, and offers the reward a second later', () => {
  const { view } = open();
  sendMines([{ playerId: ME, digEndTime: info.serverTime + 2 }]);
  expect([view.m_digBtn.visible, view.m_timeTxt.text]).toEqual([false, '挖矿中：00:02']);
  wait(2);
  // The server's time now equals the end of the dig, which isn't enough for a reward yet.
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
  // Code 0 means that the claim has succeeded. Only then does the service reset the reward and
  // tell the window.
  receive(Commands.C2717, (bytes) => bytes.writeUint8(0));
  expect([model.hasDigReward(), view.m_digBtn.title]).toEqual([false, ' 开始挖矿']);
});

it.each([
  ['yes in the last hour', 22, 59, 0, true],
  ['no after it', 23, 0, 0, false],
  ['no before the first hour', 9, 59, 0, false],
  ['no without digs left', 12, 0, 3, false],
])('decides whether the player can dig: %s', (_when, hour, minute, digs, isAllowed) => {
  info.serverTime = serverTimeAt(DAY, hour, minute);
  const { view } = open();
  sendMines([], digs);
  view.m_digBtn.click();
  const choice = singleton(DigMineSelectView);
  // A refusal shows exactly one tip, and a permitted dig shows none.
  expect([choice.isShowing, tip.mock.calls.length]).toEqual([isAllowed, isAllowed ? 0 : 1]);
  choice.hide();
});

it('starts a dig only if the player can pay for the pickaxe', () => {
  // Replaces the hint on how to get a missing item, so that the test can read the item id without
  // opening anything.
  const ways = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  const choice = singleton(DigMineSelectView);
  choice.open();
  const row = choice.view.m_selectList.getItem(0) as unknown as { m_digBtn: { click(): void } };
  RoleModel.ins().info.gold = 49;
  row.m_digBtn.click();
  expect([ways.mock.lastCall?.[0], sent.to(Commands.C2712)]).toEqual([GOLD, []]);
  RoleModel.ins().info.gold = 50;
  row.m_digBtn.click();
  // The request holds the type of the pickaxe, 1, as four bytes with the lowest first.
  expect([sent.to(Commands.C2712), choice.isShowing]).toEqual([[[1, 0, 0, 0]], false]);
});

it('sends one request to dig at a time, and shows the result of a skipped fight when it arrives', () => {
  sendMines([]);
  const digs = () => {
    DigMineService.ins().dig(1);
    return sent.to(Commands.C2712).length;
  };
  const answer = (code: number) => receive(Commands.C2712, (bytes) => bytes.writeUint8(code));
  // The test before this one leaves a request to dig without an answer, so time passes before the
  // first request here.
  Clock.step(5000);
  expect([digs(), digs()]).toEqual([1, 1]);
  // A refusal, too, ends the wait for an answer, so the next request goes out.
  answer(4);
  expect(digs()).toBe(2);
  // The result must be missing when the fight is skipped, or its window would have something to
  // show at once.
  model.robResultData = null;
  sendFight([], 50);
  singleton(DigMineRobFightView).view.m_passBtn.click();
  const result = singleton(DigMineRobResultView);
  expect(result.isShowing).toBe(false);
  sendResult(1, 1);
  expect(result.isShowing).toBe(true);
  result.hide();
  // The second request still has no answer, so the test closes by announcing the end of the
  // connection.
  Observer.ins().notify(SOCKET_CLOSE);
});

it('lets the player ask for other mines only every ten seconds, also after he has closed the window', () => {
  const first = open();
  first.view.m_refreshBtn.click();
  first.hide();
  wait(4);
  sent.clear();
  const { view } = open();
  view.m_refreshBtn.click();
  expect(tip).toHaveBeenLastCalledWith('6秒后可刷新');
  // Now the remaining wait is exactly 0, which already permits a refresh.
  wait(6);
  view.m_refreshBtn.click();
  // One request comes from opening the window and one from the last click. The refused click has
  // sent nothing.
  expect(sent.to(Commands.C2713)).toHaveLength(2);
});

/** The server sends a fight. `hp2` is the opponent's health at the end. */
const sendFight = (atk: number[][], hp2: number) =>
  receive(Commands.C2714, (bytes) =>
    bytes.writeUTFString(JSON.stringify({ atk, maxhp1: 100, maxhp2: 80, hp1: 40, hp2, name: '甲' })),
  );
/** The server sends the result of a fight. `action` is 1 for a robbery, and 2 if the player takes his loss back. */
const sendResult = (action: number, won: number) =>
  receive(Commands.C2716, (bytes) => {
    // Mine 3 of type 1. The mine's id comes back in the request when the player tries again.
    for (const value of [3, 1, action, won]) bytes.writeInt32(value);
    bytes.writeUTFString('甲').writeInt32(9).writeInt32(1).writeInt32(2);
  });

it('plays a fight round by round until one player dies, and then shows the result', () => {
  sendMines(others(1));
  open().view.m_item0.click();
  singleton(DigMineRobView).view.m_robBtn.click();
  expect(sent.to(Commands.C2714)).toEqual([[1, 0, 0, 0]]);
  // The result arrives before the fight here. The model keeps it until the fight has been played.
  sendResult(1, 1);
  // In each round, the first and third numbers are the health left to the player and the opponent,
  // and the others are the changes. The opponent starts with 80, so he has 50 after the first
  // round and 0 after the second.
  sendFight(
    [
      [70, 30, 50, -30],
      [40, 30, 0, -50],
    ],
    0,
  );
  const fight = singleton(DigMineRobFightView);
  // Tests have no pictures. So each action ends after its maximum time.
  pass(1600);
  expect([fight.view.m_myHpBar.value, fight.view.m_enemyHpBar.value]).toEqual([70, 50]);
  pass(1600);
  expect([fight.view.m_myHpBar.value, fight.view.m_enemyHpBar.value]).toEqual([40, 0]);
  pass(1600);
  const result = singleton(DigMineRobResultView);
  // The third pass covered the death of the opponent. The winner sees one reward, the single entry
  // of `reward2`.
  expect([fight.isShowing, result.isShowing, result.view.m_rewardList.numItems]).toEqual([false, true, 1]);
  // The window asks for the mines again, because the fight has changed them.
  expect(sent.to(Commands.C2713)).toHaveLength(2);
  // The countdown ends 9 seconds after the window opens. After 8 seconds one is left, and the
  // button shows one more than that, 2. The next second closes the window.
  wait(8);
  expect([result.isShowing, result.view.m_sureBtn.title]).toEqual([true, '确定(2)']);
  wait(1);
  expect([result.isShowing, model.robResultData]).toEqual([false, null]);
});

it('lets the loser try again, and shows ways to become stronger', () => {
  sendResult(2, 0);
  sendFight([], 50);
  const fight = singleton(DigMineRobFightView);
  pass(5000);
  // Both players are still alive, with 40 and 50 health, and the window waits for a click.
  expect(fight.isShowing).toBe(true);
  fight.view.m_passBtn.click();
  const { view } = singleton(DigMineRobResultView);
  // A failed attempt to take a loss back has the value 4, which gives page 3. Without loot, the
  // list shows the one way from the table.
  expect([view.m_c1.selectedIndex, view.m_strongWayList.numItems]).toEqual([3, 1]);
  view.m_tryAgainBtn.click();
  // The repeated fight has to be of the same kind, so it takes back mine 3 and sends no robbery.
  expect([sent.to(Commands.C2715), sent.to(Commands.C2714)]).toEqual([[[3, 0, 0, 0]], []]);
});

it('offers a fight only while the player can fight, and tells him why he can’t', () => {
  const service = DigMineService.ins();
  const log = singleton(DigMineRobLogView);
  log.open();
  const robbed = { playerId: ME, mineId: 4, robTime: 9 };
  sendMines([{ ...robbed, robBackTime: 0 }]);
  receive(Commands.C2718, (bytes) => {
    bytes.writeInt32(2);
    // The id of the mine also serves as the time, so mine 4 is the newer entry and comes first.
    for (const mineId of [4, 3])
      bytes.writeInt32(mineId).writeUTFString('甲').writeInt32(mineId).writeInt32(1).writeInt32(2);
  });
  const offers = () =>
    [0, 1].map((i) => (log.view.m_logList.getItem(i) as UI_DigMineRobLogItemView).m_robBackBtn.visible);
  // Mine 3 isn't among the mines that the server has sent, so its row has no button.
  expect(offers()).toEqual([true, false]);
  // The loss has been taken back now. The open log must redraw its rows although no new log
  // arrives.
  sendMines([{ ...robbed, robBackTime: 10 }], 0, 2);
  expect(offers()).toEqual([false, false]);
  log.hide();
  service.rob(1);
  expect([tip.mock.lastCall, sent.to(Commands.C2714)]).toEqual([['掠夺次数不足'], []]);
  // The text `null` holds no fight, so the service shows the refusal instead of opening the fight
  // window.
  receive(Commands.C2714, (bytes) => bytes.writeUTFString('null'));
  expect(tip).toHaveBeenLastCalledWith('此矿已无法掠夺');
});
