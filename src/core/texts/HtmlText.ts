/** Markup for rich texts. */
export const HtmlText = {
  /** Colours a text. The colour has the form '#ff0000'. */
  createColor: (text: string, color: string): string => `<font color='${color}'>${text}</font>`,

  /** Turns line breaks into tags, because rich texts ignore "\n". */
  withBreaks: (text: string): string => text.replaceAll('\n', '<br/>'),
};
