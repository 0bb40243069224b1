/*
 * Checks how data from the server changes the own player's state, and which reactions follow:
 * hooks, bus events, red dots and delayed announcements. Some tests apply changes straight to a
 * fresh `RoleVo`; others send messages through `receive` or fill the singletons themselves. The
 * listeners below are added once, when the module loads, and write to `seen` and `gains`, which
 * are emptied before each test. The singletons are not renewed between tests, so a test sets the
 * fields that it relies on.
 */
import { beforeEach, expect, test } from 'vitest';
import { receive } from '../../../tests/items';
import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { Commands } from '../../net/Commands';
import { MyDetailService } from './MyDetailService';
import { RoleModel } from './RoleModel';
import { RoleUpdate } from './RoleUpdate';
import { RoleVo } from './RoleVo';
import { type AttributeGain, gainPictures, roleHooks } from './roleHooks';
import { TurnModel } from './TurnModel';

const seen: unknown[] = [];
roleHooks.gainText.add((text) => seen.push(text));
roleHooks.gainIcon.add((id) => seen.push(id));
roleHooks.leftGuild.add(() => seen.push('left guild'));
let gains: AttributeGain[] = [];
roleHooks.attributesGained.add((list) => {
  gains = list;
});
Observer.ins().register(MyselfEvent.MONEY_CHANGE, seen, () => seen.push('money'));
// `magicAttackAdd` has no picture here, so a rise of it gives no line in the pop-up.
gainPictures.add('attackAdd').add('luck');

let role: RoleVo;
const apply = (changes: Record<string, unknown>, command = 1401) =>
  new RoleUpdate(role, command).apply(changes);

beforeEach(() => {
  role = new RoleVo();
  apply({ job: 1, gold: 5000, maxHp: 900, guildid: 7, minAttack: 10, maxAttack: 20 }, 1400);
  // Emptied in place, because the listeners hold this very array, and after the starting values,
  // so that their events don't count.
  seen.length = 0;
  gains = [];
});

test('shows gained money, with an icon for large gains, but no losses', () => {
  // The cases build on each other, because the role isn't reset between them: gold goes from 5000
  // to 6500 (1500, text only), then to 8500 (2000, text and icon). Diamonds go from 499 to 999, a
  // gain of 500, and bring an icon. The second `guildid: 0` changes nothing, so the guild isn't
  // left again.
  const cases: [Record<string, number>, unknown[]][] = [
    [{ gold: 6500 }, ['获得 金币 x 1500', 'money']],
    [{ gold: 8500 }, ['获得 金币 x 2000', 1019000, 'money']],
    [{ gold: 1 }, ['money']],
    [{ diamond: 499 }, ['money']],
    [{ diamond: 999 }, [1010080, 'money']],
    [{ bind_ingot: 1 }, [1019095, 'money']],
    [{ guildid: 0 }, ['left guild']],
    [{ guildid: 0 }, []],
  ];
  for (const [changes, expected] of cases) {
    seen.length = 0;
    apply(changes);
    expect(seen).toEqual(expected);
  }
});

test('stores keys in any letter case, but reacts only to the server’s spelling', () => {
  apply({ luck: 1 });
  // `MAXHP` is stored as `maxhp`, `hitProb` stays 0, `groupid` ends with the value of `_groupid`,
  // and the unknown `maxhp2` isn't added.
  apply({ MAXHP: 950, hitProb: 5, groupid: 3, _groupid: 4, maxhp2: 1 });
  expect([role.maxhp, role.hitProb, role.groupid, 'maxhp2' in role]).toEqual([950, 0, 4, false]);
  // Health counts from the 950 stored above, not from 900, so the gain is 50. The attack goes from
  // 10–20 to 13–25, which gives "3-5".
  apply({ maxHp: 1000, attackAdd: 5, magicAttackAdd: 5, minAttack: 13, maxAttack: 25 });
  expect(gains).toEqual([
    { key: 'hp', value: 50 },
    { key: 'attackAdd', value: 5 },
    { key: 'maxAttack', value: '3-5' },
  ]);
});

test('stores all data of another player without overwriting methods', () => {
  const other = new RoleVo();
  // `JSON.parse` makes `__proto__` an ordinary own key, which an object literal wouldn't do, so
  // the key really reaches `setDetail`.
  other.setDetail(
    JSON.parse('{"Level":80,"groupid":9,"setDetail":1,"__proto__":{"x":1},"MaxHP":5,"newField":2}'),
  );
  expect([other.level, other.groupid, other.ison, typeof other.setDetail]).toEqual([80, 9, 1, 'function']);
  // Unlike `apply`, `setDetail` keeps unknown keys, in lower case.
  expect((other as unknown as { newfield: number }).newfield).toBe(2);
});

