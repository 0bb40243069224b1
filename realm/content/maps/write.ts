import { createCanvas } from '@napi-rs/canvas';
import { writeIfChanged } from '../../../tools/layout/files';
import { paintMap } from './paint';
import { type MapPlan, makeGrid } from './plan';

/** As wide as the window of the map has room for, magnified. */
const MINI_WIDTH = 560;
const TILE = 512;

/** Writes a map's walk grid, its tiles and the small picture of it. */
export function writeMap(root: string, plan: MapPlan): void {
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
