/*
 * Drives the queue of pop-ups and the tracking of windows in use through a simulated clock and
 * simulated taps. `queue` hands named windows to `whenCalm`, `wait` lets the queue's timers run,
 * and `shown` tells which of the named windows are open. The queue and the windows are shared by
 * the tests, so the set-up before each one closes what is open, ends any dungeon and gives the
 * queue a second to notice. The later tests press on the stage and ask `isUsingWindow` what the
 * press has changed.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { addPackage } from '../../tests/markup';
import { CopyType } from '../core/enums';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { EventConsts } from '../core/windows/BaseView';
import { WindowManager } from '../core/windows/WindowManager';
import { Clock, Pointer, Stage } from '../engine';
import { WorldBossModel } from '../model/boss/WorldBossModel';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { Component, Root, TextInput, UiWindow } from '../toolkit';
import { expectUnasked, holdPopUps, isUsingWindow, stopUsingWindows, whenCalm } from './whenCalm';

const VIEW = { _packName: 'Calm' };
// The package has to exist, because `whenCalm` puts a pop-up into the queue only once its package
// is loaded.
addPackage('Calm', {});

/**
 * Centred on the stage of 1280 x 720, such a window covers x from 540 to 740 and y from 310 to
 * 410. A tap at (640, 360) therefore hits it, and one at (100, 100) doesn't.
 */
class TestWindow extends UiWindow {
  protected override onInit(): boolean {
    this.contentPane = new Component();
    this.resizeTo(200, 100);
    return true;
  }
}
/** The pop-ups of a test, by name. */
const windows: Record<string, UiWindow> = {};
/** Names of the pop-ups that are open. */
const shown = () => Object.keys(windows).filter((name) => windows[name].isShowing);
/** Puts a pop-up into the queue. When its turn comes, it opens only if `hasReason` returns true. */
const queue = (
  name: string,
  { besideFights = false, isUrgent = false, whileAway = false, hasReason = (): boolean => true } = {},
) => {
  // A name keeps its window for the whole file, and with it the owner by which the queue
  // recognises a pop-up. `shown` lists names in the order in which they were first queued, not in
  // the order of opening.
  windows[name] ??= new TestWindow();
  const show = () => {
    // The reason is checked when the turn comes, not when the pop-up is queued. With null, the
    // queue drops it and goes on to the next.
    if (!hasReason()) return null;
    windows[name].show();
    return windows[name];
  };
  whenCalm({ owner: windows[name], view: VIEW, show, besideFights, isUrgent, whileAway });
};
const wait = (seconds: number) => {
  // Small steps let timers that start one another run at their proper times within a longer wait.
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.addChild(Root);
  // Iterates over a copy, since hiding a window changes the list of shown windows.
  for (const window of [...Root.shownWindows]) window.hideImmediately();
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  // One second covers both the interval between two checks and the time allowed for leaving a
  // dungeon.
  wait(1);
});

test('pop-ups wait until no window is open, open one after the other, and are dropped without a reason', () => {
  const bag = new TestWindow();
  // Centring makes the bag count as being read, which holds pop-ups back. Windows that are neither
  // centred nor modal don't do so, as `main` shows further down.
  bag.center(true);
  bag.show();
  let isOver = false;
  queue('activity');
  queue('obsolete', { hasReason: () => !isOver });
  queue('gift');
  wait(5);
  isOver = true;
  expect(shown()).toEqual([]);
  bag.hide();
  wait(1);
  expect(shown()).toEqual(['activity']);
  wait(5);
  windows.activity.hide();
  wait(1);
  // The obsolete pop-up was next, but it returned null. The same check went straight on to the
  // gift, so one second is enough.
  expect(shown()).toEqual(['gift']);
});

