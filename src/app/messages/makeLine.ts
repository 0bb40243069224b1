import { RichText } from '../../toolkit';

/** A single line of outlined text that the pointer goes through. */
export function makeLine(): RichText {
  const line = new RichText();
  line.singleLine = true;
  line.fontSize = 16;
  line.outline = '#000000';
  line.touchable = false;
  return line;
}
