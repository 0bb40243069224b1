import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/**
 * Writes a file, unless it has this content already. So programs that watch the file notice only real changes. Returns
 * whether the file was written.
 */
export function writeIfChanged(path: string, content: string | Buffer): boolean {
  const next = Buffer.from(content as string);
  try {
    if (readFileSync(path).equals(next)) return false;
  } catch {
    mkdirSync(dirname(path), { recursive: true });
  }
  // Writing takes time, renaming doesn't: nobody can read a file that is only half written.
  const draft = `${path}.${process.pid}.tmp`;
  writeFileSync(draft, next);
  renameSync(draft, path);
  return true;
}
