import { type Pictures, picture } from '../../../drawing/icons/fit';
import { writeIfChanged } from '../../../tools/layout/files';
import * as features from './features';
import { thingIcons } from './things';

/** Sides of things as they lie in the bag, in tips and on the ground. */
const SIZES = { small: 60, big: 90, stone: 24 };

/** Things, and the pictures that features bring. */
export function writeBrought(root: string): void {
  for (const [id, paint] of Object.entries(thingIcons))
    for (const [folder, size] of Object.entries(SIZES))
      writeIfChanged(`${root}/image/item/${folder}/${id}.png`, picture(paint, size).toBuffer('image/png'));
  const written = new Set<string>();
  for (const [path, canvas] of Object.values<Pictures>(features).flatMap(({ images }) => images?.() ?? [])) {
    if (written.has(path)) throw new Error(`two painters draw ${path}`);
    written.add(path);
    const isPhoto = path.endsWith('.jpg');
    const data = isPhoto ? canvas.toBuffer('image/jpeg', 90) : canvas.toBuffer('image/png');
    writeIfChanged(`${root}/image/${path}${isPhoto ? '' : '.png'}`, data);
  }
}
