import { appendFileSync, cpSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { gzipSync } from 'node:zlib';
import { build as bundle, type Plugin } from 'vite';
import { build } from './build';

const LICENSE_FILE = 'licenses.md';
const FONT_LICENSE = 'node_modules/@fontsource-variable/noto-sans-sc/LICENSE';

/** Writes into the page which version it has, and where the layouts of this version are. */
const stampRelease = (version: string, layoutFolder: string): Plugin => ({
  name: 'release',
  transformIndexHtml() {
    const children = `globalThis.CDN_VERSION ??= '${version}'; globalThis.layoutFolder = '${layoutFolder}'`;
    return [{ tag: 'script', children }];
  },
});

/** Size of all scripts of the release after compression, in bytes. */
function measureScripts(outDir: string): number {
  const scripts = readdirSync(`${outDir}/assets`).filter((name) => name.endsWith('.js'));
  return scripts.reduce((sum, name) => sum + gzipSync(readFileSync(`${outDir}/assets/${name}`)).length, 0);
}

/** Adds the resources of the practice server to a release. */
function copyPracticeContent(outDir: string, version: string): void {
  const isContent = (path: string) => !['gui', '.built'].includes(basename(path));
  cpSync('res', `${outDir}/res`, { recursive: true, filter: isContent });
  writeFileSync(`${outDir}/res/ver.json`, JSON.stringify({ _: version }));
}

interface ReleaseOptions {
  outDir?: string;
  /** Whether the resources of the practice server are added. */
  withPracticeContent?: boolean;
}

/**
 * Builds a release, which any static web server can serve: the client and its interface packages. These are in a folder
 * that no other release uses, so that an open page still finds its own layouts after the next release. Returns false when
 * a layout has a mistake.
 */
export async function ship({
  outDir = 'dist',
  withPracticeContent = false,
}: ReleaseOptions = {}): Promise<boolean> {
  if (!(await build({ content: withPracticeContent }))) return false;
  const version = `${Math.round(Date.now() / 1000)}`;
  const layoutFolder = `res/gui/${version}/`;
  const license = { fileName: LICENSE_FILE };
  await bundle({
    build: { outDir, emptyOutDir: true, reportCompressedSize: false, license },
    plugins: [stampRelease(version, layoutFolder)],
    logLevel: 'error',
  });
  // The bundler lists only the licenses of scripts.
  appendFileSync(`${outDir}/${LICENSE_FILE}`, `\n## Noto Sans SC\n\n${readFileSync(FONT_LICENSE, 'utf8')}`);
  cpSync('res/gui', `${outDir}/${layoutFolder}`, { recursive: true });
  if (withPracticeContent) copyPracticeContent(outDir, version);
  console.log(`${outDir}/ is ready; its scripts are ${Math.round(measureScripts(outDir) / 1024)} kB packed`);
  return true;
}

// Started as a program: `tsx tools/ship.ts [--realm]`.
if (process.argv[1]?.endsWith('ship.ts')) {
  const isShipped = await ship({ withPracticeContent: process.argv.includes('--realm') });
  if (!isShipped) process.exit(1);
}
