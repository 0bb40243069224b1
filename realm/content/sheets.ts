import { createCanvas } from '@napi-rs/canvas';
import type { Pen } from '../../drawing/art';
import { type Trimmed, trim } from '../../drawing/trim';
import { writeIfChanged } from '../../tools/layout/files';
import { savePng } from '../../tools/painting/pictures';

/** Sheets of figures keep each frame's place on a large empty picture whose middle is the foot point. */
const FIGURE_SOURCE = 1024;
/** The graphics cards of many phones take no larger picture. */
const LARGEST = 4096;

export interface SheetPlan {
  /** Path below `res/atlas/`, without its ending. */
  path: string;
  frames: number;
  interval: number;
  /** Room that a frame needs around the origin: left, up, right, down. */
  room: [number, number, number, number];
  /** Size of the whole picture that a frame stands on. */
  source?: number;
  /** Every frame is the same picture. */
  isStill?: boolean;
  paint(pen: Pen, frame: number): void;
}

/** Draws the frames of a sheet, cuts off what is empty and writes picture and description. */
export function writeSheet(root: string, plan: SheetPlan): void {
  const [left, up, right, down] = plan.room;
  const source = plan.source ?? FIGURE_SOURCE;
  const frames: Trimmed[] = [];
  for (let i = 0; i < (plan.isStill ? 1 : plan.frames); i++) {
    const canvas = createCanvas(left + right, up + down);
    const pen = canvas.getContext('2d');
    pen.translate(left, up);
    plan.paint(pen, i);
    frames.push(trim(canvas));
  }
  const { places, width, height } = standInRows(frames);
  const sheet = createCanvas(width, height);
  const pen = sheet.getContext('2d');
  const described = frames.map(({ data, ...box }, i) => {
    const [x, y] = places[i];
    pen.drawImage(data, box.x, box.y, box.w, box.h, x, y, box.w, box.h);
    return {
      frame: { x, y, w: box.w, h: box.h },
      spriteSourceSize: { x: source / 2 - left + box.x, y: source / 2 - up + box.y, w: box.w, h: box.h },
      sourceSize: { w: source, h: source },
    };
  });
  const description = Object.fromEntries(
    Array.from({ length: plan.frames }, (_, i) => [i, described[i] ?? described[0]]),
  );
  const name = plan.path.split('/').pop();
  const path = `${root}/atlas/${plan.path}`;
  savePng(`${path}.png`, sheet);
  const meta = { image: `${name}.png`, interval: plan.interval, size: { w: width, h: height } };
  writeIfChanged(`${path}.json`, JSON.stringify({ frames: description, meta }));
}

/** Stands frames side by side, a pixel apart, in as many rows as they need. */
function standInRows(frames: readonly Trimmed[]): {
  places: [number, number][];
  width: number;
  height: number;
} {
  let [x, y, row, width] = [0, 0, 0, 0];
  const places = frames.map(({ w, h }): [number, number] => {
    if (x + w > LARGEST) {
      y += row + 1;
      [x, row] = [0, 0];
    }
    const place: [number, number] = [x, y];
    x += w + 1;
    row = Math.max(row, h);
    width = Math.max(width, x - 1);
    return place;
  });
  return { places, width, height: y + row };
}
