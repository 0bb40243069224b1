import { defineConfig } from 'vite';

export default defineConfig({
  // The resource tree is served as it is and never bundled.
  publicDir: false,
  base: './',
  build: { target: 'es2022', chunkSizeWarningLimit: 2000 },
  server: { watch: { ignored: ['**/shots/**', '**/node_modules/**', '**/realm/server/data/**'] } },
});
