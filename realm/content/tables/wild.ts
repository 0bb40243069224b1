import { FIRE_STONE } from './itemIds';
import { GOLD } from './money';
import type { Creature } from './rows';

/** Makes a monster that attacks players who come near, and drops gold and a fire stone. */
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
  drops: [GOLD, FIRE_STONE],
  isWild: true,
});

/** The items that these monsters can drop, each one once. Gold is left out, because all monsters drop it. */
export const lootOf = (...creatures: readonly Creature[]): number[] =>
  [...new Set(creatures.flatMap(({ drops }) => drops))].filter((item) => item !== GOLD);
