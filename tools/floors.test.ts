import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { expect, it } from 'vitest';

/** The floors of each house, from the ground up; what is built from layouts belongs to the toolkit. */
const HOUSES: Record<string, string[]> = {
  src: 'engine toolkit,gen core net grid model figures world play ui features app'.split(' '),
  'realm/server': ['base', 'world', 'features'],
};

/** Which files of a folder import which others, be it a type; tests may import what they like. */
const importsIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .flatMap((file) => {
      const text = readFileSync(join(folder, file), 'utf8');
      const targets = text.matchAll(/\b(?:from |import |import\()'(\.[^']+)'/g);
      return [...targets].map(([, to]) => [file, posix.join(posix.dirname(file), to)] as const);
    })
    .filter(([, to]) => !to.startsWith('..'));

const topOf = (path: string) => path.split('/')[0];

it.each(Object.entries(HOUSES))('in %s imports lead to the same floor or a lower one', (house, floors) => {
  const floorOf = (path: string) => {
    const floor = floors.findIndex((names) => names.split(',').includes(topOf(path)));
    // What isn't on the list stands on top.
    return floor < 0 ? floors.length : floor;
  };
  const up = importsIn(house).filter(([from, to]) => floorOf(to) > floorOf(from));
  expect(up.map((pair) => pair.join(' imports '))).toEqual([]);
});

it('features need each other in one direction only', () => {
  const pairs = importsIn('src/features')
    .map(([from, to]) => [topOf(from), topOf(to)])
    .filter(([one, other]) => one !== other)
    .map((pair) => pair.join(' needs '));
  const both = [...new Set(pairs)].filter((pair) => pairs.includes(pair.split(' ').reverse().join(' ')));
  expect(both).toEqual([]);
});
