import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../../tests/items';
import { openMap } from '../../../../../tests/scene';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { Clock } from '../../../../engine';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { waysOut } from '../../../../ui/copies/copyKinds';
import { copyResults } from '../../../../ui/copies/copyResults';
import { ChatService } from '../../../chat/ChatService';
import { askForHelp } from './askForHelp';
import { contribute } from './contribute';
import { WorldBossService } from './WorldBossService';

const [HALL, OTHER_HALL, ME] = [841, 842, 7];
const boss = (index: number, mapId: number, limitValue: number, limitValue1: number) => ({
  ...{ index, mapId, taskId: '', limitValue, limitValue1, monsterName: `王${index}` },
});
serveTables({ BossWorld: { 1: boss(1, HALL, 60, 0), 2: boss(2, OTHER_HALL, 60, 3) } });
WorldBossService.ins();
contribute();

const sent = recordRequests();
const model = WorldBossModel.ins();
let said: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => void said.push(text));
const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};
const people = (...states: [id: number, state: number][]) =>
  receive(Commands.C2708, (bytes) => {
    bytes.writeInt32(states.length);
    for (const [id, state] of states)
      bytes.writeInt32(id).writeInt32(state).writeInt32(1).writeInt32(1).writeUTFString('x').writeInt32(0);
  });

beforeEach(() => {
  openMap();
  GConst.curSceneId = HALL;
  Object.assign(RoleModel.ins().info, { id: ME, name: '我', level: 60, zslevel: 3, guildid: 1 });
  people([ME, 1]);
  said = [];
  sent.clear();
  choose.mockClear();
});

it.each([
  [60, 3, 0, ''],
  [60, 2, 2, '3转解锁'],
  [59, 3, 3, '60级解锁'],
  [59, 2, 1, '3转60级解锁'],
])('asks a boss of level %i and turn %i for what is missing', (level, zslevel, num, str) => {
  Object.assign(RoleModel.ins().info, { level, zslevel });
  expect(model.getWorldCon(model.worldBoss[1])).toEqual({ num, str });
  expect(model.worldBoss.map((row) => model.getConText(row))).toEqual(['角色60级', '角色3转60级']);
});

it('lists the own call first and those last whom the player is too weak for, and drops a broken list', () => {
  RoleModel.ins().info.zslevel = 0;
  const tell = (...calls: [id: number, map: number][]) =>
    receive(Commands.C2707, (bytes) => {
      bytes.writeInt32(calls.length);
      for (const [id, map] of calls) {
        for (const value of [id, 1, 1, map, 5, 6]) bytes.writeInt32(value);
        bytes.writeUTFString('x');
      }
    });
  tell([1, OTHER_HALL], [2, HALL], [ME, OTHER_HALL]);
  tell([3, HALL], [0, HALL]);
  expect(model.worldBossHelpList.map(({ id }) => id)).toEqual([ME, 2, 1]);
});

it.each([
  ['a fighter', 1, '别人', '退出副本参与次数不会返还，是否确认退出', 0],
  ['the owner', 0, '我', '退出副本将清除归属状态，参与次数不会返还，是否确认退出', 0],
  ['a helper', 2, '别人', undefined, 1],
  ['somebody whom the list lacks', -1, '', '退出副本参与次数不会返还，是否确认退出', 0],
])('asks %s before leaving, if there is something to lose', (_who, state, owner, question, left) => {
  people(...(state < 0 ? [] : [[ME, state] as [number, number]]));
  model.worldBossBelongName = owner;
  waysOut.flatMap((find) => find(HALL) ?? [])[0].quit();
  expect([choose.mock.lastCall?.[0], sent.to(Commands.C2706).length]).toEqual([question, left]);
});

it('tells whose the boss was, and leaves at once when it was a friend’s', () => {
  const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
  const fall = (how: number, owner: string) => {
    model.worldBossBelongName = owner;
    receive(Commands.C2703, (bytes) => bytes.writeInt32(HALL).writeInt32(how));
    pass(350);
    return copyResults[9].won({}).text;
  };
  receive(Commands.C2699, (bytes) => bytes.writeInt32(1).writeInt32(70).writeInt32(2));
  expect([fall(0, '我'), fall(1, '<b>'), fall(1, '')]).toEqual([
    '恭喜您获得归属奖励',
    '很遗憾,&lt;b&gt;获得归属奖励',
    '很遗憾，没有玩家获得归属，以下是您的参与奖励',
  ]);
  expect([copyResults[9].won({}).rewards, open.mock.calls.length]).toEqual([[[70, 2]], 3]);
  fall(2, '');
  expect([open.mock.calls.length, sent.to(Commands.C2706).length]).toEqual([3, 1]);
});

it('calls the guild each time, but its chat once in five seconds', () => {
  const say = vi.spyOn(ChatService.prototype, 'sendPublicChat').mockReturnValue();
  askForHelp();
  pass(2000);
  askForHelp();
  expect([sent.to(Commands.C2705).length, say.mock.calls.length, said]).toEqual([
    2,
    1,
    ['3秒后可再次发起协助'],
  ]);
  pass(3100);
  askForHelp();
  expect(say).toHaveBeenCalledTimes(2);
  said = [];
  people([ME, 4]);
  askForHelp();
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  askForHelp();
  expect([said, sent.to(Commands.C2705).length]).toEqual([
    ['协助者无法请求协助', '不在地图内，无法请求协助'],
    3,
  ]);
});
