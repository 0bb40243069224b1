/*
 * Checks the toolkit's components by building small layouts from markup and then acting on them as
 * a player or a program would. Markup goes through make, which returns the finished object; show
 * puts it under Root, and clickAt sends a tap to its centre, so a click takes the same path
 * through the pointer as a real one. Time is moved by hand with Clock.step, except where promises
 * need Vitest's own timers or waiting. Root, the clock, the pointer, the packages and the settings
 * are shared, so tests that change a setting or the fetching functions set them back at their end.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { addPackage, make } from '../../tests/markup';
import { Clock, DisplayNode, Pointer, Stage, setFetching } from '../engine';
import {
  type Button,
  type ComboBox,
  Component,
  type Controller,
  Holder,
  Packages,
  PictureLoader,
  type ProgressBar,
  Root,
  type TextField,
  UiSettings,
} from '.';

beforeEach(() => {
  // Keeps expected warnings out of the output and lets a test count them.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Otherwise a click of the last test could form a double click with one of the next.
  Clock.step(400);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  // An open popup is closed before Root is emptied, so that the popup's own state ends along with
  // its node.
  Root.hidePopup();
  Root.removeChildren();
});

/**
 * Returns the object itself, so it can be built and shown in one expression. The pointer finds
 * only what is on the stage.
 */
function show<T extends DisplayNode>(object: T): T {
  return Root.addChild(object);
}

/**
 * The centre is converted at the moment of the click, so position and scale of the object and its
 * parents are taken into account.
 */
function clickAt(object: DisplayNode): void {
  const { x, y } = object.toStage(object.width / 2, object.height / 2);
  Pointer.tap(x, y);
}

/**
 * Tests turn this into a check button by replacing the first "<button " including its space, so
 * the markup has to begin this way. The height of 30 is also the row height that the tests of
 * combo boxes reckon with.
 */
const PLAIN_BUTTON = `<button size="80 30"><controller name="button" pages="up over down selected"/>
  <text name="title" size="80 30"/></button>`;

