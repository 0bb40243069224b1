/*
 * Runs the registration functions of ten forge features one after another. They all export the
 * same name, hence the aliases.
 */
import { contribute as branded } from './branded/contribute';
import { contribute as fate } from './fate/contribute';
import { contribute as furnace } from './furnace/contribute';
import { contribute as fusion } from './fusion/contribute';
import { contribute as insurance } from './insurance/contribute';
import { contribute as jewels } from './jewels/contribute';
import { contribute as recycle } from './recycle/contribute';
import { contribute as rings } from './rings/contribute';
import { contribute as souls } from './souls/contribute';
import { contribute as strengthen } from './strengthen/contribute';

/** Registers the features that improve equipment, make items, and take items apart. */
export function contribute(): void {
  // The calls run in this order and nothing catches errors, so one that throws keeps the later
  // features from being registered.
  recycle();
  furnace();
  strengthen();
  fusion();
  fate();
  insurance();
  jewels();
  souls();
  branded();
  rings();
}
