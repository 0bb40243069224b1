import type { UI_NameBox } from '../../../gen/Main';
import { SwingingName } from '../../../ui/SwingingName';

/** The name of a thing in the notices of new ones. */
export const nameOfNews = (box: UI_NameBox): SwingingName =>
  new SwingingName(box.m_txt, box, { msAPixel: 20, pauseMs: 1500 });
