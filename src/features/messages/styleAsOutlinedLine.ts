import type { RichText } from '../../toolkit';

/** Makes a text object a single line with outlined letters that ignores clicks. Returns the same object. */
export function styleAsOutlinedLine<T extends RichText>(text: T): T {
  text.singleLine = true;
  text.fontSize = 16;
  text.outline = '#000000';
  text.touchable = false;
  return text;
}
