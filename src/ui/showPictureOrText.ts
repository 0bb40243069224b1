import { Packages, type PictureLoader, TextField } from '../toolkit';

const MAX_FONT_SIZE = 26;
/** Font size as a part of the picture's height. */
const FONT_SHARE = 0.62;

/** The text fields that stand in for missing pictures. */
const substitutes = new WeakMap<PictureLoader, TextField>();

function addSubstitute(loader: PictureLoader): TextField {
  const field = loader.addChild(new TextField());
  field.touchable = false;
  field.singleLine = true;
  field.autoSize = 'shrink';
  field.restyle({
    size: Math.min(Math.round(loader.height * FONT_SHARE), MAX_FONT_SIZE),
    bold: true,
    color: '#f0c674',
    outline: '#1a0c08',
    outlineWidth: 3,
    valign: 'middle',
    align: loader.align === 'right' ? 'right' : 'center',
  });
  field.setSize(loader.width, loader.height);
  substitutes.set(loader, field);
  return field;
}

/** Shows a picture that a table names. If the client has no such picture, it writes `text` in its place. */
export function showPictureOrText(loader: PictureLoader, url: string, text: string): void {
  const hasPicture = Packages.image(url) !== undefined;
  loader.url = hasPicture ? url : '';
  if (hasPicture) {
    const unused = substitutes.get(loader);
    if (unused) unused.text = '';
    return;
  }
  const field = substitutes.get(loader) ?? addSubstitute(loader);
  field.text = text;
}
