import { existsSync } from 'node:fs';
import { build, type Plugin } from 'vite';
import { unlessDone } from './sources';

/** Lets the page be driven from outside: a module of its own that shares the client's. */
export const drivenBy = (module: string): Plugin => ({
  name: 'driven',
  transformIndexHtml: {
    order: 'pre',
    handler: (_html, { path }) =>
      path === '/index.html'
        ? [{ tag: 'script', attrs: { type: 'module', src: module }, injectTo: 'body' }]
        : [],
  },
});

const DRIVEN = 'node_modules/.cache/driven';
const SOURCES = ['src', 'tools/gallery', 'index.html', 'gallery.html', 'vite.config.ts', 'package-lock.json'];

/** The client in one piece, with `play` in its page and the component page beside it; returns its folder. */
export async function buildDriven(): Promise<string> {
  const isThere = () => existsSync(`${DRIVEN}/index.html`);
  await unlessDone('node_modules/.cache/driven.json', SOURCES, isThere, async () => {
    const input = ['index.html', 'gallery.html'];
    await build({
      build: {
        outDir: DRIVEN,
        emptyOutDir: true,
        minify: false,
        reportCompressedSize: false,
        rolldownOptions: { input },
      },
      plugins: [drivenBy('/tools/gallery/driver.ts')],
      logLevel: 'error',
    });
    return true;
  });
  return DRIVEN;
}
