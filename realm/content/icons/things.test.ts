/*
 * Checks that items, skills and window buttons can be told apart by their pictures. `alike` paints
 * each entry small, hashes the pixels and reports entries that share a hash or have no painter.
 * The tests expect an empty list, so a failure shows the names concerned.
 */
import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import type { Pen } from '../../../drawing/art';
import { picture } from '../../../drawing/icons/fit';
import { windowIcons } from '../../../layouts/art/windowIcons';
import { items } from '../tables/items';
import { openings } from '../tables/opening';
import { BAR } from '../tables/openingRows';
import { skills } from '../tables/skills';
import { skillIcons } from './skills';
import { thingIcons } from './things';

/**
 * Lists the rows whose picture is missing or equals that of another name. "神圣·" marks a higher grade of the same item,
 * which keeps its picture.
 */
function alike(rows: readonly (readonly [name: string, paint: (typeof thingIcons)[string] | undefined])[]) {
  const seen = new Map<string, string>();
  const found: string[] = [];
  // A `Map` keeps one painter for each name, that of the last row, so rows with equal names are
  // not compared with each other.
  for (const [name, paint] of new Map(rows.map(([name, paint]) => [name.replace(/^神圣·/, ''), paint]))) {
    // Hashing the pixels finds equal pictures even when they come from different painter
    // functions.
    const look = paint ? createHash('sha1').update(picture(paint, 24).data()).digest('hex') : 'nothing';
    // The first missing picture reads "looks like nothing"; a later one names the entry before it
    // that had none.
    if (!paint || seen.has(look)) found.push(`${name} looks like ${seen.get(look) ?? look}`);
    seen.set(look, name);
  }
  return found;
}

it('lets nobody take one thing or skill for another by its picture', () => {
  expect(alike(items.map(({ name1, displayId }) => [name1, thingIcons[displayId]]))).toEqual([]);
  expect(alike(skills.map(({ id, name }) => [name, skillIcons[id]]))).toEqual([]);
});

it('has an icon of its own for each window in the bar', () => {
  const bar = openings.filter(({ type }) => type === BAR);
  const icons = bar.map(({ mid, name }) => {
    // A window without an icon throws here, which fails the test before any pictures are compared.
    const { size, paint } = windowIcons[`btn_menu_${mid}`];
    return [`${name}`, (pen: Pen) => paint(pen, ...size)] as const;
  });
  expect(alike(icons)).toEqual([]);
});
