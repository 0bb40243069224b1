import { existsSync } from 'node:fs';
import { build } from 'vite';
import type { TestProject } from 'vitest/node';
import { serveBuilt } from '../../tools/serve';

declare module 'vitest' {
  export interface ProvidedContext {
    /** Where the built client and the practice realm answer. */
    address: string;
  }
}

/** Builds the client as it is delivered, with the component page beside it, and serves both. */
export default async function serve(project: TestProject): Promise<() => Promise<void>> {
  const outDir = 'node_modules/.cache/client';
  const input = ['gallery.html', ...(existsSync('src/app/main.ts') ? ['index.html'] : [])];
  await build({ build: { outDir, emptyOutDir: true, rollupOptions: { input } }, logLevel: 'error' });
  const { address, close } = await serveBuilt(outDir);
  project.provide('address', address);
  return close;
}
