/*
 * Tests the boss window from the outside: events select a monster or change its health, a
 * hand-driven clock plays the animation, and the tests read widths, texts and visibility from the
 * layout. The tables below define two bosses and an ordinary monster. Each test starts with closed
 * windows and a fresh map, and must select a monster before it reads the view.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, serveTables } from '../../../../tests/items';
import { addMonster, openMap } from '../../../../tests/scene';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Stage } from '../../../engine';
import { BossBloodEvent } from '../../../play/battle/BossBloodEvent';
import { Root, UiWindow } from '../../../toolkit';
import { SceneEvent } from '../../../world/events';
import { MainTaskManager } from '../../task/MainTaskManager';
import { contribute } from '../contribute';
import type { BossBloodView } from './BossBloodView';

/** Width of a full health bar. */
const BAR_WIDTH = 330;
/** Map of a world boss. */
const HALL = 841;

// Creature 1 has layers and a shield, creature 2 has one bar with a percentage, and creature 3 is
// no boss because its `bloodId` is 0. Creature 1 has two rows of drops, of which only the first
// decides whether the list can be seen. Its shown items are 500 and 501: drop 11 is of another
// kind, and drop 12 has no item. Buff 4003 is the shield of strength 3, as 4000 + 3.
serveTables({
  CreatureProto: {
    1: { entry: 1, name: '狼王', bloodId: 2, shield: [3] },
    2: { entry: 2, name: '魔君', bloodId: 1 },
    3: { entry: 3, name: '野猪', bloodId: 0 },
  },
  CreatureDropInfo: {
    1: {
      entryid: 1,
      dropId: [
        [1, 10],
        [2, 11],
        [1, 12],
      ],
      showNum: 1,
    },
    2: { entryid: 1, dropId: [[1, 13]], showNum: 0 },
  },
  CreatureDropPackageInfo: { 10: { dropId: 10, itemId: 500 }, 13: { dropId: 13, itemId: 501 } },
  Buff: { 4003: { display: 7 } },
  BossWorld: { 1: { index: 1, mapId: HALL } },
});
bindCells('Main', 'BossBlood');
contribute();

const windows = () => WindowManager.ins();
const isOpen = () => windows().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);
const view = () => windows().getView(GConst.WINDOW_MODULE_BOSS_BLOOD) as BossBloodView;
const select = (monster: object) => Observer.ins().notify(operationEvents.SHOW_BOSS_PANEL, [monster]);
const setHealth = (id: number, hp: number, maxhp = 800) =>
  Observer.ins().notify(BossBloodEvent.UPDATE_MONSTER_HP, [id, hp, maxhp, 0, 0]);
/**
 * Goes in small steps because the mark shrinks by a fixed number of pixels per frame, however long
 * the frame is.
 */
const run = (milliseconds: number) => {
  for (let gone = 0; gone < milliseconds; gone += 10) Clock.step(10);
};
/** The number of the shown layer, and the percentages of it that are left and marked as lost. */
function layer(): [layer: number, left: number, marked: number] {
  // The selected index is the bar's number minus one, so layer 8 is read from `m_pb3`: 8 % 5 = 3,
  // index 2.
  const { m_xuetiao, m_txtMaxBloodNum, ...content } = view().view;
  const bar = [content.m_pb1, content.m_pb2, content.m_pb3, content.m_pb4, content.m_pb5][
    m_xuetiao.selectedIndex
  ];
  const percentage = (width = 0) => Math.round((width / BAR_WIDTH) * 100);
  const left = percentage(bar.getChild('bar')?.width);
  return [Number(m_txtMaxBloodNum.text), left, percentage(bar.m_mask.width)];
}

beforeEach(() => {
  Stage.root.addChild(Root);
  windows().closeAll(true);
  openMap();
  GConst.curSceneId = 1;
});