describe('components', () => {
  test('children and controllers are members with `m_`, and can be found by name', () => {
    const view = make<Component & { m_c1: Controller; m_title: TextField }>(
      `<component size="100 100"><controller name="c1" pages="a b"/><text name="title" text="hi"/></component>`,
    );
    expect(view.m_title).toBe(view.getChild('title'));
    expect(view.m_c1).toBe(view.getController('c1'));
  });

  test('a class from `bind` is used wherever its component appears, except where a window has its own', () => {
    const ready: string[] = [];
    class Cell extends Component {
      /**
       * Field initialisers of a subclass run after the constructor of its base class. The text
       * "set before" in the result proves that onConstruct runs later than that, and the name of
       * the inner shape proves that the children exist by then.
       */
      mark = 'set before';
      protected override onConstruct(): void {
        ready.push(`${this.mark} ${this.getChild('inner')?.name}`);
      }
    }
    class Other extends Component {}
    const others = { Cell: '<component size="9 9"><shape name="inner"/></component>' };
    make('<component size="1 1"/>', others);
    Packages.bind('ui://Test/Cell', Cell);
    // Comes after bind on purpose: the plain class must not replace the one that was bound before.
    Packages.bindPlain('ui://Test/Cell', Component);
    const view = make<Component>('<component size="50 50"><use name="cell" is="Cell"/></component>', others);
    expect(view.getChild('cell')).toBeInstanceOf(Cell);
    expect(ready).toEqual(['set before inner']);
    // The map holds for this one creation and takes precedence over the bound class. Main is the
    // component that make has built from the markup above.
    const own = Packages.create('ui://Test/Main', new Map([['ui://Test/Cell', Other]])) as Component;
    expect(own.getChild('cell')).toBeInstanceOf(Other);
  });

  test('a missing component causes only one warning and no error', () => {
    expect(Packages.create('ui://Nowhere/X')).toBeNull();
    expect(Packages.create('ui://Nowhere/X')).toBeNull();
    expect(console.warn).toHaveBeenCalledTimes(1);
  });

  test('whenLoaded tries again until the network is back', async () => {
    vi.useFakeTimers();
    let isOnline = false;
    // The smallest package file for this test. Its name is the one that whenLoaded waits for.
    const file = JSON.stringify({ name: 'Late', scale: 1, components: {}, images: {}, fonts: {} });
    const bytes = async () => {
      if (!isOnline) throw new Error('503');
      return new TextEncoder().encode(file).buffer as ArrayBuffer;
    };
    setFetching({ bytes, image: () => Promise.reject(new Error('none')) });
    const run = vi.fn();
    Packages.whenLoaded('Late', run);
    // Eight seconds of failed requests must neither call the function nor end the attempts.
    await vi.advanceTimersByTimeAsync(8000);
    expect(run).not.toHaveBeenCalled();
    isOnline = true;
    // The asynchronous form also lets promises settle between timers. The next attempt has to come
    // within these three seconds, however many have failed before.
    await vi.advanceTimersByTimeAsync(3000);
    expect(run).toHaveBeenCalledOnce();
    setFetching(null);
    vi.useRealTimers();
  });

  test('pinned objects keep their distance from the edges of a resized component', () => {
    const view = make<Component>(`<component size="200 100">
      <shape name="corner" size="20 20" right="10" bottom="10"/>
      <shape name="back" fill="parent 5"/>
      <shape name="mid" size="40 40" center="both"/>
    </component>`);
    view.setSize(300, 160);
    const place = (name: string) => {
      const { x, y, width, height } = view.child(name);
      return [x, y, width, height];
    };
    // The corner keeps 10 to the right and bottom: 300 - 10 - 20 = 270 and 160 - 10 - 20 = 130.
    // The back keeps 5 on each side, so its width is 300 - 10 = 290. The middle one is centred
    // again: (300 - 40) / 2 = 130.
    expect(place('corner')).toEqual([270, 130, 20, 20]);
    expect(place('back')).toEqual([5, 5, 290, 150]);
    expect(place('mid')).toEqual([130, 60, 40, 40]);
  });

  test('a flow moves its members together when one of them is hidden or resized', () => {
    const view = make<Component>(`<component size="300 40"><row at="10 0" size="200 40" gap="10">
      <shape name="a" size="30 20"/><shape name="b" size="30 20"/><text name="rest" width="fill" text="x"/>
      <shape name="c" size="30 20"/></row></component>`);
    const x = (name: string) => view.child(name).x;
    // The row is 200 wide and begins at 10. Three shapes of 30 and three gaps of 10 leave 200 - 90
    // - 30 = 80 for the text that fills the rest, and c ends at the row's edge: 210 - 30 = 180.
    expect([x('a'), x('b'), x('c')]).toEqual([10, 50, 180]);
    expect(view.child('rest').width).toBe(80);
    view.child('a').visible = false;
    // A hidden member gives up its gap as well as its width: 200 - 60 - 20 = 120. The row's edges
    // stay, so c doesn't move.
    expect([x('b'), view.child('rest').width, x('c')]).toEqual([10, 120, 180]);
    view.child('b').width = 50;
    // 10 + 50 + 10 = 70.
    expect(x('rest')).toBe(70);
  });

  test('a group hides and moves its members, but doesn’t show members that a page hides', () => {
    const view = make<Component>(`<component size="100 100"><controller name="c" pages="2"/>
      <group name="g" at="10 10"><shape name="a" size="5 5"/><shape name="b" size="5 5" show="c:1"/></group></component>`);
    const group = view.child('g');
    group.x += 7;
    expect(view.child('a').x).toBe(17);
    group.visible = false;
    // The shape b depends on two conditions, the page and its group. Here the page begins to allow
    // it while the group is hidden, so it has to wait for the group.
    view.getController('c')!.selectedIndex = 1;
    expect(view.child('b').visible).toBe(false);
    group.visible = true;
    expect([view.child('a').visible, view.child('b').visible]).toEqual([true, true]);
  });
});

