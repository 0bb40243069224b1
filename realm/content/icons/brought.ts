import { type Pictures, picture } from '../../../drawing/icons/fit';
import { writeIfChanged } from '../../../tools/layout/files';
import { savePng } from '../../../tools/painting/pictures';
import * as features from './features';
import { thingIcons } from './things';

/** Sizes of an item's picture in pixels, by folder: in the bag, in tips, and on the ground. */
const SIZES = { small: 60, big: 90, stone: 24 };

/** Writes the pictures of all items, and all other pictures of the features in `features.ts`. */
export function writeBrought(root: string): void {
  for (const [id, paint] of Object.entries(thingIcons)) {
    for (const [folder, size] of Object.entries(SIZES))
      savePng(`${root}/image/item/${folder}/${id}.png`, picture(paint, size));
  }
  const written = new Set<string>();
  for (const [path, canvas] of Object.values<Pictures>(features).flatMap(({ images }) => images?.() ?? [])) {
    if (written.has(path)) throw new Error(`two painters draw ${path}`);
    written.add(path);
    const file = `${root}/image/${path}`;
    if (path.endsWith('.jpg')) writeIfChanged(file, canvas.toBuffer('image/jpeg', 90));
    else savePng(`${file}.png`, canvas);
  }
}