test('an urgent pop-up opens before those that wait already', () => {
  // The first one opens at once, so only the gift is still waiting when the urgent pop-up arrives.
  // Urgency changes the place in the queue but doesn't close what is open.
  for (const name of ['activity', 'gift']) queue(name);
  queue('siege', { isUrgent: true });
  const order = ['activity', 'siege', 'gift'].map((name) => {
    const open = shown();
    windows[name].hide();
    wait(1);
    return open;
  });
  expect(order).toEqual([['activity'], ['siege'], ['gift']]);
});

test('no pop-up opens during a boss fight', () => {
  const boss = vi.spyOn(WindowManager.ins(), 'isShow').mockReturnValue(true);
  queue('activity');
  wait(2);
  expect(shown()).toEqual([]);
  boss.mockRestore();
  wait(1);
  expect(shown()).toEqual(['activity']);
});

test('no pop-up opens on the map of a world boss, where the result is about to open', () => {
  const map = vi.spyOn(WorldBossModel.ins(), 'isWorldBossMap').mockReturnValue(true);
  // The queue asks the model about the map only while this flag is set, so the mock alone would
  // have no effect.
  GConst.configLoadingOk = true;
  queue('activity');
  wait(2);
  expect(shown()).toEqual([]);
  map.mockRestore();
  GConst.configLoadingOk = false;
  wait(1);
  expect(shown()).toEqual(['activity']);
});

test('a dungeon hides pop-ups until it ends, except those that are allowed beside fights', () => {
  queue('activity');
  // The change of type closes the open pop-up immediately and puts it back at the front of the
  // queue.
  CopyTypeModel.ins().copyType = CopyType.Experience;
  expect(shown()).toEqual([]);
  queue('equipment', { besideFights: true });
  expect(shown()).toEqual(['equipment']);
  windows.equipment.hide();
  wait(0.5);
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  // The player is being moved to another map.
  wait(0.9);
  expect(shown()).toEqual([]);
  wait(0.2);
  expect(shown()).toEqual(['activity']);
});

test('the next pop-up waits for the one that the queue has opened, not for other windows', () => {
  const main = new TestWindow();
  const arrow = new TestWindow();
  for (const window of [main, arrow]) window.show();
  // Anything with `isShowing` and `hideImmediately` can occupy the queue; it needn't be a window.
  const guide = { isShowing: true, hideImmediately: vi.fn() };
  const showGuide = () => {
    arrow.hideImmediately();
    return guide;
  };
  whenCalm({ owner: guide, view: VIEW, show: showGuide, besideFights: true });
  queue('offer', { besideFights: true });
  wait(5);
  expect(shown()).toEqual([]);
  guide.isShowing = false;
  wait(1);
  expect([shown(), main.isShowing]).toEqual([['offer'], true]);
});

test('no pop-up opens while a holder shows', () => {
  const guide = { isShowing: true, hideImmediately() {} };
  holdPopUps(guide);
  queue('offer');
  wait(2);
  expect(shown()).toEqual([]);
  // Nothing tells the queue that the holder is gone. Its regular check finds out.
  guide.isShowing = false;
  wait(1);
  expect(shown()).toEqual(['offer']);
});

test('a pop-up that fails doesn’t stop the others', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const bag = new TestWindow();
  bag.center(true);
  // The open bag makes the pop-ups wait together, so that the failing one comes up in the same
  // pass as the gift.
  bag.show();
  whenCalm({
    owner: {},
    view: VIEW,
    show: () => {
      throw new Error('broken');
    },
  });
  whenCalm({ owner: {}, view: { _packName: 'Missing' }, show: () => bag });
  queue('gift');
  bag.hide();
  wait(1);
  expect([shown(), log.mock.calls.length > 0]).toEqual([['gift'], true]);
  log.mockRestore();
});

it('says that a window is in use until the player presses beside it', () => {
  const bag = new TestWindow();
  bag.center(true);
  bag.show();
  Pointer.tap(640, 360);
  expect(isUsingWindow()).toBe(true);
  Pointer.tap(100, 100);
  expect(isUsingWindow()).toBe(false);
});

