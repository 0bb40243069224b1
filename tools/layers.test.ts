import { readdirSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { expect, it } from 'vitest';

/**
 * The layers inside some folders, from the lowest to the highest; '' is the project's root. Names with a comma between
 * them share a layer.
 */
const LAYERS: Record<string, string[]> = {
  '': ['src', 'drawing', 'layouts', 'realm'],
  src: 'engine toolkit,gen core net grid model figures world play ui features app'.split(' '),
  'realm/server': ['base', 'world', 'features'],
};

/** Two files may import each other if one of the two imports is in this list. These imports import only types. */
const ALLOWED_IN_CIRCLES = [
  'base/bag imports base/Client',
  'world/minds imports world/World',
  'world/BaseSceneManager imports world/PlayerMyself',
  'world/BaseSceneManager imports world/SceneAssets',
];

/** Two files, as paths without `.ts` inside the folder that is checked. */
type Import = readonly [from: string, to: string];

const describeImport = ([from, to]: Import) => `${from} imports ${to}`;

const topFolderOf = (path: string) => path.split('/')[0];

/** All TypeScript files in a folder except tests, which may import everything. */
const sourcesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.ts') && !file.endsWith('.test.ts'),
  );

/** The imports of one file, imports of types included. `file` is a path inside `folder`. */
function importsOf(folder: string, file: string): Import[] {
  const text = readFileSync(join(folder, file), 'utf8');
  const paths = text.matchAll(/\b(?:from |import |import\()'(\.[^']+)'/g);
  const from = file.replace(/(\/index)?\.ts$/, '');
  return [...paths].map(([, path]) => [from, posix.join(posix.dirname(file), path)]);
}

/** All imports between the files of a folder. Imports from outside the folder are left out. */
const importsIn = (folder: string): Import[] =>
  sourcesIn(folder)
    .flatMap((file) => importsOf(folder, file))
    .filter(([, to]) => !to.startsWith('..'));

/** All imports between the project's own folders; the root has others that aren't sources. */
const importsBetween = (folders: readonly string[]): Import[] =>
  folders
    .flatMap((folder) => sourcesIn(folder).map((file) => posix.join(folder, file)))
    .flatMap((file) => importsOf('', file))
    .filter(([, to]) => folders.includes(topFolderOf(to)));

it.each(Object.entries(LAYERS))(
  'in "%s" files import only from their own layer or a lower one',
  (folder, layers) => {
    const layerOf = (path: string) => {
      const layer = layers.findIndex((names) => names.split(',').includes(topFolderOf(path)));
      // Files that belong to no layer may import from all layers.
      return layer < 0 ? layers.length : layer;
    };
    const imports = folder === '' ? importsBetween(layers) : importsIn(folder);
    const fromHigherLayers = imports.filter(([from, to]) => layerOf(to) > layerOf(from));
    expect(fromHigherLayers.map(describeImport)).toEqual([]);
  },
);

it.each(['src', 'drawing', 'layouts', 'realm/content', 'realm/server'])(
  'the files in %s do not import each other in a circle',
  (folder) => {
    let left = importsIn(folder).filter((one) => !ALLOWED_IN_CIRCLES.includes(describeImport(one)));
    expect(left).not.toEqual([]);
    // A file that imports nothing, or that nothing imports, is in no circle. Removing such files again and again leaves
    // only the circles.
    let previousCount = 0;
    while (previousCount !== left.length) {
      previousCount = left.length;
      const importing = new Set(left.map(([from]) => from));
      const imported = new Set(left.map(([, to]) => to));
      left = left.filter(([from, to]) => importing.has(to) && imported.has(from));
    }
    expect(left.map(describeImport)).toEqual([]);
  },
);

it('if one feature imports another, the other never imports it back', () => {
  const pairs = importsIn('src/features')
    .map(([from, to]) => [topFolderOf(from), topFolderOf(to)])
    .filter(([importing, imported]) => importing !== imported);
  const known = new Set(pairs.map(([importing, imported]) => `${importing} imports ${imported}`));
  const mutual = pairs.filter(([importing, imported]) => known.has(`${imported} imports ${importing}`));
  expect(mutual).toEqual([]);
});

it.each(['src', 'realm/server'])(
  'no file in %s reserves memory for a count that a packet states',
  (folder) => {
    // A broken packet can state any count. `readList` reads entry by entry and stops at the packet's end.
    const reserving = sourcesIn(folder).filter((file) => {
      const text = readFileSync(join(folder, file), 'utf8');
      const lengths = [...text.matchAll(/Array\.from\(\{ length: ([^}]+) \}/g)].map(([, length]) => length);
      return lengths.some((length) => length.includes('.read') || text.includes(` ${length} = payload.read`));
    });
    expect(reserving).toEqual([]);
  },
);

it('no regular expression uses lookbehind: phones of a few years ago would refuse the whole script', () => {
  const usesLookbehind = (file: string) => /\(\?<[=!]/.test(readFileSync(join('src', file), 'utf8'));
  expect(sourcesIn('src').filter(usesLookbehind)).toEqual([]);
});
