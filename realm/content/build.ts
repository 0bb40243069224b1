import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { createCanvas } from '@napi-rs/canvas';
import { strToU8, zipSync } from 'fflate';
import { writeIfChanged } from '../../tools/layout/files';
import { writeIcons } from './icons';
import { paintMap } from './maps/paint';
import { type MapPlan, makeGrid, mapPlans } from './maps/plan';
import { buildTables } from './tables';

const ROOT = 'res';
const MARKS = 'node_modules/.cache/realm';
const TILE = 512;

/** Builds the practice realm's part of the resource tree. Pictures are drawn anew only when their painters changed. */
export async function buildContent(port = 5173): Promise<void> {
  const started = performance.now();
  const folder = import.meta.dirname;
  const archive = zipSync({
    'GlobalConfig.json': [strToU8(JSON.stringify(buildTables())), { mtime: '2026-01-01' }],
  });
  writeIfChanged(`${ROOT}/config/GlobalConfig.cfg`, Buffer.from(archive));
  const texts = JSON.parse(readFileSync(`${folder}/tables/texts.json`, 'utf8'));
  writeIfChanged(`${ROOT}/config/lang.json`, JSON.stringify(texts));
  writeIfChanged(`${ROOT}/servers.json`, JSON.stringify([['练习服 · 雾岭', `127.0.0.1,${port},s1`]]));
  writeIfChanged(`${ROOT}/ver.json`, '{"_":1}');
  const figures = once('atlas', [`${folder}/figures`, `${folder}/sheets.ts`], async () => {
    plainShadow();
    await paintFigures();
  });
  await once('scene', [`${folder}/maps`], () => mapPlans().forEach(writeMap));
  await once('image', [`${folder}/icons`, `${folder}/figures`], () => writeIcons(ROOT));
  await figures;
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

/** Thousands of pictures: several processes share the work. */
async function paintFigures(): Promise<void> {
  const workers = Math.min(Math.max(availableParallelism() - 1, 1), 6);
  const paint = (part: number) =>
    new Promise<void>((done, fail) => {
      const script = `${import.meta.dirname}/figures/paint.ts`;
      const options = ['--import', 'tsx', script, ROOT, `${part}`, `${workers}`];
      spawn(process.execPath, options, { stdio: 'inherit' })
        .on('error', fail)
        .on('exit', (code) => (code === 0 ? done() : fail(new Error(`painting figures ended with ${code}`))));
    });
  await Promise.all(Array.from({ length: workers }, (_, part) => paint(part)));
}

/** Runs a step that fills a folder of the resource tree, unless it ran before with the same sources and its results are there. */
async function once(name: string, sources: string[], run: () => void | Promise<void>): Promise<void> {
  const hash = createHash('sha1');
  const read = (path: string): void => {
    if (path.endsWith('.ts')) hash.update(readFileSync(path));
    else for (const file of readdirSync(path).sort()) read(`${path}/${file}`);
  };
  for (const source of sources) read(source);
  const mark = `${MARKS}/${name}-${hash.digest('hex')}`;
  if (existsSync(mark) && existsSync(`${ROOT}/${name}`)) return;
  await run();
  mkdirSync(MARKS, { recursive: true });
  writeIfChanged(mark, '');
}

function writeMap(plan: MapPlan): void {
  const path = `${ROOT}/scene/${plan.id}`;
  const grid = makeGrid(plan);
  const file = Buffer.alloc(8 + grid.length);
  file.writeUInt32LE(plan.columns, 0);
  file.writeUInt32LE(plan.rows, 4);
  file.set(grid, 8);
  writeIfChanged(`${path}/${plan.id}.wrd`, file);
  const ground = paintMap(plan);
  for (let row = 0; row * TILE < ground.height; row++) {
    for (let column = 0; column * TILE < ground.width; column++) {
      const tile = createCanvas(TILE, TILE);
      tile.getContext('2d').drawImage(ground, -column * TILE, -row * TILE);
      writeIfChanged(`${path}/tiles/${row}_${column}.jpg`, tile.toBuffer('image/jpeg', 86));
    }
  }
  const small = createCanvas(Math.round(ground.width / 8), Math.round(ground.height / 8));
  small.getContext('2d').drawImage(ground, 0, 0, small.width, small.height);
  writeIfChanged(`${path}/mini.jpg`, small.toBuffer('image/jpeg', 80));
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
