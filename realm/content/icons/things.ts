import { type Painter, picture } from '../../../drawing/icons/fit';
import { writeIfChanged } from '../../../tools/layout/files';

/** Things as they lie in the bag, in tips and on the ground, by their display id. */
export function writeThings(root: string, icons: Readonly<Record<string, Painter>>): void {
  for (const [id, paint] of Object.entries(icons))
    for (const [folder, size] of Object.entries({ small: 60, big: 90, stone: 24 }))
      writeIfChanged(`${root}/image/item/${folder}/${id}.png`, picture(paint, size).toBuffer('image/png'));
}
