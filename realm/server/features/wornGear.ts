import { entryBonus } from '../../content/tables/entries';
import { decorationSuits, suitStats } from '../../content/tables/equipment';
import { itemAt, rowOf } from '../base/bag';
import { Container, type Role } from '../base/records';
import type { Feature } from '../world/Game';

/** The grade of a suit: that of its lowest piece, 0 while one is missing. */
export const gradeOf = (role: Role, slots: readonly number[]): number =>
  Math.min(
    ...slots.map((slot) => {
      const worn = itemAt(role, Container.Worn, slot);
      return worn ? Number(rowOf(worn.configId)?.advance) : 0;
    }),
  );

/** What worn pieces give beside their own attributes: extra ones, and those of whole suits. */
export const wornGear: Feature = {
  bonus(role, column) {
    const worn = role.items.filter(({ container }) => container === Container.Worn);
    const extra = worn.reduce((sum, { entries = [] }) => sum + entryBonus(entries, column), 0);
    return decorationSuits.reduce((sum, slots) => {
      const grade = gradeOf(role, slots);
      return sum + (grade > 0 ? (suitStats(grade)[column] ?? 0) : 0);
    }, extra);
  },

  start() {},
};
