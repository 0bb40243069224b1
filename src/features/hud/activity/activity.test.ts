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

const icon = (mid: number, row: number, pos: number, hshow = 1) =>
  ({ key: mid, mid, row, pos, hshow, name: `${mid}`, style: mid, sysType: 0 }) as SystemOpenBtnRow;

/** A window of the tables that the client doesn't have: its icon leaves no gap. */
const UNKNOWN = 99;
class AnyView extends BaseView {
  constructor() {
    super(UI_Top);
  }
}
let listed: SystemOpenBtnRow[] = [];
let bar: ActTopPanel;

const places = () =>
  [11, 12, 13, 21].map((window) => {
    const button = bar.getBtnByWinId(window);
    return button ? [button.x, button.y] : null;
  });

beforeEach(() => {
  serveTables({});
  vi.spyOn(ViewOpenManager.ins(), 'getActIconList').mockImplementation((folded) =>
    listed.filter(({ hshow }) => !folded || hshow !== 0),
  );
  vi.spyOn(registries.windows, 'get').mockImplementation((id) => (id === UNKNOWN ? undefined : AnyView));
  vi.spyOn(ResUrl, 'getUiImageUrl').mockReturnValue('');
  addLayouts('Common1', 'Main');
  Packages.bind(UI_Top.URL, ActTopPanel);
  bar = Packages.create(UI_Top.URL) as ActTopPanel;
  listed = [icon(UNKNOWN, 1, 0), icon(11, 1, 3), icon(12, 1, 1), icon(13, 1, 2), icon(21, 2, 1)];
});

it('lays icons leftwards by their place, and the lower row up when the upper is empty', () => {
  bar.initPanel();
  expect(places()).toEqual([
    [246, 5],
    [382, 5],
    [314, 5],
    [382, 75],
  ]);
  listed = [icon(21, 2, 1)];
  bar.upIconList();
  Clock.step(100);
  expect(places()).toEqual([null, null, null, [382, 5]]);
});

it('begins another line where one is full', () => {
  listed = [...Array.from({ length: 12 }, (_, i) => icon(30 + i, 1, i)), icon(21, 2, 1)];
  bar.initPanel();
  const at = (window: number) => [bar.getBtnByWinId(window)?.x, bar.getBtnByWinId(window)?.y];
  expect([at(39), at(40), at(41), at(21)]).toEqual([
    [450 - 680, 5],
    [382, 75],
    [314, 75],
    [246, 75],
  ]);
});

it('keeps two of a row while the health of a boss shows, and unfolds after it', () => {
  bar.initPanel();
  Observer.ins().notify(BossBloodEvent.UPDATE_ICON_STATE, true);
  Clock.step(1100);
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

it('leaves the map of a world boss free, whoever is targeted there', () => {
  const isBossMap = vi.spyOn(WorldBossModel.ins(), 'isWorldBossMap').mockReturnValue(true);
  bar.initPanel();
  const folds = () => bar.m_state.selectedIndex === 1;
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  Observer.ins().notify(BossBloodEvent.UPDATE_ICON_STATE, false);
  Clock.step(1200);
  expect(folds()).toBe(true);
  isBossMap.mockReturnValue(false);
  Observer.ins().notify(GameEvent.CHANGE_MAP);
  expect(folds()).toBe(false);
});

it('obeys the rules that features give their icons', () => {
  const { icons } = registries;
  const rule = {
    isShown: vi.fn(() => false),
    hasRed: vi.fn(() => true),
    time: () => '00:10',
    click: vi.fn(),
  };
  icons.add(11, rule, 'news');
  bar.initPanel();
  expect(bar.getBtnByWinId(11)).toBeUndefined();
  rule.isShown.mockReturnValue(true);
  const asksAfter = (events: number) => {
    rule.hasRed.mockClear();
    for (let i = 0; i < events; i++) Observer.ins().notify('news' as EventName);
    Clock.step(400);
    return rule.hasRed.mock.calls.length;
  };
  expect(asksAfter(1)).toBeGreaterThan(0);
  expect(asksAfter(5)).toBe(asksAfter(1));
  const button = bar.getBtnByWinId(11);
  expect([button?.m_isRed.selectedIndex, button?.m_timetxt.text]).toEqual([1, '00:10']);
  icons.add(13, { isNew: true });
  bar.upRed();
  const isRed = () => bar.getBtnByWinId(13)?.m_isRed.selectedIndex;
  expect(isRed()).toBe(1);
  const open = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(() => {});
  bar.getBtnByWinId(13)?.raise('click');
  expect([isRed(), open.mock.lastCall]).toEqual([0, [13]]);
  open.mockClear();
  button?.raise('click');
  expect([rule.click.mock.calls.length, open.mock.calls.length]).toEqual([1, 0]);
  rule.isShown.mockReturnValue(false);
  bar.upIconList();
  expect([bar.getBtnByWinId(11), button?.parent]).toEqual([undefined, null]);
});

it('unfolds for a guide to the draws, and points at their icon', () => {
  listed = [icon(GConst.WINDOW_HUANGSHENG_DRAW, 1, 1)];
  bar.initPanel();
  bar.m_state.selectedIndex = 1;
  const show = vi.spyOn(TaskGuideManager.ins(), 'showGuide').mockReturnValue(null);
  const guide = (window: number) => {
    Observer.ins().notify(GameEvent.GUIDE_NEW_COME, Object.assign(new GuideWinVo(), { winIds: [window] }));
    for (let frame = 0; frame < 4; frame++) Clock.step(16);
    return show.mock.lastCall?.[0];
  };
  expect(guide(GConst.WINDOW_MODULE_BOSSFIGHT)).toBe(bar.m_BattetBoss);
  expect(guide(GConst.WINDOW_MODULE_ACT)).toBe(bar.getBtnByWinId(GConst.WINDOW_HUANGSHENG_DRAW));
  expect(bar.m_state.selectedIndex).toBe(0);
});
