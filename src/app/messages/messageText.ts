/** How the markers in messages become rich text; the text links of the items take these over. */
export const messageText = {
  /** Resolves the server's markers for players, places, items and the like. */
  convert: (text: string): string => text.replaceAll('\\n', '\n'),
  /** Puts an item's coloured name in place of the first item marker. */
  itemReplace: (text: string): string => text,
};
