/*
 * Checks the shared services of the core by their visible results: singletons, event bus, hooks,
 * timers, object pool, tables, addresses, texts and windows. Time doesn't pass by itself in the
 * timer and window tests: they move `Clock` by hand and then look at what ran. Most services are
 * global objects that outlive a single test, so a test that registers handlers or sets tables has
 * to reckon with what earlier ones left. The window tests share one registered window class and
 * one log, and the order of the log entries is what shows the life of a window.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { addPackage } from '../../tests/markup';
import { Clock, KeyInfo, Stage } from '../engine';
import { type Component, Packages, Root } from '../toolkit';
import { BaseClass } from './BaseClass';
import { bitsOf } from './bits';
import { ConfigData } from './ConfigData';
import { Hook } from './Hook';
import { LoaderRes } from './LoaderRes';
import { notices } from './notices';
import { ObjectPool } from './ObjectPool';
import { eventName, Observer } from './Observer';
import { registries } from './registries';
import { TimerManager } from './TimerManager';
import { Lang } from './texts/Lang';
import { cutDecimals, shortNumberText, wholeNumberText } from './texts/numbers';
import {
  allUnitsText,
  clockText,
  daysAndClockText,
  filledUnitsText,
  hundredthsText,
  largestUnitText,
  shortClockText,
} from './texts/times';
import { ZelLang } from './texts/ZelLang';
import { BaseView, EventConsts, FRAME_DIS_COUNT } from './windows/BaseView';
import { WindowManager } from './windows/WindowManager';

afterEach(() => {
  vi.useRealTimers();
});

test('each singleton class has its own object', () => {
  class Base extends BaseClass {}
  class Derived extends Base {}
  // `Base` has to be asked first. Static properties are inherited, so an object kept on `Base`
  // could also be seen through `Derived`, and `Derived.ins()` would then return the wrong one.
  const base = Base.ins();
  expect(Derived.ins()).toBeInstanceOf(Derived);
  expect([Base.ins(), Derived.ins()]).toEqual([base, Derived.ins()]);
  expect(Derived.ins()).not.toBe(base);
});

describe('the event bus', () => {
  const EVENT = 'core-test';
  const bus = Observer.ins() as { notify(name: string, data?: unknown): void };
  const send = (data?: unknown[]) => bus.notify(EVENT, data);
  /** The arguments of each call of a handler. */
  const heard: unknown[][] = [];
  const hear = (...args: unknown[]) => heard.push(args);
  beforeEach(() => {
    heard.length = 0;
    // The array `heard` is also the owner under which the handlers are registered. This one call
    // therefore removes the handlers of the previous test, and the array must be emptied rather
    // than replaced.
    Observer.ins().offAllCaller(heard);
  });

  test('a handler gets the bound arguments, then those of the event', () => {
    Observer.ins().register(EVENT, heard, hear, ['bound']);
    // The list is spread by one level: `['a', 'b']` arrives as two arguments, `[['a', 'b']]` as
    // one array. An empty list and no data at all both leave only the bound argument.
    send(['a', 'b']);
    send([['a', 'b']]);
    send([]);
    send();
    expect(heard).toEqual([['bound', 'a', 'b'], ['bound', ['a', 'b']], ['bound'], ['bound']]);
  });

  test('a handler is registered once; while an event is announced, removed handlers don’t run, nor do new ones', () => {
    const second = () => heard.push(['second']);
    Observer.ins().register(EVENT, heard, () => {
      Observer.ins().off(EVENT, heard, second);
      Observer.ins().register(EVENT, heard, hear);
    });
    Observer.ins().register(EVENT, heard, second);
    Observer.ins().register(EVENT, heard, second);
    send([1]);
    expect(heard).toEqual([]);
    // By now `hear` is registered from the first round, but the first handler registers it again
    // before its turn. That counts as new, so it stays silent in this round too.
    send([2]);
    expect(heard).toEqual([]);
    Observer.ins().offAllCaller(heard);
    Observer.ins().register(EVENT, heard, hear);
    Observer.ins().register(EVENT, heard, hear);
    send([3]);
    expect(heard).toEqual([[3]]);
  });
});

