/*
 * Creates attribute fields from the generated layouts, writes a range of large numbers into each
 * and measures the result. The layouts are bound once, before the table's functions create any
 * field.
 */
import { expect, it } from 'vitest';
import { bindCells } from '../../tests/items';
import { HeroBinder, UI_AttNodeBtn } from '../gen/Hero';
import { RoleBinder, UI_AttributeItem } from '../gen/Role';
import { StrengthBinder, UI_Quenching, UI_Strength } from '../gen/Strength';

bindCells('Hero', 'Role', 'Strength');
for (const binder of [HeroBinder, RoleBinder, StrengthBinder]) binder.bindAll();

/** Height of a line whose letters have a size of 10 pixels. Smaller ones can't be read. */
const READABLE_HEIGHT = 13;

// Each row holds a place for the test's title, the text and a function that makes the field. The
// role window gets 21 characters, the others 17.
it.each([
  ['the role window', '400000000 - 500000000', () => UI_AttributeItem.createInstance()?.m_value],
  ['strengthening', '40000000-50000000', () => UI_Strength.createInstance()?.m_attValue1],
  ['strengthening, next level', '40000000-50000000', () => UI_Strength.createInstance()?.m_nextValue1],
  ['quenching', '40000000-50000000', () => UI_Quenching.createInstance()?.m_attValue1],
  ['quenching, next level', '40000000-50000000', () => UI_Quenching.createInstance()?.m_nextValue1],
  ['the stars of companions', '40000000-50000000', () => UI_AttNodeBtn.createInstance()?.m_att1],
])('shows large attributes in readable letters: %s', (_place, range, makeField) => {
  const field = makeField();
  if (!field) throw new Error('the field is missing');
  field.text = range;
  // Both checks are needed: letters shrunk to fit the width could be too small, and letters of
  // full size could be too wide.
  expect(field.textWidth).toBeLessThanOrEqual(field.width);
  expect(field.textHeight).toBeGreaterThanOrEqual(READABLE_HEIGHT);
});
