/*
 * Tests how the dungeon cycle, panel, exit button and result window work together, driven by bus
 * events and a clock stepped by hand. One panel, one exit container and one started `CopyCycle`
 * serve all the tests, so `beforeEach` has to bring them back to the main city. `enterMap` plays a
 * change of map and `pass` lets the timers run. Kinds, results and exits that a test adds to the
 * shared registries stay there for the tests after it.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { addLayouts } from '../../../../tests/markup';
import { askToLeave } from '../../../core/askToLeave';
import { CopyType } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock } from '../../../engine';
import { UI_CopyContainer, UI_CopyPanel, UI_Quit, type UI_StagePage } from '../../../gen/Main';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { Component, Packages } from '../../../toolkit';
import { copyKinds, waysOut } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { type Stage, stagePage } from '../../../ui/copies/StagePage';
import { CommonExitBtnComp } from './CommonExitBtnComp';
import { CopyContainer } from './CopyContainer';
import { CopyCycle } from './CopyCycle';
import { CopyPanel } from './CopyPanel';
import { CopyResultPanel } from './CopyResultPanel';
import { openCopyOf } from './copyScenes';

serveTables({});
bindCells('CopyResult');
addLayouts('Main');
// These bindings must come before the `createInstance` calls below, which rely on them to get the
// classes under test.
Packages.bind(UI_Quit.URL, CommonExitBtnComp);
Packages.bind(UI_CopyPanel.URL, CopyPanel);
Packages.bind(UI_CopyContainer.URL, CopyContainer);

const bus = Observer.ins();
const panel = UI_CopyPanel.createInstance() as CopyPanel;
const exit = UI_CopyContainer.createInstance() as CopyContainer;
/** Replaces the panel of tasks, with only the methods that dungeons call. */
const task = {
  copyPanel: panel,
  showCopy: (copy: { type: CopyType }) => panel.updatePanel(copy),
  hideCopy: () => panel.closeTime(),
};
// `CopyCycle` finds the panel and the exit through this view. It has no `m_top`, so a dungeon kind
// with `foldsIcons` can't be used here.
vi.spyOn(WindowManager.ins(), 'getView').mockReturnValue({
  view: { m_task: task, m_copyContainer: exit },
} as never);
vi.spyOn(WindowManager.ins(), 'closeWindow').mockImplementation(() => {});
new CopyCycle().start();

/**
 * Goes in steps of 10 ms, so that a timer started by another timer can also come due within the
 * same call.
 */
const pass = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};
/**
 * The order matters: type 0 closes whichever dungeon is open, and the scene number must be set
 * before `CHANGE_MAP`, because its listeners read `curSceneId`.
 */
const enterMap = (scene: number) => {
  bus.notify(GameEvent.COMMAND_CLOSE_COPY, { type: 0 });
  GConst.curSceneId = scene;
  openCopyOf(scene);
  bus.notify(GameEvent.CHANGE_MAP);
};

beforeEach(() => {
  enterMap(GConst.SCENE_MAIN_CITY);
  // Long enough for delays left over from the previous test to run out.
  pass(1000);
});

it('opens the interface a moment after the map, the last of several, and not if the player has left', () => {
  const model = CopyTypeModel.ins();
  enterMap(GConst.SCENE_EXP);
  // Longer than the cycle's own 50 ms, yet nothing is open: `openCopyOf` waits too before the
  // command goes out. After 170 ms in all, both delays are over.
  pass(90);
  expect(model.copyType).toBe(CopyType.Unknown);
  pass(80);
  expect([model.copyType, model.isInSpecifyCopy(CopyType.Experience)]).toEqual([CopyType.Experience, true]);
  // Both commands arrive within one delay, so the second replaces the first and `GuildBoss` never
  // opens.
  for (const type of [CopyType.GuildBoss, CopyType.BossHome])
    bus.notify(GameEvent.COMMAND_OPEN_COPY, { type });
  pass(60);
  expect(model.copyType).toBe(CopyType.BossHome);
  // The player leaves before the interface opens: during the first delay, and during the second one.
  for (const stay of [50, 110]) {
    enterMap(GConst.SCENE_EXP);
    pass(stay);
    enterMap(GConst.SCENE_MAIN_CITY);
    // Far beyond both delays, so an opening that wasn't cancelled would show up in the check.
    pass(500);
    expect([model.isInCopy(), exit.visible]).toEqual([false, false]);
  }
});

