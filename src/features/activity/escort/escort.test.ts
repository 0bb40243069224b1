/*
 * Runs the escort feature as contribute sets it up, while the tests play the server: they feed in
 * messages with receive and read the outgoing requests from sent. The setup happens once, so the
 * tests share one model, one clock and one set of spies, and a hook before each test clears the
 * model and the records. Messages reach the windows and the panel through the model, and the tests
 * then check texts, tips and recorded links. The panel's timers are driven by stepping the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, put, receive, recordRequests, serveTables } from '../../../../tests/items';
import { addMonster, openMap } from '../../../../tests/scene';
import { CopyType } from '../../../core/enums';
import { GameEvent } from '../../../core/events/GameEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { textLinks } from '../../../core/textLinks';
import { Clock, Stage } from '../../../engine';
import { UI_YaBiaoSidebar } from '../../../gen/Main';
import { BagEvent } from '../../../model/item/events';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { BiaoCheEvents, EscortModel } from '../../../model/map/EscortModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { ActExecuter } from '../../../play/actions/ActExecuter';
import { Root } from '../../../toolkit';
import { makePart } from '../../../ui/copies/makePart';
import { TipManager } from '../../../ui/tips/TipManager';
import { isUsingWindow, stopUsingWindows } from '../../../ui/whenCalm';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneObjEvent } from '../../../world/events';
import { lead, OnHookType } from '../../../world/lead';
import { contribute } from './contribute';
import { YaBiaoRewardView } from './YaBiaoRewardView';
import { YaBiaoSidebar } from './YaBiaoSidebar';
import { YaBiaoView } from './YaBiaoView';

/** Id of the item that pays for a cart. */
const PERMIT = 70;
// Ids of two carts.
const GRAIN = 11;
const JADE = 12;
/** Id of the map to which the carts go. */
const FOREST = 101;
/**
 * The rewards in win and fail are lists of pairs, but each additional reward is a single pair,
 * which the reward window wraps in a list itself. A limit of 3 with one escort used shows as 2/3.
 */
const cart = (id: number, name: string, permits: number) => ({
  id,
  name,
  cost: [PERMIT, permits],
  limit: 3,
  robberyLimit: 5,
  Yuanbao: 20,
  win: [[1, 5]],
  fail: [[1, 1]],
  winadditional: [2, 1],
  failadditional: [3, 1],
});
// The carts cost 1 and 2 permits, so a player with 2 permits can pay both and the window selects
// the second.
serveTables({
  ItemCfg: { [PERMIT]: { entry: PERMIT, name1: '镖令' } },
  Escort: { [GRAIN]: cart(GRAIN, '粮草', 1), [JADE]: cart(JADE, '玉器', 2) },
  CommonParams: { 113: { Params: [1700, 1830] } },
  CreatureNpc: { [GConst.YaBiaoRewardNPC]: { id: GConst.YaBiaoRewardNPC, map: FOREST, x: 5, y: 5 } },
  WorldMapInfo: { [FOREST]: { entry: FOREST, areaName: '迷雾林' } },
});
bindCells('YaBiao', 'Main');
contribute();
// Must come after contribute, which only adds the callback that creates the escort service.
registries.services.run();
const sent = recordRequests();
const model = EscortModel.ins();
const tip = vi.spyOn(notices, 'tip');
const confirm = vi.spyOn(notices, 'confirm');
/**
 * Keeps the player from really walking. The link's text holds the map and the cell, so it is
 * enough to check the goal.
 */
const links = vi.spyOn(textLinks, 'follow').mockImplementation(() => {});
vi.spyOn(TipManager.ins(), 'showObtainAlert').mockImplementation(() => {});
const copies: string[] = [];
for (const event of [GameEvent.COMMAND_OPEN_COPY, GameEvent.COMMAND_CLOSE_COPY]) {
  // Keeps the copy type in step with the two events, so that a test can tell from it whether the
  // escort's panel should be open.
  Observer.ins().register(event, copies, ({ type }) => {
    copies.push(event);
    CopyTypeModel.ins().copyType = event === GameEvent.COMMAND_OPEN_COPY ? type : CopyType.Unknown;
  });
}
const info = GConst.MY_LOGIN_INFO;
const setClock = (hours: number, minutes = 0) => {
  // Turns local time into server time. The added 24 hours keep the result positive where the zone
  // is larger than the hour: in zone 8, 17:05 becomes 33 * 3600 + 300 = 119100.
  info.serverTime = (hours - info.zone + 24) * 3600 + minutes * 60;
};
/** The server sends the cart on its way (0 for none), today's escorts and robberies, and the end of the escort. */
const sendState = (cart: number, escorts = 0, robberies = 0, end = 0) =>
  receive(Commands.C2023, (bytes) =>
    bytes.writeUint32(cart).writeUint32(escorts).writeUint32(robberies).writeUint32(end),
  );
/** The server sends the result of an escort. */
const sendResult = (result: number, kind?: number) =>
  receive(Commands.C2024, (bytes) => {
    bytes.writeUint32(GRAIN).writeUint32(result);
    if (kind !== undefined) bytes.writeUint32(kind);
  });

