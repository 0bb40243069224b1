import { Clock } from '../../src/engine';
import { List, Packages, Root } from '../../src/toolkit';
import type { ChildBase, ComponentDef, ListChild, TextChild } from '../../src/toolkit/format';
import { lowValue } from './measure';

const ROW_HEIGHT = 30;
/** Steps of scrolling in a round: half of them down, half of them up. */
const STEPS = 150;
const STEP_PIXELS = 15;
const ROUNDS = 41;
const WARM_UP_ROUNDS = 3;

const place = (name: string, width: number, height: number): ChildBase => ({
  name,
  x: 0,
  y: 0,
  width,
  height,
});
const title: TextChild = {
  ...place('title', 300, 20),
  type: 'text',
  text: '',
  style: { color: '#ffffff', size: 14 },
  auto: 'none',
  single: true,
};
const rows: ListChild = {
  ...place('list', 300, 400),
  type: 'list',
  item: 'ui://ListBench/Row',
  layout: 'column',
  gap: [0, 2],
  scroll: 'vertical',
  virtual: true,
};
/** A component with a single child. */
const makeComponent = (
  kind: ComponentDef['kind'],
  height: number,
  child: TextChild | ListChild,
): ComponentDef => ({
  kind,
  size: [300, height],
  controllers: [],
  children: [child],
  transitions: [],
});

/** Shows a list with so many rows. */
function makeList(count: number): List {
  const view = Packages.create('ui://ListBench/View');
  const list = view && 'm_list' in view ? view.m_list : null;
  if (!view || !(list instanceof List)) throw new Error('the list was not built');
  list.itemRenderer = (index, item) => {
    item.text = `第 ${index % 50} 行`;
  };
  list.numItems = count;
  Root.addChild(view);
  return list;
}

/** Scrolls down and up again, by less than the length of the short list. Returns the milliseconds that it took. */
function measureScrolling(list: List): number {
  const start = performance.now();
  for (let step = 0; step < STEPS; step++) {
    list.scrollBy(step < STEPS / 2 ? STEP_PIXELS : -STEP_PIXELS);
    Clock.step();
  }
  return performance.now() - start;
}

/** A virtual list creates only the rows that are visible, so a long list must scroll as fast as a short one. */
export default {
  name: 'scrolling a list of 10,000 rows / of 50',
  /** Two measurements of the same list differ by up to a tenth. */
  target: 1.1,
  async run(): Promise<{ ours: number; bare: number }> {
    Packages.add({
      name: 'ListBench',
      atlas: false,
      scale: 1,
      images: {},
      fonts: {},
      components: {
        Row: makeComponent('button', ROW_HEIGHT, title),
        View: makeComponent('component', 400, rows),
      },
    });
    const long = makeList(10_000);
    const short = makeList(50);
    const times = { long: [] as number[], short: [] as number[] };
    for (let round = -WARM_UP_ROUNDS; round < ROUNDS; round++) {
      const took = { long: measureScrolling(long), short: measureScrolling(short) };
      if (round < 0) continue;
      times.long.push(took.long);
      times.short.push(took.short);
    }
    for (const list of [long, short]) list.parent?.removeSelf();
    return { ours: lowValue(times.long), bare: lowValue(times.short) };
  },
};