test('errors in hooks, events, steps, frames and timers are reported, and the next handler runs', () => {
  const reported = vi.fn();
  vi.stubGlobal('reportError', reported);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const fail = vi.fn(() => {
    throw new Error('broken');
  });
  const next = vi.fn();
  const hook = new Hook();
  const event = eventName('failing');
  // `fail` is registered before `next` in each of the five places, so a call of `next` proves that
  // the error before it didn't end the round. Five places with one error each give the expected 5,
  // 5, 5.
  for (const run of [fail, next]) {
    hook.add(run);
    Observer.ins().register(event, hook, run);
    registries.firstMap.add('step', run);
    Clock.onFrame(hook, run);
    TimerManager.once(0, hook, run);
  }
  hook.run();
  Observer.ins().notify(event);
  registries.firstMap.run();
  // One step runs both the frame handlers and the timers with a delay of 0.
  Clock.step();
  expect([fail, reported, next].map(({ mock }) => mock.calls.length)).toEqual([5, 5, 5]);
  // The clock is shared with the tests below, which step it as well, so the frame handlers must
  // not stay.
  for (const run of [fail, next]) Clock.offFrame(hook, run);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a timer replaces the one with the same owner and handler', async () => {
  const owner = {};
  const calls: unknown[] = [];
  const call = (value: unknown) => calls.push(value);
  TimerManager.once(1000, owner, call, ['late']);
  Clock.step(500);
  // The first timer was due at 1000 ms. Replaced at 500, it is now due at 1500: nothing has run at
  // 1100, and only 'later' runs by 1600.
  TimerManager.once(1000, owner, call, ['later']);
  Clock.step(600);
  expect(calls).toEqual([]);
  Clock.step(500);
  expect(calls).toEqual(['later']);
  // With `false` as the last argument the earlier timer is kept, so both run, in the order in
  // which they were set.
  TimerManager.once(200, owner, call, [1], false);
  TimerManager.once(200, owner, call, [2], false);
  Clock.step(250);
  expect(calls).toEqual(['later', 1, 2]);
  calls.length = 0;
  TimerManager.loop(100, owner, call, ['tick']);
  Clock.step(1000);
  expect(calls.length).toBeGreaterThanOrEqual(9);
  calls.length = 0;
  // The jump spans 600 intervals of 100 ms, yet the handler runs once: intervals missed by a jump
  // of the clock are not made up.
  Clock.now += 60_000;
  Clock.step();
  expect(calls).toEqual(['tick']);
  TimerManager.clear(owner, call);
  calls.length = 0;
  // Here the first call wins and 'again' is dropped, unlike `once`, where the later timer replaces
  // the earlier. The handler waits for a microtask, so `clear` can still cancel it before the next
  // `await`.
  TimerManager.callLater(owner, call, ['soon']);
  TimerManager.callLater(owner, call, ['again']);
  expect(calls).toEqual([]);
  await Promise.resolve();
  expect(calls).toEqual(['soon']);
  TimerManager.callLater(owner, call, ['never']);
  TimerManager.clear(owner, call);
  await Promise.resolve();
  expect(calls).toEqual(['soon']);
  TimerManager.loop(10, owner, call);
  TimerManager.clearAll(owner);
  Clock.step(100);
  expect(calls).toHaveLength(1);
});

test('an object that is returned twice is in the pool only once', () => {
  class Thing {}
  const thing = new Thing();
  ObjectPool.recycle(thing);
  ObjectPool.recycle(thing);
  expect(ObjectPool.createByClass(Thing)).toBe(thing);
  // If the pool held the object twice, two users would now share it and overwrite each other's
  // state.
  expect(ObjectPool.createByClass(Thing)).not.toBe(thing);
});

test('rows are found by their first cell; numeric keys come first, in rising order', () => {
  ConfigData.reset();
  // Both values are 0, yet `name` is read from the second cell: the order of the keys decides the
  // column. Rows `a` and `d` share the key 10 and the later one wins; row `e` has no second cell,
  // so its name is undefined.
  const Index = { id: 0, name: 0 };
  ConfigData.setConfig({
    Lang: { Index, Data: { a: [10, 'x'], b: [9, 'y'], c: ['__proto__', 'z'], d: [10, 'last'], e: [11] } },
    Broken: { Data: {} },
    Nothing: null,
  });
  const table = ConfigData.ins().Lang as unknown as Record<string, { name?: string }>;
  expect(Object.keys(table)).toEqual(['9', '10', '11', '__proto__']);
  expect([
    table[10].name,
    table[11].name,
    ...['Broken', 'Nothing', 'Missing'].map((name) => Object.keys(Reflect.get(ConfigData.ins(), name))),
  ]).toEqual(['last', undefined, [], [], []]);
  // Tables can be set only once, which is why this test resets them before and after. A table that
  // is absent reads as empty instead of failing.
  expect(() => ConfigData.setConfig({})).toThrow('配置文件应该只设置一次');
  ConfigData.reset();
  expect(ConfigData.ins().Lang.x).toBeUndefined();
});

