/*
 * Drives one `ActivityCopyView`, and in one test a page from `copyKinds`, from outside: bag items,
 * scene changes, clicks and server messages go in, and the resulting texts, tips and requests are
 * checked. The tests share the window, the recorded requests and the global state in `GConst`, so
 * `beforeEach` closes the window, clears the requests and sets the time back. Tests that need the
 * window choose its page and scene through `open`, which sets both before it shows.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { serverTimeAt } from '../../../core/serverDate';
import type { Page } from '../../../core/windows/Panel';
import { Clock } from '../../../engine';
import type { UI_StagePage } from '../../../gen/Main';
import { BagModel } from '../../../model/item/BagModel';
import { Commands } from '../../../net/Commands';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneObjEvent } from '../../../world/events';
import { SceneService } from '../../../world/SceneService';
import { ActivityCopyView } from './ActivityCopyView';
import { contribute } from './contribute';

/** Id of the ticket for the second layer of the chasm. */
const TICKET = 18_121;
// `randomPos` has a single cell, so the jump has a predictable target. Activity 101 has no hours
// here, which leaves the server's message to supply the end of the countdown.
serveTables({
  DailyAct: { 101: { id: 101, name: '深渊', des: '说明' }, 115: { id: 115, name: '灵猪', des: '' } },
  ItemCfg: {
    1019003: { entry: 1_019_003, name1: '残卷' },
    [TICKET]: { entry: TICKET, name1: '入场券' },
    10148: { entry: 10_148, requiredlevel: 0 },
  },
  PlayerPanelTrans: { 1: { transId: 77, mapId: 462, randomPos: [[5, 6]], npcId: 0 } },
  SceneEffect: { 1: { uid: 1, effid: 0, x: 7, y: 8, mapId: 59, num: 3 } },
});
bindCells('MainUI', 'Main');
contribute();
registries.services.run();
const sent = recordRequests();
const window = new ActivityCopyView();

const open = (page: number, scene: number) => {
  GConst.curSceneId = scene;
  window.data = [page];
  window.show();
  return window.view;
};

// The time is 30 seconds before 21:00, the end in the countdown test, which itself moves the time
// on by 31 seconds.
beforeEach(() => {
  window.hide();
  sent.clear();
  GConst.MY_LOGIN_INFO.serverTime = serverTimeAt({ year: 2026, month: 12, day: 23 }, 20, 59, 30);
});

it('takes the player to the next layer of the chasm for three tickets', () => {
  const tip = vi.spyOn(notices, 'tip');
  const go = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReset();
  const { m_NumTxt, m_linkTxt } = open(0, GConst.SCENE_ACTIVITY4_CHASM1);
  put(BagModel.ID_PACK, 1, 1, TICKET, 2);
  window.onReopened();
  m_linkTxt.raise('link', { href: '1' });
  expect([m_NumTxt.text, tip.mock.lastCall, go.mock.calls.length]).toEqual([
    "<font color='#ff0000'>2/3</font>",
    ['入场券不足'],
    0,
  ]);
  // `onReopened` isn't called again, so the click must count the tickets in the bag itself and not
  // rely on an earlier refresh.
  put(BagModel.ID_PACK, 1, 1, TICKET, 3);
  m_linkTxt.raise('link', { href: '1' });
  expect(go.mock.lastCall).toEqual([462, 5, 6]);
  expect(open(0, GConst.SCENE_ACTIVITY4_CHASM3) && window.onReopened()).toBeUndefined();
  expect(m_linkTxt.text).toBe('');
});

