import { ConfigData } from '../../core/ConfigData';

/** Rows of `CommonParams` with the grades that count as normal and as holy. */
const [NORMAL, HOLY] = [62, 63];

const gradesOf = (row: number): readonly number[] => ConfigData.ins().CommonParams[row]?.Params ?? [];

/** Grades of special rings and their pearls beyond the normal ones are holy. */
export function isHoloy(grade: number): boolean {
  return grade > 0 && !gradesOf(NORMAL).includes(grade) && gradesOf(HOLY).includes(grade);
}

/** The grade as the player counts it: holy ones begin anew. */
export function getHoloyAdv(grade: number): number {
  const { length } = gradesOf(NORMAL);
  return grade > length ? grade - length : grade;
}
