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

/** Pixels of the atlas per design pixel. With two, pictures stay sharp on screens that are larger than the design. */
export const SCALE = 2;
/** The largest width and height of an atlas, in its pixels. Some phones can't load larger textures. */
const MAX_SIDE = 4096;
/** Empty design pixels between two pictures. Without them, the edge of one picture would show the next one's colours. */
const GAP = 2;
const CACHE = 'node_modules/.cache/layouts/';

/** Sizes of the pictures that layouts use but that don't exist yet, by name. A placeholder is drawn for each. */
export type StandIns = Record<string, Pair>;

interface AtlasTask {
  /** Folder of the package. */
  folder: string;
  /** The hash of everything that the pictures depend on. */
  hash: string;
  standIns: StandIns;
  /** Path of the atlas. */
  output: string;
}

/** Writes the atlas of a package, and returns the place of each picture in it. Draws only if a picture has changed. */
export async function buildAtlas(task: AtlasTask): Promise<Record<string, ImageDef>> {
  const { folder, hash, standIns, output } = task;
  const key = createHash('sha1').update(hash).update(JSON.stringify(standIns)).digest('hex');
  const cached = `${CACHE}${basename(folder)}-${key}`;
  if (!existsSync(`${cached}.json`)) {
    const drawing: AtlasTask = { ...task, output: `${cached}.webp` };
    const images = await painters.paint(import.meta.filename, drawing);
    writeIfChanged(`${cached}.json`, JSON.stringify(images));
  }
  writeIfChanged(output, readFileSync(`${cached}.webp`));
  return JSON.parse(readFileSync(`${cached}.json`, 'utf8'));
}

/** Draws all pictures of a package into one atlas, and returns their places in it. Runs in a painter process. */
export async function paint({
  folder,
  hash,
  standIns,
  output,
}: AtlasTask): Promise<Record<string, ImageDef>> {
  const { pictures } = await readArt(folder, hash);
  for (const [name, size] of Object.entries(standIns)) pictures.set(name, standIn(name, size));
  const names = [...pictures.keys()].sort();
  const { places, width, height } = arrange(names.map((name) => pictures.get(name)?.size ?? [1, 1]));
  if (Math.max(width, height) > MAX_SIDE)
    throw new Error(`the pictures of ${basename(folder)} don't fit on one atlas`);
  const canvas = createCanvas(width, height);
  const images: Record<string, ImageDef> = {};
  for (const [i, name] of names.entries()) {
    const picture = pictures.get(name) as PictureSource;
    const [x, y] = places[i];
    canvas.getContext('2d').drawImage(await draw(picture), x, y);
    const [pictureWidth, pictureHeight] = picture.size.map(Math.ceil);
    const image: ImageDef = { frame: [x / SCALE, y / SCALE, pictureWidth, pictureHeight] };
    if (picture.slice) image.slice = picture.slice;
    if (standIns[name]) image.standIn = true;
    images[name] = image;
  }
  saveWebp(output, canvas);
  return images;
}

/**
 * Finds a place for each picture. The pictures stand in rows, the tallest ones first, and the atlas becomes about
 * square. Sizes are design pixels; places and the atlas's size are atlas pixels.
 */
function arrange(sizes: Pair[]): { places: Pair[]; width: number; height: number } {
  const boxes = sizes.map(([width, height], index) => ({
    index,
    width: (Math.ceil(width) + GAP) * SCALE,
    height: (Math.ceil(height) + GAP) * SCALE,
  }));
  const area = boxes.reduce((sum, box) => sum + box.width * box.height, 0);
  // Rows are never filled completely, so the atlas is a little wider than its area needs.
  const atlasWidth = Math.max(Math.ceil(Math.sqrt(area) * 1.05), ...boxes.map(({ width }) => width));
  boxes.sort((a, b) => b.height - a.height || b.width - a.width || a.index - b.index);
  const places: Pair[] = [];
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  for (const { index, width, height } of boxes) {
    if (x + width > atlasWidth) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    places[index] = [x, y];
    x += width;
    rowHeight = Math.max(rowHeight, height);
  }
  return { places, width: atlasWidth, height: y + rowHeight };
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

/** A placeholder for a picture that doesn't exist yet: a box with the picture's name. */
export function standIn(name: string, size: Pair = [48, 48]): Art {
  return {
    size,
    paint(pen, width, height) {
      pen.fillStyle = 'rgba(90,74,52,0.55)';
      pen.strokeStyle = 'rgba(200,165,110,0.7)';
      pen.beginPath();
      pen.roundRect(0.5, 0.5, width - 1, height - 1, Math.min(6, height / 4));
      pen.fill();
      pen.stroke();
      const hasRoomForName = width >= 30 && height >= 14;
      if (!hasRoomForName) return;
      pen.fillStyle = 'rgba(235,215,175,0.8)';
      pen.font = lettering(10, '');
      pen.textAlign = 'center';
      pen.textBaseline = 'middle';
      pen.fillText(name, width / 2, height / 2, width - 6);
    },
  };
}