it('says that a window is in use when the player taps a menu of it, or closes a tip above it', () => {
  const chat = new TestWindow();
  const tip = new TestWindow();
  chat.modal = tip.modal = true;
  chat.show();
  Pointer.tap(50, 50);
  const menu = new Component();
  menu.resizeTo(100, 100);
  Root.showPopup(menu, chat);
  const subMenu = new Component();
  subMenu.resizeTo(50, 50);
  Root.showPopup(subMenu, menu);
  const isInUseAfterTap = (x: number, y: number) => {
    // Clears the state first, so that the result depends on this tap alone.
    stopUsingWindows();
    Pointer.tap(x, y);
    return isUsingWindow();
  };
  expect([subMenu, menu].map(({ x, y }) => isInUseAfterTap(x + 10, y + 10))).toEqual([true, true]);
  tip.show();
  Pointer.tap(900, 600);
  tip.hideImmediately();
  // The dark area beside the windows changes nothing.
  expect([isUsingWindow(), isInUseAfterTap(900, 600)]).toEqual([true, false]);
});

it('doesn’t count a window as in use that opens at the end of a countdown, until the player clicks', () => {
  const bag = new TestWindow();
  bag.center(true);
  const open = () => {
    bag.show();
    // The test sends the events of opening and closing itself, because it is the event that marks
    // a window as in use.
    Observer.ins().notify(EventConsts.VIEW_OPEN, ['', bag]);
    const isInUse = isUsingWindow();
    bag.hide();
    Observer.ins().notify(EventConsts.VIEW_CLOSE, ['', bag]);
    return isInUse;
  };
  expectUnasked(bag);
  // The announcement is used up by the first opening, so the second counts as the player's own.
  const openings = [open(), open()];
  expectUnasked(bag);
  // The player clicks a button, and this opens the window.
  Pointer.tap(900, 600);
  expect([...openings, open()]).toEqual([false, true, true]);
});

it('says that no window is in use when the character sets out for something, unless the player is typing', () => {
  const chat = new TestWindow();
  chat.modal = true;
  chat.show();
  const input = chat.addChild(new TextInput());
  input.setSize(100, 20);
  Pointer.tap(50, 50);
  input.focus();
  // Has no effect while the input has the focus; after `blur`, the same call clears the set.
  stopUsingWindows();
  expect(isUsingWindow()).toBe(true);
  input.blur();
  stopUsingWindows();
  expect(isUsingWindow()).toBe(false);
});

it('counts a pop-up as in use only when the player presses into it', () => {
  const bag = new TestWindow();
  // Stored before `queue` runs, which then keeps this centred window instead of creating one.
  windows.reminder = new TestWindow();
  for (const window of [bag, windows.reminder]) window.center(true);
  bag.show();
  Pointer.tap(640, 360);
  bag.hide();
  Observer.ins().notify(EventConsts.VIEW_CLOSE, ['', bag]);
  queue('reminder');
  expect([shown(), isUsingWindow()]).toEqual([['reminder'], false]);
  Pointer.tap(640, 360);
  expect(isUsingWindow()).toBe(true);
});

test('when the player is away, only new equipment is offered above open windows and pop-ups', () => {
  // Starts the 120 seconds after which the player counts as away. After 115 the equipment waits
  // like the others, and after 125 it opens above them.
  Stage.lastInputAt = Clock.now;
  queue('question');
  const list = new TestWindow();
  list.center(true);
  list.show();
  queue('activity');
  queue('equipment', { whileAway: true });
  wait(115);
  expect(shown()).toEqual(['question']);
  wait(10);
  // The question stays the pop-up for which the others wait, although the equipment has opened
  // later. It comes second here only because its name was first queued later in the file.
  expect(shown()).toEqual(['equipment', 'question']);
  // The player is back.
  Stage.lastInputAt = Clock.now;
  for (const window of [list, windows.question, windows.equipment]) window.hide();
  wait(2);
  expect(shown()).toEqual(['activity']);
});
