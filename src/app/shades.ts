/** The theme's colours, each with those that tables and texts name for the same: met, missing, a link, a group. */
const MEANT: Readonly<Record<string, readonly string[]>> = {
  '#5fd35f': ['#00ff00', '#00cc00', '#00b600', '#0ecc05', '#22bb11', '#28d500', '#28ff28', '#5cac54'],
  '#f2584b': ['#ff0000', '#f00000', '#ff2222', '#ff3333'],
  '#5aa9ff': ['#0000ff'],
  // Groups beside the chosen one: as written they drown in the dark wood.
  '#c4ad7f': ['#8d7b50'],
};

/** How colours are drawn, so that one meaning has one colour in all windows. */
export const shades: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries(MEANT).flatMap(([drawn, named]) => named.map((color) => [color, drawn])),
);
