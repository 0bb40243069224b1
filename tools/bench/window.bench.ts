/*
 * Times how long the toolkit needs to create and resize one window full of buttons. Two component
 * definitions written here are registered as a package, and each round builds a fresh window from
 * it by address. The median of the timed rounds is returned beside the length of one frame.
 */
import { Packages, UiObject } from '../../src/toolkit';
import type { ChildBase, ComponentDef } from '../../src/toolkit/format';
import { median } from './measure';

const ROUNDS = 31;
const WARM_UP_ROUNDS = 15;
const FRAME_MS = 16;
/** With their three children each, the buttons make 300 objects. */
const BUTTONS = 75;

const place = (name: string, x: number, y: number, width: number, height: number): ChildBase => ({
  name,
  x,
  y,
  width,
  height,
});

const button: ComponentDef = {
  kind: 'button',
  size: [50, 25],
  controllers: [{ name: 'button', pages: ['up', 'over', 'down'], selected: 0 }],
  children: [
    { ...place('back', 0, 0, 50, 25), type: 'shape', shape: 'rect', color: '#333333' },
    { ...place('light', 0, 0, 50, 5), type: 'shape', shape: 'rect', color: '#555555' },
    {
      ...place('title', 0, 0, 50, 25),
      type: 'text',
      text: '',
      style: { color: '#fff', size: 14 },
      auto: 'none',
    },
  ],
  transitions: [],
};

/**
 * Ten buttons fill a row, so button 74 lands at x = 4 * 60 = 240 and y = 7 * 30 = 210.
 */
const view: ComponentDef = {
  kind: 'component',
  size: [700, 400],
  controllers: [],
  children: Array.from({ length: BUTTONS }, (_, i) => ({
    ...place(`b${i}`, (i % 10) * 60, Math.floor(i / 10) * 30, 50, 25),
    type: 'use' as const,
    src: 'ui://WindowBench/Button',
    title: `按钮${i}`,
  })),
  transitions: [],
};

/** Counts an object and everything in it. */
function countObjects(object: UiObject): number {
  const children = object.children.filter((child) => child instanceof UiObject);
  return children.reduce((sum, child) => sum + countObjects(child), 1);
}

/** Creating a window with 300 objects must take less time than a frame. */
export default {
  name: 'building and laying out a window of 300 objects / one frame',
  target: 1,
  async run(): Promise<{ ours: number; bare: number }> {
    const components = { Button: button, View: view };
    Packages.add({ name: 'WindowBench', atlas: false, scale: 1, images: {}, fonts: {}, components });
    const times: number[] = [];
    // Rounds -15 to -1 run the same code untimed; rounds 0 to 30 give the 31 times.
    for (let round = -WARM_UP_ROUNDS; round < ROUNDS; round++) {
      const start = performance.now();
      const window = Packages.create('ui://WindowBench/View');
      // Differs from the defined 700 by 400, so the resize is part of the measured time.
      window?.setSize(800, 500);
      if (round >= 0) times.push(performance.now() - start);
      // Checked after the clock is read, so counting costs no measured time.
      if (!window || countObjects(window) < 300) throw new Error('the window lacks objects');
      window.dispose();
    }
    return { ours: median(times), bare: FRAME_MS };
  },
};
