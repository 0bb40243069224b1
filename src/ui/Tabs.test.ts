import { beforeEach, expect, test } from 'vitest';
import { make } from '../../tests/markup';
import { Scope } from '../core/Scope';
import { Panel } from '../core/windows/Panel';
import { Pointer, Stage } from '../engine';
import { type Button, Component, type Controller, Root } from '../toolkit';
import { askedTab, Tabs } from './Tabs';

type TabButton = Button & { m_isred: Controller };

const log: string[] = [];
const scope = new Scope({});
let isReached = false;
let hasReward = true;

class Sheet extends Panel(Component) {
  override onShown(data?: unknown): void {
    log.push(`${this.name} shown ${JSON.stringify(data)}`);
    this.scope.onRelease(() => log.push(`${this.name} over`));
  }
}

function sheet(name: string): Sheet {
  const page = new Sheet();
  page.name = name;
  return page;
}

/** Three buttons beside each other; the last needs what the player hasn't reached yet. */
function build() {
  const view = make<Component>(
    `<component size="300 30">
      <controller name="c1" pages="3"/>
      <use name="tab0" is="Tab" page="c1:0"/>
      <use name="tab1" is="Tab" at="100 0" page="c1:1"/>
      <use name="tab2" is="Tab" at="200 0" page="c1:2"/>
    </component>`,
    {
      Tab: '<button size="90 30" mode="radio"><controller name="isred" pages="2"/><shape size="90 30" color="red"/></button>',
    },
  );
  Root.addChild(view);
  const buttons = ['tab0', 'tab1', 'tab2'].map((name) => view.getChild(name) as TabButton);
  for (const button of buttons) button.m_isred = button.getController('isred') as Controller;
  const told: boolean[] = [];
  const tabs = new Tabs(view.getController('c1') as Controller, [
    { page: sheet('first'), button: buttons[0] },
    { page: sheet('second'), button: buttons[1], red: () => hasReward },
    {
      page: sheet('third'),
      button: buttons[2],
      isOpen: (tells) => {
        if (tells && !isReached) told.push(tells);
        return isReached;
      },
    },
  ]);
  const selected = () => buttons.map((button) => button.selected).indexOf(true);
  return { tabs, buttons, told, selected, press: (tab: number) => Pointer.tap(tab * 100 + 40, 15) };
}

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  Root.removeChildren();
  scope.release();
  log.length = 0;
  isReached = false;
  hasReward = true;
});

test('presses turn the pages, and a tab that isn’t open yet leaves the old one', () => {
  const { tabs, told, selected, press } = build();
  tabs.open(scope);
  press(1);
  press(1);
  press(2);
  expect([tabs.current, selected(), told]).toEqual([1, 1, [true]]);
  isReached = true;
  press(2);
  expect([tabs.current, selected()]).toEqual([2, 2]);
  scope.release();
  press(0);
  expect(log).toEqual([
    'first shown undefined',
    'first over',
    'second shown null',
    'second over',
    'third shown null',
    'third over',
  ]);
});

test('data choose the page at each opening, and begin it anew while the window shows', () => {
  const { tabs, selected } = build();
  tabs.open(scope, { tab: 2 });
  tabs.reopen(null);
  tabs.reopen({ tab: 2 });
  tabs.reopen({ tab: 2, item: 7 });
  tabs.reopen({ tab: 3 });
  scope.release();
  tabs.open(scope, { tab: 3 });
  expect([tabs.current, selected()]).toEqual([0, 0]);
  expect(log).toEqual([
    'second shown {"tab":2}',
    'second over',
    'second shown {"tab":2,"item":7}',
    'second over',
    'first shown null',
  ]);
  expect([{ tab: 0 }, { tab: 1 }, [2, 5], [], {}, null].map(askedTab)).toEqual([0, 0, 1, null, null, null]);
});

test('buttons are marked, and may wait out of sight', () => {
  const { tabs, buttons } = build();
  tabs.open(scope);
  const marks = () => buttons.map(({ m_isred }) => m_isred.selectedIndex);
  expect(marks()).toEqual([0, 1, 0]);
  hasReward = false;
  tabs.refresh();
  expect(marks()).toEqual([0, 0, 0]);
});
