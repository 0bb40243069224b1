import { createCanvas } from '@napi-rs/canvas';
import { writeIfChanged } from '../../tools/layout/files';
import { auras } from './effects/auras';
import { callings } from './effects/calling';
import { hudEffects } from './effects/hud';
import { groundMarks } from './effects/marks';
import { skillEffects } from './effects/skills';
import { figureSheets } from './figures/catalog';
import { writeIcons } from './icons';
import { paintMap } from './maps/paint';
import { type MapPlan, makeGrid, mapPlans } from './maps/plan';
import { writeSheet } from './sheets';

/**
 * One process's share of the painting: `paint.ts <resource folder> figures <part> <parts>`, `… map <id>` or
 * `… icons`.
 */
const [root, job, first, parts] = process.argv.slice(2);
/** As wide as the window of the map has room for, magnified. */
const MINI_WIDTH = 560;
const TILE = 512;

function writeMap(plan: MapPlan): void {
  const path = `${root}/scene/${plan.id}`;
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
  const small = createCanvas(MINI_WIDTH, Math.round((ground.height * MINI_WIDTH) / ground.width));
  small.getContext('2d').drawImage(ground, 0, 0, small.width, small.height);
  writeIfChanged(`${path}/mini.jpg`, small.toBuffer('image/jpeg', 92));
}

if (job === 'icons') writeIcons(root);
if (job === 'map') for (const plan of mapPlans()) if (plan.id === Number(first)) writeMap(plan);
if (job === 'figures') {
  for (const [i, plan] of [
    ...figureSheets(),
    ...groundMarks(),
    ...auras(),
    ...skillEffects(),
    ...callings(),
    ...hudEffects(),
  ].entries())
    if (i % Number(parts) === Number(first)) writeSheet(root, plan);
}
