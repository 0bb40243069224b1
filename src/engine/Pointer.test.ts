/*
 * Drives the shared `Pointer` with made-up presses, moves and releases over 100-pixel squares, and
 * compares what the squares' listeners wrote into a `heard` list with the expected order. Waiting
 * is replaced by `Clock.step`, which also lets long presses come due. `Pointer` keeps its clicks,
 * finger and tolerance from one test to the next, so a test that changes such a setting has to put
 * it back.
 */
import { beforeEach, expect, test } from 'vitest';
import { Clock, DisplayNode, Drawing, Pointer, type PointerInfo, Stage } from '.';

beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.unlistenAll();
});

function box(name: string, x: number, y: number, parent: DisplayNode = Stage.root): DisplayNode {
  const node = new Drawing().rect(0, 0, 100, 100).fill(0xffffff);
  node.name = name;
  // Squares added later lie on top where they overlap, and several tests rely on that.
  node.through = false;
  node.position.set(x, y);
  return parent.addChild(node);
}

test('the second half of a double click doesn’t press a node that the first half has shown', () => {
  const heard: string[] = [];
  const opener = box('opener', 0, 0);
  const opened = box('opened', 0, 0);
  for (const node of [opener, opened]) node.listen('click', heard, ({ current }) => heard.push(current.name));
  const x = 50;
  const y = 50;
  opened.visible = false;
  // Runs within the first tap, so the second tap already hits `opened`. Its path lacks `opener`,
  // the node that answered the first, so that press can't become a click.
  opener.listen('click', opened, () => {
    opened.visible = true;
  });
  Pointer.tap(x, y);
  Pointer.tap(x, y);
  expect(heard).toEqual(['opener']);
  // A third click, or a click at another place, is meant for the node that is there now.
  Pointer.tap(x, y);
  Pointer.tap(x, y);
  opened.visible = false;
  // 30 pixels exceed the 12 allowed between the halves of a double click, so this tap counts as a
  // new click although no time has passed.
  Pointer.tap(x + 30, y);
  expect(heard).toEqual(['opener', 'opened', 'opened', 'opener']);
  // 400 ms is longer than the 300 ms of a double click, so the next tap may press the node just
  // shown.
  Clock.step(400);
  Pointer.tap(x + 30, y);
  expect(heard.at(-1)).toBe('opened');
});

test('a click reaches the innermost node first, then the nodes around it, until one stops it', () => {
  const holder = Stage.root.addChild(new DisplayNode());
  const lower = box('lower', 0, 0, holder);
  const upper = box('upper', 50, 50, holder);
  const heard: string[] = [];
  const hear = (info: PointerInfo) => heard.push(info.current.name);
  // Registering the same owner and function twice still gives one call per click, as the expected
  // lists show.
  for (const node of [lower, upper]) node.listen('click', heard, hear).listen('click', heard, hear);
  holder.name = 'holder';
  holder.listen('click', heard, hear);

  Pointer.tap(75, 75);
  expect(heard).toEqual(['upper', 'holder']);
  heard.length = 0;
  lower.listen('click', lower, (info) => info.stop());
  Pointer.tap(10, 10);
  expect(heard).toEqual(['lower']);
  heard.length = 0;
  upper.touchable = false;
  lower.unlisten('click', heard, hear);
  // With `upper` untouchable, both points hit `lower`, and without a `move` between them this is
  // still a click. The remaining listener on `lower` stops it before `holder` hears it.
  Pointer.press(75, 75);
  Pointer.release(10, 10);
  expect(heard).toEqual([]);
});

test('‘over’ and ‘out’ name the node that the pointer enters or leaves', () => {
  const heard: string[] = [];
  for (const node of [box('left', 0, 0), box('right', 200, 0)]) {
    for (const type of ['over', 'out'] as const)
      node.listen(type, heard, ({ current }) => heard.push(`${type} ${current.name}`));
  }
  for (const x of [10, 210, 400]) Pointer.move(x, 10);
  expect(heard).toEqual(['over left', 'out left', 'over right', 'out right']);
});

