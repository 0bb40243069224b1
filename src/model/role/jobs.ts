/** Names of the jobs, by number. */
export const jobNames: readonly string[] = ['', '战士', '法师', '道士'];
/** Colours of the jobs, by number, in hexadecimal digits without "#". */
export const jobColors: readonly string[] = ['', '11aa00', 'ff00ff', '22bb11'];

/** Names of the sexes, by number. */
export const sexNames: readonly string[] = ['', '男', '女'];
