import { ColorConst } from '../../../core/ColorConst';
import { Lang } from '../../../core/texts/Lang';
import { PIECES, type Suit } from '../../../model/equipment/Suit';
import type { TextField } from '../../../toolkit';

const COMPLETE = '#FF6D33';

/** How a kind of suit is spoken of. */
export interface SuitWords {
  /** Its title in the table `Lang`. */
  title: string;
  /** Its slots. */
  names(): readonly unknown[];
  /** A grade as the player counts it, and what is said after it. */
  grade?(grade: number): { number: number; mark: string };
}

type Line = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12;
const LINES: readonly Line[] = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
/** The texts that windows of suits have for two tiers. */
type SuitLines = Readonly<Record<`m_TxtSuit${1 | 2}` | `m_TxtEquip${Line}`, TextField>>;

const plain = (grade: number) => ({ number: grade, mark: '' });

/**
 * Says how far a suit is from a tier: how many pieces count for it, and which are still too low. Windows of suits have
 * texts for two tiers, first the one that is shown, then the next.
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
  for (const [i, own] of suit.grades.entries()) {
    const line = view[`m_TxtEquip${lines[i]}` as const];
    const { number, mark } = grade(Math.max(own, tier));
    line.text = `${number}阶${mark}${names()[i] ?? ''}`;
    line.color = own >= tier ? ColorConst.UI_GREEN : ColorConst.UI_GRAY;
  }
}
