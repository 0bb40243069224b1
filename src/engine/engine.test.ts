/*
 * Checks the engine's shared objects against screens, frame times and browser storage that the
 * tests choose, and child order and pointer hits on small trees of nodes. `Stage`, `Clock` and
 * `Storage` keep their state from test to test, so the root is emptied before each one and
 * replaced globals are put back after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Clock, DisplayNode, Drawing, Pointer, Stage, Storage } from '.';

beforeEach(() => {
  Stage.root.removeChildren();
  Stage.root.unlistenAll();
});

afterEach(() => {
  vi.unstubAllGlobals();
});

function box(name: string, x: number, y: number, parent: DisplayNode = Stage.root): DisplayNode {
  const node = new Drawing().rect(0, 0, 100, 100).fill(0xffffff);
  node.name = name;
  node.through = false;
  node.position.set(x, y);
  return parent.addChild(node);
}

test('the whole design area is visible on screens of every shape', () => {
  // Screen size, then expected stage size: 2340 × 1080 divided by 1.5 gives 1560 × 720, and 1024 ×
  // 768 divided by 0.8 gives 1280 × 960.
  const sizes: [number, number, number, number][] = [
    [2340, 1080, 1560, 720],
    [1024, 768, 1280, 960],
    [1280, 720, 1280, 720],
  ];
  for (const [screenWidth, screenHeight, width, height] of sizes) {
    Stage.resize(screenWidth, screenHeight);
    expect([Stage.width, Stage.height]).toEqual([width, height]);
  }
});

test('the clock runs at most 60 frames a second on every display', () => {
  let now = 0;
  let draw = () => {};
  // Keeps the requested callback instead of running it, so that each `draw()` below stands for one
  // frame of the display.
  const show = (run: () => void) => {
    draw = run;
  };
  vi.stubGlobal('document', { hidden: false, addEventListener: () => {} });
  vi.stubGlobal('requestAnimationFrame', show);
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  Clock.start();
  const framesAt = (rate: number) => {
    const { frame } = Clock;
    const start = now;
    // Ten seconds of frames, so that the rounded average hides a frame gained or lost at the
    // edges.
    for (let i = 1; i <= rate * 10; i++) {
      // The frames of real displays aren't quite regular.
      now = start + (i * 1000) / rate + Math.sin(i);
      draw();
    }
    return Math.round((Clock.frame - frame) / 10);
  };
  expect([50, 60, 75, 90, 100, 120, 144, 240].map(framesAt)).toEqual([50, 60, 60, 60, 60, 60, 60, 60]);
  vi.restoreAllMocks();
});

test('the storage keeps texts even if the browser’s storage is full or forbidden', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const kept = new Map<string, string>();
  const good = {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
    removeItem: (key: string) => kept.delete(key),
  };
  const full = {
    ...good,
    setItem: () => {
      throw new Error('full');
    },
  };
  const stores: [string, () => unknown][] = [
    ['good', () => good],
    ['full', () => full],
    [
      'forbidden',
      () => {
        throw new Error('denied');
      },
    ],
  ];
  for (const [name, get] of stores) {
    // The stub makes vitest remember the original, which `afterEach` restores. The getter then
    // lets even reading `localStorage` throw.
    vi.stubGlobal('localStorage', undefined);
    Object.defineProperty(globalThis, 'localStorage', { configurable: true, get });
    Storage.set('account', name);
    // The browser's storage still holds 'good' after the failed writes, so the newer text must win
    // over it.
    expect([Storage.get('account'), kept.get('account')]).toEqual([name, 'good']);
  }
  Storage.remove('account');
  expect(Storage.get('account')).toBeNull();
  vi.restoreAllMocks();
});

test('an index past the last child stands for the end', () => {
  const parent = new DisplayNode();
  const first = new DisplayNode();
  const second = new DisplayNode();
  const third = new DisplayNode();
  parent.addChild(first, second);
  // With two children, 9 becomes 2, which gives first, second, third. Moving `first` to 9 also
  // becomes 2, now the last place.
  parent.addChildAt(third, 9);
  parent.setChildIndex(first, 9);
  expect(parent.children).toEqual([second, third, first]);
});

test('a scroll rectangle moves the content, and the pointer ignores what it cuts off', () => {
  const view = Stage.root.addChild(new DisplayNode());
  const inside = box('inside', 200, 0, view);
  view.scrollRect = { x: 150, y: 0, width: 100, height: 100 };
  expect(inside.toStage(0, 0)).toMatchObject({ x: 50, y: 0 });
  expect(Pointer.nodeAt(60, 10)).toBe(inside);
  // The box now spans 50 to 150, but the view ends at 100, so 120 falls through to the root.
  expect(Pointer.nodeAt(120, 10)).toBe(Stage.root);
  view.scrollRect = null;
  expect(inside.toStage(0, 0)).toMatchObject({ x: 200, y: 0 });
});

test('a hidden page is drawn only every ten seconds', () => {
  const render = vi.fn();
  Reflect.set(Stage, 'renderer', { render });
  for (const hidden of [false, true]) {
    Stage.hidden = hidden;
    for (let time = 0; time < 60; time += 6) {
      Clock.step(6000);
      Stage.render();
    }
  }
  // Ten visible steps draw ten times. Hidden, 6 seconds are too few and 12 are enough, so every
  // second step draws.
  expect(render).toHaveBeenCalledTimes(10 + 5);
  Stage.hidden = false;
  Reflect.set(Stage, 'renderer', null);
});
