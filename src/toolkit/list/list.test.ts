/*
 * Checks how lists place, select, reuse and scroll their rows, using a simulated pointer and a
 * clock that the tests advance themselves. A test builds a list from markup, sets `numItems`, then
 * moves the pointer or calls a scroll method, and reads the result from the rows or from `scroll`.
 * Results of movements that take time, such as a flick or an animated scroll, are read after the
 * clock has been stepped. `Root` and the pointer are shared between the tests. Many expected
 * numbers follow from rows 20 high in a list 100 high, which shows five rows at once.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { make } from '../../../tests/markup';
import { Clock, Pointer, Stage } from '../../engine';
import { type Button, type Component, type List, Root } from '..';

const ROW = '<button size="100 20"><text name="title" size="100 20"/></button>';
const TALL = '<button size="100 50"><text name="title" size="100 50"/></button>';

// A list left over from an earlier test could otherwise lie under the pointer of the next one.
beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  Root.removeChildren();
});

/** Presses at the height `from` and moves the pointer up to the height `to`, one step per frame. */
function dragUp(from: number, to: number, x = 50): void {
  Pointer.press(x, from);
  for (let y = from - 10; y >= to; y -= 10) {
    Pointer.move(x, y);
    Clock.step(16);
  }
}

/**
 * Odd rows are 50 high and even ones 20, so the rows begin at 0, 20, 70, 90 and so on.
 */
const rowOrTallRow = (index: number) => (index % 2 ? 'ui://Test/Tall' : 'ui://Test/Row');

/**
 * Adds a new view at each call and leaves earlier ones in `Root`. The view is larger than the
 * list, so a point just outside the list still lies on the view.
 */
function list(attributes = '', size = '100 100'): List {
  const view = make<Component>(
    `<component size="300 300"><list name="list" size="${size}" item="Row" ${attributes}/></component>`,
    { Row: ROW, Tall: TALL },
  );
  return Root.addChild(view).child<List>('list');
}

