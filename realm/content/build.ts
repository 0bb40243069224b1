import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { createCanvas } from '@napi-rs/canvas';
import { strToU8, zipSync } from 'fflate';
import { writeIfChanged } from '../../tools/layout/files';
import { figureSheets } from './figures/catalog';
import { effectSheets } from './figures/effects';
import { writeIcons } from './icons';
import { paintMap } from './maps/paint';
import { type MapPlan, makeGrid, mapPlans } from './maps/plan';
import { writeSheet } from './sheets';
import { buildTables, texts } from './tables';

const ROOT = 'res';
const MARKS = 'node_modules/.cache/realm';
const TILE = 512;

/** Builds the practice realm's part of the resource tree. Pictures are drawn anew only when their painters changed. */
export async function buildContent(port = 5173): Promise<void> {
  const started = performance.now();
  const archive = zipSync({
    'GlobalConfig.json': [strToU8(JSON.stringify(buildTables())), { mtime: '2026-01-01' }],
  });
  writeIfChanged(`${ROOT}/config/GlobalConfig.cfg`, Buffer.from(archive));
  writeIfChanged(`${ROOT}/config/lang.json`, JSON.stringify(texts));
  writeIfChanged(`${ROOT}/servers.json`, JSON.stringify([['练习服 · 雾岭', `127.0.0.1,${port},s1`]]));
  writeIfChanged(`${ROOT}/ver.json`, '{"_":1}');
  const folder = import.meta.dirname;
  once('figures', [`${folder}/figures`, `${folder}/sheets.ts`], () => {
    for (const plan of [...figureSheets(), ...effectSheets()]) writeSheet(ROOT, plan);
    plainShadow();
  });
  once('maps', [`${folder}/maps`], () => mapPlans().forEach(writeMap));
  once('icons', [`${folder}/icons.ts`], () => writeIcons(ROOT));
  console.log(`realm content built in ${Math.round(performance.now() - started)} ms`);
}

/** Runs a step unless it ran before with the same sources and its results are there. */
function once(name: string, sources: string[], run: () => void): void {
  const hash = createHash('sha1');
  const read = (path: string): void => {
    if (path.endsWith('.ts')) hash.update(readFileSync(path));
    else for (const file of readdirSync(path).sort()) read(`${path}/${file}`);
  };
  for (const source of sources) read(source);
  const mark = `${MARKS}/${name}-${hash.digest('hex')}`;
  if (
    existsSync(mark) &&
    existsSync(`${ROOT}/${name === 'maps' ? 'scene' : name === 'icons' ? 'image' : 'atlas'}`)
  )
    return;
  run();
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
