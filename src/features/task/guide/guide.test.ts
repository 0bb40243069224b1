/*
 * Checks the step guides, the arrows beside buttons and the hints against small tables, on a clock
 * that the tests move by hand. Tables, console mocks and windows are set up once, when the module
 * loads, while the managers, the stage and the role model are shared, so state left by one test
 * can reach the next. A typical guide test shows a guide, lets time pass with `wait`, clicks or
 * covers the target, and reads the manager's state. The hint tests raise the `loaded` event
 * themselves and read private fields of `GuideManager`.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { textLinks } from '../../../core/textLinks';
import { BaseView } from '../../../core/windows/BaseView';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, KeyInfo, Loader, Pointer, type PointerInfo, Stage, Storage } from '../../../engine';
import { UI_GuideArrow, UI_MessageAlert } from '../../../gen/Common1';
import { RoleModel } from '../../../model/role/RoleModel';
import { type Button, Packages, type PictureLoader, Root } from '../../../toolkit';
import { GuideArrow } from '../../../ui/guide/GuideArrow';
import { GuideManager } from './GuideManager';
import { GuideIDEnum } from './guideTables';
import { TaskGuideManager } from './TaskGuideManager';

const FIRST = GConst.WINDOW_MODULE_MAIN;
const SECOND = 700;
/**
 * A `showTime` of 0 becomes a delay of 1 ms in `showGuideId`, so `wait(40)` is long enough to
 * reach `showStep`.
 */
const stepRow = (id: number, winid: number, more = {}) => ({
  id,
  winid,
  fun: 'target',
  showTime: 0,
  force: 0,
  closeid: 0,
  offset: [],
  direction: 2,
  tit: '',
  itemAlert: 0,
  ...more,
});
const hintRow = (onlyId: number, more = {}) => ({
  onlyId,
  key: 'k',
  id: onlyId,
  isCache: 0,
  limit: '',
  map: '5',
  taskId: 0,
  type: 1,
  posX: 3,
  posY: 4,
  isCountDown: 0,
  time: 0,
  closeType: '',
  operateLink: '',
  ...more,
});
// No guide here has a `taskState`, so a change of task doesn't end guides 1 and 2. State 70
// matches none of the manager's window guides either, so task 7 starts nothing.
serveTables({
  Guide: {
    1: { id: 1, type: 0, setp: [11, 12] },
    2: { id: 2, type: 0, setp: [13] },
    [GuideIDEnum.taskReward]: { id: GuideIDEnum.taskReward, type: 0, setp: [13] },
  },
  TaskDescribe: { 7: { taskId: 7, taskState: 70 } },
  GuideSetp: { 11: stepRow(11, 0), 12: stepRow(12, SECOND), 13: stepRow(13, 0, { force: 1 }) },
  GuideCfg: {
    1: hintRow(1, { isCache: 1 }),
    2: hintRow(2, { limit: '1,5' }),
    3: hintRow(3, { limit: '2,3' }),
    4: hintRow(4, { operateLink: 'go' }),
  },
});
// `error` is left out, so errors still appear in the output.
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
bindCells();
Packages.bind(UI_GuideArrow.URL, GuideArrow);
Stage.root.addChild(Root);

/** A window with a button, at which the guides in these tests point. */
class TestWindow extends BaseView<UI_MessageAlert> {
  constructor() {
    super(UI_MessageAlert);
  }

  target(): Button {
    return this.view.m_sureBtn;
  }
}
registries.windows.register(FIRST, TestWindow);
registries.windows.register(SECOND, TestWindow);

const guide = TaskGuideManager.ins();
const windows = WindowManager.ins();
const view = (id: number) => windows.getView(id) as TestWindow;
/**
 * Time passes in steps of 20 ms: `wait(40)` makes 2 steps, and a remainder is rounded up, so 50
 * would make 3.
 */
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds / 20; i++) Clock.step(20);
};

// `onCloseHander` resets the step index and the waiting step, but not `isNewsAlert` and
// `isPreviewDue`. A test that sets one of these must set it back itself.
beforeEach(() => {
  windows.closeAll();
  guide.onCloseHander();
  guide.start();
  windows.openWindow(FIRST);
});

