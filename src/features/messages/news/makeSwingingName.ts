import type { UI_NameBox } from '../../../gen/Main';
import { SwingingName } from '../../../ui/SwingingName';

/** Lets the name of a new item scroll to its end and back if it is too long for its box. */
export const makeSwingingName = (box: UI_NameBox): SwingingName =>
  new SwingingName(box.m_txt, box, { msAPixel: 20, pauseMs: 1500 });
