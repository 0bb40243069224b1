import type { RichText } from '../../toolkit';

/** Makes a text one outlined line that the pointer goes through. */
export function outlined<T extends RichText>(line: T): T {
  line.singleLine = true;
  line.fontSize = 16;
  line.outline = '#000000';
  line.touchable = false;
  return line;
}
