import { type Canvas, createCanvas } from '@napi-rs/canvas';
import { writeIfChanged } from '../../../tools/layout/files';
import { paintMap } from './paint';
import { type MapPlan, makeGrid } from './plan';

/** Width of the small picture of a map. The window with the map has room for so many pixels. */
const MINI_WIDTH = 560;
/** Width and height of the tiles that the client loads. */
const TILE = 512;
/** The grid file begins with the numbers of columns and rows, four bytes each. */
const GRID_HEADER_BYTES = 8;

/** Writes the files of a map: the grid of its cells, its tiles, and a small picture. */
export function writeMap(root: string, plan: MapPlan): void {
  const folder = `${root}/scene/${plan.id}`;
  writeGrid(`${folder}/${plan.id}.wrd`, plan);
  const picture = paintMap(plan);
  writeTiles(`${folder}/tiles`, picture);
  const miniHeight = Math.round((picture.height * MINI_WIDTH) / picture.width);
  const mini = createCanvas(MINI_WIDTH, miniHeight);
  mini.getContext('2d').drawImage(picture, 0, 0, mini.width, mini.height);
  writeIfChanged(`${folder}/mini.jpg`, mini.toBuffer('image/jpeg', 92));
}

function writeGrid(path: string, plan: MapPlan): void {
  const grid = makeGrid(plan);
  const file = Buffer.alloc(GRID_HEADER_BYTES + grid.length);
  file.writeUInt32LE(plan.columns, 0);
  file.writeUInt32LE(plan.rows, 4);
  file.set(grid, GRID_HEADER_BYTES);
  writeIfChanged(path, file);
}

function writeTiles(folder: string, picture: Canvas): void {
  for (let row = 0; row * TILE < picture.height; row++) {
    for (let column = 0; column * TILE < picture.width; column++) {
      const tile = createCanvas(TILE, TILE);
      tile.getContext('2d').drawImage(picture, -column * TILE, -row * TILE);
      writeIfChanged(`${folder}/${row}_${column}.jpg`, tile.toBuffer('image/jpeg', 86));
    }
  }
}