describe('lists', () => {
  test('setting numItems fills all rows at once and in order, also for the same number', () => {
    const rows = list();
    const rendered: number[] = [];
    rows.itemRenderer = (index, item) => {
      rendered.push(index);
      item.text = `row ${index}`;
    };
    rows.numItems = 3;
    rows.numItems = 3;
    expect(rendered).toEqual([0, 1, 2, 0, 1, 2]);
    // Two rows of 20 lie above the row with index 2, hence 40.
    expect(rows.getItem(2)).toMatchObject({ text: 'row 2', y: 40 });
    rows.numItems = 0;
    expect(rows.numChildren).toBe(0);
  });

  // With three rows of 100 by 20, the grid gap "5 1" gives a second column at 100 + 5 and a second
  // line at 20 + 1. A new page begins one list width further on, here at 250.
  test('each layout places its rows, and hidden or resized rows move the others', () => {
    const places = (rows: List) => rows.content.children.map(({ x, y }) => [x, y]);
    const cases: [string, number[][]][] = [
      [
        'gap="5"',
        [
          [0, 0],
          [0, 25],
          [0, 50],
        ],
      ],
      [
        'layout="row" gap="5"',
        [
          [0, 0],
          [105, 0],
          [210, 0],
        ],
      ],
      [
        'layout="grid" columns="2" gap="5 1"',
        [
          [0, 0],
          [105, 0],
          [0, 21],
        ],
      ],
      [
        'layout="grid-down" rows="2"',
        [
          [0, 0],
          [0, 20],
          [100, 0],
        ],
      ],
      [
        'layout="pages" columns="1" rows="2"',
        [
          [0, 0],
          [0, 20],
          [250, 0],
        ],
      ],
    ];
    for (const [attributes, expected] of cases) {
      const rows = list(attributes, '250 100');
      rows.numItems = 3;
      expect(places(rows)).toEqual(expected);
    }
    const rows = list();
    rows.numItems = 3;
    // The hidden row gives up its 20 pixels and the next one grows to 30, so the third row moves
    // from 40 to 30.
    rows.getItem(0)!.visible = false;
    rows.getItem(1)!.height = 30;
    expect(rows.getItem(2)!.y).toBe(30);
  });

  test('‘clickItem’ comes after the selection has changed, and only for clicks of the player', () => {
    const rows = list();
    const clicks: [number, number][] = [];
    // The listener records the selection at the moment of the event. A pair with two equal numbers
    // therefore proves that the selection was updated first.
    rows.listen('clickItem', clicks, ({ index }) => clicks.push([index, rows.selectedIndex]));
    // Each row also gets a click handler of its own, which must not keep the list from raising
    // 'clickItem'.
    rows.itemRenderer = (_index, item) => item.setClick(rows, () => {});
    rows.numItems = 5;
    // Selecting by code must leave `clicks` empty. Both taps at height 30 hit row 1, and the
    // second one is reported although that row is already selected.
    rows.selectedIndex = 3;
    Pointer.tap(10, 30);
    Pointer.tap(10, 30);
    expect(clicks).toEqual([
      [1, 1],
      [1, 1],
    ]);
    expect((rows.getItem(3) as Button).selected).toBe(false);
    expect((rows.getItem(1) as Button).selected).toBe(true);
    rows.selectedIndex = -1;
    expect(rows.selection).toEqual([]);
    rows.selectMode = 'multiple';
    // The taps hit the rows 0, 2, 0 and 3. The second tap on row 0 deselects it again, which
    // leaves 2 and 3.
    for (const y of [10, 50, 10, 70]) Pointer.tap(10, y);
    expect(rows.selection).toEqual([2, 3]);
    // Going back to a single selection keeps the first selected row, and 'none' then clears that
    // one too.
    rows.selectMode = 'single';
    expect(rows.selection).toEqual([2]);
    rows.selectMode = 'none';
    expect((rows.getItem(2) as Button).selected).toBe(false);
    // Without selection a tap is still reported: two taps at first, four in multiple mode and this
    // one make 7.
    Pointer.tap(10, 10);
    expect([rows.selectedIndex, clicks.length]).toEqual([-1, 7]);
  });

  test('a list can be resized to its rows up to a limit, and scrolls beyond it', () => {
    const rows = list();
    rows.numItems = 3;
    rows.resizeToFit();
    expect([rows.height, rows.scroll?.maxY]).toEqual([60, 0]);
    // Nine rows are 180 high, but the limit of five rows keeps the list at 100. The remaining 80
    // can be scrolled.
    rows.numItems = 9;
    rows.resizeToFit(5);
    expect([rows.height, rows.scroll?.maxY]).toEqual([100, 80]);
    expect(rows.atEnd).toBe(false);
    rows.scrollToBottom();
    expect([rows.atEnd, rows.scroll?.y]).toEqual([true, 80]);
  });

  test('the grip of the scroll bar shows which part of the rows is visible', () => {
    const view = make<Component>(
      `<component size="300 300"><list name="list" size="100 100" item="Row" bar="Bar"/></component>`,
      { Row: ROW, Bar: '<component size="8 200"><shape name="grip" size="8 60"/></component>' },
    );
    const rows = Root.addChild(view).child<List>('list');
    // The bar is read as the last child of the list itself; the rows are children of `content`.
    const grip = () => {
      const bar = rows.children.at(-1) as Component;
      const { y, height } = bar.child('grip');
      return [y, height];
    };
    // Ten rows are 200 high, so half of them are visible and the grip takes half of the bar's 100.
    // The lengths 200 and 60 in the markup don't matter.
    rows.numItems = 10;
    expect(grip()).toEqual([0, 50]);
    rows.scrollToBottom();
    expect(grip()).toEqual([50, 50]);
    // The grip becomes 160 * 160 / 200 = 128 long. The scroll position falls from 100 to the new
    // limit of 40, which puts the grip at 40 * 160 / 200 = 32.
    rows.height = 160;
    expect(grip()).toEqual([32, 128]);
  });

  test('between its rows, a list takes the pointer only if it can scroll', () => {
    const rows = list('scroll="vertical" gap="10"');
    // With two rows, the heights are on row 0, in the gap between the rows, and below the last
    // row.
    const takers = () => [5, 25, 95].map((y) => Pointer.nodeAt(50, y));
    rows.numItems = 2;
    expect(takers()).toEqual([rows.getItem(0), rows.parent, rows.parent]);
    // Nine rows with gaps are 260 high, so the list can scroll and takes the pointer in the gap.
    // The third point is left out because a row now lies there.
    rows.numItems = 9;
    expect(takers().slice(0, 2)).toEqual([rows.getItem(0), rows]);
  });

  test('the player can drag the rows unless that is switched off, and a drag is no click', () => {
    const rows = list();
    rows.numItems = 20;
    let clicks = 0;
    rows.listen('clickItem', rows, () => clicks++);
    const drag = () => {
      Pointer.press(50, 90);
      for (let y = 80; y >= 30; y -= 10) Pointer.move(50, y);
      Pointer.release(50, 30);
      // Lets any movement after the release come to rest, so that `reached` is a stable value to
      // compare with.
      Clock.step(3000);
    };
    drag();
    const reached = rows.scroll!.y;
    expect(reached).toBeGreaterThan(50);
    // This stops dragging and the wheel, while `scrollTo` still works for code.
    rows.scrollable = false;
    drag();
    Pointer.wheel(50, 50, 1);
    expect([rows.scroll!.y, clicks]).toEqual([reached, 0]);
    rows.scrollTo(0);
    expect(rows.scroll!.y).toBe(0);
  });
});