describe('controllers', () => {
  test('a new page changes its objects before ‘change’ is raised; the same page raises nothing', () => {
    const view = make<Component>(`<component size="100 100"><controller name="c" pages="small big"/>
      <text name="t" at="1 2" text="one"><when c="c" page="big" at="30 40" text="two" color="#ff0000"/></text></component>`);
    const controller = view.getController('c')!;
    const text = view.child('t');
    const seen: string[] = [];
    // The listener reads the text and the position while the event is raised, so it would note
    // "one" and 1 if the objects were changed afterwards.
    controller.listen('change', seen, () => seen.push(`${controller.previousIndex} ${text.text} ${text.x}`));
    controller.selectedIndex = 0;
    // There are two pages, so 7 is beyond the last one. This line and the next may raise one event
    // between them, with 0 as the previous index.
    controller.selectedIndex = 7;
    controller.selectedPage = 'big';
    controller.setSilently(0);
    expect(seen).toEqual(['0 two 30']);
    // The silent change raises no event but still applies the page: text, colour and position are
    // back at the values outside of the when element.
    expect([text.text, text.color, text.y]).toEqual(['one', '#d9c7a0', 2]);
    // With -1 no page is selected, and its name is empty.
    controller.selectedIndex = -1;
    expect(controller.selectedPage).toBe('');
  });

  test('a tab has selected its page before its click handler runs', () => {
    const view = show(
      make<Component>(
        `<component size="200 100"><controller name="c" pages="2"/>
        <use name="t0" is="Tab" page="c:0"/><use name="t1" is="Tab" at="100 0" page="c:1"/></component>`,
        { Tab: PLAIN_BUTTON },
      ),
    );
    const controller = view.getController('c')!;
    const first = view.child<Button>('t0');
    const second = view.child<Button>('t1');
    const pages: number[] = [];
    second.onClick(pages, () => pages.push(controller.selectedIndex));
    clickAt(second);
    // A second click on the selected tab runs the handler again, but neither deselects the tab nor
    // changes the page.
    clickAt(second);
    expect(pages).toEqual([1, 1]);
    expect([first.selected, second.selected]).toEqual([false, true]);
    // The connection works in the other direction, too: a page chosen by code selects the tab that
    // belongs to it.
    controller.selectedIndex = 0;
    expect([first.selected, second.selected]).toEqual([true, false]);
  });
});

describe('buttons and clicks', () => {
  test('a check button has its new state before its click handler runs, which can change it back', () => {
    const button = show(make<Button>(PLAIN_BUTTON.replace('<button ', '<button mode="check" ')));
    const changes: boolean[] = [];
    button.listen('change', changes, () => changes.push(button.selected));
    button.onClick(button, () => {
      // At the second click the list already has two entries, because the change event comes
      // before the click handlers.
      if (changes.length === 2) button.selected = false;
    });
    clickAt(button);
    clickAt(button);
    // An assignment by code raises no change event, so the list keeps the two entries from the
    // clicks.
    button.selected = true;
    expect(changes).toEqual([true, false]);
  });

  test('selecting a button keeps a title and icon that were set in its children directly', () => {
    const radio = '<button size="80 30" mode="radio"><text name="title"/><loader name="icon"/></button>';
    const button = show(make<Button & { m_title: TextField; m_icon: PictureLoader }>(radio));
    const shown = () => [button.m_title.text, button.m_icon.url];
    // Goes past the button and sets the child itself, so the button has no icon of its own to put
    // there when its state changes.
    button.m_icon.url = 'own';
    button.title = 'name';
    clickAt(button);
    expect([button.selected, ...shown()]).toEqual([true, 'name', 'own']);
    // The selected title is set first and the button is then deselected, so that the next line is
    // a real change of state. The title follows it, while the icon, for which no selected version
    // is set, stays.
    Object.assign(button, { selectedTitle: 'chosen', selected: false });
    button.selected = true;
    expect(shown()).toEqual(['chosen', 'own']);
  });

  test('a handler that is added twice runs once, and setClick replaces all handlers', () => {
    const button = show(make<Button>(PLAIN_BUTTON.replace('<button ', '<button mode="check" ')));
    const heard: string[] = [];
    const first = () => heard.push('first');
    // The list serves as the owner of the handler. The same owner and function count as one
    // registration.
    button.onClick(heard, first).onClick(heard, first);
    clickAt(button);
    button.setClick(heard, () => heard.push('second'));
    clickAt(button);
    // A click by code runs the handlers and also toggles the button. Three clicks in all turn it
    // on, off and on again, so it ends selected.
    button.click();
    expect(heard).toEqual(['first', 'second', 'second']);
    expect(button.selected).toBe(true);
  });

  test('grey buttons take clicks, disabled ones don’t; grey applies to all children', () => {
    const view = show(
      make<Component>(
        '<component size="200 100"><use name="a" is="B"/><use name="b" is="B" at="100 0"/></component>',
        {
          B: PLAIN_BUTTON,
        },
      ),
    );
    const a = view.child<Button>('a');
    const b = view.child<Button>('b');
    let clicks = 0;
    a.onClick(a, () => clicks++);
    view.grayed = true;
    // One filter on the parent covers its children, so b reports grey without needing a filter of
    // its own.
    expect([view.filters?.length, b.grayed]).toEqual([1, true]);
    b.grayed = false;
    // A filter on the parent would also colour b, which is now excepted. The parent gives it up,
    // and a, which is still grey, gets its own.
    expect([view.filters?.length, a.filters?.length, b.filters?.length ?? 0]).toEqual([0, 1, 0]);
    clickAt(a);
    a.enabled = false;
    clickAt(a);
    expect(clicks).toBe(1);
  });
});

