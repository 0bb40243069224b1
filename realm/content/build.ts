import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname, resolve } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { createCanvas } from '@napi-rs/canvas';
import { strToU8, zipSync } from 'fflate';
import { writeIfChanged } from '../../tools/layout/files';
import { writeActivityIcons } from './icons/activities';
import { mapPlans } from './maps/plan';
import { writeSounds } from './sounds';
import { buildTables, interfaceTexts } from './tables';

const ROOT = 'res';
/** Notes from which sources the folders beside it were made. */
const MARKS = `${ROOT}/.built`;

/** Builds the practice realm's part of the resource tree. Pictures are drawn anew only when their painters changed. */
export async function buildContent(port = 5173): Promise<void> {
  const started = performance.now();
  const archive = zipSync({
    'GlobalConfig.json': [strToU8(JSON.stringify(buildTables())), { mtime: '2026-01-01' }],
  });
  writeIfChanged(`${ROOT}/config/GlobalConfig.cfg`, Buffer.from(archive));
  writeIfChanged(`${ROOT}/config/lang.json`, JSON.stringify(interfaceTexts()));
  writeIfChanged(`${ROOT}/servers.json`, JSON.stringify([['练习服 · 雾岭', `127.0.0.1,${port},s1`]]));
  writeIfChanged(`${ROOT}/ver.json`, '{"_":1}');
  await Promise.all([
    once('figures', 'atlas/body', ['figures/catalog.ts', 'sheets.ts'], () => share('figures', 7)),
    once('effects', 'atlas/effect', ['effects/index.ts', 'sheets.ts'], () => {
      plainShadow();
      return share('effects', 3);
    }),
    once('scene', 'scene', ['maps/write.ts'], async () => {
      await Promise.all(mapPlans().map(({ id }) => paint('map', `${id}`)));
    }),
    once('image', 'image', ['icons/index.ts'], () => paint('icons')),
    once('brought', 'image/item', ['icons/brought.ts'], () => paint('brought')),
    once('activities', 'image/ui/main_icon', ['icons/activities.ts'], () => writeActivityIcons(ROOT)),
    once('sound', 'sound', ['sounds/index.ts'], () => writeSounds(ROOT)),
  ]);
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

/** Thousands of sheets: processes of their own share the work. */
async function share(job: string, most: number): Promise<void> {
  const parts = Math.min(Math.max(availableParallelism() - 1, 1), most);
  await Promise.all(Array.from({ length: parts }, (_, part) => paint(job, `${part}`, `${parts}`)));
}

function paint(...job: string[]): Promise<void> {
  return new Promise((done, fail) => {
    const options = ['--import', 'tsx', `${import.meta.dirname}/paint.ts`, ROOT, ...job];
    spawn(process.execPath, options, { stdio: 'inherit' })
      .on('error', fail)
      .on('exit', (code) => (code === 0 ? done() : fail(new Error(`painting ${job} ended with ${code}`))));
  });
}

/** A mark of some sources and of all that they import, types aside. */
function stateOf(entries: readonly string[]): string {
  const sources = new Set(entries.map((entry) => resolve(import.meta.dirname, entry)));
  const hash = createHash('sha1');
  for (const source of sources) {
    const text = readFileSync(source, 'utf8');
    hash.update(text);
    for (const [, path] of text.matchAll(/^(?:import|export|\}) (?!type ).*from '(\.[^']*)';$/gm)) {
      const file = resolve(dirname(source), path);
      sources.add(existsSync(`${file}.ts`) ? `${file}.ts` : `${file}/index.ts`);
    }
  }
  return hash.digest('hex');
}

/** Runs a step that fills a folder of the resource tree, unless it ran before with the same sources and its results are there. */
async function once(
  name: string,
  folder: string,
  sources: readonly string[],
  run: () => void | Promise<void>,
): Promise<void> {
  const mark = `${MARKS}/${name}`;
  const state = stateOf(sources);
  const isDone = () =>
    existsSync(mark) && readFileSync(mark, 'utf8') === state && existsSync(`${ROOT}/${folder}`);
  if (isDone()) return;
  mkdirSync(MARKS, { recursive: true });
  const lock = `${mark}.lock`;
  // Another build may be at it already.
  while (!takeLock(lock)) {
    await sleep(200);
    if (isDone()) return;
  }
  try {
    if (isDone()) return;
    await run();
    writeIfChanged(mark, state);
  } finally {
    rmSync(lock, { force: true });
  }
}

/** False while another living process holds it. */
function takeLock(path: string): boolean {
  try {
    writeFileSync(path, `${process.pid}`, { flag: 'wx' });
    return true;
  } catch {
    try {
      process.kill(Number(readFileSync(path, 'utf8')), 0);
    } catch {
      rmSync(path, { force: true });
    }
    return false;
  }
}

function plainShadow(): void {
  const canvas = createCanvas(64, 30);
  const pen = canvas.getContext('2d');
  const soft = pen.createRadialGradient(32, 32, 2, 32, 32, 30);
  soft.addColorStop(0, 'rgba(0,0,0,0.5)');
  soft.addColorStop(1, 'rgba(0,0,0,0)');
  pen.scale(1, 0.47);
  pen.fillStyle = soft;
  pen.fillRect(0, 0, 64, 64);
  writeIfChanged(`${ROOT}/atlas/effect/0/0.png`, canvas.toBuffer('image/png'));
}