Stage.root.addChild(Root);
openMap();

// Resetting the state can itself cause requests and events, so the two records are emptied after
// it. Clearing a spy forgets its calls but keeps its replaced implementation.
beforeEach(() => {
  for (const spy of [tip, confirm, links]) spy.mockClear();
  model.clearData();
  sendState(0);
  sent.clear();
  copies.length = 0;
  setClock(17, 5);
});

// The table holds 1700 and 1830, yet 18:00 is already closed, because only the hours are compared.
it.each([
  [16, 59, false],
  [17, 0, true],
  [17, 59, true],
  [18, 0, false],
])('ignores the minutes of the opening time: %i:%i', (hours, minutes, isOpen) => {
  setClock(hours, minutes);
  expect(model.isYaBiaoOpenTime()).toBe(isOpen);
});

it('selects the best cart that the player can pay, and hires it or tells him why he can’t have it', () => {
  const window = new YaBiaoView();
  window.show();
  const { view } = window;
  const refusals: unknown[] = [];
  const start = () => {
    view.m_gobtn.click();
    refusals.push(tip.mock.lastCall?.[0]);
  };
  // Without permits no cart is affordable: the search gives -1, which the window raises to 0.
  start();
  expect([view.m_c1.selectedIndex, view.m_costLb2.text]).toEqual([0, '0/2']);
  put(1, 1, 1, PERMIT, 2);
  Observer.ins().notify(BagEvent.BAG_DATA_UPDATE, [{}] as never);
  expect(view.m_costLb2.text).toBe('2/2');
  // The refusals are provoked in the reverse order of the checks in hire, so each new obstacle
  // must win over those checked after it. Here 3 of 3 escorts are used, which is noticed before
  // the permits.
  sendState(0, 3);
  start();
  sendState(JADE, 1);
  start();
  setClock(18);
  start();
  expect(refusals).toEqual(['材料不足', '运镖次数不足', '当前正在运镖', '运镖活动时间未到']);
  setClock(17);
  sendState(0, 1);
  // The list of hiring requests is still empty, so none of the four refusals has sent anything.
  expect([view.m_c1.selectedIndex, view.m_timesLb.text, sent.to(Commands.C2025)]).toEqual([1, '2/3', []]);
  // The cart that the player has chosen stays selected when new data arrive.
  view.m_touch1.click();
  // The player could pay the second cart, so without his own choice this message would move the
  // selection back to 1.
  sendState(0, 1);
  expect(view.m_c1.selectedIndex).toBe(0);
  view.m_touch2.click();
  view.m_gobtn.click();
  expect([sent.to(Commands.C2025), window.isShowing]).toEqual([[[JADE, 0, 0, 0]], false]);
  // The player opens the window again before the answer has arrived.
  window.show();
  // The permits are still in the bag and two escorts are left, so neither of these checks stops
  // the second click. Still, only one request may go out.
  view.m_gobtn.click();
  expect(sent.to(Commands.C2025)).toHaveLength(1);
});

it('shows the panel from the beginning of the escort to its end, also after a new login', () => {
  receive(Commands.C2025, (bytes) => bytes.writeUint8(1));
  expect([tip.mock.lastCall?.[0], copies]).toEqual(['不可运镖', []]);
  receive(Commands.C2025, (bytes) => bytes.writeUint8(0));
  sendState(GRAIN, 1);
  expect([CopyTypeModel.ins().copyType, model.isChangingSceneInYaBiao(FOREST)]).toEqual([
    CopyType.YaBiao,
    true,
  ]);
  receive(Commands.C2021, () => {});
  sendState(0);
  expect(CopyTypeModel.ins().copyType).toBe(CopyType.Unknown);
  // No answer to a hiring request comes before this state, as after a login: the state alone must
  // open the panel.
  sendState(GRAIN);
  expect(CopyTypeModel.ins().copyType).toBe(CopyType.YaBiao);
});

it('keeps the reward for a cart at the NPC until the player has claimed it', () => {
  sendState(GRAIN);
  sendResult(1);
  sendState(0);
  expect(links).toHaveBeenLastCalledWith(`task_track_link_npc,0,0,0,${GConst.YaBiaoRewardNPC}`);
  const isPaidBy = (npc: number) => EscortModel.ins().isPaidBy(npc);
  expect([isPaidBy(5), isPaidBy(GConst.YaBiaoRewardNPC)]).toEqual([false, true]);
  // Asked twice on purpose: the question must not use up the reward.
  expect(isPaidBy(GConst.YaBiaoRewardNPC)).toBe(true);
  receive(Commands.C2026, (bytes) => bytes.writeUint8(1));
  expect([tip.mock.lastCall?.[0], isPaidBy(GConst.YaBiaoRewardNPC)]).toEqual(['奖励领取失败', true]);
  receive(Commands.C2026, (bytes) => bytes.writeUint8(0));
  expect([isPaidBy(GConst.YaBiaoRewardNPC), confirm.mock.calls.length]).toEqual([false, 1]);
});