describe('other objects', () => {
  test('a holder shows one engine node at a time', () => {
    const holder = new Holder();
    const one = new DisplayNode();
    const two = new DisplayNode();
    holder.node = one;
    holder.node = two;
    expect([one.parent, two.parent]).toEqual([null, holder]);
  });

  test('a holder can show a node again, and doesn’t remove a node that is elsewhere now', () => {
    const holder = new Holder();
    const other = new Holder();
    const pooled = new DisplayNode();
    holder.node = pooled;
    // The node leaves without the holder being asked. Assigning the same node again must therefore
    // attach it, even though the holder was given it before.
    pooled.removeSelf();
    holder.node = pooled;
    expect(pooled.parent).toBe(holder);
    other.node = pooled;
    // By now the other holder has taken the node. Emptying the first one may only remove a node
    // that is still its child.
    holder.node = null;
    expect([holder.node, pooled.parent]).toEqual([null, other]);
  });

  test('a picture that arrives late doesn’t replace a newer one', async () => {
    const { Loader } = await import('../engine');
    const waiting: Record<string, () => void> = {};
    const picture = { width: 8, height: 8 } as HTMLCanvasElement;
    setFetching({
      bytes: () => Promise.reject(new Error()),
      // Each request waits until the test calls the function stored under its address, so the test
      // decides the order in which pictures arrive.
      image: (address) => new Promise((done) => (waiting[address] = () => done(picture))),
    });
    const loader = new PictureLoader();
    loader.url = 'old.png';
    loader.url = 'new.png';
    waiting['new.png']();
    await vi.waitFor(() => expect(loader.naturalWidth).toBe(8));
    const shown = loader.shownNode;
    waiting['old.png']();
    // Waits until the old picture has really arrived. Without this the next check could pass
    // merely because nothing had happened yet.
    await vi.waitFor(() => expect(Loader.has('old.png')).toBe(true));
    expect(loader.shownNode).toBe(shown);
    loader.url = '';
    expect(loader.shownNode).toBeNull();
    setFetching(null);
  });

  test('a progress bar fits into its frame and can move to a new value', () => {
    const bar =
      make<ProgressBar>(`<progress size="110 20" title-as="value/max"><shape name="bar" at="5 5" size="100 10"/>
      <text name="title"/></progress>`);
    bar.max = 200;
    bar.value = 50;
    // The full width is the bar's own 100 and not the 110 of the frame: 100 * 50 / 200 = 25.
    expect([bar.child('bar').width, bar.text]).toEqual([25, '50/200']);
    bar.tweenValue(200, 100);
    // The movement takes 100 milliseconds, so after 120 it has ended, and the bar is full but not
    // wider.
    Clock.step(120);
    expect(bar.child('bar').width).toBe(100);
  });

  test('a combo box shows its items, and raises ‘change’ only for the player’s choice', () => {
    const view = show(
      make<Component>('<component size="200 300"><use name="box" is="Box" items="x|y|z"/></component>', {
        Box: '<combo size="100 30" popup="Drop"><text name="title"/></combo>',
        Drop: '<component size="100 10"><list name="list" size="100 10" item="Row"/></component>',
        Row: PLAIN_BUTTON,
      }),
    );
    const box = view.child<ComboBox>('box');
    let changes = 0;
    box.listen('change', box, () => changes++);
    box.selectedIndex = 1;
    clickAt(box);
    // The list opens below the box, at 30. Two rows of 30 are skipped, and 5 more lands in the
    // third row, which has index 2.
    Pointer.tap(10, 30 + 2 * 30 + 5);
    expect([box.selectedIndex, box.title, changes]).toEqual([2, 'z', 1]);
    clickAt(box);
    // A tap away from box and list closes the popup, which leaves the view as the only child of
    // Root.
    Pointer.tap(190, 290);
    expect(Root.numChildren).toBe(1);
  });

  test('a drop-down list has the height of its rows', () => {
    const view = show(
      make<Component>('<component size="200 300"><use name="box" is="Box" items="x|y"/></component>', {
        Box: '<combo size="100 30" popup="Drop"><text name="title"/></combo>',
        Drop: '<component size="100 120"><list name="list" at="4 4" size="92 112" item="Row" pin="both"/></component>',
        Row: PLAIN_BUTTON,
      }),
    );
    const box = view.child<ComboBox>('box');
    const heights = () => {
      clickAt(box);
      // The opened popup is the last child of Root. The second click closes it, so that the
      // function can be called again.
      const drop = Root.children.at(-1) as Component;
      const size = [drop.height, drop.child('list').height];
      clickAt(box);
      return size;
    };
    // The list's pins keep a margin of 4 above and below: two rows make 60, and the popup 60 + 8 =
    // 68. Three rows make 90 and 98, so the popup can also grow after it has been opened once.
    expect(heights()).toEqual([68, 60]);
    box.items = ['x', 'y', 'z'];
    expect(heights()).toEqual([98, 90]);
  });

  test('a transition moves an object, reports its labels and ends after the last time', () => {
    const view =
      make<Component>(`<component size="100 100"><shape name="s" size="10 10"/><transition name="t0">
      <step target="s" from-at="0 0" at="100 0" duration="100"/><step when="50" target="s" alpha="0" label="half"/>
      </transition></component>`);
    const heard: string[] = [];
    const transition = view.getTransition('t0')!;
    transition.onLabel('half', heard, () => heard.push('half'));
    transition.play({ times: 2, onEnd: () => heard.push('end') });
    // One millisecond beyond the label at 50, so that it has surely been passed. The shape moves
    // by 1 per millisecond.
    Clock.step(51);
    expect(view.child('s').x).toBeCloseTo(51, 0);
    Clock.step(200);
    // The label is reported in each of the two rounds, but the end only once, after the second. 51
    // + 200 is more than the 200 that both rounds take.
    expect(heard).toEqual(['half', 'half', 'end']);
    expect([view.child('s').x, transition.playing]).toEqual([100, false]);
  });

  test('a tooltip appears after a moment or a tap, and disappears when the pointer is elsewhere', () => {
    addPackage('Tips', { Tip: '<label size="50 20"><text name="title"/></label>' });
    UiSettings.tooltipUrl = 'ui://Tips/Tip';
    const view = show(
      make<Component>('<component size="50 50"><shape name="s" size="50 50" tip="hello"/></component>'),
    );
    // Lets the shape itself receive the pointer; otherwise there would be nothing to give a
    // tooltip for.
    view.child('s').through = false;
    Pointer.move(10, 10);
    expect(Root.numChildren).toBe(1);
    Clock.step(400);
    expect(Root.numChildren).toBe(2);
    Pointer.move(500, 500);
    expect(Root.numChildren).toBe(1);

    // After a tap it stays when the finger is lifted, until the next press elsewhere.
    Pointer.touchTolerance = 10;
    // No time passes between this tap and the check: a tap shows the tooltip without the delay of
    // a resting pointer.
    Pointer.tap(10, 10);
    Pointer.leave();
    expect(Root.numChildren).toBe(2);
    Pointer.tap(500, 500);
    expect(Root.numChildren).toBe(1);
    Pointer.touchTolerance = 0;
    UiSettings.tooltipUrl = '';
  });
});

