import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // Console output is shown only for tests that fail.
    silent: 'passed-only',
    projects: [
      {
        // Each test file loads the renderer again. Its single bundled file loads faster than its 700 modules.
        resolve: {
          alias: [{ find: /^pixi\.js(\/.*)?$/, replacement: resolve('node_modules/pixi.js/dist/pixi.mjs') }],
        },
        test: {
          name: 'node',
          pool: 'threads',
          include: ['drawing/**/*.test.ts', 'src/**/*.test.ts', 'realm/**/*.test.ts', 'tools/**/*.test.ts'],
          globalSetup: ['tests/layouts.ts'],
          setupFiles: ['tests/setup.ts'],
          environment: 'node',
          sequence: { groupOrder: 0 },
          // Long enough for a busy machine: only a test that hangs should fail.
          testTimeout: 30_000,
        },
      },
      {
        test: {
          name: 'browser',
          include: ['tests/browser/**/*.test.ts'],
          globalSetup: ['tests/browser/build.ts'],
          environment: 'node',
          // After the unit tests: the browser needs the whole machine.
          sequence: { groupOrder: 1 },
          // The tests play a whole game in which computer players act at random.
          retry: 2,
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 40_000, interval: 100 } },
          // Without a graphics card, each browser needs two cores for drawing.
          maxWorkers: Math.min(4, Math.ceil(availableParallelism() / 2)),
        },
      },
    ],
  },
});
