import { existsSync } from 'node:fs';
import { build, type InlineConfig, type Plugin } from 'vite';
import { unlessDone } from './sources';

/** Lets the page be driven from outside: a module of its own, there as soon as the page is, shares the client's. */
export const drivenBy = (module: string): Plugin => ({
  name: 'driven',
  transformIndexHtml: {
    order: 'pre',
    handler: (_html, { path }) =>
      path === '/index.html'
        ? [{ tag: 'script', attrs: { type: 'module', src: module }, injectTo: 'head-prepend' }]
        : [],
  },
});

const SOURCES = ['src', 'tools/gallery', 'index.html', 'gallery.html', 'vite.config.ts', 'package-lock.json'];

/** Builds the client into a folder of its own, unless it is there as the sources are now; returns that folder. */
async function buildOnce(name: string, options: InlineConfig): Promise<string> {
  const outDir = `node_modules/.cache/${name}`;
  const isThere = () => existsSync(`${outDir}/index.html`);
  await unlessDone(`${outDir}.json`, SOURCES, isThere, async () => {
    const { build: more, ...config } = options;
    const common = { outDir, emptyOutDir: true, reportCompressedSize: false };
    await build({ ...config, build: { ...common, ...more }, logLevel: 'error' });
    return true;
  });
  return outDir;
}

/** The client as players get it. */
export const buildDelivered = (): Promise<string> => buildOnce('delivered', {});

/** The client in one piece, with `play` and all its modules in its page, and the component page beside it. */
export const buildDriven = (): Promise<string> =>
  buildOnce('driven', {
    build: { minify: false, rolldownOptions: { input: ['index.html', 'gallery.html'] } },
    plugins: [drivenBy('/tools/gallery/driver.ts')],
  });
