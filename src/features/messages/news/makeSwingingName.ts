import type { UI_NameBox } from '../../../gen/Main';
import { SwingingName } from '../../../ui/SwingingName';

/**
 * Shows the name of a new item. If it is too long for its box, it moves to the left and back, so that the player can
 * read it.
 */
export const makeSwingingName = (box: UI_NameBox): SwingingName =>
  new SwingingName(box.m_txt, box, { msAPixel: 20, pauseMs: 1500 });
