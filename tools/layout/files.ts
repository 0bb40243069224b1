import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

/** Writes a file whole or not at all, and only when it says something new, so that watchers stay calm. */
export function writeIfChanged(path: string, content: string | Buffer): boolean {
  const next = Buffer.from(content as string);
  try {
    if (readFileSync(path).equals(next)) return false;
  } catch {
    mkdirSync(dirname(path), { recursive: true });
  }
  const draft = `${path}.${process.pid}.tmp`;
  writeFileSync(draft, next);
  renameSync(draft, path);
  return true;
}
