import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, expect, it, vi } from 'vitest';

beforeEach(() => vi.resetModules());

const root = join(import.meta.dirname, '..');
const modules = ['figures', 'world', 'play'].flatMap((folder) =>
  readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => `${folder}/${name}`),
);

// Figures, the map and the fights need each other. A base class that imports its way back to a class built
// on it only works as long as nobody imports them in another order.
it.each(modules)(
  '%s can be the first that is loaded',
  async (name) => {
    await expect(import(join(root, name))).resolves.toBeDefined();
  },
  30_000,
);
