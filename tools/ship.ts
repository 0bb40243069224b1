import { appendFileSync, cpSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { build as bundle, type Plugin } from 'vite';
import { build } from './build';

const OUT = 'dist';
const LICENSE_FILE = 'licenses.md';
const FONT_LICENSE = 'node_modules/@fontsource-variable/noto-sans-sc/LICENSE';

/** Puts the release's version into the page, so that browsers don't use cached resources of an older release. */
const stampVersion = (version: string): Plugin => ({
  name: 'version',
  transformIndexHtml: () => [{ tag: 'script', children: `globalThis.CDN_VERSION ??= '${version}'` }],
});

/** Size of all scripts of the release after compression, in bytes. */
function measureScripts(): number {
  const scripts = readdirSync(`${OUT}/assets`).filter((name) => name.endsWith('.js'));
  return scripts.reduce((sum, name) => sum + gzipSync(readFileSync(`${OUT}/assets/${name}`)).length, 0);
}

/**
 * Builds a release into `dist/`, which any static web server can serve: the client and its interface packages. The
 * resources of the practice server are added only if `withPracticeContent` is true. Returns false when a layout has a
 * mistake.
 */
async function ship(withPracticeContent: boolean): Promise<boolean> {
  if (!(await build({ content: withPracticeContent }))) return false;
  const version = `${Math.round(Date.now() / 1000)}`;
  const license = { fileName: LICENSE_FILE };
  await bundle({
    build: { outDir: OUT, emptyOutDir: true, reportCompressedSize: false, license },
    plugins: [stampVersion(version)],
    logLevel: 'error',
  });
  // The bundler lists only the licenses of scripts.
  appendFileSync(`${OUT}/${LICENSE_FILE}`, `\n## Noto Sans SC\n\n${readFileSync(FONT_LICENSE, 'utf8')}`);
  const resources = withPracticeContent ? 'res' : 'res/gui';
  cpSync(resources, `${OUT}/${resources}`, { recursive: true, filter: (path) => !path.includes('.built') });
  writeFileSync(`${OUT}/res/ver.json`, JSON.stringify({ _: version }));
  console.log(`${OUT}/ is ready; its scripts are ${Math.round(measureScripts() / 1024)} kB packed`);
  return true;
}

const isShipped = await ship(process.argv.includes('--realm'));
if (!isShipped) process.exit(1);