test('rows without cells are left out, and the log names their table once', () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const rows = ConfigData.parserData('Pets', {
    Index: { id: 0 },
    Data: { a: [1], b: null, c: '', d: [], e: [2] },
  });
  expect([Object.keys(rows), log.mock.calls]).toEqual([
    ['1', '2'],
    [['the table Pets has rows without cells']],
  ]);
  log.mockRestore();
});

test('an address gets its version, but only once', () => {
  // The entry `_` is the version of paths that have none of their own. A path that already has a
  // query is left as it is.
  LoaderRes.resConfig = { _: 7, 'res/a.png': 9 };
  expect(['res/a.png', 'res/b.png', 'res/c.png?v=1'].map((path) => LoaderRes.getResVar(path))).toEqual([
    'res/a.png?v=9',
    'res/b.png?v=7',
    'res/c.png?v=1',
  ]);
  const ends: unknown[] = [];
  // An empty list still reports full progress and then success, and does so before `load` returns.
  LoaderRes.load(
    [],
    (ok) => ends.push(ok),
    (part) => ends.push(part),
  );
  expect(ends).toEqual([1, true]);
});

test('placeholders are filled, in each kind of texts by its own rule', () => {
  ZelLang.initConfig({ a: '{0} and {1}', b: '{12}' });
  expect(ZelLang.getLang('a', 'x', 'y')).toBe('x and y');
  expect(ZelLang.getLang('a')).toBe('{0} and {1}');
  expect(ZelLang.getLang('a', 'x')).toBe('x and {1}');
  // `ZelLang` takes the third argument for `{12}`, while `Lang.fill` below reads `{10}` as a whole
  // number and takes the eleventh.
  expect(ZelLang.getLang('b', 'p', 'q', 'r')).toBe('r');
  expect([ZelLang.getLang('toString'), ZelLang.toColor('x', 0xff)]).toEqual([
    '',
    "<font color='#0000ff'>x</font>",
  ]);
  expect(Lang.fill('{0} {10}', ...'abcdefghijk')).toBe('a k');
  expect(Lang.fill('{0} {1}', undefined, 'b')).toBe('{0} b');
  // Texts are filled in a single pass, so a placeholder that comes in with an argument stays as it
  // is.
  expect(Lang.fill('{0} {1}', '{1}', 'b')).toBe('{1} b');
  expect(ZelLang.fill('{0} {1}', undefined, 'b')).toBe('{0} b');
});

test('writes numbers and times for players', () => {
  ZelLang.initConfig({ timeday: '天', timehour: '时', timeminute: '分', timesecond: '秒' });
  // Some cases sit on an edge. 99,999,999 is still below 亿, so it is rounded to 10000万. 0.29 * 100
  // is slightly less than 29 in floating point, so cutting gives 0.28. 200,000 seconds are 2 days
  // (172,800), 7 hours (25,200), 33 minutes (1,980) and 20 seconds.
  const cases: [unknown, unknown][] = [
    [wholeNumberText(234_567_890), '2亿3456万'],
    [wholeNumberText(100_005_000), '1亿5000'],
    [wholeNumberText(0), '0'],
    [shortNumberText(123_456_789), '1.2亿'],
    [shortNumberText(1_234_567), '123.5万'],
    [shortNumberText(99_999_999), '10000万'],
    [shortNumberText(10_500), '1.05万'],
    [clockText(-5), '00:00:00'],
    [allUnitsText(86_400), '1天0小时0分钟0秒'],
    [allUnitsText(-3), '0秒'],
    [bitsOf(0x80000000, 40).lastIndexOf(true), 31],
    [clockText(90_061), '25:01:01'],
    [largestUnitText(3600), '1小时'],
    [filledUnitsText(200_000), '02天07时33分20秒'],
    [filledUnitsText(2.5), '02秒'],
    [daysAndClockText(90_061), '1天01:01:01'],
    [shortClockText(61), '01:01'],
    [hundredthsText(59_990), '59:99'],
    [cutDecimals(0.29), 0.28],
  ];
  for (const [got, expected] of cases) expect(got).toEqual(expected);
});

