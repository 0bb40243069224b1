import { createHash } from 'node:crypto';
import { expect, it } from 'vitest';
import { picture } from '../../../drawing/icons/fit';
import { items } from '../tables/items';
import { skills } from '../tables/skills';
import { skillIcons } from './skills';
import { thingIcons } from './things';

/** Those that look the same although their names say otherwise; one who grows to another grade keeps his looks. */
function alike(rows: readonly (readonly [name: string, paint: (typeof thingIcons)[string] | undefined])[]) {
  const seen = new Map<string, string>();
  const found: string[] = [];
  for (const [name, paint] of rows) {
    const own = name.replace(/^神圣·/, '');
    const look = paint ? createHash('sha1').update(picture(paint, 24).data()).digest('hex') : 'nothing';
    const other = seen.get(look) ?? own;
    if (other !== own || !paint) found.push(`${own} looks like ${paint ? other : look}`);
    seen.set(look, other);
  }
  return found;
}

it('lets nobody take one thing or skill for another by its picture', () => {
  expect(alike(items.map(({ name1, displayId }) => [name1, thingIcons[displayId]]))).toEqual([]);
  expect(alike(skills.map(({ id, name }) => [name, skillIcons[id]]))).toEqual([]);
});
