/// <reference types="vite/types/importMeta.d.ts" />
import * as play from './play';

/** Everything that the client's modules export, by name. */
const client = Object.assign(
  {},
  ...Object.values(
    import.meta.glob(
      [
        '../../src/**/*.ts',
        '!../../src/**/*.test.ts',
        '!../../src/app/main.ts',
        '!../../src/engine/node-*.ts',
      ],
      { eager: true },
    ),
  ),
) as Record<string, unknown>;

/**
 * The game's page, as tests and tools see it: they run code in it that uses `play` and `client`. They can't import the
 * client's modules, because the build joins all modules in one file.
 */
export type DrivenWindow = Window & { play: typeof play; client: typeof client };
Object.assign(window, { play, client });
