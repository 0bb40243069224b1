import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { expect, it } from 'vitest';

/** The floors of each house, from the ground up; what is built from layouts belongs to the toolkit. */
const HOUSES: Record<string, string[]> = {
  '': ['src', 'drawing', 'layouts', 'realm'],
  src: 'engine toolkit,gen core net grid model figures world play ui features app'.split(' '),
  'realm/server': ['base', 'world', 'features'],
};

/**
 * Types that lead back to who imports them: what is sent needs a client, minds are the world's own, and the own
 * player and the map see each other through one hub.
 */
const LEAD_BACK = [
  'base/bag imports base/Client',
  'world/minds imports world/World',
  'world/BaseSceneManager imports world/PlayerMyself',
  'world/BaseSceneManager imports world/SceneAssets',
];

type Import = readonly [from: string, to: string];

const say = ([from, to]: Import) => `${from} imports ${to}`;

/** The files of a folder, but for its tests. */
const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.ts') && !file.endsWith('.test.ts'),
  );

/** Which files of a folder import which others, be it a type; tests may import what they like. */
const importsIn = (house: string, folders = ['']): Import[] =>
  folders
    .flatMap((folder) => filesIn(join(house, folder)).map((file) => posix.join(folder, file)))
    .flatMap((file) => {
      const text = readFileSync(join(house, file), 'utf8');
      const targets = text.matchAll(/\b(?:from |import |import\()'(\.[^']+)'/g);
      const from = file.replace(/(\/index)?\.ts$/, '');
      return [...targets].map(([, to]) => [from, posix.join(posix.dirname(file), to)] as const);
    })
    .filter(([, to]) => !to.startsWith('..'));

const topOf = (path: string) => path.split('/')[0];

it.each(Object.entries(HOUSES))('in "%s" imports lead to the same floor or a lower one', (house, floors) => {
  const floorOf = (path: string) => {
    const floor = floors.findIndex((names) => names.split(',').includes(topOf(path)));
    // What isn't on the list stands on top.
    return floor < 0 ? floors.length : floor;
  };
  // Beside the product's folders lie many that aren't its own.
  const imports = house
    ? importsIn(house)
    : importsIn('', floors).filter(([, to]) => floors.includes(topOf(to)));
  expect(imports.filter(([from, to]) => floorOf(to) > floorOf(from)).map(say)).toEqual([]);
});

it.each(['src', 'drawing', 'layouts', 'realm/content', 'realm/server'])(
  'no imports of %s lead in a circle',
  (house) => {
    let left = importsIn(house).filter((one) => !LEAD_BACK.includes(say(one)));
    expect(left).not.toEqual([]);
    // Whoever imports nothing, or is imported by nobody, is in no circle.
    for (let before = 0; before !== left.length; ) {
      before = left.length;
      const [from, to] = [new Set(left.map(([one]) => one)), new Set(left.map(([, one]) => one))];
      left = left.filter(([one, other]) => to.has(one) && from.has(other));
    }
    expect(left.map(say)).toEqual([]);
  },
);

it('features need each other in one direction only', () => {
  const pairs = importsIn('src/features')
    .map(([from, to]) => [topOf(from), topOf(to)])
    .filter(([one, other]) => one !== other)
    .map((pair) => pair.join(' needs '));
  const both = [...new Set(pairs)].filter((pair) => pairs.includes(pair.split(' ').reverse().join(' ')));
  expect(both).toEqual([]);
});

it.each(['src', 'realm/server'])('lists in packets for "%s" are no longer than what came', (house) => {
  // `readList` grows with what it reads: a broken count costs no memory.
  const early = filesIn(house).filter((file) => {
    const text = readFileSync(join(house, file), 'utf8');
    const lengths = [...text.matchAll(/Array\.from\(\{ length: ([^}]+) \}/g)].map(([, length]) => length);
    return lengths.some((length) => length.includes('.read') || text.includes(` ${length} = payload.read`));
  });
  expect(early).toEqual([]);
});

it('no pattern looks behind: phones of a few years ago would refuse the whole script', () => {
  const looksBehind = (file: string) => /\(\?<[=!]/.test(readFileSync(join('src', file), 'utf8'));
  expect(filesIn('src').filter(looksBehind)).toEqual([]);
});
