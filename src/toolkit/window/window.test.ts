/*
 * Drives windows, pop-ups, the dark modal layer and drag-and-drop through simulated pointer
 * events, then checks positions, visibility and child order. The tests share the global Stage and
 * Root, so a hook restores the stage size and empties Root before each test. Plain is the common
 * test window: it is 200 by 100, has a 20 pixel high drag area and a close button in its frame,
 * and logs its lifecycle calls.
 */
import { beforeEach, expect, test } from 'vitest';
import { make } from '../../../tests/markup';
import { Pointer, Stage } from '../../engine';
import { type Component, DragAgent, Root, Shape, TextInput, UiSettings, UiWindow } from '..';

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  // The spread copies the list first, so hiding windows can't disturb the loop that walks over
  // them.
  for (const window of [...Root.shownWindows]) window.hideImmediately();
  Root.removeChildren();
  UiSettings.clickToFront = false;
});

class Plain extends UiWindow {
  readonly log: string[] = [];

  protected override onInit(): boolean {
    this.log.push('init');
    this.contentPane = make<Component>(
      `<component size="200 100"><use name="frame" is="Frame" fill="parent"/></component>`,
      {
        Frame: `<label size="200 100"><shape name="dragArea" size="200 20"/>
          <shape name="closeButton" size="20 20" right="0" color="red"/></label>`,
      },
    );
    return true;
  }

  protected override onShown(): void {
    this.log.push('shown');
  }

  protected override onHide(): void {
    this.log.push('hide');
  }
}

test('a window builds its content once, and its frame closes and drags it', () => {
  const window = new Plain();
  window.center(true);
  window.show();
  window.show();
  // The centre is (1280 - 200) / 2 = 540 and (720 - 100) / 2 = 310. After the resize, x must
  // follow without another call: (2560 - 200) / 2 = 1180.
  expect([window.x, window.y]).toEqual([540, 310]);
  Stage.resize(2560, 720);
  expect(window.x).toBe(1180);
  // This point is (20, 10) inside the window, so it hits the drag area. The pointer then travels
  // by (60, 30), which takes the window from (1180, 310) to (1240, 340).
  Pointer.press(1200, 320);
  Pointer.move(1260, 350);
  Pointer.release(1260, 350);
  expect([window.x, window.y]).toEqual([1240, 340]);
  // The close button now covers x from 1420 to 1440 and y from 340 to 360.
  Pointer.tap(1435, 345);
  expect(window.isShowing).toBe(false);
  window.show();
  // The second show() of a visible window logs nothing, and opening it again after the hide
  // doesn't repeat 'init'.
  expect(window.log).toEqual(['init', 'shown', 'hide', 'shown']);
});

test('the dark layer takes clicks, right below the topmost modal window, or below another one that darkens the game', () => {
  const below = new Plain();
  const modal = new Plain();
  const above = new Plain();
  modal.modal = true;
  for (const window of [below, modal, above]) window.show();
  const index = (node: typeof below | Shape) => Root.getChildIndex(node);
  expect(index(Root.modalLayer)).toBe(index(modal) - 1);
  let clicks = 0;
  Root.modalLayer.onClick(below, () => clicks++);
  // The windows here stand at the origin and are 200 by 100, so this point hits the dark layer and
  // none of them.
  Pointer.tap(900, 600);
  expect(clicks).toBe(1);
  modal.hide();
  expect(Root.modalLayer.parent).toBeNull();
  expect(Root.topWindow).toBe(above);
  const whole = new Plain();
  whole.center(true);
  whole.show();
  // This window isn't modal, yet center(true) is enough to bring the layer back, now below it.
  expect(index(Root.modalLayer)).toBe(index(whole) - 1);
  Pointer.tap(900, 600);
  expect(clicks).toBe(2);
});

test('a window hides itself when its package can’t be loaded, and can be shown again', () => {
  const window = new Plain();
  let works = false;
  const source = {
    loaded: false,
    // Answers at once, while show() is still running. The first time the answer is false, so the
    // window must be hidden again before onInit has run.
    load(done: (ok: boolean) => void) {
      this.loaded = works;
      done(works);
    },
  };
  window.addSource(source);
  window.show();
  expect([window.isShowing, window.log]).toEqual([false, []]);
  works = true;
  window.show();
  expect([window.isShowing, window.log]).toEqual([true, ['init', 'shown']]);
});

test('a pop-up opens where there is enough space, and closes at a click outside', () => {
  const target = Root.addChild(new Shape());
  target.setSize(50, 20);
  target.setXY(100, 690);
  const popup = new Shape();
  popup.through = false;
  popup.setSize(80, 100);
  Root.showPopup(popup, target);
  // Below the target the pop-up would end at 710 + 100 = 810, past the stage height of 720. So it
  // opens above, at 690 - 100 = 590.
  expect([popup.x, popup.y]).toEqual([100, 590]);
  Pointer.tap(110, 600);
  expect(Root.isPopup(popup)).toBe(true);
  Pointer.tap(600, 300);
  expect(Root.isPopup(popup)).toBe(false);
});

test('a pop-up closes at a press into a text input, and with the window that has opened it', () => {
  const field = Root.addChild(new TextInput());
  field.setSize(100, 20);
  const window = new Plain();
  window.show();
  window.setXY(400, 300);
  const popup = new Shape();
  Root.showPopup(popup, window.closeButton);
  // Lands inside the text field, which is 100 by 20 at the origin.
  Pointer.tap(50, 10);
  expect(Root.isPopup(popup)).toBe(false);
  Pointer.move(450, 350);
  Root.showPopup(popup);
  window.hide();
  expect(Root.isPopup(popup)).toBe(false);
  // A modal window that opens by itself closes it, too.
  Root.showPopup(popup);
  const question = new Plain();
  question.modal = true;
  question.show();
  expect(Root.isPopup(popup)).toBe(false);
  question.hide();
});

test('a window can’t be dragged out of the stage, and is moved back when the stage becomes smaller', () => {
  Stage.resize(1600, 720);
  const window = new Plain();
  window.show();
  for (const [from, to] of [
    [
      [100, 10],
      [-300, -80],
    ],
    [
      [100, 10],
      [1599, 719],
    ],
  ]) {
    Pointer.press(from[0], from[1]);
    // The window is held at (100, 10), so the first drag would put it at (-400, -90) and is
    // stopped at (0, 0). The second round relies on that, as it presses the same point. It ends at
    // 1600 - 200 = 1400 and 720 - 100 = 620.
    for (const part of [0.5, 1]) Pointer.move(to[0] * part, to[1] * part);
    Pointer.release(to[0], to[1]);
    expect([window.x, window.y]).toEqual(to[0] < 0 ? [0, 0] : [1400, 620]);
  }
  Stage.resize(1280, 720);
  expect([window.x, window.y]).toEqual([1080, 620]);
});

test('a dragged icon gives its payload to the object under the release', () => {
  const target = Root.addChild(new Shape());
  target.through = false;
  target.setSize(100, 100);
  target.setXY(300, 300);
  const heard: unknown[] = [];
  target.listen('drop', heard, ({ payload }) => heard.push(payload));
  const source = Root.addChild(new Shape());
  source.listen('dropNowhere', heard, () => heard.push('nowhere'));
  // The target covers x from 300 to 400: the release at 350 hits it, the one at 800 hits nothing
  // and is reported to the source.
  for (const to of [350, 800]) {
    Pointer.press(10, 10);
    DragAgent.start(source, '', { id: 7 });
    Pointer.move(to, 350);
    Pointer.release(to, 350);
  }
  expect(heard).toEqual([{ id: 7 }, 'nowhere']);
});