it('needs other tickets where the chasm is a dungeon', () => {
  // The spy may still hold the same tip from the test above, and `lastCall` would then match
  // without any click. The reset clears it.
  const tip = vi.spyOn(notices, 'tip').mockReset();
  const page = copyKinds.get(CopyType.DemonLand).page?.() as UI_StagePage & Page;
  GConst.curSceneId = GConst.SCENE_ACTIVITY4_CHASM2;
  page.show();
  page.m_desc.raise('click', { stageX: 0, stageY: 0 });
  expect([page.m_desc.text, tip.mock.lastCall]).toEqual([
    expect.stringMatching(/残卷：.*0.3.*前往3层/),
    ['入场券不足'],
  ]);
  // The page stays open here: it has to replace its text on the event alone, and the new scene
  // must be set before that.
  GConst.curSceneId = GConst.SCENE_ACTIVITY4_CHASM3;
  Observer.ins().notify(operationEvents.CHANGE_MAP);
  expect(page.m_desc.text).toContain('第三层Boss死亡不复活');
  page.hide();
});

it('counts down to the end that the server has sent, and then closes the window', () => {
  const shown = vi.fn();
  Observer.ins().register(GameEvent.COMMAND_RIGHT_PANEL, shown, shown);
  const { m_TimeTxt } = open(0, GConst.SCENE_ACTIVITY4_CHASM1);
  const info = '深渊#20:00-21:00#1级##参与活动';
  const row = { id: 101, type: 1, openday: 0, endday: 0, avater: '101', info };
  // The end is taken from the hours in `info`: 20:00-21:00 leaves 30 seconds at 20:59:30.
  receive(Commands.C2040, (bytes) =>
    bytes.writeUint32(146).writeUint32(1).writeUTFString(JSON.stringify(row)),
  );
  // Runs the clock in steps of 50 ms, so 300 ms are six steps. The test moves the server time
  // separately.
  const wait = (ms: number) => {
    for (let gone = 0; gone < ms; gone += 50) Clock.step(50);
  };
  wait(300);
  expect(m_TimeTxt.text).toContain('00:00:30');
  GConst.MY_LOGIN_INFO.serverTime += 31;
  wait(300);
  expect([window.isShowing, shown.mock.calls]).toEqual([false, [[false], [true]]]);
});

it('shows how much experience the spring gives on the player’s cell', () => {
  openMap();
  const { m_paonum } = open(3, 59);
  expect(m_paonum.text).toBe('1');
  // Changes the position without telling anybody, so an open window learns of it only from the
  // event that follows.
  const standOn = (x: number, y: number) => Object.assign(BaseSceneManager.myPlayer.logicPos, { x, y });
  standOn(7, 8);
  Observer.ins().notify(SceneObjEvent.SECENE_MOVE_ME, [1, 7, 8, 1]);
  expect(m_paonum.text).toBe('3');
  standOn(8, 8);
  Observer.ins().notify(SceneObjEvent.ME_FORCE_MOVE);
  expect(m_paonum.text).toBe('1');
  // The window also shows the right number if it opens while the player is standing on the cell already.
  window.hide();
  standOn(7, 8);
  expect(open(3, 59).m_paonum.text).toBe('3');
});

// No foxes can mean two things, and the pigs decide: with 4 pigs left the foxes are yet to come,
// with 0 they are dead.
it.each([
  [4, 0, '未出现'],
  [0, 1, '已出现'],
  [0, 0, '已击杀'],
])('shows the state of the fire foxes when %i pigs and %i foxes are left: %s', (pigs, foxes, text) => {
  const { m_less2 } = open(4, 60);
  expect(sent.to(Commands.C2525).length).toBe(1);
  receive(Commands.C2525, (bytes) => bytes.writeUint32(pigs).writeUint32(foxes));
  expect(m_less2.text).toBe(text);
});

it('opens the boxes of the treasure raid only when the server says that the raid is over', () => {
  put(BagModel.ID_PACK, 2, 77, 10_148, 5);
  const tell = (group: number, activity: number, state: number) => {
    receive(Commands.C2410, (bytes) =>
      bytes.writeUint8(group).writeUint8(12).writeUint8(activity).writeUint8(state).writeUint32(0),
    );
    return sent.to(Commands.C1710).length;
  };
  // The counts add up over the calls. The first three messages each differ from the last in one
  // value (state, activity, group) and must send nothing.
  expect([tell(1, 113, 1), tell(1, 112, 3), tell(2, 113, 3), tell(1, 113, 3)]).toEqual([0, 0, 0, 1]);
});
