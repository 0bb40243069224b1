/*
 * Checks that a text which is used again shows nothing of its earlier number, and that long
 * numbers shrink to a fixed width. The tests draw with the layout read from disk, which is
 * registered before they run.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, it } from 'vitest';
import { addPackage } from '../../../tests/markup';
import { TextField } from '../../toolkit';
import { FlyText } from './FlyText';

const markup = readFileSync(join(import.meta.dirname, '../../../layouts/Common1/FlyTextMc.xml'), 'utf8');
addPackage('Common1', { FlyTextMc: markup });
afterEach(() => FlyText.destroy());

const shown = (text: FlyText) =>
  (text.content.children[0]?.children ?? []).filter(
    (child): child is TextField => child instanceof TextField && child.visible && child.text !== '',
  );

// Types 8 and 2 use the same page of the layout, and so do 3 and 50.
it.each([
  [8, 2],
  [3, 50],
])('a text of type %i, used again with type %i, shows only the new number', (before, now) => {
  // Both numbers must pass through one object, or leftovers of the first couldn't show; `toBe`
  // below makes sure of that.
  const text = FlyText.getFlyText();
  if (!text) throw new Error('none');
  text.flytest('-25', before);
  text.clear();
  const again = FlyText.getFlyText();
  expect(again).toBe(text);
  again?.flytest('+12', now);
  expect(shown(text).map((field) => field.text)).toEqual(['+12']);
});

it('only long numbers are drawn smaller, and stay as wide as six digits with a sign', () => {
  const text = FlyText.getFlyText();
  const widthOf = (number: string) => {
    text?.flytest(number, 8, 9, 'damage_state_9', 0, 1, 2);
    return number.length * (text?.content.children[0]?.scale.x ?? 0);
  };
  // Length times scale is the width in characters: 11 × 7/11, 8 × 7/8 and 7 × 1 give 7, while
  // `-25` keeps 3 × 1.
  const widths = ['-3987654321', '-1234567', '-123456', '-25'].map(widthOf);
  expect(widths.map((width) => Math.round(width * 10) / 10)).toEqual([7, 7, 7, 3]);
  text?.clear();
});
