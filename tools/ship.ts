import { appendFileSync, cpSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { build as bundle } from 'vite';
import { build } from './build';

/**
 * Makes `dist/`, which any static web server can offer: the client, its interface packages and its settings.
 * `--realm` adds the practice realm's content, for trying it without a resource tree of one's own.
 */
const OUT = 'dist';
const FONT_LICENSE = 'node_modules/@fontsource-variable/noto-sans-sc/LICENSE';
const withRealm = process.argv.includes('--realm');

if (!(await build({ content: withRealm }))) process.exit(1);
const license = { fileName: 'licenses.md' };
/** What a browser kept of an older release isn't used any more. */
const stamp = `${Math.round(Date.now() / 1000)}`;
await bundle({
  build: { outDir: OUT, emptyOutDir: true, reportCompressedSize: false, license },
  plugins: [
    {
      name: 'stamp',
      transformIndexHtml: () => [{ tag: 'script', children: `globalThis.CDN_VERSION ??= '${stamp}'` }],
    },
  ],
  logLevel: 'error',
});
// The list names what stands in the scripts; letters come as files of their own.
appendFileSync(`${OUT}/${license.fileName}`, `\n## Noto Sans SC\n\n${readFileSync(FONT_LICENSE, 'utf8')}`);
const resources = withRealm ? 'res' : 'res/gui';
cpSync(resources, `${OUT}/${resources}`, { recursive: true, filter: (path) => !path.includes('.built') });
writeFileSync(`${OUT}/res/ver.json`, JSON.stringify({ _: stamp }));
const scripts = readdirSync(`${OUT}/assets`).filter((name) => name.endsWith('.js'));
const packed = scripts.reduce((sum, name) => sum + gzipSync(readFileSync(`${OUT}/assets/${name}`)).length, 0);
console.log(`${OUT}/ is ready; its scripts are ${Math.round(packed / 1024)} kB packed`);
