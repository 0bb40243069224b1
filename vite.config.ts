import { defineConfig } from 'vite';

export default defineConfig({
  // The resource tree is served as it is and never bundled.
  publicDir: false,
  base: './',
  // A file that isn't there is missing, not the start page.
  appType: 'mpa',
  // Known from the start: one that is found later would make open pages begin anew.
  optimizeDeps: { include: ['pixi.js', 'fflate', 'js-md5'] },
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
  server: {
    watch: { ignored: ['**/res/**', '**/shots/**', '**/node_modules/**', '**/realm/server/data/**'] },
  },
});
