/*
 * Tests the icon bar with a small made-up table: where icons are placed, when the bar collapses
 * and expands, and how it uses the rules of the features and the guides. Before each test, a new
 * bar is created, but `initPanel` is left to the test, so that it can first change `rows` or add
 * rules. Delays and animations run on the engine's clock, so a test must step it before it checks
 * their results.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { serveTables } from '../../../../tests/items';
import { addLayouts } from '../../../../tests/markup';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { type EventName, Observer } from '../../../core/Observer';
import type { SystemOpenBtnRow } from '../../../core/opening/openRules';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { ResUrl } from '../../../core/ResUrl';
import { GuideWinVo } from '../../../core/records/GuideWinVo';
import { registries } from '../../../core/registries';
import { BaseView } from '../../../core/windows/BaseView';
import { Clock } from '../../../engine';
import { UI_Top } from '../../../gen/Main';
import { WorldBossModel } from '../../../model/boss/WorldBossModel';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { Packages } from '../../../toolkit';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { ActTopPanel } from './ActTopPanel';

/**
 * `pos` orders the icons within a row, and the smallest one is furthest to the right. The id also
 * serves as key, name and style.
 */
const iconRow = (mid: number, row: number, pos: number, hshow = 1) =>
  ({ key: mid, mid, row, pos, hshow, name: `${mid}`, style: mid, sysType: 0 }) as SystemOpenBtnRow;

/** Id of a window that is in the tables, but not in the client. Its icon must not leave a gap in the bar. */
const UNKNOWN = 99;
class AnyView extends BaseView {
  constructor() {
    super(UI_Top);
  }
}
let rows: SystemOpenBtnRow[] = [];
let bar: ActTopPanel;

/**
 * The positions of the four known icons, in the order of this list. An icon that isn't visible
 * gives null.
 */
const places = () =>
  [11, 12, 13, 21].map((window) => {
    const button = bar.getBtnByWinId(window);
    return button ? [button.x, button.y] : null;
  });

beforeEach(() => {
  serveTables({});
  // Like the bar's real source, this can leave out icons while the bar is collapsed. With the
  // default `hshow` of 1 they all stay, so the limit of two per row comes from the bar itself.
  vi.spyOn(ViewOpenManager.ins(), 'getActIconList').mockImplementation((folded) =>
    rows.filter(({ hshow }) => !folded || hshow !== 0),
  );
  vi.spyOn(registries.windows, 'get').mockImplementation((id) => (id === UNKNOWN ? undefined : AnyView));
  vi.spyOn(ResUrl, 'getUiImageUrl').mockReturnValue('');
  addLayouts('Common1', 'Main');
  Packages.bind(UI_Top.URL, ActTopPanel);
  bar = Packages.create(UI_Top.URL) as ActTopPanel;
  // The table order differs from the order of `pos`, so the tests notice if the bar doesn't sort:
  // 12, 13 and 11 must stand at 450 - 68 = 382, 314 and 246.
  rows = [iconRow(UNKNOWN, 1, 0), iconRow(11, 1, 3), iconRow(12, 1, 1), iconRow(13, 1, 2), iconRow(21, 2, 1)];
});

it('places the icons from right to left, and moves the lower row up when the upper one is empty', () => {
  bar.initPanel();
  expect(places()).toEqual([
    [246, 5],
    [382, 5],
    [314, 5],
    [382, 75],
  ]);
  rows = [iconRow(21, 2, 1)];
  bar.upIconList();
  // The icon slides from the second line to the first in 50 ms, so its position is only final
  // after this step.
  Clock.step(100);
  expect(places()).toEqual([null, null, null, [382, 5]]);
});

it('begins another line when one is full', () => {
  rows = [...Array.from({ length: 12 }, (_, i) => iconRow(30 + i, 1, i)), iconRow(21, 2, 1)];
  bar.initPanel();
  const placeOf = (window: number) => [bar.getBtnByWinId(window)?.x, bar.getBtnByWinId(window)?.y];
  // Icon 39 is the tenth and last of the first line, at 450 - 10 * 68 = -230. Icons 40 and 41
  // continue in the second line, and the lower row follows directly behind them.
  expect([placeOf(39), placeOf(40), placeOf(41), placeOf(21)]).toEqual([
    [450 - 680, 5],
    [382, 75],
    [314, 75],
    [246, 75],
  ]);
});

