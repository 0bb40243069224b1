import type { Canvas } from '@napi-rs/canvas';
import sharp, { type Sharp } from 'sharp';
import { writeIfChanged } from '../layout/files';

// One thread for each process is enough: there is a painter process for each core.
sharp.concurrency(1);

/** Pictures that are being compressed and written. */
const saving = new Set<Promise<unknown>>();

/** Begins to write a picture and returns at once. `waitForPictures` waits until it is written. */
function save(path: string, canvas: Canvas, encode: (picture: Sharp) => Sharp): void {
  const { width, height } = canvas;
  const { data } = canvas.getContext('2d').getImageData(0, 0, width, height);
  const picture = encode(sharp(data, { raw: { width, height, channels: 4 } }));
  saving.add(picture.toBuffer().then((file) => writeIfChanged(path, file)));
}

/** Writes a picture with a palette of at most 256 colours: the file is a third as large as with all colours. */
export const savePng = (path: string, canvas: Canvas): void =>
  save(path, canvas, (picture) => picture.png({ palette: true, quality: 90, effort: 4 }));

/** Writes a picture in which thin lines and letters stay sharp. */
export const saveWebp = (path: string, canvas: Canvas): void =>
  save(path, canvas, (picture) => picture.webp({ quality: 90, smartSubsample: true, effort: 5 }));

/** Waits until all pictures are written. */
export async function waitForPictures(): Promise<void> {
  const pictures = [...saving];
  saving.clear();
  await Promise.all(pictures);
}
