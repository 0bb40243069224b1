/** Wraps for rich texts. */
export const HtmlText = {
  /** The text in a colour, which is given with its "#". */
  createColor: (text: string, color: string): string => `<font color='${color}'>${text}</font>`,

  /** Lines of a table's text are lines of a rich one, too. */
  withBreaks: (text: string): string => text.replaceAll('\n', '<br/>'),
};