test('a press where no node takes the pointer has the stage’s root as its target', () => {
  const layer = Stage.root.addChild(new DisplayNode());
  box('far', 500, 500, layer);
  const targets: DisplayNode[] = [];
  Stage.root.listen('down', targets, (info) => targets.push(info.target));
  Pointer.press(10, 10);
  Pointer.release(10, 10);
  expect(targets).toEqual([Stage.root]);
});

test('double clicks, long presses and captured moves are reported', () => {
  const node = box('node', 0, 0);
  const heard: string[] = [];
  for (const type of ['click', 'doubleClick', 'longPress', 'move', 'up'] as const) {
    node.listen(type, heard, (info) => heard.push(info.type));
  }
  Pointer.tap(5, 5);
  Pointer.tap(5, 5);
  // 'lick' matches both 'click' and 'doubleClick', which leaves out the moves and releases of the
  // taps.
  expect(heard.filter((type) => type.includes('lick'))).toEqual(['click', 'click', 'doubleClick']);
  heard.length = 0;
  Pointer.press(5, 5);
  // 600 ms passes the 500 ms limit. Because the node listens to 'longPress', the release brings no
  // click.
  Clock.step(600);
  Pointer.release(5, 5);
  expect(heard).toEqual(['longPress', 'up']);
  heard.length = 0;
  Pointer.press(5, 5);
  Pointer.capture(node);
  Pointer.move(900, 600);
  Pointer.release(900, 600);
  expect(heard).toEqual(['move', 'up']);
});

test('each finger has its own press, long press and release', () => {
  const stick = box('stick', 0, 0);
  const skill = box('skill', 300, 0);
  const heard: string[] = [];
  for (const node of [stick, skill]) {
    for (const type of ['move', 'up', 'click', 'longPress'] as const)
      node.listen(type, heard, (info) => heard.push(`${node.name} ${info.type}`));
  }
  const withFinger = (finger: number, act: () => void) => {
    Pointer.finger = finger;
    act();
  };
  withFinger(1, () => Pointer.press(5, 5));
  // `capture` applies to the current finger's latest press, so it must come while `Pointer.finger`
  // is still 1.
  Pointer.capture(stick);
  withFinger(2, () => Pointer.press(310, 5));
  withFinger(1, () => Pointer.move(200, 90));
  withFinger(2, () => Pointer.release(310, 5));
  expect(heard).toEqual(['stick move', 'skill up', 'skill click']);
  heard.length = 0;
  withFinger(2, () => Pointer.press(310, 5));
  withFinger(1, () => Pointer.release(200, 90));
  Clock.step(600);
  withFinger(2, () => Pointer.release(310, 5));
  expect(heard).toEqual(['stick up', 'skill longPress', 'skill up']);
  Pointer.finger = 0;
});

test('one mouse button can click while the other is held', () => {
  box('skill', 300, 0);
  const heard: string[] = [];
  for (const type of ['click', 'rightClick', 'up'] as const)
    Stage.root.listen(type, heard, ({ button }) => heard.push(`${type} ${button}`));
  Pointer.press(600, 300, 2);
  // This move makes the right button's press a drag, so its release raises 'up' but no
  // 'rightClick'. The left press starts afterwards and is unaffected.
  Pointer.move(310, 5);
  Pointer.press(310, 5);
  Pointer.release(310, 5);
  Pointer.release(310, 5, 2);
  expect(heard).toEqual(['up 0', 'click 0', 'up 2']);
});

test('a finger may move a little during a click, a mouse may not', () => {
  const node = box('node', 0, 0);
  let clicks = 0;
  node.listen('click', node, () => clicks++);
  // The pointer moves 15 pixels. With tolerance 0 the limit is 12, so there is no click; with 20
  // the limit is 20, and the click counts.
  for (const tremble of [0, 20]) {
    Pointer.touchTolerance = tremble;
    Pointer.press(50, 50);
    Pointer.move(50, 65);
    Pointer.release(50, 65);
  }
  Pointer.touchTolerance = 0;
  expect(clicks).toBe(1);
});
