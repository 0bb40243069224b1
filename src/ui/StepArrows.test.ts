import { expect, test } from 'vitest';
import { make } from '../../tests/markup';
import { Clock, Stage } from '../engine';
import { type Button, type Component, type List, Root } from '../toolkit';
import { StepArrows } from './StepArrows';

test('arrows are there only where more cards are, also once some have gone or another row shows', () => {
  Stage.root.addChild(Root);
  const row = (name: string) =>
    `<list name="${name}" size="200 20" item="Card" layout="row" scroll="horizontal"/>`;
  const view = make<Component>(
    `<component size="300 60">${row('long')}${row('short')}<use name="back" is="Card"/><use name="on" is="Card"/></component>`,
    { Card: '<button size="100 20"><shape size="100 20" color="red"/></button>' },
  );
  Root.addChild(view);
  const [long, short] = ['long', 'short'].map((name) => view.child<List>(name));
  const [back, on] = ['back', 'on'].map((name) => view.child<Button>(name));
  const click = (arrow: Button) => {
    arrow.click();
    for (let frame = 0; frame < 60; frame++) Clock.step(16);
  };
  const seen = () => [back.visible, on.visible];
  const arrows = new StepArrows(back, on, 100);

  long.numItems = 4;
  arrows.follow(long);
  expect(seen()).toEqual([false, true]);
  click(on);
  expect(seen()).toEqual([true, true]);
  click(on);
  expect(seen()).toEqual([true, false]);

  long.numItems = 2;
  arrows.follow(long);
  expect(seen()).toEqual([false, false]);

  short.numItems = 3;
  arrows.follow(short);
  click(on);
  expect([long.scrolled, short.scrolled, ...seen()]).toEqual([0, 100, true, false]);
});
