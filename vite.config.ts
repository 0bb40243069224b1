import { basename } from 'node:path';
import { defineConfig, type Plugin } from 'vite';

/** Writes into the built page which script has the features, so that the client can request it again after a failure. */
const nameFeatureScript: Plugin = {
  name: 'feature-script',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { bundle }) {
      const script = Object.values(bundle ?? {}).find(({ name }) => name === 'contribute');
      return (
        script && [{ tag: 'script', children: `globalThis.featureScript = './${basename(script.fileName)}'` }]
      );
    },
  },
};

export default defineConfig({
  // `res/` is no part of the bundle: operators replace its files.
  publicDir: false,
  base: './',
  // Requests for missing files get the answer 404. Otherwise, the server would send the start page.
  appType: 'mpa',
  plugins: [nameFeatureScript],
  // These libraries are prepared at the start. If the server found one later, it would reload all open pages.
  optimizeDeps: { include: ['pixi.js', 'fflate', 'js-md5'] },
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
  server: {
    watch: { ignored: ['**/res/**', '**/shots/**', '**/node_modules/**', '**/realm/server/data/**'] },
  },
});