test('shows the progress of reincarnation tasks, and a red dot while something can be claimed', () => {
  ConfigData.reset();
  // The columns stand in the order in which the arrays in `Data` hold them: row `a` is task 2 of
  // level 1, with type 2 and the number 80.
  const Index = {
    index: 0,
    level: 0,
    taskType: 0,
    taskNum: 0,
    taskNum2: 0,
    taskNum3: 0,
    des: 0,
    trans: 0,
    tips: 0,
  };
  ConfigData.setConfig({
    ReincarnationTask: {
      Index,
      Data: {
        a: [2, 1, 2, 80, 0, 0, '等级 <font color="{0}">{1}</font>/{2}', 'x', 0],
        b: [1, 1, 1, 100, 0, 0, '{0} {2}/{3}', '', 0],
        c: [3, 1, 5, 77, 0, 0, 'bosses', '', 0],
      },
    },
  });
  const turns = TurnModel.ins();
  Object.assign(RoleModel.ins().info, { job: 1, level: 75, maxattack: 120, zslevel: 0 });
  // Task 3 needs 2 bosses, the default, because the tables have no group 77.
  expect(turns.getTaskArr(1).map(({ index, need }) => [index, need])).toEqual([
    [1, 100],
    [2, 80],
    [3, 2],
  ]);
  // The attack of 120 is shown as 100, the number to reach.
  expect(turns.getTurnTaskData(turns.getTurnVO(1, 1))).toEqual({ desc: '物攻 100/100', isFinsh: true });
  expect(turns.getTurnTaskData(turns.getTurnVO(1, 2))?.desc).toBe('等级 <font color="#ff2222">75</font>/80');
  // With `true`, the task counts as finished although level 75 is below 80.
  expect(turns.getTurnTaskData(turns.getTurnVO(1, 2), true)?.isFinsh).toBe(true);
  expect(turns.hasTurnRed()).toBe(true);
  // Only task 2 is left, and level 75 is too low for it, so the dot goes out.
  turns.turnReward = [1, 3];
  expect(turns.hasTurnRed()).toBe(false);
  RoleModel.ins().info.level = 80;
  turns.turnReward = [1, 2, 3];
  expect(turns.hasTurnRed()).toBe(true);
  RoleModel.ins().info.zslevel = 3;
  // 5 is 101 in binary: the gifts of levels 1 and 3 are claimed, that of level 2 isn't, so the dot
  // is on.
  turns.saveTurnRe(5);
  expect([1, 2, 3].map((level) => turns.isGetLiBao(level))).toEqual([true, false, true]);
  expect(turns.hasTurnRed()).toBe(true);
  ConfigData.reset();
});

test('announces each gain of experience after a second, even if others follow sooner', () => {
  const announced: (number | undefined)[] = [];
  MyDetailService.ins();
  Observer.ins().register(
    MyDetailService.UPDATE_EXP,
    announced,
    (flag?: number) => void announced.push(flag),
  );
  const wait = (seconds: number) => {
    for (let i = 0; i < seconds * 10; i++) Clock.step(100);
  };
  for (let gain = 1; gain <= 4; gain++) {
    receive(Commands.C1404, (bytes) => bytes.writeUTFString('100').writeUTFString('9').writeInt32(1));
    wait(0.5);
  }
  // Two seconds have passed: the gains at 0, 0.5 and 1 second were announced at 1, 1.5 and 2, and
  // the fourth is due at 2.5. A timer restarted by each gain would have announced none yet.
  expect(announced).toEqual([1, 1, 1]);
  wait(1);
  expect(announced).toHaveLength(4);
});

test('announces the first gain of battle power after a login, too', () => {
  const gains: number[][] = [];
  MyDetailService.ins();
  roleHooks.powerChanged.add((power, difference) => void gains.push([power, difference]));
  const sendPower = (command: Commands, power: number) =>
    receive(command, (bytes) => bytes.writeUTFString(JSON.stringify({ power })));
  // The login sets the power to 1000 without a report, so the next message counts its 250 from
  // there.
  sendPower(Commands.C1400, 1000);
  sendPower(Commands.C1401, 1250);
  expect(gains).toEqual([[1250, 250]]);
});

test.each([
  [Commands.C2360, Commands.C1401],
  [Commands.C1401, Commands.C2360],
])('announces a new reincarnation level once, and none at the login, if %i comes before %i', (...order) => {
  const announced: number[] = [];
  const turn = TurnModel.ins();
  const { info } = RoleModel.ins();
  const { PLAYER_TURN_LEVEL_UP } = GameEvent;
  const announce = () => void announced.push(info.zslevel);
  Observer.ins().register(PLAYER_TURN_LEVEL_UP, announced, announce);
  MyDetailService.ins();
  Object.assign(info, { isinit: true, zslevel: 0 });
  Object.assign(turn, { isClickReward: true, isStopRefReward: false });
  const send = (level: number, ...commands: Commands[]) => {
    for (const command of commands) {
      receive(command, (bytes) => {
        if (command === Commands.C2360) bytes.writeInt32(level);
        else bytes.writeUTFString(JSON.stringify({ zslevel: level }));
      });
    }
  };
  // Level 5 arrives both before and after the login message, and neither counts as a rise.
  send(5, ...order, Commands.C1400, ...order);
  expect([announced, turn.isStopRefReward]).toEqual([[], false]);
  // Level 6 arrives four times, but is announced once.
  send(6, ...order, ...order);
  send(7, ...order);
  expect([announced, turn.isStopRefReward]).toEqual([[6, 7], true]);
  // The bus outlives this case, so the listener is removed before the next one.
  Observer.ins().off(PLAYER_TURN_LEVEL_UP, announced, announce);
});
