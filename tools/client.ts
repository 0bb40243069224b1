import { existsSync } from 'node:fs';
import { build, type InlineConfig, type Plugin } from 'vite';
import { runIfChanged } from './sources';

/** The client is built again when one of these files or folders has changed. */
const SOURCES = ['src', 'tools/gallery', 'index.html', 'gallery.html', 'vite.config.ts', 'package-lock.json'];

/**
 * Adds a module to the game's page. It runs before the client starts and shares the client's modules, so that tests
 * and tools can control the client through it.
 */
export const addDriver = (module: string): Plugin => ({
  name: 'driver',
  transformIndexHtml: {
    order: 'pre',
    handler(_html, { path }) {
      if (path !== '/index.html') return [];
      return [{ tag: 'script', attrs: { type: 'module', src: module }, injectTo: 'head-prepend' }];
    },
  },
});

/** Builds the client into a cache folder, unless it is there and no source has changed. Returns the folder. */
async function buildInCache(name: string, options: InlineConfig): Promise<string> {
  const outDir = `node_modules/.cache/${name}`;
  await runIfChanged({
    recordPath: `${outDir}.json`,
    sources: SOURCES,
    isStillThere: () => existsSync(`${outDir}/index.html`),
    async run() {
      const buildOptions = { outDir, emptyOutDir: true, reportCompressedSize: false, ...options.build };
      await build({ ...options, build: buildOptions, logLevel: 'error' });
      return true;
    },
  });
  return outDir;
}

/** Builds the client as players get it. Returns its folder. */
export const buildDelivered = (): Promise<string> => buildInCache('delivered', {});

/**
 * Builds the client for tests and screenshots, together with the component gallery. `playerIn` controls the player in the
 * game's page. Returns the folder.
 */
export const buildDriven = (): Promise<string> =>
  buildInCache('driven', {
    build: { minify: false, rolldownOptions: { input: ['index.html', 'gallery.html'] } },
    plugins: [addDriver('/tools/gallery/driver.ts')],
  });