test('after a fast release the list scrolls on, after a rest it stops at once', () => {
  const rows = list();
  // So many rows keep the end of the list out of reach of the flick.
  rows.numItems = 500;
  dragUp(90, 30);
  const flicked = rows.scroll!.y;
  Pointer.release(50, 30);
  Clock.step(3000);
  expect(rows.scroll!.y).toBeGreaterThan(flicked + 30);

  dragUp(90, 30);
  const rested = rows.scroll!.y;
  // The pointer rests for 300 ms before the release, so the speed of the earlier moves must no
  // longer count.
  Clock.step(300);
  Pointer.release(50, 30);
  Clock.step(1000);
  expect(rows.scroll!.y).toBe(rested);

  // This press moves just 3 pixels, leaves the list and ends outside it. The list must forget it,
  // or the later moves without a pressed pointer would scroll.
  Pointer.press(50, 98);
  Pointer.move(50, 101);
  Pointer.release(250, 250);
  for (const y of [60, 40, 20]) Pointer.move(50, y);
  expect(rows.scroll!.y).toBe(rested);
});

test('an animated movement ends at its target, even if it is interrupted', () => {
  const rows = list();
  rows.numItems = 50;
  const restsAt = () => {
    Clock.step(1000);
    return rows.scrolled;
  };
  rows.scrollBy(100, { animated: true });
  Clock.step(50);
  // The second call counts from the target of the first, not from the place reached after 50 ms,
  // so the list ends at 200.
  rows.scrollBy(100, { animated: true });
  expect(restsAt()).toBe(200);
  rows.scrollTo(0, { animated: true });
  // The later target replaces the earlier one: row 10 begins at 10 * 20 = 200.
  rows.scrollTo(10, { animated: true, asFirst: true });
  expect(restsAt()).toBe(200);

  // The list moves back from beyond its beginning. A press stops this movement, and the release continues it.
  rows.scrollTo(0);
  Pointer.press(50, 10);
  for (const y of [30, 60, 90]) Pointer.move(50, y);
  Clock.step(200);
  Pointer.release(50, 90);
  Clock.step(40);
  Pointer.press(50, 50);
  // As long as the pointer is down, the list must stay beyond its beginning, even for a whole
  // second.
  expect(restsAt()).toBeLessThan(-5);
  Pointer.release(50, 50);
  expect(restsAt()).toBe(0);

  rows.scrollTo(49, { animated: true });
  Clock.step(100);
  // The target near row 49 disappears during the movement. Ten rows are 200 high, so the list must
  // end at the new limit of 100.
  rows.numItems = 10;
  expect(restsAt()).toBe(100);
});

test('the wheel scrolls in proportion to its turns', () => {
  const rows = list();
  rows.numItems = 50;
  Pointer.wheel(50, 50, 1);
  // Thirty small turns of 0.05 add up to 1.5. Together with the full turn that makes 2.5 turns for
  // 150 pixels, so small turns must be neither dropped nor rounded up.
  for (let i = 0; i < 30; i++) Pointer.wheel(50, 50, 0.05);
  expect(rows.scrolled).toBeCloseTo(150);
});

