import { GOLD } from './money';
import type { Creature } from './rows';

/** Somebody of an event's map, who leaves gold and a potion. */
export const wild = (
  entry: number,
  name: string,
  look: number,
  level: number,
  hp: number,
  attack: number,
): Creature => ({
  entry,
  name,
  look,
  level,
  hp,
  attack,
  drops: [1019000, 12_001],
  isWild: true,
});

/** What some creatures leave, for whoever asks before he goes there; gold is everywhere. */
export const lootOf = (...creatures: readonly Creature[]): number[] =>
  [...new Set(creatures.flatMap(({ drops }) => drops))].filter((item) => item !== GOLD);
