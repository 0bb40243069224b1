import { activity } from './activity';
import { bag } from './bag';
import { companion } from './companion';
import { dungeon } from './dungeon';
import { fashion } from './fashion';
import { forge } from './forge';
import { guide } from './guide';
import { hud } from './hud';
import { platform } from './platform';
import { report } from './report';
import { social } from './social';
import { task } from './task';
import { tips } from './tips';
import { trade } from './trade';
import { welfare } from './welfare';

export type { EquipPageRow } from './forge';
export type { LotRow, MarketRow, ShopItemRow } from './trade';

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
  fashion,
  forge,
  bag,
  trade,
  welfare,
  tips,
  hud,
  platform,
  report,
};
