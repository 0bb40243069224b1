import { Packages, type PictureLoader, TextField } from '../toolkit';

const LARGEST = 26;
/** Height of the letters for each pixel of their room. */
const SHARE = 0.62;

const written = new WeakMap<PictureLoader, TextField>();

function writeOn(loader: PictureLoader): TextField {
  const text = loader.addChild(new TextField());
  text.touchable = false;
  text.singleLine = true;
  text.autoSize = 'shrink';
  text.restyle({
    ...{ size: Math.min(Math.round(loader.height * SHARE), LARGEST), bold: true, color: '#f0c674' },
    ...{ outline: '#1a0c08', outlineWidth: 3, valign: 'middle' },
    align: loader.align === 'right' ? 'right' : 'center',
  });
  text.setSize(loader.width, loader.height);
  written.set(loader, text);
  return text;
}

/** Shows a picture that the tables name. Where the client has none of that name, words stand in its room. */
export function showPictureOrText(loader: PictureLoader, url: string, words: string): void {
  const isThere = Packages.image(url) !== undefined;
  loader.url = isThere ? url : '';
  const text = written.get(loader) ?? (isThere ? null : writeOn(loader));
  if (text) text.text = isThere ? '' : words;
}
