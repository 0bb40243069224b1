/*
 * Tests pop-ups against a stage of 1280 by 720: when their data are shown, where they stand, and
 * which window a click beside them reaches. The first test adds the layout package from which the
 * later ones also create their content, so the order of the tests counts. A shared log records the
 * calls and is emptied before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { addPackage } from '../../../tests/markup';
import { Pointer, Stage } from '../../engine';
import { type Component, Packages, Root } from '../../toolkit';
import { BaseView } from './BaseView';
import { Popup } from './Popup';

/** The calls of `onShown` and `fill`. */
const log: string[] = [];
const binder = {
  _packName: 'Popups',
  createInstance: () => Packages.create('ui://Popups/Text') as Component | null,
};

class Lines extends Popup<Component, readonly string[]> {
  constructor() {
    super(binder);
  }

  override onShown(): void {
    log.push('shown');
  }

  /** 100 pixels for each line. */
  protected override fill(): void {
    log.push(this.data.join());
    // The height changes only after the content exists, so the position tests also check that the
    // pop-up is centred again after filling.
    this.height = this.data.length * 100;
  }
}

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  // Loops over a copy, because hiding a window may change the list.
  for (const window of [...Root.shownWindows]) window.hideImmediately();
  log.length = 0;
});

test('a pop-up shows its data once for each opening, and stays in the middle of the stage', () => {
  addPackage('Popups', { Text: '<component size="200 100"/>' });
  const popup = new Lines();
  popup.open(['a']);
  popup.open(['b', 'c']);
  // Two lines make the pop-up 200 high: (1280 - 200) / 2 = 540 and (720 - 200) / 2 = 260.
  expect([popup.x, popup.y]).toEqual([540, 260]);
  popup.hide();
  popup.open(['d']);
  // The second opening logs no 'shown' because the pop-up was still open. One line gives (720 -
  // 100) / 2 = 310.
  expect([log, popup.y]).toEqual([['shown', 'a', 'b,c', 'shown', 'd'], 310]);
});

test('a pop-up that is opened twice before its content is loaded shows only the later data', () => {
  const popup = new Lines();
  let finish = (_ok: boolean) => {};
  popup.addSource({
    loaded: false,
    load: (done) => {
      // Keeps the callback, so that the test decides when loading ends.
      finish = done;
    },
  });
  popup.open(['early']);
  popup.open(['late']);
  expect(log).toEqual([]);
  finish(true);
  expect(log).toEqual(['shown', 'late']);
});

test('a click beside all windows concerns only the topmost one', () => {
  const told = vi.fn();
  class Board extends BaseView {
    override modal = true;
    override onClickOutside = told;
  }
  new Board(binder).show();
  const above = new Lines();
  above.open(['above']);
  Pointer.tap(100, 100);
  expect([above.isShowing, told.mock.calls.length]).toEqual([false, 0]);
  Pointer.tap(100, 100);
  expect(told).toHaveBeenCalledOnce();
});

test('a click beside all windows closes only the topmost pop-up', () => {
  const below = new Lines();
  const above = new Lines();
  below.open(['below']);
  above.open(['above']);
  // The middle of the stage lies inside both pop-ups, so this click closes neither.
  Pointer.tap(640, 360);
  expect(above.isShowing).toBe(true);
  Pointer.tap(100, 100);
  expect([above.isShowing, below.isShowing]).toEqual([false, true]);
  Pointer.tap(100, 100);
  expect(below.isShowing).toBe(false);
});
