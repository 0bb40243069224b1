/// <reference types="vite/types/importMeta.d.ts" />
import * as play from './play';

/** All that the client's modules export, by name, for code that runs in its page. */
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

/** For a page built in one piece, whose modules can't be imported any more. */
export type DrivenWindow = Window & { play: typeof play; client: typeof client };
Object.assign(window, { play, client });
