/** Names of the jobs, and their colours, by number. */
export const jobNames: readonly string[] = ['', '战士', '法师', '道士'];
export const jobColors: readonly string[] = ['', '11aa00', 'ff00ff', '22bb11'];

export const sexNames: readonly string[] = ['', '男', '女'];
