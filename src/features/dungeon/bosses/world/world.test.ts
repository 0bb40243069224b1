/*
 * Drives the world bosses as the server and the clock would. `receive` feeds packed messages to
 * the handlers of `WorldBossService`, `pass` lets the timers run, and the tests then look at the
 * model, the recorded requests, the notices and the opened windows. The service and the
 * registrations are made once and shared, so `beforeEach` puts the player, his map and the records
 * back to a known state. State inside the feature, such as the pause of the guild's chat, lasts
 * from one test to the next.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../../tests/items';
import { addLayouts } from '../../../../../tests/markup';
import { openMap } from '../../../../../tests/scene';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { Observer } from '../../../../core/Observer';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { Clock } from '../../../../engine';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { Commands } from '../../../../net/Commands';
import { OnHookManager } from '../../../../play/auto/OnHookManager';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { sceneEntered } from '../../../../play/sceneWindows';
import { waysOut } from '../../../../ui/copies/copyKinds';
import { copyResults } from '../../../../ui/copies/copyResults';
import { ChatService } from '../../../chat/ChatService';
import { GuideIDEnum } from '../../../task/guide/guideTables';
import { TaskGuideManager } from '../../../task/guide/TaskGuideManager';
import { MainTaskManager } from '../../../task/MainTaskManager';
import { askForHelp } from './askForHelp';
import { contribute } from './contribute';
import { WorldBossService } from './WorldBossService';
import { WorldGuideMapView } from './WorldGuideMapView';

/** Maps of world bosses. */
const HALL = 841;
const OTHER_HALL = 842;
/** Id of the own player. */
const ME = 7;
/**
 * `limitValue` is the level that the boss demands and `limitValue1` the reincarnation level. With
 * 0 for the latter, the condition's text names just the level.
 */
const boss = (index: number, mapId: number, limitValue: number, limitValue1: number) => ({
  index,
  mapId,
  taskId: '',
  limitValue,
  limitValue1,
  monsterName: `王${index}`,
});
serveTables({ BossWorld: { 1: boss(1, HALL, 60, 0), 2: boss(2, OTHER_HALL, 60, 3) } });
// The constructor registers the message handlers, so the service must exist before the first
// `receive`. `contribute` merely stores the function that would start it.
WorldBossService.ins();
contribute();

const sent = recordRequests();
const model = WorldBossModel.ins();
/** The texts of all notices. */
let notes: string[] = [];
// The callback reads the variable `notes` at each call, so a test may assign a new array. The last
// two tests end with `vi.restoreAllMocks`, which removes this spy too: tests that need `notes` or
// `choose` must stand before them.
vi.spyOn(notices, 'tip').mockImplementation((text) => notes.push(text));
/**
 * Nobody answers the question, so a player who is asked stays on the map and no request to leave
 * is sent.
 */
const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};
/** Sends the players on the map, each with a value of `PeopleState`. */
const sendPlayers = (...states: [id: number, state: number, name?: string][]) =>
  receive(Commands.C2708, (bytes) => {
    bytes.writeInt32(states.length);
    // The fields must have the order in which `onPlayers` reads them: id, state, level, job, name,
    // flag.
    for (const [id, state, name = 'x'] of states)
      bytes.writeInt32(id).writeInt32(state).writeInt32(1).writeInt32(1).writeUTFString(name).writeInt32(0);
  });

beforeEach(() => {
  openMap();
  GConst.curSceneId = HALL;
  // Meets the conditions of both bosses exactly. A test that needs a weaker player lowers a value
  // afterwards.
  Object.assign(RoleModel.ins().info, { id: ME, name: '我', level: 60, zslevel: 3, guildid: 1 });
  sendPlayers([ME, 1]);
  notes = [];
  sent.clear();
  choose.mockClear();
});

// Columns: level, reincarnation level, expected code and expected text. The second boss demands 60
// and 3, so 59 and 2 miss both and give code 1, while 60 and 2 miss just the reincarnation and
// give 2.
it.each([
  [60, 3, 0, ''],
  [60, 2, 2, '3转解锁'],
  [59, 3, 3, '60级解锁'],
  [59, 2, 1, '3转60级解锁'],
])(
  'tells a player of level %i and reincarnation level %i what he still needs',
  (level, zslevel, num, str) => {
    Object.assign(RoleModel.ins().info, { level, zslevel });
    expect(model.getWorldCon(model.worldBoss[1])).toEqual({ num, str });
    expect(model.worldBoss.map((row) => model.getConText(row))).toEqual(['角色60级', '角色3转60级']);
  },
);

it('lists the own call first and calls that the player can’t answer last, and ignores a broken list', () => {
  // Puts the boss of `OTHER_HALL`, which demands reincarnation level 3, out of reach. The boss of
  // `HALL` demands none.
  RoleModel.ins().info.zslevel = 0;
  const sendCalls = (...calls: [id: number, map: number][]) =>
    receive(Commands.C2707, (bytes) => {
      bytes.writeInt32(calls.length);
      for (const [id, map] of calls) {
        for (const value of [id, 1, 1, map, 5, 6]) bytes.writeInt32(value);
        bytes.writeUTFString('x');
      }
    });
  // The own call comes first although its boss is out of reach. Call 2 can be answered, and call 1
  // can't, which gives the order `ME`, 2, 1.
  sendCalls([1, OTHER_HALL], [2, HALL], [ME, OTHER_HALL]);
  // The id 0 spoils the whole list: call 3 is dropped as well, and the three calls from before
  // remain.
  sendCalls([3, HALL], [0, HALL]);
  expect(model.worldBossHelpList.map(({ id }) => id)).toEqual([ME, 2, 1]);
});

