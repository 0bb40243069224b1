import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { writeIfChanged } from './layout/files';

/** Finds the paths in a file's imports and exports, except for imports of types. */
const IMPORTED_PATHS = /^(?:import|export|\}) (?!type ).*from '(\.[^']*)';$/gm;

/** A hash of the contents of some files and folders. Missing ones and tests are ignored. */
export function hashOf(paths: readonly string[]): string {
  const hash = createHash('sha1');
  const add = (path: string) => {
    if (!statSync(path).isDirectory()) {
      hash.update(path).update(readFileSync(path));
      return;
    }
    const names = readdirSync(path).filter((name) => !name.endsWith('.test.ts'));
    for (const name of names.sort()) add(`${path}/${name}`);
  };
  for (const path of paths) {
    if (existsSync(path)) add(path);
  }
  return hash.digest('hex');
}

/** A hash of some source files and of all files that they import, directly or through others. */
export function hashWithImports(entries: readonly string[]): string {
  // The loop also visits the files that are added to the set while it runs.
  const sources = new Set(entries.map((entry) => resolve(entry)));
  const hash = createHash('sha1');
  for (const source of sources) {
    const text = readFileSync(source, 'utf8');
    hash.update(text);
    for (const [, path] of text.matchAll(IMPORTED_PATHS)) {
      const file = resolve(dirname(source), path);
      sources.add(existsSync(`${file}.ts`) ? `${file}.ts` : `${file}/index.ts`);
    }
  }
  return hash.digest('hex');
}

interface BuildStep<Result> {
  /** The file that remembers the last result and the hash of its sources. */
  recordPath: string;
  /** Files and folders that the result depends on. */
  sources: readonly string[];
  /** Whether everything that the step built last time still exists. */
  isStillThere(result: Result): boolean;
  /** Builds. Returns `null` when it failed; then the step runs again next time. */
  run(): Promise<Result | null>;
}

/** Runs a build step if its sources have changed or its results are missing. Otherwise returns the last result. */
export async function runIfChanged<Result>(step: BuildStep<Result>): Promise<Result | null> {
  const { recordPath, sources, isStillThere, run } = step;
  const state = hashOf(sources);
  const last = existsSync(recordPath) ? JSON.parse(readFileSync(recordPath, 'utf8')) : null;
  if (last?.state === state && isStillThere(last.result)) return last.result;
  const result = await run();
  if (result !== null) writeIfChanged(recordPath, JSON.stringify({ state, result }));
  return result;
}