describe('a guide', () => {
  it('shows the next step after a click on the target, and opens the window of that step', () => {
    guide.showGuideId(1);
    wait(40);
    expect([guide.isForceGuide(), Root.topWindow?.name]).toEqual([true, GConst.GUIDE_ALERT_KEY]);
    // Step 12 belongs to window 700 and the step before it to none, so `prepareWindow` stores step
    // 1 as waiting, opens the window and shows no arrow yet.
    view(FIRST).target().click();
    expect([windows.isShow(SECOND), guide.mStepIndex]).toEqual([true, 1]);
    guide.openWinNextGuild(SECOND);
    wait(40);
    // The index becomes 2, for which `setp` has no entry. `nextGuild` therefore calls
    // `onCloseHander`, which sets the index back to 0.
    view(SECOND).target().click();
    expect([guide.isForceGuide(), guide.mStepIndex]).toEqual([false, 0]);
  });

  it.each(['isNewsAlert', 'isPreviewDue'] as const)(
    'waits while %s is set, even if it was about to show, and ends when its target goes away',
    (flag) => {
      guide.showGuideId(2);
      // The step has already passed the check in `showGuideId`. Only the second call of
      // `mustWait`, in `showStep`, can still hold it back.
      guide[flag] = true;
      wait(40);
      expect(guide.isForceGuide()).toBe(false);
      guide[flag] = false;
      guide.resume();
      wait(40);
      expect(guide.isForceGuide()).toBe(true);
      windows.closeWindow(FIRST);
      wait(400);
      expect(guide.isForceGuide()).toBe(false);
    },
  );

  it('waits until the player has closed a window that covers its target, also when that window opens later', () => {
    const cover = new TestWindow();
    cover.modal = true;
    guide.showGuideId(2);
    // The window must come after `showGuideId`, because a step with `winid` 0 closes other windows
    // first. `showStep` then finds the target covered and postpones the step.
    cover.show();
    wait(1200);
    expect([cover.isShowing, guide.isForceGuide()]).toEqual([true, false]);
    cover.hide();
    wait(1200);
    expect(guide.isForceGuide()).toBe(true);
    // This time the arrow is already on the screen when the window covers it.
    cover.show();
    wait(400);
    expect(guide.isForceGuide()).toBe(false);
    cover.hide();
    wait(1200);
    expect(guide.isForceGuide()).toBe(true);
  });

  it('ends when the page around its target is hidden, so that pop-ups don’t wait for it', () => {
    const page = view(FIRST).view;
    guide.showGuideId(2);
    wait(40);
    expect(guide.isShowing).toBe(true);
    page.visible = false;
    wait(400);
    // Making the page visible again before the check proves that the guide has ended, and wasn't
    // just hidden along with the page.
    page.visible = true;
    expect([view(FIRST).target().onStage, guide.isShowing]).toEqual([true, false]);
  });

  it('ends when the player presses Escape, even if he can click nothing but the target', () => {
    guide.showGuideId(2);
    wait(40);
    Stage.root.raise('keydown', new KeyInfo(27, 'Escape'));
    // The long wait would reveal a guide that was merely postponed and came back.
    wait(1200);
    expect([guide.isForceGuide(), guide.isShowing, windows.isShow(FIRST)]).toEqual([false, false, true]);
  });

  it("doesn't show a waiting step after the guide has ended", () => {
    guide.isNewsAlert = true;
    guide.showGuideId(2);
    guide.onCloseHander();
    // With the flag cleared, nothing but the forgotten `goOnId` can keep `resume` from showing the
    // step.
    guide.isNewsAlert = false;
    guide.resume();
    wait(40);
    expect(guide.isForceGuide()).toBe(false);
  });
});

it('starts a guide that the player has not asked for only when he has closed his window', () => {
  const openWindow = new TestWindow();
  openWindow.center(true);
  openWindow.show();
  // If the callback ran too early, the first step of guide 1 would ask for other windows to be
  // closed. That's why the test also checks that the window is still open.
  guide.whenCalm({}, () => guide.showGuideId(1));
  wait(2000);
  expect([openWindow.isShowing, guide.isShowing]).toEqual([true, false]);
  openWindow.hide();
  wait(1100);
  expect(guide.isForceGuide()).toBe(true);
});

it('points at the reward of a task until the next task begins', () => {
  guide.showGuideId(GuideIDEnum.taskReward);
  wait(40);
  expect(guide.isForceGuide()).toBe(true);
  // `isOutdated` treats the reward guide as outdated whatever the state of the new task is.
  Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE, [7]);
  expect(guide.isForceGuide()).toBe(false);
});