test('a row no longer looks pressed when a drag begins on it', () => {
  const view = make<Component>(
    '<component size="100 100"><list name="list" size="100 100" item="Row"/></component>',
    { Row: '<button size="100 20"><controller name="button" pages="up over down"/></button>' },
  );
  const rows = Root.addChild(view).child<List>('list');
  rows.numItems = 50;
  // Row 4 lies between 80 and 100, under the pointer at 90.
  const look = () => (rows.getItem(4) as Button).getController('button')?.selectedPage;
  Pointer.move(50, 90);
  Pointer.press(50, 90);
  expect(look()).toBe('down');
  dragUp(90, 30);
  Pointer.release(50, 30);
  expect(look()).toBe('up');
});

test('a list of pages turns one whole page at a time', () => {
  for (const virtual of ['', 'virtual="yes"']) {
    const rows = list(`layout="pages" columns="1" rows="5" ${virtual}`);
    rows.numItems = 23;
    for (const page of [1, 2]) {
      // The drag covers 60 of the page's 100 pixels, and the list must complete the turn by
      // itself. Row 5 then begins page 1, and row 10 page 2.
      Pointer.press(90, 50);
      for (let x = 80; x >= 30; x -= 10) Pointer.move(x, 50);
      Pointer.release(30, 50);
      Clock.step(1000);
      expect(rows.scroll!.x).toBe(page * 100);
      expect(rows.getItem(page * 5)?.x).toBe(page * 100);
    }
    // The thirty small turns arrive without time between them and count as one: the list goes back
    // from 200 to 100, not to 0.
    for (let i = 0; i < 30; i++) Pointer.wheel(50, 50, -0.05);
    Clock.step(1000);
    expect(rows.scroll!.x).toBe(100);
  }
});

test('dragging in a list within a list moves only the inner one', () => {
  const view = make<Component>(
    '<component size="300 300"><list name="list" size="100 100" item="Outer"/></component>',
    {
      Row: ROW,
      Outer: '<component size="100 200"><list name="inner" size="100 80" item="Row"/></component>',
    },
  );
  const outer = Root.addChild(view).child<List>('list');
  outer.numItems = 3;
  const inner = (outer.getItem(0) as Component).child<List>('inner');
  inner.numItems = 20;
  dragUp(70, 20);
  Pointer.release(50, 20);
  expect([inner.scroll!.y, outer.scroll!.y]).toEqual([50, 0]);
});

test('a scrolling component notices when its content becomes longer or shorter', () => {
  const view = make<Component>(
    '<component size="100 50" overflow="vertical"><text name="text" width="100" auto="height"/></component>',
  );
  Root.addChild(view);
  const { scroll } = view;
  expect(scroll?.maxY).toBe(0);
  const text = view.child('text');
  // The text wraps at a width of 100 and grows in height, which must raise the limit of the same
  // `scroll` object.
  text.text = '很长的公告'.repeat(40);
  expect(scroll?.maxY).toBe(text.height - 50);
  scroll?.scrollToEnd();
  // The short text fits again, so the position must return from the end to 0.
  text.text = '短';
  expect([scroll?.y, scroll?.maxY]).toEqual([0, 0]);
  view.dispose();
});

