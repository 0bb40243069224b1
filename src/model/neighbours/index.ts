import { activity } from './activity';
import { companion } from './companion';
import { dungeon } from './dungeon';
import { guide } from './guide';
import { hud } from './hud';
import { report } from './report';
import { social } from './social';
import { task } from './task';
import { tips } from './tips';

/**
 * What the map and the fights on it ask of features that are not there yet, by the names those features give
 * it. The answers here are those of a client without them; a feature puts its own in their place.
 */
export const neighbours = {
  task,
  guide,
  dungeon,
  activity,
  social,
  companion,
  tips,
  hud,
  report,
};
