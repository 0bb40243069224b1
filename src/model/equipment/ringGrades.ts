import { ConfigData } from '../../core/ConfigData';

/** The row of `CommonParams` with the normal grades of special rings and pearls. */
const NORMAL_ROW = 62;
/** The row of `CommonParams` with the holy grades, which come after the normal ones. */
const HOLY_ROW = 63;

const gradesOf = (row: number): readonly number[] => ConfigData.ins().CommonParams[row]?.Params ?? [];

/** Whether a grade of a special ring or pearl is a holy one. */
export function isHoloy(grade: number): boolean {
  return grade > 0 && !gradesOf(NORMAL_ROW).includes(grade) && gradesOf(HOLY_ROW).includes(grade);
}

/** The grade that the player reads. Holy grades are counted from 1 again. */
export function getHoloyAdv(grade: number): number {
  const { length } = gradesOf(NORMAL_ROW);
  return grade > length ? grade - length : grade;
}
