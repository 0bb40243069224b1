/*
 * Checks when the back and forward arrows of StepArrows are visible, using two rows 200 pixels
 * wide with cards of 100. One pair of arrows serves both rows in turn, and follow() is called
 * again after the cards or the row have changed.
 */
import { expect, test } from 'vitest';
import { make } from '../../tests/markup';
import { Clock, Stage } from '../engine';
import { type Button, type Component, type List, Root } from '../toolkit';
import { StepArrows } from './StepArrows';

test('an arrow is visible only while there are cards on its side, also when cards are removed or the row changes', () => {
  Stage.root.addChild(Root);
  const row = (name: string) =>
    `<list name="${name}" size="200 20" item="Card" layout="row" scroll="horizontal"/>`;
  const view = make<Component>(
    `<component size="300 60">${row('long')}${row('short')}<use name="back" is="Card"/><use name="forward" is="Card"/></component>`,
    { Card: '<button size="100 20"><shape size="100 20" color="red"/></button>' },
  );
  Root.addChild(view);
  const [long, short] = ['long', 'short'].map((name) => view.child<List>(name));
  const [back, forward] = ['back', 'forward'].map((name) => view.child<Button>(name));
  const clickAndWait = (arrow: Button) => {
    arrow.click();
    // Steps the clock by 60 × 16 = 960 ms, so that the scrolling after a click can finish.
    for (let frame = 0; frame < 60; frame++) Clock.step(16);
  };
  const visibleArrows = () => [back.visible, forward.visible];
  const arrows = new StepArrows(back, forward, 100);

  // Four cards are 400 pixels wide, so the row can scroll by 200: two clicks of 100 reach its end.
  long.numItems = 4;
  arrows.follow(long);
  expect(visibleArrows()).toEqual([false, true]);
  clickAndWait(forward);
  expect(visibleArrows()).toEqual([true, true]);
  clickAndWait(forward);
  expect(visibleArrows()).toEqual([true, false]);

  // Two cards fill the row exactly, and nothing is left to scroll on either side.
  long.numItems = 2;
  arrows.follow(long);
  expect(visibleArrows()).toEqual([false, false]);

  short.numItems = 3;
  arrows.follow(short);
  clickAndWait(forward);
  // Three cards leave 100 pixels to scroll, so one click reaches the end. The long row stays at 0,
  // because the arrows now move the short one.
  expect([long.scrolled, short.scrolled, ...visibleArrows()]).toEqual([0, 100, true, false]);
});
