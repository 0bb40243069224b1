import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  test: {
    // What tests say is only of use where one fails.
    silent: 'passed-only',
    projects: [
      {
        // One file instead of seven hundred: each test file loads the renderer anew.
        resolve: {
          alias: [{ find: /^pixi\.js(\/.*)?$/, replacement: resolve('node_modules/pixi.js/dist/pixi.mjs') }],
        },
        test: {
          name: 'node',
          pool: 'threads',
          include: ['drawing/**/*.test.ts', 'src/**/*.test.ts', 'realm/**/*.test.ts', 'tools/**/*.test.ts'],
          setupFiles: ['tests/setup.ts'],
          environment: 'node',
          // A loaded machine takes its time; only what hangs is to fail.
          testTimeout: 30_000,
        },
      },
      {
        test: {
          name: 'browser',
          include: ['tests/browser/**/*.test.ts'],
          globalSetup: ['tests/browser/build.ts'],
          environment: 'node',
          // A whole game runs in there, with people who do as they like.
          retry: 2,
          testTimeout: 60_000,
          hookTimeout: 60_000,
          // Drawing without a graphics card takes two cores for each.
          maxWorkers: Math.min(4, Math.ceil(availableParallelism() / 2)),
        },
      },
    ],
  },
});
