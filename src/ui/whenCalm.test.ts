import { beforeEach, expect, it, test, vi } from 'vitest';
import { addPackage } from '../../tests/markup';
import { CopyType } from '../core/enums';
import { Observer } from '../core/Observer';
import { EventConsts } from '../core/windows/BaseView';
import { WindowManager } from '../core/windows/WindowManager';
import { Clock, Pointer, Stage } from '../engine';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { Component, Root, TextInput, UiWindow } from '../toolkit';
import { holdPopUps, isUsingWindow, stopUsingWindows, whenCalm } from './whenCalm';

const PACKAGE = { _packName: 'Calm' };
addPackage('Calm', {});

class Plain extends UiWindow {
  protected override onInit(): boolean {
    this.contentPane = new Component();
    this.resizeTo(200, 100);
    return true;
  }
}
const windows: Record<string, UiWindow> = {};
/** What shows, in the order in which it came. */
const shown = () => Object.keys(windows).filter((name) => windows[name].isShowing);
const ask = (name: string, besideFights = false, matters = () => true) => {
  windows[name] ??= new Plain();
  const show = () => {
    if (!matters()) return null;
    windows[name].show();
    return windows[name];
  };
  whenCalm({ owner: windows[name], view: PACKAGE, show, besideFights });
};
const pass = (seconds: number) => {
  for (let i = 0; i < seconds * 10; i++) Clock.step(100);
};

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.addChild(Root);
  for (const window of [...Root.shownWindows]) window.hideImmediately();
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  pass(1);
});

test('what comes unasked waits for the player, then for each other, and only while it matters', () => {
  const bag = new Plain();
  bag.center(true);
  bag.show();
  let isOver = false;
  ask('activity');
  ask('over', false, () => !isOver);
  ask('gift');
  pass(5);
  isOver = true;
  expect(shown()).toEqual([]);
  bag.hide();
  pass(1);
  expect(shown()).toEqual(['activity']);
  pass(5);
  windows.activity.hide();
  pass(1);
  expect(shown()).toEqual(['gift']);
});

test('a boss is fought without announcements', () => {
  const boss = vi.spyOn(WindowManager.ins(), 'isShow').mockReturnValue(true);
  ask('activity');
  pass(2);
  expect(shown()).toEqual([]);
  boss.mockRestore();
  pass(1);
  expect(shown()).toEqual(['activity']);
});

test('a fight in a copy has room only for what stands beside it; the rest comes after it', () => {
  ask('activity');
  CopyTypeModel.ins().copyType = CopyType.Experience;
  expect(shown()).toEqual([]);
  ask('equipment', true);
  expect(shown()).toEqual(['equipment']);
  windows.equipment.hide();
  CopyTypeModel.ins().copyType = CopyType.Unknown;
  pass(1);
  expect(shown()).toEqual(['activity']);
});

test('only what a turn has brought holds back the next, whatever closes or lies above', () => {
  const main = new Plain();
  const arrow = new Plain();
  for (const window of [main, arrow]) window.show();
  const guide = { isShowing: true, hideImmediately: vi.fn() };
  const lead = () => {
    arrow.hideImmediately();
    return guide;
  };
  whenCalm({ owner: guide, view: PACKAGE, show: lead, besideFights: true });
  ask('offer', true);
  pass(5);
  expect(shown()).toEqual([]);
  guide.isShowing = false;
  pass(1);
  expect([shown(), main.isShowing]).toEqual([['offer'], true]);
});

test('what the player has asked for keeps the screen, read or not', () => {
  const guide = { isShowing: true, hideImmediately() {} };
  holdPopUps(guide);
  ask('offer');
  pass(2);
  expect(shown()).toEqual([]);
  guide.isShowing = false;
  pass(1);
  expect(shown()).toEqual(['offer']);
});

test('whoever fails costs nobody else his turn', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const bag = new Plain();
  bag.center(true);
  bag.show();
  whenCalm({
    owner: {},
    view: PACKAGE,
    show: () => {
      throw new Error('broken');
    },
  });
  whenCalm({ owner: {}, view: { _packName: 'Missing' }, show: () => bag });
  ask('gift');
  bag.hide();
  pass(1);
  expect([shown(), log.mock.calls.length > 0]).toEqual([['gift'], true]);
  log.mockRestore();
});

it('knows whether the player’s last press went into a window or past it', () => {
  const bag = new Plain();
  bag.center(true);
  bag.show();
  Pointer.tap(640, 360);
  expect(isUsingWindow()).toBe(true);
  Pointer.tap(100, 100);
  expect(isUsingWindow()).toBe(false);
});

it('holds who taps a pop-up of the window, or beside what explains something in it', () => {
  const chat = new Plain();
  const tip = new Plain();
  chat.modal = tip.modal = true;
  chat.show();
  Pointer.tap(50, 50);
  const faces = new Component();
  faces.resizeTo(100, 100);
  Root.showPopup(faces, chat);
  const more = new Component();
  more.resizeTo(50, 50);
  Root.showPopup(more, faces);
  const holds = (x: number, y: number) => {
    stopUsingWindows();
    Pointer.tap(x, y);
    return isUsingWindow();
  };
  expect([more, faces].map(({ x, y }) => holds(x + 10, y + 10))).toEqual([true, true]);
  tip.show();
  Pointer.tap(900, 600);
  tip.hideImmediately();
  expect([isUsingWindow(), holds(900, 600)]).toEqual([true, true]);
});

it('lets go of who sets out for something, unless he writes by then', () => {
  const chat = new Plain();
  chat.modal = true;
  chat.show();
  const input = chat.addChild(new TextInput());
  input.setSize(100, 20);
  Pointer.tap(50, 50);
  input.focus();
  stopUsingWindows();
  expect(isUsingWindow()).toBe(true);
  input.blur();
  stopUsingWindows();
  expect(isUsingWindow()).toBe(false);
});

it('takes nobody for busy with what has only come up by itself', () => {
  const bag = new Plain();
  windows.reminder = new Plain();
  for (const window of [bag, windows.reminder]) window.center(true);
  bag.show();
  Pointer.tap(640, 360);
  bag.hide();
  Observer.ins().notify(EventConsts.VIEW_CLOSE, ['', bag]);
  ask('reminder');
  expect([shown(), isUsingWindow()]).toEqual([['reminder'], false]);
  Pointer.tap(640, 360);
  expect(isUsingWindow()).toBe(true);
});
