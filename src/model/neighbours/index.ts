import { task } from './task';

/**
 * What the map and the fights on it ask of features that are not there yet, by the names those features give
 * it. The answers here are those of a client without them; a feature puts its own in their place.
 */
export const neighbours = {
  task,
};