it('moves the shared arrow from button to button, hides it with its button, and removes it after 20 seconds', () => {
  const { m_sureBtn, m_cancelBtn } = view(FIRST).view;
  const arrow = guide.showGuide(m_sureBtn, Direction.left);
  expect(guide.showGuide(m_cancelBtn, Direction.right)).toBe(arrow);
  // With `Direction.right`, the arrow starts at the button's right edge.
  expect([arrow?.target, arrow?.x]).toEqual([m_cancelBtn, m_cancelBtn.x + m_cancelBtn.width]);
  m_cancelBtn.click();
  expect(arrow?.parent).toBeNull();
  guide.showGuide(m_sureBtn);
  // The time goes on while the button is hidden: 19,700 + 100 + 100 = 19,900 ms, when the arrow
  // still exists, and 200 ms more pass the limit of 20,000.
  wait(19_700);
  m_sureBtn.visible = false;
  wait(100);
  expect([arrow?.parent === null, arrow?.visible]).toEqual([false, false]);
  m_sureBtn.visible = true;
  wait(100);
  expect([arrow?.parent === null, arrow?.visible]).toEqual([false, true]);
  wait(200);
  expect(arrow?.parent).toBeNull();
});

it('hides an arrow while its button is removed from the window', () => {
  const button = view(FIRST).view.m_sureBtn;
  // Keeps the parent, because the button no longer has one after `removeSelf`.
  const { parent } = button;
  const arrow = guide.showGuide(button);
  button.removeSelf();
  wait(100);
  expect([arrow?.onStage, arrow?.visible]).toEqual([true, false]);
  parent?.addChild(button);
  wait(100);
  expect(arrow?.visible).toBe(true);
});

it('shows a hint once, and only when all its conditions hold', () => {
  openMap();
  Loader.parallel = 0;
  GConst.curSceneId = 5;
  const hints = GuideManager.ins();
  const store = vi.spyOn(Storage, 'set');
  RoleModel.ins().info.id = 0;
  hints.showGuide(view(FIRST), 1);
  expect(store).not.toHaveBeenCalled();
  RoleModel.ins().info.id = 9;
  const popups = Reflect.get(hints, 'popups') as Map<string, { picture: PictureLoader }>;
  const finishLoading = () => {
    for (const { picture } of popups.values()) picture.raise('loaded');
  };
  hints.showGuide(view(FIRST), 1);
  hints.showGuide(view(FIRST), 1);
  // The second call adds no second popup, and nothing is stored before the picture has loaded.
  expect([popups.size, store.mock.calls.length]).toEqual([1, 0]);
  finishLoading();
  expect(store.mock.calls).toEqual([['k_1_9', 'ok']]);
  const seen = Reflect.get(hints, 'seen') as Set<string>;
  hints.showGuide(view(FIRST), 2);
  hints.showGuide(view(FIRST), 3);
  finishLoading();
  // Hint 2 has `isCache` 0, so it is remembered in `seen`, unlike hint 1, which went to `Storage`.
  // Hint 3 fails its `limit` and leaves no key.
  expect([...seen]).toEqual(['k_2_9']);
  hints.clearAll();
});

it('follows the link of a clicked hint, and passes the click neither to the map nor to the host', () => {
  const me = openMap();
  RoleModel.ins().info.id = 9;
  const follow = vi.spyOn(textLinks, 'follow').mockReturnValue();
  const clicked = vi.fn();
  // A press counts as one on the map only if nothing above the stage root was hit.
  const onPress = ({ target }: PointerInfo) => target === Stage.root && clicked('map');
  Stage.root.listen('down', clicked, onPress);
  const element = view(FIRST).view;
  element.onClick(clicked, () => clicked('host'));
  for (const host of [me, element]) {
    GuideManager.ins().showGuide(host, 4);
    const popups = Reflect.get(GuideManager.ins(), 'popups') as Map<string, { picture: PictureLoader }>;
    const [{ picture }] = popups.values();
    // Gives the picture a size, so that (50, 25) is its centre and the tap hits it.
    picture.resizeTo(100, 50);
    picture.raise('loaded');
    const { x, y } = picture.toStage(50, 25);
    Pointer.tap(x, y);
    expect(picture.destroyed).toBe(true);
    // Without this, hint 4 would count as seen and wouldn't appear for the second host.
    (Reflect.get(GuideManager.ins(), 'seen') as Set<string>).clear();
  }
  expect([follow.mock.calls, clicked.mock.calls]).toEqual([[['go'], ['go']], []]);
  // After the hint is removed, clicks go through the player's figure to the map again.
  expect(me.touchable).toBe(false);
  // The stage outlives this test, so its listener must be removed.
  Stage.root.unlisten('down', clicked, onPress);
});
