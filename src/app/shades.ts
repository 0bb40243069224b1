/**
 * Tables and texts use many shades of a colour for one meaning. This record has the colours that the interface draws,
 * and for each one the shades that it replaces. They mean, in this order: a requirement that is met, one that isn't
 * met, a link, and a group that isn't selected.
 */
const REPLACED: Readonly<Record<string, readonly string[]>> = {
  '#5fd35f': ['#00ff00', '#00cc00', '#00b600', '#0ecc05', '#22bb11', '#28d500', '#28ff28', '#5cac54'],
  '#f2584b': ['#ff0000', '#f00000', '#ff2222', '#ff3333'],
  '#5aa9ff': ['#0000ff'],
  // The original colour can hardly be read on the dark background.
  '#c4ad7f': ['#8d7b50'],
};

/** For each colour in tables and texts that isn't drawn as it is: the colour that is drawn in its place. */
export const shades: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries(REPLACED).flatMap(([drawn, replaced]) => replaced.map((color) => [color, drawn])),
);