it('shows the page and the exit button of a dungeon until the player leaves', () => {
  const seen: string[] = [];
  class TestPage extends Panel(Component) {
    override onShown(): void {
      seen.push('shown');
    }

    override onHide(): void {
      seen.push('hidden');
    }
  }
  const quit = vi.fn();
  copyKinds.add(CopyType.BossHome, { page: () => new TestPage() });
  // The second `add` for the same type must complement the first: the test needs both the page and
  // the exit.
  copyKinds.add(CopyType.BossHome, {
    // The end is worked out anew on each call, so 90 seconds remain when the button appears, shown
    // as 01:30.
    wayOut: () => ({ quit, endsAt: GConst.MY_LOGIN_INFO.serverTime + 90 }),
  });
  // The second visit gets the page from the panel's cache, and it must be shown and hidden again
  // like a new one.
  for (let visit = 0; visit < 2; visit++) {
    enterMap(GConst.SCENE_BOSS_HOME);
    pass(200);
    const { m_exitBtn } = exit;
    expect([exit.visible, m_exitBtn.m_cTime.text, m_exitBtn.m_c1.selectedIndex]).toEqual([true, '01:30', 0]);
    m_exitBtn.click();
    // The end of another dungeon changes nothing.
    bus.notify(GameEvent.COMMAND_CLOSE_COPY, { type: CopyType.GuildBoss });
    bus.notify(CommonCopyEvent.WAY_OUT_UPDATE);
    expect([panel.cType, CopyTypeModel.ins().isInCopy(), exit.visible]).toEqual([
      CopyType.BossHome,
      true,
      true,
    ]);
    enterMap(GConst.SCENE_MAIN_CITY);
    // Without an exit, `show` passes no end time, and the button falls back to page 1, the one
    // without a clock.
    expect([exit.visible, m_exitBtn.m_c1.selectedIndex, panel.cType]).toEqual([false, 1, CopyType.Unknown]);
  }
  expect([seen, quit.mock.calls.length]).toEqual([['shown', 'hidden', 'shown', 'hidden'], 2]);
});

it('shows the present stage, and its remaining time only if it has an end', () => {
  const { serverTime } = GConst.MY_LOGIN_INFO;
  const stages: Stage[] = [
    { name: '一层', endsAt: serverTime + 75, rewards: [[1, 2]] },
    {
      name: '二层',
      text: '剩余怪物：3',
      rewards: [
        [1, 2],
        [2, 1],
      ],
    },
  ];
  copyKinds.add(CopyType.Treasury, { page: () => stagePage(() => stages[0], GameEvent.THE_DAY_UPDATE) });
  bus.notify(GameEvent.COMMAND_OPEN_COPY, { type: CopyType.Treasury });
  // Enough here, since the command is sent directly and just the cycle's 50 ms apply.
  pass(60);
  const page = panel.m_page.children[0] as UI_StagePage;
  const shown = () => [page.m_name.text, page.m_desc.text, page.m_clock.visible, page.m_rewardList.numItems];
  expect(shown()).toEqual(['一层', '', true, 1]);
  // A few seconds may have passed since the stage was made.
  expect(page.m_time.text).toMatch(/^00:01:(0|1)\d$/);
  // The page asks for `stages[0]` again at the event, so removing the first stage makes the second
  // one the present stage.
  stages.shift();
  bus.notify(GameEvent.THE_DAY_UPDATE);
  expect(shown()).toEqual(['二层', '剩余怪物：3', false, 2]);
});