// Columns: who leaves, his state, the name of the boss's owner, the expected question and the
// number of requests to leave. The owner is recognised by his name, not by his state.
it.each([
  ['a fighter', 1, '别人', '退出副本参与次数不会返还，是否确认退出', 0],
  ['the owner', 0, '我', '退出副本将清除归属状态，参与次数不会返还，是否确认退出', 0],
  ['a helper', 2, '别人', undefined, 1],
  ['a player who isn’t in the list', -1, '', '退出副本参与次数不会返还，是否确认退出', 0],
])('asks %s before he leaves, if he would lose something', (_who, state, owner, question, left) => {
  sendPlayers(...(state < 0 ? [] : [[ME, state] as [number, number]]));
  model.worldBossBelongName = owner;
  waysOut.flatMap((find) => find(HALL) ?? [])[0].quit();
  expect([choose.mock.lastCall?.[0], sent.to(Commands.C2706).length]).toEqual([question, left]);
});

it('shows who owned the dead boss, and leaves the map at once if there is no result', () => {
  const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
  const killBoss = (outcome: number, owner: string) => {
    model.worldBossBelongName = owner;
    receive(Commands.C2703, (bytes) => bytes.writeInt32(HALL).writeInt32(outcome));
    // Longer than the 300 ms between the boss's death and the result window.
    pass(350);
    return copyResults[9].won({}).text;
  };
  receive(Commands.C2699, (bytes) => bytes.writeInt32(1).writeInt32(70).writeInt32(2));
  expect([killBoss(0, '我'), killBoss(1, '<b>'), killBoss(1, '')]).toEqual([
    '恭喜您获得归属奖励',
    '很遗憾,&lt;b&gt;获得归属奖励',
    '很遗憾，没有玩家获得归属，以下是您的参与奖励',
  ]);
  expect([copyResults[9].won({}).rewards, open.mock.calls.length]).toEqual([[[70, 2]], 3]);
  // Without a result no window opens, so the count stays at 3, and the single request to leave
  // comes from this death.
  killBoss(2, '');
  expect([open.mock.calls.length, sent.to(Commands.C2706).length]).toEqual([3, 1]);
});

it('sends each call for help to the server, but only one in five seconds to the guild’s chat', () => {
  const chat = vi.spyOn(ChatService.prototype, 'sendPublicChat').mockReturnValue();
  askForHelp();
  // Two of the five seconds pass, so the second call still reaches the server, but the chat
  // refuses it with 3 seconds left.
  pass(2000);
  askForHelp();
  expect([sent.to(Commands.C2705).length, chat.mock.calls.length, notes]).toEqual([
    2,
    1,
    ['3秒后可再次发起协助'],
  ]);
  pass(3100);
  askForHelp();
  expect(chat).toHaveBeenCalledTimes(2);
  notes = [];
  sendPlayers([ME, 4]);
  askForHelp();
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  askForHelp();
  // The third request is the one sent after the pause. Both refused calls return before anything
  // is sent.
  expect([notes, sent.to(Commands.C2705).length]).toEqual([
    ['协助者无法请求协助', '不在地图内，无法请求协助'],
    3,
  ]);
});

it('explains how to beat the rival of a task only if he is there', () => {
  const task = MainTaskManager.ins();
  const open = vi.spyOn(WindowManager.ins(), 'openWindow').mockReturnValue(undefined as never);
  // An earlier test leaves its spy on `openWindow` in place, and its calls mustn't count here.
  open.mockClear();
  vi.spyOn(task, 'isWorldBossMap').mockReturnValue(true);
  vi.spyOn(OnHookManager.ins(), 'start').mockReturnValue();
  const enter = () => {
    sceneEntered.run(HALL);
    pass(600);
    return [task.OwnerName, open.mock.calls.length];
  };
  expect(enter()).toEqual(['', 0]);
  // The rival is found by his name in the list of players; his id plays no part.
  sendPlayers([ME, 1], [8, 0, task.playName]);
  expect(enter()).toEqual([task.playName, 1]);
  vi.restoreAllMocks();
});

// With delay 0 the player owns the boss from the start, so the guide due after 5 seconds is
// skipped. With 6000 it has already appeared when the owner changes.
it.each([
  ['while the window loads', 0, [GuideIDEnum.attList3]],
  ['after the arrow to the former owner', 6000, [GuideIDEnum.guishuType, GuideIDEnum.attList3]],
])(
  'stops explaining how to win a task’s boss when the player owns it: %s',
  async (_when, delay, expected) => {
    const guides = TaskGuideManager.ins();
    const shown: number[] = [];
    vi.spyOn(guides, 'whenCalm').mockImplementation((_owner, begin) => begin());
    vi.spyOn(guides, 'showGuideId').mockImplementation((id) => {
      shown.push(id);
      // The replaced method no longer records the current guide, but the window compares
      // `mGuideId` to decide whether it must end the arrow to the owner.
      guides.mGuideId = id;
    });
    const endGuide = vi.spyOn(guides, 'onCloseHander');
    const task = MainTaskManager.ins();
    task.OwnerName = delay ? '对手' : '我';
    addLayouts('BossFight');
    const window = new WorldGuideMapView();
    window.show();
    pass(delay);
    if (delay) {
      expect(window.view.visible).toBe(true);
      task.OwnerName = '我';
      Observer.ins().notify(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER);
      expect(endGuide).toHaveBeenCalledOnce();
    }
    expect(window.view.visible).toBe(false);
    // Passes the 10 seconds between the change of the owner and the guide to the targets, which
    // also hides the window.
    pass(11_000);
    expect([shown, window.isShowing]).toEqual([expected, false]);
    vi.restoreAllMocks();
  },
);