it('does not count the reward, which opens by itself, as a window that the player uses', () => {
  stopUsingWindows();
  sendResult(1);
  // Triggers the handler that contribute has registered, which opens the reward window without a
  // click.
  Observer.ins().notify(BiaoCheEvents.SHOW_REWARD);
  const window = Root.shownWindows.find((shown) => shown instanceof YaBiaoRewardView);
  expect([window?.isBeingRead, isUsingWindow()]).toEqual([true, false]);
  window?.hideImmediately();
});

it('keeps the reward when the server also sends that the escort is over', () => {
  sendState(GRAIN);
  sendResult(1);
  // The end of the escort arrives after the result and must not erase the reward that is waiting.
  receive(Commands.C2021, () => {});
  expect(EscortModel.ins().isPaidBy(GConst.YaBiaoRewardNPC)).toBe(true);
});

describe('the panel beside the map', () => {
  let panel: YaBiaoSidebar;
  // Steps in pieces of 50 ms, so other durations are rounded up to the next multiple.
  const wait = (milliseconds: number) => {
    for (let passed = 0; passed < milliseconds; passed += 50) Clock.step(50);
  };
  const sendPosition = (map: number) =>
    receive(Commands.C2022, (bytes) => bytes.writeUint32(map).writeUint32(7).writeUint32(8));

  beforeEach(() => {
    sendState(GRAIN, 1, 0, info.serverTime + 90);
    panel = makePart(UI_YaBiaoSidebar, YaBiaoSidebar);
    // The cart needs the player's id as its owner and an entry from the escort table, or it isn't
    // found as his own. It has to stand there before the wait, since the panel first reads its
    // health after 500 ms.
    addMonster(9, 51, 50, { ownerId: RoleModel.ins().info.id, entry: GRAIN, hp: 40, maxhp: 60 });
    panel.show();
    wait(600);
  });
  afterEach(() => panel.hide());

  it('shows the cart, also with its last health when it is out of sight', () => {
    expect([panel.m_typename.text, panel.m_destination.text, panel.m_timeLb.text]).toEqual([
      '粮草',
      '迷雾林',
      expect.stringMatching(/^00:01:(29|30)$/),
    ]);
    expect([panel.m_bar.m_title.text, model.followsCart]).toEqual(['40/60', true]);
    BaseSceneManager.assets.removeObj(9);
    // With the 600 ms of the setup, 4650 ms have passed, so the health update at 4000 ms has run
    // without a cart in sight.
    wait(4050);
    expect(panel.m_bar.m_title.text).toBe('40/60');
  });

  it('lets the player follow the cart until he clicks somewhere', () => {
    // Map 0 counts as no position, so the player stays where he is.
    sendPosition(0);
    expect(links).not.toHaveBeenCalled();
    sendPosition(FOREST);
    expect(links).toHaveBeenLastCalledWith(`task_track_link_scene,${FOREST},7,8`);
    GConst.curSceneId = FOREST;
    sendPosition(FOREST);
    // On the cart's own map the goal is no longer its cell 7,8 but the free neighbouring cell
    // nearest to the player.
    expect(links).toHaveBeenLastCalledWith(`task_track_link_scene,${FOREST},8,9`);
    Observer.ins().notify(operationEvents.MOUSE_DOWN_ALL);
    sendPosition(FOREST);
    expect([links.mock.calls.length, model.followsCart]).toEqual([2, false]);
  });

  it('ends an automatic fight when the player follows the cart, and the other way round', () => {
    const stop = vi.spyOn(lead.stop, 'run');
    lead.type = OnHookType.HOOK;
    panel.m_autoBtn.raise('click');
    expect([stop.mock.calls.length, model.followsCart]).toEqual([1, true]);
    lead.type = OnHookType.HOOK;
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    lead.type = null;
    lead.type = null;
    expect(model.followsCart).toBe(false);
  });

  it('lets the player follow the cart again when his automatic fight has beaten the last robber', () => {
    // Robbers count only while the cart is on the current map. Otherwise the first death would
    // already make the player follow again.
    GConst.curSceneId = FOREST;
    sendPosition(FOREST);
    const robbers = [addMonster(21, 8, 8), addMonster(22, 9, 9)];
    // This animal is too far away from the cart.
    addMonster(23, 12, 8);
    lead.type = OnHookType.HOOK;
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    const follows = robbers.map((robber) => {
      // The robber must be dead before the event, because the panel then looks for living monsters
      // within 3 cells of the cart at 7,8. After the first death the other robber is still there;
      // after the second only the animal, 5 cells away, is left.
      robber.updateState(2);
      Observer.ins().notify(SceneObjEvent.DEAD_MONSTER, [robber.id]);
      return model.followsCart;
    });
    lead.type = null;
    expect(follows).toEqual([false, true]);
  });

  it('stops following the cart when the player walks with the keys', () => {
    panel.m_autoBtn.raise('click');
    ActExecuter.ins().start();
    // The panel itself listens for clicks, not for keys. Here the following ends through the
    // handler that contribute adds to lead.begun.
    ActExecuter.ins().stepToward(Direction.left);
    expect(model.followsCart).toBe(false);
  });
});