it('asks before the player leaves, and withdraws the question on another map and when the fight is over', () => {
  const leave = vi.fn();
  const close = vi.spyOn(notices, 'withdraw').mockImplementation(() => {});
  const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
  askToLeave('真的？', leave);
  enterMap(GConst.SCENE_EXP);
  expect([close.mock.calls.length, leave.mock.calls.length]).toEqual([1, 0]);
  askToLeave('真的？', leave);
  // Plays the player's consent: the third argument of `choose` holds the action to run. The
  // question is then settled, so the next change of map doesn't withdraw it again.
  choose.mock.lastCall?.[2].run();
  enterMap(GConst.SCENE_MAIN_CITY);
  expect([close.mock.calls.length, leave.mock.calls.length]).toEqual([1, 1]);
  askToLeave('真的？', leave);
  const result = new CopyResultPanel();
  // Opening a result withdraws the open question, hence the second call.
  result.open({});
  expect([close.mock.calls.length, leave.mock.calls.length]).toEqual([2, 1]);
  result.hideImmediately();
});

it('shows a result for ten seconds, and then leaves the dungeon unless the player is on another map', () => {
  const closed = vi.fn();
  const over: unknown[] = [];
  // The array collects the types and also serves as the owner of the handler.
  bus.register(GameEvent.COMMAND_CLOSE_COPY, over, ({ type }) => over.push(type));
  copyResults[77] = {
    copy: CopyType.BossHome,
    won: () => ({ facts: [['用时', '00:01:00']], rewards: [[1, 2]] }),
    closed,
  };
  const window = new CopyResultPanel();
  const open = (record: object) => {
    window.data = record;
    window.show();
    const { m_c2, m_factList, m_rewardList, m_strongerList } = window.view;
    return [m_c2.selectedIndex, m_factList.numItems, m_rewardList.numItems, m_strongerList.numItems];
  };
  expect(open({ type: 77 })).toEqual([0, 1, 1, 0]);
  // Nine ticks have passed, leaving 1 second; the tenth, within the next 1000 ms, brings it to 0
  // and closes the window.
  pass(9500);
  expect(window.isShowing).toBe(true);
  pass(1000);
  expect([window.isShowing, closed.mock.calls.length, over]).toEqual([false, 1, [CopyType.BossHome]]);

  // Kind 77 has no `lost` yet, so the defeat falls back to the general text and its two
  // suggestions, without facts or rewards.
  expect(open({ type: 77, isSuccess: 2 })).toEqual([1, 0, 0, 2]);
  const grow = vi.fn();
  copyResults[77].lost = () => ({ ways: [{ icon: '', name: '', open: grow }], staysOpen: true });
  window.hideImmediately();
  open({ type: 77, isSuccess: 2 });
  window.view.m_strongerList.getItem(0)?.raise('click');
  expect([grow.mock.calls.length, window.isShowing]).toEqual([1, true]);
  over.length = 0;
  closed.mockClear();
  // The player has got the rewards of a dungeon without entering it (a sweep). He stays in the dungeon where he is.
  window.hideImmediately();
  open({ type: 77, isSwept: true });
  window.hideImmediately();
  // The one call and the one event come from hiding the defeat window that was still open; the
  // swept result adds nothing.
  expect([closed.mock.calls.length, over]).toEqual([1, [CopyType.BossHome]]);
  open({ type: 77 });
  over.length = 0;
  closed.mockClear();
  enterMap(GConst.SCENE_EXP);
  // The 0 was sent by `enterMap` itself. The window closes because the scene has changed, and then
  // neither calls `closed` nor sends a command.
  expect([window.isShowing, closed.mock.calls.length, over]).toEqual([false, 0, [0]]);
});

it('shows the first exit that fits on maps that aren’t dungeons', () => {
  const ways = [vi.fn(), vi.fn()];
  waysOut.push(
    (scene) => (scene === 97 ? { title: '返回', quit: ways[0] } : undefined),
    () => ({ quit: ways[1] }),
  );
  // Both finders fit map 97, and the earlier one wins. On 98 the first returns nothing, so the
  // second is used, with the default title.
  enterMap(97);
  expect(exit.m_exitBtn.title).toBe('返回');
  exit.m_exitBtn.click();
  enterMap(98);
  expect(exit.m_exitBtn.title).toBe('退出');
  exit.m_exitBtn.click();
  expect(ways.map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});
