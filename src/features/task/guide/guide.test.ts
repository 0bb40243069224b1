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

const [FIRST, SECOND] = [GConst.WINDOW_MODULE_MAIN, 700];
const step = (id: number, winid: number, more = {}) => ({
  ...{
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
  },
  ...more,
});
const hint = (onlyId: number, more = {}) => ({
  ...{ onlyId, key: 'k', id: onlyId, isCache: 0, limit: '', map: '5', taskId: 0, type: 1, posX: 3, posY: 4 },
  ...{ isCountDown: 0, time: 0, closeType: '', operateLink: '' },
  ...more,
});
serveTables({
  Guide: {
    1: { id: 1, type: 0, setp: [11, 12] },
    2: { id: 2, type: 0, setp: [13] },
    [GuideIDEnum.taskReward]: { id: GuideIDEnum.taskReward, type: 0, setp: [13] },
  },
  TaskDescribe: { 7: { taskId: 7, taskState: 70 } },
  GuideSetp: { 11: step(11, 0), 12: step(12, SECOND), 13: step(13, 0, { force: 1 }) },
  GuideCfg: {
    1: hint(1, { isCache: 1 }),
    2: hint(2, { limit: '1,5' }),
    3: hint(3, { limit: '2,3' }),
    4: hint(4, { operateLink: 'go' }),
  },
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
bindCells();
Packages.bind(UI_GuideArrow.URL, GuideArrow);
Stage.root.addChild(Root);

/** A window with something to click. */
class Place extends BaseView<UI_MessageAlert> {
  constructor() {
    super(UI_MessageAlert);
  }

  target(): Button {
    return this.view.m_sureBtn;
  }
}
registries.windows.register(FIRST, Place);
registries.windows.register(SECOND, Place);

const guide = TaskGuideManager.ins();
const windows = WindowManager.ins();
const view = (id: number) => windows.getView(id) as Place;
const wait = (milliseconds: number) => {
  for (let i = 0; i < milliseconds / 20; i++) Clock.step(20);
};

beforeEach(() => {
  windows.closeAll();
  guide.onCloseHander();
  guide.start();
  windows.openWindow(FIRST);
});

describe('a guide', () => {
  it('goes on at a click, and opens the window of the next step', () => {
    guide.showGuideId(1);
    wait(40);
    expect([guide.isForceGuide(), Root.topWindow?.name]).toEqual([true, GConst.GUIDE_ALERT_KEY]);
    view(FIRST).target().click();
    expect([windows.isShow(SECOND), guide.mStepIndex]).toEqual([true, 1]);
    guide.openWinNextGuild(SECOND);
    wait(40);
    view(SECOND).target().click();
    expect([guide.isForceGuide(), guide.mStepIndex]).toEqual([false, 0]);
  });

  it.each(['isNewsAlert', 'isPreviewDue'] as const)(
    'waits for what comes first (%s), also just before it shows, and ends when its target goes away',
    (first) => {
      guide.showGuideId(2);
      guide[first] = true;
      wait(40);
      expect(guide.isForceGuide()).toBe(false);
      guide[first] = false;
      guide.resume();
      wait(40);
      expect(guide.isForceGuide()).toBe(true);
      windows.closeWindow(FIRST);
      wait(400);
      expect(guide.isForceGuide()).toBe(false);
    },
  );

  it('waits until the player has closed what covers its target, before the mask and behind it', () => {
    const cover = new Place();
    cover.modal = true;
    guide.showGuideId(2);
    cover.show();
    wait(1200);
    expect([cover.isShowing, guide.isForceGuide()]).toEqual([true, false]);
    cover.hide();
    wait(1200);
    expect(guide.isForceGuide()).toBe(true);
    cover.show();
    wait(400);
    expect(guide.isForceGuide()).toBe(false);
    cover.hide();
    wait(1200);
    expect(guide.isForceGuide()).toBe(true);
  });

  it('ends by the Escape key, even if nothing else can be clicked', () => {
    guide.showGuideId(2);
    wait(40);
    Stage.root.raise('keydown', new KeyInfo(27, 'Escape'));
    wait(1200);
    expect([guide.isForceGuide(), guide.isShowing, windows.isShow(FIRST)]).toEqual([false, false, true]);
  });

  it("doesn't come back once it was ended while it waited", () => {
    guide.isNewsAlert = true;
    guide.showGuideId(2);
    guide.onCloseHander();
    guide.isNewsAlert = false;
    guide.resume();
    wait(40);
    expect(guide.isForceGuide()).toBe(false);
  });
});

it('waits with what nobody has asked for until the player has closed his window', () => {
  const read = new Place();
  read.center(true);
  read.show();
  guide.whenCalm({}, () => guide.showGuideId(1));
  wait(2000);
  expect([read.isShowing, guide.isShowing]).toEqual([true, false]);
  read.hide();
  wait(1100);
  expect(guide.isForceGuide()).toBe(true);
});

it('points to a reward until the next task has come', () => {
  guide.showGuideId(GuideIDEnum.taskReward);
  wait(40);
  expect(guide.isForceGuide()).toBe(true);
  Observer.ins().notify(TaskEvent.MAIN_TASK_CHANGE, [7]);
  expect(guide.isForceGuide()).toBe(false);
});

it('has one arrow that wanders, and takes it away after a while', () => {
  const { m_sureBtn, m_cancelBtn } = view(FIRST).view;
  const arrow = guide.showGuide(m_sureBtn, Direction.left);
  expect(guide.showGuide(m_cancelBtn, Direction.right)).toBe(arrow);
  expect([arrow?.target, arrow?.x]).toEqual([m_cancelBtn, m_cancelBtn.x + m_cancelBtn.width]);
  m_cancelBtn.click();
  expect(arrow?.parent).toBeNull();
  guide.showGuide(m_sureBtn);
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

it('shows a hint once, and only when all its conditions hold', () => {
  openMap();
  Loader.parallel = 0;
  GConst.curSceneId = 5;
  const hints = GuideManager.ins();
  const load = vi.spyOn(Storage, 'set');
  RoleModel.ins().info.id = 0;
  hints.showGuide(view(FIRST), 1);
  expect(load).not.toHaveBeenCalled();
  RoleModel.ins().info.id = 9;
  const popups = Reflect.get(hints, 'popups') as Map<string, { picture: PictureLoader }>;
  const arrive = () => {
    for (const { picture } of popups.values()) picture.raise('loaded');
  };
  hints.showGuide(view(FIRST), 1);
  hints.showGuide(view(FIRST), 1);
  expect([popups.size, load.mock.calls.length]).toEqual([1, 0]);
  arrive();
  expect(load.mock.calls).toEqual([['k_1_9', 'ok']]);
  const seen = Reflect.get(hints, 'seen') as Set<string>;
  hints.showGuide(view(FIRST), 2);
  hints.showGuide(view(FIRST), 3);
  arrive();
  expect([...seen]).toEqual(['k_2_9']);
  hints.clearAll();
});

it('follows the link of a hint at a click, which neither the map nor the thing with the hint hears', () => {
  const me = openMap();
  RoleModel.ins().info.id = 9;
  const follow = vi.spyOn(textLinks, 'follow').mockReturnValue();
  const others = vi.fn();
  const onPress = ({ target }: PointerInfo) => target === Stage.root && others('map');
  Stage.root.listen<PointerInfo>('down', others, onPress);
  const bubble = view(FIRST).view;
  bubble.onClick(others, () => others('host'));
  for (const host of [me, bubble]) {
    GuideManager.ins().showGuide(host, 4);
    const popups = Reflect.get(GuideManager.ins(), 'popups') as Map<string, { picture: PictureLoader }>;
    const [{ picture }] = popups.values();
    picture.resizeTo(100, 50);
    picture.raise('loaded');
    const { x, y } = picture.toStage(50, 25);
    Pointer.tap(x, y);
    expect(picture.destroyed).toBe(true);
    (Reflect.get(GuideManager.ins(), 'seen') as Set<string>).clear();
  }
  expect([follow.mock.calls, others.mock.calls]).toEqual([[['go'], ['go']], []]);
  // Without a hint, clicks on the player are meant for the map again.
  expect(me.touchable).toBe(false);
  Stage.root.unlisten('down', others, onPress);
});
