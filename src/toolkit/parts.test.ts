/*
 * Checks sliders, popup menus, the waiting sign, dragging, page animations, movies and the
 * disposal of components, each in a small view built from markup. The tests act through the
 * simulated pointer, the clock or the objects' own methods, and then read the state of the objects
 * or the children of `Root`. Menus and the waiting sign are found by address, so their tests first
 * register a package with `addPackage`. `Root` is shared, and counts such as `Root.numChildren`
 * rely on it being emptied before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { addPackage, make } from '../../tests/markup';
import { Clock, type DisplayNode, Loader, Pointer, Sheet, Stage, Texture } from '../engine';
import {
  type Component,
  ENDLESS,
  type Holder,
  type List,
  type Movie,
  PopupMenu,
  Root,
  type Slider,
  UiSettings,
} from '.';

beforeEach(() => {
  // The test of the waiting sign expects this width.
  Stage.resize(1280, 720);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  Root.hidePopup();
  Root.removeChildren();
});

test('a slider follows the pointer, and raises ‘change’ only for the player’s values', () => {
  const view = make<Component>(
    '<component size="300 50"><use name="s" is="S" at="50 0" max="10"/></component>',
    {
      S: '<slider size="120 20"><shape name="bar" size="120 20"/><shape name="grip" size="20 20"/></slider>',
    },
  );
  Root.addChild(view);
  const slider = view.child<Slider>('s');
  const heard: number[] = [];
  slider.listen('change', heard, () => heard.push(slider.value));
  // Set by code, so 3 must not appear in `heard`.
  slider.value = 3;
  // The slider begins at 50, so 110 is the middle of its 120 pixels and gives 5. The far move is
  // limited to 10, with the grip at 120 - 20 = 100. Releasing there adds no further event, and the
  // move after it is ignored.
  Pointer.press(110, 10);
  Pointer.move(900, 400);
  Pointer.release(900, 400);
  Pointer.move(60, 10);
  expect(heard).toEqual([5, 10]);
  expect(slider.child('grip').x).toBe(100);
});

test('disposing a component destroys all nodes in it, also those of a scrolling list', () => {
  const view = make<Component>(
    '<component size="100 100"><list name="list" size="100 40" item="Row"/></component>',
    { Row: '<button size="100 30"><text name="title" size="100 30"/></button>' },
  );
  Root.addChild(view);
  view.child<List>('list').numItems = 5;
  const all = (node: DisplayNode): DisplayNode[] => [node, ...node.children.flatMap(all)];
  // The nodes are collected before the disposal, while the tree is still complete.
  const nodes = all(view);
  view.dispose();
  // Guards against an empty check: five rows, each with its text field and the sprite of its
  // letters, are already 15 nodes.
  expect(nodes.length).toBeGreaterThan(15);
  expect(nodes.filter(({ destroyed }) => !destroyed)).toEqual([]);
});

test('a menu runs the chosen item and closes; without its component it doesn’t open', () => {
  addPackage('Menu', {
    Menu: '<component size="100 10"><list name="list" size="100 10" item="Row"/></component>',
    Row: '<button size="100 30"><text name="title" size="100 30"/></button>',
  });
  const chosen: string[] = [];
  const menu = new PopupMenu('ui://Menu/Menu');
  for (const label of ['查看', '组队']) menu.addItem(label, () => chosen.push(label));
  Pointer.move(200, 200);
  menu.show();
  // The menu opens at the pointer, so its second row covers the heights from 230 to 260.
  Pointer.tap(220, 245);
  expect(chosen).toEqual(['组队']);
  expect(Root.numChildren).toBe(0);
  new PopupMenu('ui://Menu/None').show();
  expect(Root.numChildren).toBe(0);
});

test('a menu always has the height of its items, also if its list is resized with it', () => {
  addPackage('Tied', {
    Menu: '<component size="100 50"><list name="list" at="5 5" size="90 40" item="Row" pin="both"/></component>',
    Row: '<button size="90 30"><text name="title" size="90 30"/></button>',
  });
  const menu = new PopupMenu('ui://Tied/Menu');
  // The list is pinned to both edges, so a change of the menu's height also changes the list.
  // Showing two items twice proves that the growth doesn't add up, and going from three back to
  // two that the menu shrinks again. The menu stays 10 higher than its list, as in the markup.
  const heights = [2, 2, 3, 2].map((count) => {
    menu.clear();
    for (let i = 0; i < count; i++) menu.addItem(`${i}`, () => {});
    menu.show();
    return [menu.list?.height, Root.getChildAt(0).height];
  });
  expect(heights).toEqual([60, 60, 90, 60].map((height) => [height, height + 10]));
});

test('the waiting sign stays until each caller has closed it', () => {
  addPackage('Wait', { Sign: '<component size="100 100"/>' });
  UiSettings.globalWaitUrl = 'ui://Wait/Sign';
  Root.showModalWait();
  Root.showModalWait();
  // Two calls have opened the sign, so one close must leave it there, stretched from 100 to the
  // width of the stage.
  Root.closeModalWait();
  expect(Root.getChildAt(0).width).toBe(1280);
  Root.closeModalWait();
  // One close too many must have no effect.
  Root.closeModalWait();
  expect(Root.numChildren).toBe(0);
});

test('a dragged object stays within its bounds', () => {
  const view = Root.addChild(
    make<Component>('<component size="400 400"><shape name="s" size="40 40"/></component>'),
  );
  const shape = view.child('s');
  shape.through = false;
  shape.draggable = true;
  shape.dragBounds = { x: 0, y: 0, width: 200, height: 100 };
  Pointer.press(10, 10);
  // The pointer would carry the shape to 380. Its far edges stop at the bounds instead: 200 - 40 =
  // 160 and 100 - 40 = 60.
  Pointer.move(390, 390);
  Pointer.release(390, 390);
  expect([shape.x, shape.y]).toEqual([160, 60]);
});

test('a page can move an object to its new place with an animation', () => {
  const view = Root.addChild(
    make<Component>(`<component size="400 40"><controller name="c" pages="2"/>
      <shape name="s" size="40 40"><when c="c" page="1" at="100 0" tween="100"/></shape></component>`),
  );
  const controller = view.getController('c');
  if (controller) controller.selectedIndex = 1;
  Clock.step(50);
  const underWay = view.child('s').x;
  Clock.step(100);
  // Any place between the two ends will do, so the test doesn't depend on the curve of the
  // animation.
  expect(underWay > 0 && underWay < 100).toBe(true);
  expect(view.child('s').x).toBe(100);
});

test('a movie plays unless its layout says otherwise', () => {
  const frame = { frame: { x: 0, y: 0, w: 8, h: 8 } };
  // Stores the sheet under its path, so that both movies find their frames without loading a file.
  Loader.keep('res/still.json', new Sheet({ frames: { a: frame, b: frame } }, Texture.WHITE.source));
  const view = make<Component>(`<component size="40 40"><movie name="runs" src="res/still.json" size="8 8"/>
    <movie name="rests" src="res/still.json" size="8 8" playing="no"/></component>`);
  expect(['runs', 'rests'].map((name) => view.child<Movie>(name).playing)).toEqual([true, false]);
});

test('disposing a component stops the transitions of a component in its holder', () => {
  const view = make<Component>('<component size="9 9"><holder name="h" size="9 9"/></component>');
  const held = make<Component>(`<component size="9 9"><shape name="s" size="1 1"/><transition name="t">
    <step target="s" from-at="0 0" at="9 0" duration="1000"/></transition></component>`);
  view.child<Holder>('h').node = held;
  const transition = held.getTransition('t');
  // An endless transition can't finish by itself, so it can stop only through the disposal of the
  // outer view.
  transition?.play({ times: ENDLESS });
  view.dispose();
  expect(transition?.playing).toBe(false);
});

test('a component in a grey holder stays grey when another object becomes grey', () => {
  const view = make<Component>('<component size="9 9"><holder name="h"/><shape name="s"/></component>');
  view.child('h').grayed = true;
  const held = make<Component>('<component size="9 9"/>');
  view.child<Holder>('h').node = held;
  view.child('s').grayed = true;
  // `held` was never made grey itself. It takes this from its holder, and the change to `s` must
  // not reset it.
  expect(held.isGray).toBe(true);
});
