import { defineConfig } from 'vite';

export default defineConfig({
  // `res/` is no part of the bundle: operators replace its files.
  publicDir: false,
  base: './',
  // Requests for missing files get the answer 404. Otherwise, the server would send the start page.
  appType: 'mpa',
  // These libraries are prepared at the start. If the server found one later, it would reload all open pages.
  optimizeDeps: { include: ['pixi.js', 'fflate', 'js-md5'] },
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
  server: {
    watch: { ignored: ['**/res/**', '**/shots/**', '**/node_modules/**', '**/realm/server/data/**'] },
  },
});
