import { readdirSync, readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

/** The address of the component that a generated class stands for in a file: classes of two packages can share a name. */
function addressOf(binder: string, source: string): string {
  const imports = [...source.matchAll(/import (?:type )?\{([^}]*)\} from '[^']*\/gen\/(\w+)'/g)];
  const found = imports.find(([, names]) => names.split(/[\s,]+/).includes(binder));
  return `${found?.[2]}/${binder.replace('UI_', '')}`;
}

/** Removes the comments, because they may contain examples of code. */
const withoutComments = (source: string) => source.replace(/^\s*\/?\*.*|(^|\s)\/\/.*/gm, '');

it('each class that extends a component is bound to it, and the types know each bound class', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' });
  const sources = files
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts') && !file.startsWith('gen'))
    .map((file) => withoutComments(readFileSync(`src/${file}`, 'utf8')));
  /** Finds pairs of a generated class and the class that extends it. */
  const find = (pattern: RegExp) => {
    const pairs = sources.flatMap((source) =>
      [...source.matchAll(pattern)]
        .filter(([, binder, extension]) => binder !== 'URL' && binder !== extension)
        .map(([, binder, extension]) => `${addressOf(binder, source)}: ${extension}`),
    );
    return [...new Set(pairs)].sort();
  };
  const bound = find(/(?:Packages\.bind|makePart)\(\s*(\w+)(?:\.URL)?,\s*(\w+),?\s*\)/g);
  expect(bound.length).toBeGreaterThan(0);
  expect(find(/^ {4}\[(\w+)\.URL\]: (\w+);$/gm)).toEqual(bound);
});
