import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { picture } from '../../../drawing/icons/fit';
import { items } from '../tables/items';
import { skills } from '../tables/skills';
import { skillIcons } from './skills';
import { thingIcons } from './things';

/** What looks the same although the names say otherwise; what grows to another grade keeps its looks. */
function alike(rows: readonly (readonly [name: string, paint: (typeof thingIcons)[string] | undefined])[]) {
  const seen = new Map<string, string>();
  const found: string[] = [];
  for (const [name, paint] of new Map(rows.map(([name, paint]) => [name.replace(/^神圣·/, ''), paint]))) {
    const look = paint ? createHash('sha1').update(picture(paint, 24).data()).digest('hex') : 'nothing';
    if (!paint || seen.has(look)) found.push(`${name} looks like ${seen.get(look) ?? look}`);
    seen.set(look, name);
  }
  return found;
}

it('lets nobody take one thing or skill for another by its picture', () => {
  expect(alike(items.map(({ name1, displayId }) => [name1, thingIcons[displayId]]))).toEqual([]);
  expect(alike(skills.map(({ id, name }) => [name, skillIcons[id]]))).toEqual([]);
});
