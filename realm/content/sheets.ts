import { createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../drawing/art';
import { type Trimmed, trim } from '../../drawing/trim';
import { writeIfChanged } from '../../tools/layout/files';
import { savePng } from '../../tools/painting/pictures';

/**
 * Width and height that a frame of a figure has before its empty borders are cut off. The foot point of the figure is in
 * the middle.
 */
const FIGURE_SOURCE = 1024;
/** The largest width of a sheet, in pixels. The graphics cards of many phones can't load wider pictures. */
const MAX_WIDTH = 4096;

/** An animation as a sprite sheet: a picture with all frames, and a file that says where each one is. */
export interface SheetPlan {
  /** Path below `res/atlas/`, without extension. */
  path: string;
  frames: number;
  /** Milliseconds for which a frame is shown. */
  interval: number;
  /** Pixels that a frame needs around its origin: left, up, right, down. */
  room: [number, number, number, number];
  /** Width and height of a frame before its empty borders are cut off; the origin is in the middle. */
  source?: number;
  /** Whether all frames are the same. The picture then has only one. */
  isStill?: boolean;
  paint(pen: Pen, frame: number): void;
}

/** Draws the frames of a sheet, cuts off their empty borders, and writes the picture and its description. */
export function writeSheet(root: string, plan: SheetPlan): void {
  const frames = paintFrames(plan);
  const { places, width, height } = arrangeInRows(frames);
  const sheet = createCanvas(width, height);
  const pen = sheet.getContext('2d');
  for (const [i, { data, x, y, w, h }] of frames.entries()) {
    const [left, top] = places[i];
    pen.drawImage(data, x, y, w, h, left, top, w, h);
  }
  const path = `${root}/atlas/${plan.path}`;
  savePng(`${path}.png`, sheet);
  const descriptions = frames.map((frame, i) => describeFrame(plan, frame, places[i]));
  const allDescriptions = Array.from({ length: plan.frames }, (_, i) => descriptions[i] ?? descriptions[0]);
  const name = plan.path.split('/').pop();
  const meta = { image: `${name}.png`, interval: plan.interval, size: { w: width, h: height } };
  writeIfChanged(`${path}.json`, JSON.stringify({ frames: { ...allDescriptions }, meta }));
}

function paintFrames({ room, frames, isStill, paint }: SheetPlan): Trimmed[] {
  const [left, up, right, down] = room;
  return Array.from({ length: isStill ? 1 : frames }, (_, frame) => {
    const canvas = createCanvas(left + right, up + down);
    const pen = canvas.getContext('2d');
    pen.translate(left, up);
    paint(pen, frame);
    return trim(canvas);
  });
}

/** Says where a frame is in the sheet, and where it was in the picture before its borders were cut off. */
function describeFrame(plan: SheetPlan, { x, y, w, h }: Trimmed, [left, top]: readonly [number, number]) {
  const source = plan.source ?? FIGURE_SOURCE;
  const [roomLeft, roomUp] = plan.room;
  return {
    frame: { x: left, y: top, w, h },
    spriteSourceSize: { x: source / 2 - roomLeft + x, y: source / 2 - roomUp + y, w, h },
    sourceSize: { w: source, h: source },
  };
}

/** Finds places for the frames: side by side in as many rows as needed, with a free pixel between them. */
function arrangeInRows(frames: readonly Trimmed[]): {
  places: [x: number, y: number][];
  width: number;
  height: number;
} {
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  let width = 0;
  const places: [x: number, y: number][] = [];
  for (const { w, h } of frames) {
    if (x + w > MAX_WIDTH) {
      x = 0;
      y += rowHeight + 1;
      rowHeight = 0;
    }
    places.push([x, y]);
    width = Math.max(width, x + w);
    x += w + 1;
    rowHeight = Math.max(rowHeight, h);
  }
  return { places, width, height: y + rowHeight };
}