it('keeps two icons of each row while the health of a boss is shown, and expands after that', () => {
  bar.initPanel();
  Observer.ins().notify(BossBloodEvent.UPDATE_ICON_STATE, true);
  // The bar changes its state one second after the event, and the icons then need another 50 ms to
  // slide.
  Clock.step(1100);
  // The bar keeps the first two icons in table order and sorts by `pos` only afterwards. So 11
  // stays although its `pos` is 3, and 13 with `pos` 2 disappears.
  expect(places()).toEqual([[314, 5], [382, 5], null, [382, 75]]);
  Observer.ins().notify(BossBloodEvent.UPDATE_ICON_STATE, false);
  Clock.step(1200);
  expect(places()).toEqual([
    [246, 5],
    [382, 5],
    [314, 5],
    [382, 75],
  ]);
});

it('stays collapsed on the map of a world boss, even without a target', () => {
  const isBossMap = vi.spyOn(WorldBossModel.ins(), 'isWorldBossMap').mockReturnValue(true);
  bar.initPanel();
  const isCollapsed = () => bar.m_state.selectedIndex === 1;
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  // This event makes the bar decide again after a second. The map alone must then keep it
  // collapsed.
  Observer.ins().notify(BossBloodEvent.UPDATE_ICON_STATE, false);
  Clock.step(1200);
  expect(isCollapsed()).toBe(true);
  isBossMap.mockReturnValue(false);
  // A change of the map takes effect at once, so no clock step is needed here.
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect(isCollapsed()).toBe(false);
});

it('uses the rules of the features for red dots, texts, clicks and hidden icons', () => {
  const { icons } = registries;
  const rule = {
    isShown: vi.fn(() => false),
    hasRed: vi.fn(() => true),
    time: () => '00:10',
    click: vi.fn(),
  };
  // The third argument names the event after which the bar must ask this rule again.
  icons.add(11, rule, 'news');
  bar.initPanel();
  expect(bar.getBtnByWinId(11)).toBeUndefined();
  rule.isShown.mockReturnValue(true);
  // Counts how often the rule for the red dot is asked after a burst of events.
  const countChecks = (events: number) => {
    rule.hasRed.mockClear();
    for (let i = 0; i < events; i++) Observer.ins().notify('news' as EventName);
    Clock.step(400);
    return rule.hasRed.mock.calls.length;
  };
  // Without this check, the next one would also pass if the events had no effect, since 0 equals
  // 0.
  expect(countChecks(1)).toBeGreaterThan(0);
  expect(countChecks(5)).toBe(countChecks(1));
  const button = bar.getBtnByWinId(11);
  expect([button?.m_isRed.selectedIndex, button?.m_timetxt.text]).toEqual([1, '00:10']);
  icons.add(13, { isNew: true });
  bar.upRed();
  const isRed = () => bar.getBtnByWinId(13)?.m_isRed.selectedIndex;
  expect(isRed()).toBe(1);
  const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(() => {});
  // Icon 13 has no click rule, so the bar opens its window. It then updates the red dot, which the
  // click has ended.
  bar.getBtnByWinId(13)?.raise('click');
  expect([isRed(), open.mock.lastCall]).toEqual([0, [13]]);
  open.mockClear();
  button?.raise('click');
  expect([rule.click.mock.calls.length, open.mock.calls.length]).toEqual([1, 0]);
  rule.isShown.mockReturnValue(false);
  // A hidden feature's icon is removed without an animation, so its parent is null without a clock
  // step.
  bar.upIconList();
  expect([bar.getBtnByWinId(11), button?.parent]).toEqual([undefined, null]);
});

it('expands for a guide to the draws, and points at their icon', () => {
  rows = [iconRow(GConst.WINDOW_HUANGSHENG_DRAW, 1, 1)];
  bar.initPanel();
  bar.m_state.selectedIndex = 1;
  // Without an arrow, the bar stops after this call, and its first argument shows which icon was
  // chosen.
  const show = vi.spyOn(TaskGuideManager.ins(), 'showGuide').mockReturnValue(null);
  const startGuide = (window: number) => {
    Observer.ins().notify(GameEvent.GUIDE_NEW_COME, [Object.assign(new GuideWinVo(), { winIds: [window] })]);
    // The guide to the draws waits two frames before it expands the bar and looks for the icon.
    // Four steps leave enough time for that.
    for (let frame = 0; frame < 4; frame++) Clock.step(16);
    return show.mock.lastCall?.[0];
  };
  expect(startGuide(GConst.WINDOW_MODULE_BOSSFIGHT)).toBe(bar.m_BattetBoss);
  expect(startGuide(GConst.WINDOW_MODULE_ACT)).toBe(bar.getBtnByWinId(GConst.WINDOW_HUANGSHENG_DRAW));
  expect(bar.m_state.selectedIndex).toBe(0);
});