describe('windows', () => {
  const log: string[] = [];
  const binder = {
    _packName: 'Views',
    createInstance: () => Packages.create('ui://Views/View') as Component | null,
  };
  class View extends BaseView {
    constructor() {
      super(binder);
      this.name = 'view';
    }
    override InitUI(): void {
      log.push('init');
    }
    override onShown(): void {
      log.push('shown');
      // The handler belongs to the scope of one showing: it ends when the window hides, and each
      // showing has to register it anew.
      this.scope.on(eventName('ping'), () => log.push('ping'));
    }
    override onUpdate(): void {
      log.push(`update ${this.data}`);
    }
    override onReopened(): void {
      log.push(`reopened ${this.data}`);
    }
    override onHide(): void {
      log.push('hide');
    }
  }
  registries.windows.register(1, View);
  const windows = WindowManager.ins();
  windows.isToggle = false;

  beforeEach(() => {
    addPackage('Views', { View: '<component size="100 100"/>' });
    Stage.root.addChild(Root);
    windows.closeAll(true);
    // The log is emptied last, because closing the windows of the previous test can itself write
    // 'hide'.
    log.length = 0;
  });

  test('an id that stands for a tab of another window opens, finds and closes that window', () => {
    // Id 2 now means tab 5 of window 1, so the number of the tab comes first in the data that the
    // window gets.
    registries.windows.registerPage(2, 1, 5);
    windows.openWindow(2, ['x']);
    expect([windows.isShow(2), windows.getView(2), windows.getView(1)?.data]).toEqual([
      true,
      windows.getView(1),
      [5, 'x'],
    ]);
    windows.closeWindow(2);
    expect(windows.isShow(1)).toBe(false);
  });

  test('a window whose content is missing closes, and the player is told', () => {
    const tip = vi.spyOn(notices, 'tip');
    class Missing extends BaseView {
      constructor() {
        super({ _packName: 'Views', createInstance: () => null });
        this.modal = true;
      }
    }
    const view = new Missing();
    view.show();
    expect([view.isShowing, tip.mock.calls.length]).toEqual([false, 1]);
  });

  test('a window is created once, updated at each opening, and hears no events while it is closed', () => {
    const ping = () => Observer.ins().notify(eventName('ping'));
    Observer.ins().register(EventConsts.VIEW_CLOSE, log, (name) => log.push(`closed ${name}`));
    windows.openWindow(1, 'a');
    windows.openWindow(1, 'b');
    ping();
    windows.closeWindow(1, 7);
    ping();
    // The value given on closing replaces the data, wrapped in a list, and can be read while the
    // window is closed.
    expect(windows.getView(1)?.data).toEqual([7]);
    windows.openWindowEx(1, 'c');
    ping();
    // 'update a' comes twice before 'b' arrives, so `onUpdate` must bear repeated calls with the
    // same data. 'init' comes once: the window that opens again is the same object.
    expect(log).toEqual([
      'init',
      'shown',
      'update a',
      'update a',
      'update b',
      'reopened b',
      'ping',
      'hide',
      'closed view',
      'shown',
      'update c',
      'ping',
    ]);
    Observer.ins().offAllCaller(log);
  });

  test('an id that stands for a tab passes its data on after the number of the tab', () => {
    registries.windows.registerPage(2, 1, 3);
    windows.openWindow(2, [0, 7]);
    expect(windows.getView(1)?.data).toEqual([3, 0, 7]);
    windows.openWindowEx(2);
    expect(windows.getView(1)?.data).toEqual([3]);
  });

  test('Escape closes the top window unless it is modal, and a closed window is disposed later', () => {
    const press = () => Stage.root.raise('keydown', new KeyInfo(27, 'Escape'));
    windows.openWindow(1);
    const first = windows.getView(1)!;
    first.modal = true;
    press();
    expect(windows.isShow(1)).toBe(true);
    first.modal = false;
    press();
    expect(windows.isShow(1)).toBe(false);
    // The age of a closed window is counted in frames. With 2000 frames fewer than the limit
    // added, the same object is still there; once these are added too, the next step lets it go.
    Clock.frame += FRAME_DIS_COUNT - 2000;
    Clock.step(30_000);
    expect(windows.getView(1)).toBe(first);
    Clock.frame += 2000;
    Clock.step(30_000);
    expect(windows.getView(1)).not.toBe(first);
  });

  test('a disposed window frees its pictures, unless another window needs them', () => {
    const unload = vi.spyOn(Packages, 'unloadTextures');
    const other = new View();
    other.show();
    new View().dispose();
    expect(unload).not.toHaveBeenCalled();
    // `other` is only hidden, not disposed, and that is enough: hidden windows don't hold the
    // pictures of their package.
    other.hideImmediately();
    new View().dispose();
    expect(unload).toHaveBeenCalledWith('Views');
  });
});
