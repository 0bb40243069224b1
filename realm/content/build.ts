import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  cpSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { availableParallelism, freemem } from 'node:os';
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
/** What was painted, by the state of its sources, and how much of each step. */
const STORE = 'node_modules/.cache/painted';
const KEPT = 4;
const CORES = Math.max(availableParallelism() - 1, 1);
/** Memory that must be free for one more painter. */
const ROOM = 1.5e9;
/** Painters at work: each takes a core, and most of a gigabyte. */
let busy = 0;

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
    once('figures', 'atlas/body', ['figures/catalog.ts', 'sheets.ts'], (root) => share(root, 'figures', 7)),
    once('effects', 'atlas/effect', ['effects/index.ts', 'sheets.ts'], (root) => {
      plainShadow(root);
      return share(root, 'effects', 3);
    }),
    once('scene', 'scene', ['maps/write.ts'], async (root) => {
      await Promise.all(mapPlans().map(({ id }) => paint(root, 'map', `${id}`)));
    }),
    once('image', 'image', ['icons/index.ts'], (root) => paint(root, 'icons')),
    once('brought', 'image/item', ['icons/brought.ts'], (root) => paint(root, 'brought')),
    once('activities', 'image/ui/main_icon', ['icons/activities.ts'], (root) => writeActivityIcons(root)),
    once('sound', 'sound', ['sounds/index.ts'], (root) => writeSounds(root)),
  ]);
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

/** Thousands of sheets: processes of their own share the work. */
async function share(root: string, job: string, most: number): Promise<void> {
  const parts = Math.min(CORES, most);
  await Promise.all(Array.from({ length: parts }, (_, part) => paint(root, job, `${part}`, `${parts}`)));
}

async function paint(root: string, ...job: string[]): Promise<void> {
  while (busy >= CORES || (busy > 0 && freemem() < ROOM)) await sleep(100);
  busy++;
  const options = ['--import', 'tsx', `${import.meta.dirname}/paint.ts`, root, ...job];
  const code = await new Promise((done, fail) => {
    spawn(process.execPath, options, { stdio: 'inherit' }).on('error', fail).on('exit', done);
  });
  busy--;
  if (code !== 0) throw new Error(`painting ${job} ended with ${code}`);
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

/**
 * Brings what a step paints into the resource tree, unless it came from the same sources before. All that was painted
 * is kept for a while: turning to another branch and back paints nothing anew.
 */
async function once(
  name: string,
  folder: string,
  sources: readonly string[],
  run: (root: string) => unknown,
): Promise<void> {
  const mark = `${MARKS}/${name}`;
  const state = stateOf(sources);
  if (existsSync(mark) && readFileSync(mark, 'utf8') === state && existsSync(`${ROOT}/${folder}`)) return;
  const kept = `${STORE}/${name}-${state}`;
  const draft = `${kept}.draft`;
  const lock = `${kept}.lock`;
  mkdirSync(STORE, { recursive: true });
  while (!existsSync(kept)) {
    // Another build may be at it already.
    if (!takeLock(lock)) {
      await sleep(200);
      continue;
    }
    try {
      rmSync(draft, { recursive: true, force: true });
      await run(draft);
      renameSync(draft, kept);
      forgetOld(name);
    } finally {
      rmSync(lock, { force: true });
    }
  }
  cpSync(kept, ROOT, { recursive: true });
  writeIfChanged(mark, state);
}

function forgetOld(name: string): void {
  const ageOf = (one: string) => statSync(`${STORE}/${one}`).mtimeMs;
  const kept = readdirSync(STORE).filter((one) => one.startsWith(`${name}-`) && !one.includes('.'));
  for (const one of kept.sort((a, b) => ageOf(b) - ageOf(a)).slice(KEPT))
    rmSync(`${STORE}/${one}`, { recursive: true, force: true });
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

function plainShadow(root: string): void {
  const canvas = createCanvas(64, 30);
  const pen = canvas.getContext('2d');
  const soft = pen.createRadialGradient(32, 32, 2, 32, 32, 30);
  soft.addColorStop(0, 'rgba(0,0,0,0.5)');
  soft.addColorStop(1, 'rgba(0,0,0,0)');
  pen.scale(1, 0.47);
  pen.fillStyle = soft;
  pen.fillRect(0, 0, 64, 64);
  writeIfChanged(`${root}/atlas/effect/0/0.png`, canvas.toBuffer('image/png'));
}
