import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { writeIfChanged } from './layout/files';

/** A mark of all that stands in some files and folders: it changes with any of them. */
export function stateOf(paths: readonly string[]): string {
  const hash = createHash('sha1');
  const add = (path: string) => {
    if (!statSync(path).isDirectory()) hash.update(path).update(readFileSync(path));
    else for (const name of readdirSync(path).sort()) if (!name.endsWith('.test.ts')) add(`${path}/${name}`);
  };
  paths.filter((path) => existsSync(path)).forEach(add);
  return hash.digest('hex');
}

/** A mark of some source files and of all that they import, types aside. */
export function stateWithImports(entries: readonly string[]): string {
  const sources = new Set(entries.map((entry) => resolve(entry)));
  const hash = createHash('sha1');
  for (const source of sources) {
    const text = readFileSync(source, 'utf8');
    hash.update(text);
    for (const [, path] of text.matchAll(/^(?:import|export|\}) (?!type ).*from '(\.[^']*)';$/gm)) {
      const file = resolve(dirname(source), path);
      sources.add(existsSync(`${file}.ts`) ? `${file}.ts` : `${file}/index.ts`);
    }
  }
  return hash.digest('hex');
}

/**
 * Runs a build step unless it ran before with the same sources and its results are still there. What a step
 * answers is kept in `mark`; one that answers nothing has failed, and runs again the next time.
 */
export async function unlessDone<T>(
  mark: string,
  sources: readonly string[],
  isThere: (result: T) => boolean,
  run: () => Promise<T | null>,
): Promise<T | null> {
  const state = stateOf(sources);
  const done = existsSync(mark) ? JSON.parse(readFileSync(mark, 'utf8')) : null;
  if (done?.state === state && isThere(done.result)) return done.result;
  const result = await run();
  if (result !== null) writeIfChanged(mark, JSON.stringify({ state, result }));
  return result;
}
