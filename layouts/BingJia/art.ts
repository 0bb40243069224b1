/*
 * Puts together a smithy, a setting and three round or flat badges that differ in letter and
 * colours.
 */
import type { Art } from '../../drawing/art';
import { badge } from '../art/cells';
import { setting, smithy } from '../art/forge';

export const pictures: Record<string, Art> = {
  forge: smithy(330, 396, 100, 82),
  setting: setting(112),
  crest_1: badge('战', ['#e2603c', '#6a1c0f'], 48),
  crest_2: badge('法', ['#5f96f4', '#1d2f83'], 48),
  crest_3: badge('道', ['#6fce6b', '#1a561b'], 48),
};
