import type { Run } from './layout';

const WIDE: Readonly<Record<string, string>> = { ',': '，', '?': '？', '!': '！', ';': '；', ':': '：' };
const AFTER_CHINESE = /([\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef…”’])([,?!;:]+) ?/g;
const IS_CHINESE = /[\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef]$/;
/** One star before a number stands for so many of something: "*10". */
const STARS = /\*+(?=\d)/g;
const BEGINS_WITH_MARK = /^[,?!;:]/;

/** Latin punctuation after a Chinese letter, and the star before a count, are drawn as a printer sets them. */
export function chineseMarks(runs: Run[]): Run[] {
  let before = '';
  for (const run of runs) {
    const { text } = run;
    if (text === '') continue;
    // The letter may stand in the run before: its colour ended there.
    const joins = BEGINS_WITH_MARK.test(text) && IS_CHINESE.test(before);
    const written = (joins ? before + text : text).replace(
      AFTER_CHINESE,
      (_all, letter: string, marks: string) => letter + marks.replace(/./g, (mark) => WIDE[mark]),
    );
    run.text = (joins ? written.slice(1) : written).replace(STARS, (stars) => (stars === '*' ? '×' : stars));
    before = text.slice(-1);
  }
  return runs;
}
