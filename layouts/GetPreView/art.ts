/*
 * Adds a bar and its blue filling to the shared preview pictures, replacing entries of the same
 * name.
 */
import * as controls from '../art/controls';
import { previewPictures } from '../art/news';

export const pictures = {
  ...previewPictures,
  bar_back: controls.barBack(16),
  bar_blue: controls.barFill('blue', 10),
};
