/*
 * Puts together a forge scene, a setting of size 128 and a green badge marked 穿.
 */
import type { Art } from '../../drawing/art';
import { badge } from '../art/cells';
import { setting, smithy } from '../art/forge';

export const pictures: Record<string, Art> = {
  forge: smithy(234, 396, 102, 60),
  setting: setting(128),
  worn: badge('穿', ['#6fae4b', '#2a561b'], 22),
};
