import { ColorConst } from '../../../core/ColorConst';
import { Lang } from '../../../core/texts/Lang';
import { PIECES, type Suit } from '../../../model/equipment/Suit';
import type { TextField } from '../../../toolkit';

/** Colour of the number of pieces when the suit is complete. */
const COMPLETE = '#FF6D33';

/** The words with which a window describes its suit. */
export interface SuitWords {
  /** Key of the suit's title in the table `Lang`. */
  title: string;
  /** Names of the slots. */
  names(): readonly unknown[];
  /** How a grade is written: its number, and a word after it. By default it is the number alone. */
  grade?(grade: number): { number: number; mark: string };
}

/** Numbers of the text fields for pieces. The first six are for the first grade, the others for the second. */
type Line = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12;
const LINES: readonly Line[] = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
/** The text fields that a window has for two grades of its suit. */
type SuitLines = Readonly<Record<`m_TxtSuit${1 | 2}` | `m_TxtEquip${Line}`, TextField>>;

const plain = (grade: number) => ({ number: grade, mark: '' });

/**
 * Describes a grade of a suit: how many of the worn pieces have it, and which ones are still too low. `place` is 1 or
 * 2, because windows show two grades: the present one and the next.
 */
export function showTier(
  view: SuitLines,
  place: 1 | 2,
  suit: Suit,
  tier: number,
  { title: key, names, grade = plain }: SuitWords,
): void {
  const count = suit.countAt(tier);
  const color = count >= PIECES ? COMPLETE : ColorConst.UI_RED;
  const lines = LINES.slice(PIECES * (place - 1));
  view[`m_TxtSuit${place}` as const].text = Lang.get(key, grade(tier).number, color, count, PIECES);
  for (const [i, pieceGrade] of suit.grades.entries()) {
    const line = view[`m_TxtEquip${lines[i]}` as const];
    const { number, mark } = grade(Math.max(pieceGrade, tier));
    line.text = `${number}阶${mark}${names()[i] ?? ''}`;
    line.color = pieceGrade >= tier ? ColorConst.UI_GREEN : ColorConst.UI_GRAY;
  }
}
