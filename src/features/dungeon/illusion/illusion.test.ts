/*
 * Drives the illusion realm with faked answers, map changes and a server time moved by hand, and
 * checks the messages, the requests and the key's window. The stay, the service and the server
 * time are shared, so each test continues from the state that the one before it left. Only the
 * recorded calls are cleared in between.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { Clock } from '../../../engine';
import { ItemEvent } from '../../../model/item/events';
import { IllusionStay } from '../../../model/map/IllusionStay';
import { Commands } from '../../../net/Commands';
import { TipManager } from '../../../ui/tips/TipManager';
import { contribute } from './contribute';
import { MultiTreasureNpcWin } from './MultiTreasureNpcWin';
import { MultiTreasureService } from './MultiTreasureService';

/** Id of the item that opens `LAKE`. */
const KEY = 70;
/** Maps of the illusion realm. */
const LAKE = 901;
const RUINS = 902;
// The first use parameter of the key is a map id: item 70 leads to map 901, whose rows give the
// window its name, description and two rewards.
serveTables({
  ItemCfg: { [KEY]: { entry: KEY, name1: '镜符', useParams: [LAKE] } },
  WorldMapInfo: { [LAKE]: { entry: LAKE, areaName: '镜湖', screenId: 1 } },
  HitVcoin: {
    1: { mapId: LAKE, itemId: KEY, text: '<font>一</font><br><font>二</font>', preview: [1, 2] },
    2: { mapId: RUINS, itemId: 71, text: '', preview: [] },
  },
});
bindCells('Bossnpc');
contribute();
registries.services.run();
const sent = recordRequests();
const stay = IllusionStay.ins();
const alert = vi.spyOn(notices, 'alert').mockImplementation(() => {});
const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
const info = GConst.MY_LOGIN_INFO;
const stayFor = (seconds: number) =>
  receive(Commands.C2722, (bytes) => bytes.writeInt32(info.serverTime + seconds));
/** Moves the server's clock forward. */
const wait = (seconds: number) => {
  info.serverTime += seconds;
  // A new server time alone runs no callbacks, so the engine's clock takes some steps too.
  for (let i = 0; i < 10; i++) Clock.step(50);
};

beforeEach(() => {
  for (const spy of [alert, choose]) spy.mockClear();
  sent.clear();
});

it('shows one message when the time is over, and none to a player who has just left', () => {
  GConst.curSceneId = LAKE;
  stayFor(100);
  expect(stay.isInMultiTreasureMap()).toBe(true);
  // The longer stay replaces the first countdown: nothing happens at second 150, although the old
  // end was at 100. The message comes by second 210.
  stayFor(200);
  wait(150);
  expect(alert).not.toHaveBeenCalled();
  wait(60);
  wait(60);
  expect([alert.mock.calls.length, stay.isInMultiTreasureMap()]).toEqual([1, false]);
  stayFor(50);
  stay.showExitConfirmAlert(() => MultiTreasureService.ins().leave());
  const [text, , sure] = choose.mock.lastCall ?? [];
  const read = () => /剩余(.*?)，/.exec((text as () => string)())?.[1];
  expect(read()).toBe('00:00:50');
  info.serverTime += 49;
  expect(read()).toBe('00:00:01');
  // The request goes out at second 49 of 50. When the stay ends, 1 second has passed, which is
  // within the tolerance, so no second message appears.
  sure?.run();
  wait(1);
  expect([sent.to(Commands.C2721).length, alert.mock.calls.length]).toEqual([1, 1]);
});

it('shows no message to a player who has left in time, whether the server ends his stay or not', () => {
  GConst.curSceneId = LAKE;
  stayFor(100);
  // An end time earlier than the stored one means that the player has left.
  stayFor(1);
  wait(2);
  stayFor(100);
  GConst.curSceneId = 12;
  // 100 seconds remain on a map outside the realm, so he counts as having left.
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  wait(101);
  expect(alert).not.toHaveBeenCalled();
  GConst.curSceneId = LAKE;
  stayFor(100);
  wait(99);
  // The server sends the player home a moment before his own clock shows the end.
  GConst.curSceneId = 12;
  // Only 1 second remains, which isn't more than the tolerance, so he hasn't left by himself and
  // still gets the message.
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  wait(1);
  expect(alert).toHaveBeenCalledTimes(1);
});

it('opens a map for its key, and asks a player first who is on another map of the realm', () => {
  const source = vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
  const tip = vi.spyOn(notices, 'tip');
  const window = new MultiTreasureNpcWin();
  window.data = { data: KEY };
  window.show();
  const { m_con, m_condition, m_mapname, m_list3 } = window.view;
  expect([m_mapname.text, m_condition.text, m_list3.numItems]).toEqual(['镜湖', '镜符 1/0', 2]);
  GConst.curSceneId = 12;
  m_con.click();
  expect([source.mock.lastCall?.[0], sent.to(Commands.C2720)]).toEqual([KEY, []]);
  Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[put(1, 1, 1, KEY), true]]);
  expect(m_condition.text).toBe('镜符 1/1');
  m_con.click();
  m_con.click();
  expect(sent.to(Commands.C2720)).toEqual([[KEY, 0, 0, 0]]);
  receive(Commands.C2720, (bytes) => bytes.writeByte(2));
  GConst.curSceneId = LAKE;
  Clock.step(400);
  m_con.click();
  expect(tip).toHaveBeenLastCalledWith('已处于此地图，请勿重复点击');
  GConst.curSceneId = RUINS;
  // The end time is set directly, because an answer from the server would close the window, as the
  // last step shows.
  stay.endTime = GConst.MY_LOGIN_INFO.serverTime + 60;
  m_con.click();
  expect(sent.to(Commands.C2720)).toHaveLength(1);
  choose.mock.lastCall?.[2].run();
  expect(sent.to(Commands.C2720)).toHaveLength(2);
  receive(Commands.C2720, (bytes) => bytes.writeByte(3));
  expect(tip).toHaveBeenLastCalledWith('道具不足');
  stayFor(600);
  expect(window.isShowing).toBe(false);
});