describe('former faults', () => {
  test('a page’s position follows the pins of a resized component', () => {
    const view = make<Component>(`<component size="100 40"><controller name="c" pages="2"/>
      <shape name="s" size="20 20" center="both"><when c="c" page="1" at="41 11"/></shape></component>`);
    view.setSize(200, 40);
    const turn = (page: number) => {
      const controller = view.getController('c');
      if (controller) controller.selectedIndex = page;
      return view.child('s').x;
    };
    // The shape is centred at (100 - 20) / 2 = 40, and at 90 once the component is 200 wide. The
    // page's 41 moves by the same 50, to 91. Page 1 is chosen first, so the 90 also shows that
    // turning back works.
    expect([turn(1), turn(0)]).toEqual([91, 90]);
  });

  test('a button that is disabled while it is pressed gets its own scale back', () => {
    const view = make<Component>(
      '<component size="99 99"><use name="b" is="B" scale="0.5 0.5"/></component>',
      {
        B: '<button size="80 30" down="0.9"><controller name="button" pages="up over down disabled"/></button>',
      },
    );
    Root.addChild(view);
    const button = view.child<Button>('b');
    // At half scale the button covers 40 by 15, so this point is within it. Pressed, it has 0.5 *
    // 0.9 = 0.45.
    Pointer.press(25, 12);
    expect(button.scaleX).toBeCloseTo(0.45);
    button.enabled = false;
    // The button is disabled at this moment, so it can't rely on the release to get its scale
    // back.
    Pointer.release(25, 12);
    button.enabled = true;
    expect(button.scaleX).toBeCloseTo(0.5);
    expect(button.getController('button')?.selectedPage).toBe('up');
    view.dispose();
    // The pointer was last over an object that is now disposed. Leaving that object must not fail.
    expect(() => Pointer.move(600, 600)).not.toThrow();
  });
});

