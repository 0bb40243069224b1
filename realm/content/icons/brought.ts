import type { Pictures } from '../../../drawing/icons/fit';
import { writeIfChanged } from '../../../tools/layout/files';
import * as features from './features';
import { writeThings } from './things';

/** The pictures that features bring. */
export function writeBrought(root: string): void {
  for (const { things = {}, images } of Object.values<Pictures>(features)) {
    writeThings(root, things);
    for (const [path, canvas] of images?.() ?? []) {
      const isPhoto = path.endsWith('.jpg');
      const data = isPhoto ? canvas.toBuffer('image/jpeg', 90) : canvas.toBuffer('image/png');
      writeIfChanged(`${root}/image/${path}${isPhoto ? '' : '.png'}`, data);
    }
  }
}