describe('a boss with eight layers of health', () => {
  const boss = { entry: 1, hp: 800, maxhp: 800, monsterhealthnum: 8 };

  it('starts full, and marks lost health for a moment', () => {
    select(addMonster(5, 51, 50, boss));
    expect(layer()).toEqual([8, 100, 0]);
    setHealth(5, 750);
    expect(layer().slice(0, 2)).toEqual([8, 50]);
    // Still within the 300 ms for which the mark waits at its full width.
    run(280);
    expect(view().view.m_pb3.m_mask.width).toBe(BAR_WIDTH);
    // The mark loses 1 pixel per frame here, so its 330 pixels need about 3300 ms after the wait.
    run(4000);
    expect(layer()).toEqual([8, 50, 0]);
    setHealth(5, 680);
    expect(layer().slice(0, 2)).toEqual([7, 80]);
  });

  it('goes through all lost layers, and closes the window when the boss is dead', () => {
    select(addMonster(5, 51, 50, boss));
    setHealth(5, 750);
    run(400);
    // The animation of the first hit still runs, so the bar stays on layer 8 and goes down step by
    // step. 420 of 800 is 4.2 layers, which ends as layer 5 with 20% left.
    setHealth(5, 420);
    expect(layer()[0]).toBe(8);
    run(6000);
    expect(layer()).toEqual([5, 20, 0]);
    setHealth(5, 0);
    run(6000);
    expect(isOpen()).toBe(false);
  });

  it.each([
    ['one by one', 800],
    ['several at once', 500],
  ])('shows the present layer also in a fight with a hit in each frame: layers are lost %s', (_how, next) => {
    select(addMonster(5, 51, 50, boss));
    setHealth(5, 790);
    run(400);
    // In the first case the loop begins at full health, which is drawn without animation. The last
    // hit leaves 241, or 2.41 layers, so layer 3 must be on the screen without any extra time to
    // catch up.
    for (let hp = next; hp > 240; hp--) {
      setHealth(5, hp);
      run(10);
    }
    expect(layer()[0]).toBe(3);
  });

  it('shows a higher layer at once when the boss heals, even during the animation of a loss', () => {
    select(addMonster(5, 51, 50, boss));
    setHealth(5, 480);
    setHealth(5, 470);
    run(400);
    setHealth(5, 620);
    // 620 is 6.2 layers: 20% of layer 7. The mark is as wide as the coloured part, so nothing
    // looks lost.
    expect(layer()).toEqual([7, 20, 20]);
    run(6000);
    setHealth(5, 730);
    expect(layer()).toEqual([8, 30, 30]);
  });

  it('doesn’t close the window of the next boss when the animation of the last one would end', () => {
    select(addMonster(5, 51, 50, boss));
    setHealth(5, 0);
    // The second boss is shown with a percentage, and that path stops the running animation.
    // Otherwise its last frame would find layer 1 without health and close the window.
    select(addMonster(6, 52, 50, { entry: 2, hp: 9, maxhp: 9 }));
    run(8000);
    expect(isOpen()).toBe(true);
  });

  it('shows the owner, the button for the drops, and the shield that the player can’t break', () => {
    select(addMonster(5, 51, 50, { ...boss, name: '狼王<br>[60级]' }));
    // Names an owner for monster 6, which isn't shown, so the name must stay without an owner.
    Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_OWNER, [6, '别人']);
    expect(view().view.m_txtMonsterName.m_txt.text).toBe('狼王');
    Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_OWNER, [5, '青<b>锋']);
    expect(view().view.m_txtMonsterName.m_txt.text).toContain('归属：青&lt;b');
    const { m_banner, m_dropBtn, m_list } = view().view;
    // The single entry in the list is the shield, which the view adds to the boss's own buffs.
    expect([m_banner.visible, m_banner.m_num.text, m_dropBtn.visible, m_list.numItems]).toEqual([
      true,
      '3',
      true,
      1,
    ]);
  });
});

it('names the rival of the main task as the owner until the server names one', () => {
  const task = MainTaskManager.ins();
  const isTaskMap = vi.spyOn(task, 'isWorldBossMap').mockReturnValue(true);
  GConst.curSceneId = HALL;
  task.OwnerName = '对手';
  select(addMonster(5, 51, 50, { entry: 1, name: '狼王', hp: 800, maxhp: 800 }));
  const ownerAfter = (...named: string[]) => {
    for (const name of named) Observer.ins().notify(BossBloodEvent.UPDATE_BOSS_OWNER, [5, name]);
    return /归属：(.*?)\)/.exec(view().view.m_txtMonsterName.m_txt.text)?.[1];
  };
  // The calls build on each other, from left to right. The last one gives undefined when the text
  // has no owner part, which needs the task's `OwnerName` to be empty too, since an empty owner
  // falls back to it.
  expect([ownerAfter(), ownerAfter('青锋'), ownerAfter('')]).toEqual(['对手', '青锋', undefined]);
  // The task manager is shared, so the replaced method would otherwise stay in place for the tests
  // after this one.
  isTaskMap.mockRestore();
});

it('shows all layers of a boss at full health, even if they can’t have equal whole numbers of health', () => {
  // 7500 * 7 / 7500 is exactly 7. A quotient only slightly above 7 would be rounded up to layer 8,
  // with almost nothing left in it.
  select(addMonster(5, 51, 50, { entry: 1, hp: 7500, maxhp: 7500, monsterhealthnum: 7 }));
  expect(layer()).toEqual([7, 100, 0]);
});

it('opens only for bosses, shows another boss in the same window, and closes with the shown one', () => {
  select(addMonster(7, 51, 50, { entry: 3 }));
  expect(isOpen()).toBe(false);
  select(addMonster(5, 51, 50, { entry: 1, hp: 800, maxhp: 800, monsterhealthnum: 8 }));
  select(addMonster(6, 52, 50, { entry: 2, hp: 123_456, maxhp: 1_000_000 }));
  expect([isOpen(), view().view.m_c1.selectedIndex, view().view.m_txtBloodNum.text]).toEqual([
    true,
    1,
    '12.35%',
  ]);
  const bag = new UiWindow();
  bag.show();
  // Selecting a boss again while another window is open must not bring the boss window to the
  // front.
  select(addMonster(6, 52, 50, { entry: 2, hp: 123_000, maxhp: 1_000_000 }));
  expect(Root.topWindow).toBe(bag);
  const middle = () => view().x + view().view.width / 2;
  expect(middle()).toBe(Stage.width / 2);
  Stage.resize(1600, 720);
  expect(middle()).toBe(Stage.width / 2);
  Observer.ins().notify(SceneEvent.GET_OBJ_DEADED, [5, 0, 0, 0, 0]);
  expect(isOpen()).toBe(true);
  // The only argument is a pair whose second number is the monster's id, unlike the event above,
  // which passes the id first.
  Observer.ins().notify(operationEvents.REMOVE_MONSTER, [[1, 6]]);
  expect(isOpen()).toBe(false);
});
