/*
 * Drives the real service, models and window through server messages, recorded requests and a
 * clock stepped by hand. The set-up runs once for the whole module, and the models are shared
 * singletons, so data received in one test stays for the next. The last test is one long story:
 * refusals, entry, fight, result, and then entries that fail or are broken off.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { copyResults } from '../../../ui/copies/copyResults';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import { ExpCopyService } from './ExpCopyService';
import { ExperAllMode } from './ExperAllMode';
import { ExperienceModel } from './ExperienceModel';
import { ExperienceView, NO_ENERGY } from './ExperienceView';

/** A dungeon for the levels from `lowest` to `highest`. */
const row = (id: number, lowest: number, highest: number) => ({
  id,
  level: [lowest, highest],
  showIcon: [[1, id]],
});
// Dungeons 1 and 2 overlap from level 25 to 30, and no dungeon covers 61 to 79.
serveTables({
  ExpFuBen: { 1: row(1, 10, 30), 2: row(2, 25, 60), 3: row(3, 80, 90) },
  ActivityExp: { 1: { id: 1, value: 20, award: [] }, 2: { id: 2, value: 40, award: [] } },
});
bindCells('Experience');
contribute();
// Has to follow `contribute()`, which adds the callback that creates ExpCopyService and with it
// the message handlers.
registries.services.run();
const sent = recordRequests();
const model = ExperAllMode.ins();
const openWindow = vi.spyOn(WindowManager.ins(), 'openWindow').mockImplementation(() => {});
vi.spyOn(WindowManager.ins(), 'closeWindow').mockImplementation(() => {});
const fight = vi.spyOn(OnHookManager.ins(), 'start').mockImplementation(() => {});
/**
 * Steps of 10 ms, so 510 takes 51 steps.
 */
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};

// Resets the level, scene and recorded calls, but not the models' energy, entries or activity.
beforeEach(() => {
  sent.clear();
  RoleModel.ins().info.level = 27;
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  for (const spy of [openWindow, fight]) spy.mockClear();
});

// Level 27 fits dungeons 1 and 2, and the last one wins. Levels 10 and 80 show that the lowest
// level counts as inside.
it.each([
  [9, undefined],
  [10, 1],
  [27, 2],
  [70, undefined],
  [80, 3],
])('finds the dungeon for level %i', (level, id) => {
  RoleModel.ins().info.level = level;
  expect(model.getExpInfoById()?.id).toBe(id);
});

it('counts the boxes that can be claimed, and keeps the old data when the new ones are broken', () => {
  expect(model.hasMustToDoRed()).toBe(false);
  const sendActivity = (text: string) => receive(Commands.C2634, (bytes) => bytes.writeUTFString(text));
  const states = [
    '{"current":40,"drawflag":0,"tasks":[{"id":3,"num":2}]}',
    '{',
    '{"current":40,"drawflag":3}',
  ];
  const awards = states.map((text) => {
    sendActivity(text);
    return model.livelyAwardNum;
  });
  // 40 points reach both boxes. The broken text changes nothing, so 2 remains; flag 3 sets bits 0
  // and 1, which marks both boxes as claimed.
  expect(awards).toEqual([2, 2, 0]);
});

it('lets the player in if he has energy and entries, starts to fight, and shows the result in the town', () => {
  const window = new ExperienceView();
  window.show();
  const { m_enterBtn, m_list3, m_txtTimes } = window.view;
  const ticket = vi.spyOn(TipManager.ins(), 'showPopItemTip').mockImplementation(() => {});
  expect([sent.to(Commands.C2221), m_list3.numItems]).toEqual([[[2, 0, 0, 0]], 1]);
  const tip = vi.spyOn(notices, 'tip');
  m_enterBtn.click();
  // Without energy the server would refuse without a reason, so the client doesn't ask.
  expect([tip.mock.lastCall, sent.to(Commands.C2222)]).toEqual([[NO_ENERGY], []]);
  receive(Commands.C2226, (bytes) => bytes.writeInt32(600));
  m_enterBtn.click();
  // Energy is there now, but `enterNum` is still 0, so this click is refused too and shows the
  // ticket a second time.
  expect([sent.to(Commands.C2222), ticket.mock.calls.length]).toEqual([[], 2]);
  // The first number is `buyNum`, the second `enterNum`.
  receive(Commands.C2221, (bytes) => bytes.writeInt32(0).writeInt32(1));
  expect(m_txtTimes.text).toBe('1');
  m_enterBtn.click();
  expect([sent.to(Commands.C2222), window.isShowing]).toEqual([[[2, 0, 0, 0]], false]);

  ExpCopyService.ins().enterCopy(2);
  // The first request still waits for its answer, so the second one isn't sent and the count stays
  // at 1.
  expect([model.hasEnergyRed(), sent.to(Commands.C2222).length]).toEqual([true, 1]);
  const allowEntry = () => receive(Commands.C2220, (bytes) => bytes.writeUint8(0));
  const enterMap = (scene: number) => {
    // The scene must be set before the event, because the service's listener reads it at once.
    GConst.curSceneId = scene;
    Observer.ins().notify(GameEvent.CHANGE_MAP);
  };
  allowEntry();
  // The map may arrive some time later.
  pass(2000);
  enterMap(GConst.SCENE_EXP);
  // Just beyond the 500 ms that the service waits after the map has changed.
  pass(510);
  const left = model.endTime - GConst.MY_LOGIN_INFO.serverTime;
  // The server's clock may have moved on by a second.
  expect([fight.mock.calls.length, Math.ceil(left / 10)]).toEqual([1, 60]);

  const endVisit = () => {
    receive(Commands.C2228, (bytes) => bytes.writeUTFString('{"item":[[5,3]]}'));
    receive(Commands.C2227, (bytes) =>
      bytes.writeUTFString('10001').writeInt32(7).writeInt32(61).writeInt32(539),
    );
    // Longer than the 700 ms before the result is shown.
    pass(800);
  };
  endVisit();
  // The scene is still the dungeon when the timer fires, so no result opens.
  expect(openWindow).not.toHaveBeenCalled();
  GConst.curSceneId = GConst.SCENE_MAIN_CITY;
  endVisit();
  expect(openWindow).toHaveBeenCalledExactlyOnceWith(GConst.WINDOW_MODULE_COPY_RESULT, {
    type: 1,
    isSuccess: 1,
  });
  const facts = () => copyResults[1].won({}).facts?.map(([, value]) => value);
  // 10001 is above the limit and becomes 1.0001, cut to two decimals; exactly 10000 below isn't,
  // and keeps its full digits.
  expect([facts(), copyResults[1].won({}).rewards]).toEqual([['00:01:01', '7', '1.00万'], [[5, 3]]]);
  model.monsterExp = '10000';
  expect([facts()?.[2], model.energy, model.hasEnergyRed()]).toEqual(['10000.00', 539, false]);

  // The server refuses. The second time, the player leaves before the fight begins.
  ExperienceModel.ins().enterNum = 0;
  receive(Commands.C2220, (bytes) => bytes.writeUint8(1));
  expect(tip).toHaveBeenLastCalledWith('今日剩余次数不足');
  ExperienceModel.ins().enterNum = 1;
  receive(Commands.C2220, (bytes) => bytes.writeUint8(1));
  allowEntry();
  enterMap(GConst.SCENE_EXP);
  // Leaving clears the pending start, so the 600 ms pass without a second fight.
  enterMap(GConst.SCENE_MAIN_CITY);
  pass(600);
  expect([tip.mock.lastCall, fight.mock.calls.length]).toEqual([['暂时无法进入副本'], 1]);
});
