/*
 * Drives `Tabs` with taps, opening data and a level-up, in a small window built from markup whose
 * pages write to a log. Each test builds its own window and passes the shared scope to `open`, so
 * releasing that scope closes the tabs. Two flags, read whenever `Tabs` asks, decide whether the
 * third tab may open and whether the second has a red dot.
 */
import { beforeEach, expect, test } from 'vitest';
import { make } from '../../tests/markup';
import { operationEvents } from '../core/events/operationEvents';
import { Observer } from '../core/Observer';
import { Scope } from '../core/Scope';
import { Panel } from '../core/windows/Panel';
import { Pointer, Stage } from '../engine';
import { type Button, Component, Controller, Root } from '../toolkit';
import { askedTab, Tabs } from './Tabs';

type TabButton = Button & { m_isred: Controller };

/** Which pages were shown, with their data, and hidden. */
const log: string[] = [];
const scope = new Scope({});
/** Whether the player may open the third tab. */
let isThirdOpen = false;
/** Whether the second tab has a red dot. */
let hasReward = true;

class LoggingPage extends Panel(Component) {
  override onShown(data?: unknown): void {
    // `JSON.stringify(undefined)` gives undefined, so the log tells opening without data
    // ("undefined") from a click, which passes null ("null").
    log.push(`${this.name} shown ${JSON.stringify(data)}`);
    this.scope.onRelease(() => log.push(`${this.name} hidden`));
  }
}

function makePage(name: string): LoggingPage {
  const page = new LoggingPage();
  page.name = name;
  return page;
}

/** Makes a window with three tabs whose buttons stand side by side. The third one isn't open at first. */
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
  // `Tabs` sets red dots through `m_isred`, so the field must hold the controller before the first
  // refresh.
  for (const button of buttons) button.m_isred = button.getController('isred') as Controller;
  const refusals: boolean[] = [];
  const tabs = new Tabs(view.getController('c1') as Controller, [
    { page: makePage('first'), button: buttons[0] },
    { page: makePage('second'), button: buttons[1], red: () => hasReward },
    {
      page: makePage('third'),
      button: buttons[2],
      isOpen: (tells) => {
        // `Tabs` also asks silently, with `tells` false, when it looks for the first open tab.
        // Those questions don't count as refusals.
        if (tells && !isThirdOpen) refusals.push(tells);
        return isThirdOpen;
      },
    },
  ]);
  const selected = () => buttons.map((button) => button.selected).indexOf(true);
  // Buttons start every 100 pixels and are 90 wide, so tab 1 is tapped at x = 140, between 100 and
  // 190.
  return { tabs, buttons, refusals, selected, press: (tab: number) => Pointer.tap(tab * 100 + 40, 15) };
}

beforeEach(() => {
  Stage.resize(1280, 720);
  Stage.root.removeChildren();
  Stage.root.addChild(Root);
  Root.removeChildren();
  // This may still log the hiding of the previous test's page, so the log is emptied afterwards.
  scope.release();
  log.length = 0;
  isThirdOpen = false;
  hasReward = true;
});

test('a click shows another page, and a tab that isn’t open yet leaves the old one', () => {
  const { tabs, refusals, selected, press } = build();
  tabs.open(scope);
  press(1);
  press(1);
  // The tap moves the controller to page 2, the tab refuses, and `Tabs` sets the controller back
  // to 1. That second change names the tab already shown, so nothing is shown again.
  press(2);
  expect([tabs.current, selected(), refusals]).toEqual([1, 1, [true]]);
  isThirdOpen = true;
  press(2);
  expect([tabs.current, selected()]).toEqual([2, 2]);
  scope.release();
  press(0);
  expect(log).toEqual([
    'first shown undefined',
    'first hidden',
    'second shown null',
    'second hidden',
    'third shown null',
    'third hidden',
  ]);
});

test('the opening data choose the page, and start the shown page again if they hold more than its number', () => {
  const { tabs, selected } = build();
  tabs.open(scope, { tab: 2 });
  tabs.reopen(null);
  tabs.reopen({ tab: 2 });
  tabs.reopen({ tab: 2, item: 7 });
  tabs.reopen({ tab: 3 });
  scope.release();
  // With no shown tab to stay on, the refused index 2 gives way to the first open tab, index 0,
  // which gets null instead of the data.
  tabs.open(scope, { tab: 3 });
  expect([tabs.current, selected()]).toEqual([0, 0]);
  expect(log).toEqual([
    'second shown {"tab":2}',
    'second hidden',
    'second shown {"tab":2,"item":7}',
    'second hidden',
    'first shown null',
  ]);
  expect([{ tab: 0 }, { tab: 1 }, [2, 5], [], {}, null].map(askedTab)).toEqual([0, 0, 1, null, null, null]);
});

test('a button has a red dot as long as there is a reward, and a new level opens further tabs', () => {
  const { tabs, buttons } = build();
  tabs.open(scope);
  const redDots = () => buttons.map(({ m_isred }) => m_isred.selectedIndex);
  expect(redDots()).toEqual([0, 1, 0]);
  hasReward = false;
  tabs.refresh();
  expect(redDots()).toEqual([0, 0, 0]);

  const hidden = new Tabs(new Controller({ name: 'c', pages: ['0'] }), [
    { button: buttons[2], isOpen: () => isThirdOpen, isHidden: true },
  ]);
  // The only tab refuses, so no page is shown, but the tabs still follow the player's level.
  hidden.open(scope);
  expect(buttons[2].visible).toBe(false);
  isThirdOpen = true;
  Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP, 1);
  expect(buttons[2].visible).toBe(true);
});
