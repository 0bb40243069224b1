import type { RichText } from '../../toolkit';

/** Gives a text a single line with an outline. Clicks go through it. Returns the same text. */
export function styleAsOutlinedLine<T extends RichText>(text: T): T {
  text.singleLine = true;
  text.fontSize = 16;
  text.outline = '#000000';
  text.touchable = false;
  return text;
}
