import { writeIfChanged } from '../../../tools/layout/files';
import * as features from './features';
import { type Pictures, writeThings } from './fit';

/** The pictures that features bring. */
export function writeBrought(root: string): void {
  for (const { things = {}, images } of Object.values<Pictures>(features)) {
    writeThings(root, things);
    for (const [path, canvas] of images?.() ?? [])
      writeIfChanged(`${root}/image/${path}.png`, canvas.toBuffer('image/png'));
  }
}