describe('virtual lists', () => {
  test('only visible rows have cells, and the selection belongs to the row, not to the cell', () => {
    const rows = list('virtual="yes"');
    const rendered: number[] = [];
    rows.itemRenderer = (index, item) => {
      rendered.push(index);
      item.text = `${index}`;
    };
    rows.numItems = 10_000;
    expect(rows.numChildren).toBeLessThan(10);
    rows.selectedIndex = 2;
    // Empties the array in place, because the renderer holds on to this same array.
    rendered.length = 0;
    rows.scrollTo(5000, { asFirst: true });
    expect(rendered.length).toBeLessThan(10);
    expect(rows.getItem(5000)).toMatchObject({ text: '5000', selected: false });
    // A row without a cell gives null, although it is still selected.
    expect(rows.getItem(2)).toBeNull();
    rows.scrollTo(0);
    expect(rows.getItem(2)).toMatchObject({ selected: true });
    const cell = rows.getItem(3);
    expect(rows.childIndexToItemIndex(rows.content.children.indexOf(cell!))).toBe(3);
  });

  test('rows with different and changing heights are placed one after the other', () => {
    const rows = list('virtual="yes"');
    rows.itemProvider = rowOrTallRow;
    rows.numItems = 100;
    const heights = () => [0, 1, 2].map((index) => rows.getItem(index)?.y);
    expect(heights()).toEqual([0, 20, 70]);
    rows.getItem(0)!.height = 40;
    expect(heights()).toEqual([0, 40, 90]);
    rows.scrollToBottom();
    const last = rows.getItem(99)!;
    // The lower edge of the last row must meet the lower edge of the list, within half a pixel.
    expect(last.y + last.height - rows.scroll!.y).toBeCloseTo(100, 0);
  });

  test('scrolling brings a row exactly to the top, where it stays after a refresh', () => {
    const rows = list('virtual="yes"');
    rows.itemProvider = rowOrTallRow;
    rows.numItems = 100;
    // Distance of a row from the upper edge of the list. A row without a cell gives NaN, which
    // fails the comparison.
    const top = (index: number) => (rows.getItem(index)?.y ?? Number.NaN) - rows.scroll!.y;
    rows.scrollTo(50, { asFirst: true });
    expect(top(50)).toBe(0);
    rows.refresh();
    expect(top(50)).toBe(0);
    rows.scrollBy(-30);
    expect(top(50)).toBe(30);
    rows.scrollTo(80, { animated: true, asFirst: true });
    Clock.step(1000);
    expect(top(80)).toBe(0);
  });

  test('hidden rows take no space, and reused cells are reset', () => {
    const rows = list('virtual="yes"');
    rows.itemRenderer = (index, item) => {
      if (index === 1) item.visible = false;
      // Row 1 takes no space, so row 2 begins at 20 and, being 60 high, pushes row 3 to 80.
      if (index === 2) Object.assign(item, { alpha: 0.5, enabled: false, height: 60, data: 'former' });
    };
    rows.numItems = 100;
    expect([2, 3].map((index) => rows.getItem(index)?.y)).toEqual([20, 80]);
    rows.scrollTo(50, { asFirst: true });
    rows.scrollTo(90, { asFirst: true });
    // The renderer changes nothing on the rows around 90, so a value that differs here would be
    // left over from an earlier row of the cell.
    for (const cell of rows.content.children) {
      const fresh = { visible: true, alpha: 1, enabled: true, grayed: false, height: 20, data: undefined };
      expect(cell).toMatchObject(fresh);
    }
  });

  test('resizeToFit uses the real length of all rows, and counts the lines of a grid', () => {
    const rows = list('virtual="yes"');
    rows.itemProvider = rowOrTallRow;
    rows.numItems = 10;
    rows.resizeToFit();
    // Five rows of 20 and five of 50 make 350, including those that were never in view.
    expect(rows.height).toBe(350);
    const grid = list('layout="grid" columns="2"', '200 100');
    grid.numItems = 6;
    // The limit counts lines, not items: two lines of two items are 40 high.
    grid.resizeToFit(2);
    expect(grid.height).toBe(40);
  });

  test('an endless list repeats its rows in both directions', () => {
    const rows = list('loop="yes"');
    rows.itemRenderer = (index, item) => {
      item.text = `${index}`;
    };
    rows.numItems = 7;
    const shown = () => rows.content.children.map((cell) => Number((cell as Button).text));
    rows.scrollBy(-30);
    expect(shown()).toContain(5);
    // One round is 7 * 20 = 140 long. After three whole rounds, all seven rows must still be found
    // among the cells.
    rows.scrollBy(140 * 3);
    expect(new Set(shown()).size).toBe(7);
    rows.scrollTo(3, { asFirst: true });
    expect((rows.getItem(3)?.y ?? 0) - rows.scroll!.y).toBe(0);
    // Five rows back from row 3 passes the beginning and arrives at row 5, since 3 - 5 + 7 = 5.
    rows.scrollBy(-100);
    expect(rows.getItem(5)).toMatchObject({ text: '5' });
  });
});
