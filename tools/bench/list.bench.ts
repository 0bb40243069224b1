import { Clock } from '../../src/engine';
import { List, Packages, Root } from '../../src/toolkit';
import type { ChildBase, ComponentDef, ListChild, TextChild } from '../../src/toolkit/format';
import { undisturbed } from './measure';

const ROW_HEIGHT = 30;
const STEPS = 150;
const ROUNDS = 41;
const WARM_UP = 3;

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
const component = (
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

/** Milliseconds for one way down and back, as far as the shorter list goes. */
function scroll(list: List): number {
  const start = performance.now();
  for (let step = 0; step < STEPS; step++) {
    list.scrollBy(step < STEPS / 2 ? 15 : -15);
    Clock.step();
  }
  return performance.now() - start;
}

/** The number of rows must not matter to a virtual list: 10,000 against 50. */
export default {
  name: 'scrolling a list of 10,000 rows / of 50',
  /** As much, but for what two measurements of the same differ by. */
  target: 1.1,
  async run(): Promise<{ ours: number; bare: number }> {
    Packages.add({
      name: 'ListBench',
      atlas: false,
      scale: 1,
      images: {},
      fonts: {},
      components: { Row: component('button', ROW_HEIGHT, title), View: component('component', 400, rows) },
    });
    const long = makeList(10_000);
    const short = makeList(50);
    const times = { long: [] as number[], short: [] as number[] };
    for (let round = -WARM_UP; round < ROUNDS; round++) {
      const took = { long: scroll(long), short: scroll(short) };
      if (round < 0) continue;
      times.long.push(took.long);
      times.short.push(took.short);
    }
    for (const list of [long, short]) list.parent?.removeSelf();
    return { ours: undisturbed(times.long), bare: undisturbed(times.short) };
  },
};
