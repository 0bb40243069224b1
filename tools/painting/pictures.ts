import type { Canvas } from '@napi-rs/canvas';
import sharp, { type Sharp } from 'sharp';
import { writeIfChanged } from '../layout/files';

// Painters share the cores already.
sharp.concurrency(1);

const saving = new Set<Promise<unknown>>();

function save(path: string, canvas: Canvas, encode: (picture: Sharp) => Sharp): void {
  const { width, height } = canvas;
  const { data } = canvas.getContext('2d').getImageData(0, 0, width, height);
  const picture = encode(sharp(data, { raw: { width, height, channels: 4 } }));
  saving.add(picture.toBuffer().then((file) => writeIfChanged(path, file)));
}

/** Writes a picture with as few colours as it needs: a third of the size of one with all. */
export const savePng = (path: string, canvas: Canvas): void =>
  save(path, canvas, (picture) => picture.png({ palette: true, quality: 90, effort: 4 }));

/** Writes a picture whose thin lines and letters stay sharp. */
export const saveWebp = (path: string, canvas: Canvas): void =>
  save(path, canvas, (picture) => picture.webp({ quality: 90, smartSubsample: true, effort: 5 }));

/** Pictures are packed while the next ones are drawn; this waits for the last of them. */
export async function allSaved(): Promise<void> {
  const list = [...saving];
  saving.clear();
  await Promise.all(list);
}
