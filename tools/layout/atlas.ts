import { createHash } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { basename } from 'node:path';
import { type Canvas, createCanvas, loadImage } from '@napi-rs/canvas';
import type { Art } from '../../drawing/art';
import { lettering } from '../../drawing/letters';
import type { ImageDef, Pair } from '../../src/toolkit/format';
import { painters } from '../painting/painters';
import { saveWebp } from '../painting/pictures';
import { type PictureSource, readArt } from './art';
import { writeIfChanged } from './files';

/** Atlas pixels for each design pixel: pictures stay sharp on screens larger than the design. */
export const SCALE = 2;
const LARGEST = 4096;
/** Empty design pixels between two pictures, so that none bleeds into the next. */
const GAP = 2;
const CACHE = 'node_modules/.cache/layouts/';

/** Pictures that nobody has drawn yet, by their names. */
export type StandIns = Record<string, Pair>;

/** Brings the atlas of a package to its place, drawn anew only where a picture or what draws it has changed. */
export async function buildAtlas(
  folder: string,
  state: string,
  standIns: StandIns,
  output: string,
): Promise<Record<string, ImageDef>> {
  const key = createHash('sha1').update(state).update(JSON.stringify(standIns)).digest('hex');
  const cached = `${CACHE}${basename(folder)}-${key}`;
  if (!existsSync(`${cached}.json`)) {
    const images = await painters.paint(import.meta.filename, folder, state, standIns, `${cached}.webp`);
    writeIfChanged(`${cached}.json`, JSON.stringify(images));
  }
  writeIfChanged(output, readFileSync(`${cached}.webp`));
  return JSON.parse(readFileSync(`${cached}.json`, 'utf8'));
}

/** A painter's task: draws all pictures of a package into one atlas, and tells where they stand. */
export async function paint(
  folder: string,
  state: string,
  standIns: StandIns,
  output: string,
): Promise<Record<string, ImageDef>> {
  const { pictures } = await readArt(folder, state);
  for (const [name, size] of Object.entries(standIns)) pictures.set(name, standIn(name, size));
  const names = [...pictures.keys()].sort();
  const { places, width, height } = pack(names.map((name) => pictures.get(name)?.size ?? [1, 1]));
  if (Math.max(width, height) > LARGEST)
    throw new Error(`the pictures of ${basename(folder)} don't fit on one atlas`);
  const canvas = createCanvas(width, height);
  const images: Record<string, ImageDef> = {};
  for (const [i, name] of names.entries()) {
    const picture = pictures.get(name) as PictureSource;
    const [x, y] = places[i];
    canvas.getContext('2d').drawImage(await draw(picture), x, y);
    const image: ImageDef = {
      frame: [x / SCALE, y / SCALE, Math.ceil(picture.size[0]), Math.ceil(picture.size[1])],
    };
    if (picture.slice) image.slice = picture.slice;
    if (standIns[name]) image.standIn = true;
    images[name] = image;
  }
  saveWebp(output, canvas);
  return images;
}

/** Stands pictures on shelves, the tallest first; the atlas comes out about square. */
function pack(sizes: Pair[]): { places: Pair[]; width: number; height: number } {
  const boxes = sizes.map(([w, h], i) => ({
    i,
    w: (Math.ceil(w) + GAP) * SCALE,
    h: (Math.ceil(h) + GAP) * SCALE,
  }));
  const area = boxes.reduce((sum, { w, h }) => sum + w * h, 0);
  const width = Math.max(Math.ceil(Math.sqrt(area) * 1.05), ...boxes.map(({ w }) => w));
  const places: Pair[] = [];
  let [x, y, shelf] = [0, 0, 0];
  for (const { i, w, h } of boxes.sort((a, b) => b.h - a.h || b.w - a.w || a.i - b.i)) {
    if (x + w > width) {
      x = 0;
      y += shelf;
      shelf = 0;
    }
    places[i] = [x, y];
    x += w;
    shelf = Math.max(shelf, h);
  }
  return { places, width, height: y + shelf };
}

async function draw(picture: PictureSource): Promise<Canvas> {
  const [width, height] = picture.size.map(Math.ceil);
  const canvas = createCanvas(width * SCALE, height * SCALE);
  const pen = canvas.getContext('2d');
  pen.scale(SCALE, SCALE);
  if ('file' in picture) pen.drawImage(await loadImage(picture.file), 0, 0, width, height);
  else picture.paint(pen, width, height);
  return canvas;
}

/** A neat placeholder for a picture that nobody has drawn yet. */
export function standIn(name: string, size: [number, number] = [48, 48]): Art {
  return {
    size,
    paint(pen, width, height) {
      pen.fillStyle = 'rgba(90,74,52,0.55)';
      pen.strokeStyle = 'rgba(200,165,110,0.7)';
      pen.beginPath();
      pen.roundRect(0.5, 0.5, width - 1, height - 1, Math.min(6, height / 4));
      pen.fill();
      pen.stroke();
      if (width < 30 || height < 14) return;
      pen.fillStyle = 'rgba(235,215,175,0.8)';
      pen.font = lettering(10, '');
      pen.textAlign = 'center';
      pen.textBaseline = 'middle';
      pen.fillText(name, width / 2, height / 2, width - 6);
    },
  };
}
