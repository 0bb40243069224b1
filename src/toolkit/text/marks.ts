import type { Run } from './layout';

/** Chinese punctuation for each Latin mark. */
const CHINESE_MARKS: Readonly<Record<string, string>> = {
  ',': '，',
  '?': '？',
  '!': '！',
  ';': '；',
  ':': '：',
};
/** Latin marks after a Chinese character, with the space that follows them. */
const MARKS_AFTER_CHINESE = /([\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef…”’])([,?!;:]+) ?/g;
const ENDS_CHINESE = /[\u2e80-\u9fff\uf900-\ufaff\uff00-\uffef]$/;
const BEGINS_WITH_MARK = /^[,?!;:]/;
/** Stars before a number. A single star means "times": "*10". */
const STARS = /\*+(?=\d)/g;

const toChinese = (_match: string, character: string, marks: string) =>
  character + marks.replace(/./g, (mark) => CHINESE_MARKS[mark]);

/** Replaces Latin punctuation after Chinese characters by Chinese punctuation, and "*10" by "×10". */
export function chineseMarks(runs: Run[]): Run[] {
  let lastCharacter = '';
  for (const run of runs) {
    const { text } = run;
    if (text === '') continue;
    // The Chinese character may be in the run before, because the colour changes after it.
    const followsChinese = BEGINS_WITH_MARK.test(text) && ENDS_CHINESE.test(lastCharacter);
    const replaced = followsChinese
      ? (lastCharacter + text).replace(MARKS_AFTER_CHINESE, toChinese).slice(1)
      : text.replace(MARKS_AFTER_CHINESE, toChinese);
    run.text = replaced.replace(STARS, (stars) => (stars === '*' ? '×' : stars));
    lastCharacter = text.slice(-1);
  }
  return runs;
}