test('a transition that plays backwards undoes its last steps first', () => {
  const view = make<Component>(`<component size="9 9"><shape name="s" size="1 1"/><transition name="t">
    <step target="s" from-at="0 0" at="10 0" duration="100"/><step when="100" target="s" alpha="0"/>
    </transition></component>`);
  view.getTransition('t')?.playBackwards();
  // Playing backwards begins with the final state at once, before any time has passed.
  expect(view.child('s').alpha).toBe(0);
  Clock.step(50);
  // Halfway back the step at 100 has been undone, and alpha is the shape's own 1 again, as the
  // step names no start value. The movement is at 10 * 0.5 = 5.
  expect([view.child('s').alpha, view.child('s').x]).toEqual([1, 5]);
});

test('several steps can change the same property one after the other, in both directions', () => {
  const view = make<Component>(`<component size="9 9"><shape name="s" size="1 1"/><transition name="t">
    <step target="s" from-alpha="1" alpha="0.4" duration="100"/>
    <step when="100" target="s" from-alpha="0.4" alpha="0.8" duration="100"/></transition></component>`);
  const after = (milliseconds: number) => {
    Clock.step(milliseconds);
    return Number(view.child('s').alpha.toFixed(2));
  };
  view.getTransition('t')?.playBackwards();
  // Backwards, the times are 150, 50 and the start. At 150 the second step is half done: (0.4 +
  // 0.8) / 2 = 0.6. At 50 it must no longer take part, so the first step alone gives (1 + 0.4) / 2
  // = 0.7.
  expect([after(50), after(100), after(51)]).toEqual([0.6, 0.7, 1]);
  view.getTransition('t')?.play({ times: 2 });
  // The third value is the end of the first round, 0.8. The second round then begins at 1 and is
  // at 0.7 after 50 milliseconds.
  expect([after(50), after(100), after(51), after(50)]).toEqual([0.7, 0.6, 0.8, 0.7]);
});

test('an object that has reached its smallest size can grow back to its former one', () => {
  const view = make<Component>(
    '<component size="100 40"><shape name="s" size="80 20" pin="wide"/></component>',
  );
  const shape = view.child('s');
  shape.minWidth = 60;
  view.setSize(20, 40);
  // The pins on both sides would leave 80 - 80 = 0, so the smallest width applies. The 20 of
  // distance must be remembered all the same: reckoned from 60, growing by 80 would give 140
  // instead of 80.
  expect(shape.width).toBe(60);
  view.setSize(100, 40);
  expect(shape.width).toBe(80);
});

test('texts and groups are laid out again after an error in a listener', () => {
  const view = make<Component>(`<component size="100 40"><text name="text" text="a"/>
    <row at="0 20" size="100 20"><shape name="first" size="10 10"/><text name="rest" width="fill"/></row>
  </component>`);
  const [text, first, rest] = ['text', 'first', 'rest'].map((name) => view.child(name));
  const fail = () => {
    throw new Error('from a listener');
  };
  // The function serves as its own owner, so unlistenAll can remove it from both texts later.
  for (const child of [text, rest]) child.listen('size', fail, fail);
  expect(() => (text.text = 'ab')).toThrow();
  // The error comes from the text beside the shape: the wider shape leaves it less room, and its
  // size event is raised while the row is being laid out.
  expect(() => (first.width = 20)).toThrow();
  for (const child of [text, rest]) child.unlistenAll(fail);
  const { width } = text;
  text.text = 'abcd';
  first.width = 30;
  expect(text.width).toBeGreaterThan(width);
  // The row has no gap, so the text begins at 30 and fills 100 - 30 = 70. This holds only if the
  // interrupted layout has left nothing behind that blocks the next one.
  expect([rest.x, rest.width]).toEqual([30, 70]);
});
