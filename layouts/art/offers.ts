/*
 * Builds a lookup from numeric ids to finished icons: `menuFace` turns each painting function into
 * an `Art`, and id 344 first combines `present` with a character through `sealed`.
 */
import type { Art } from '../../drawing/art';
import { menuFace, sealed } from './menu';
import { crown, supremeCard } from './posters';
import { book, coinStacks, coinWithArrows, hourglass, trophy } from './treasures';
import { present } from './welfare';

export const offerIcons: Record<number, Art> = {
  46: menuFace(trophy),
  237: menuFace(coinStacks),
  310: menuFace(crown),
  318: menuFace(supremeCard),
  344: menuFace(sealed(present, '首')),
  511: menuFace(book),
  512: menuFace(hourglass),
  520: menuFace(coinWithArrows),
};
