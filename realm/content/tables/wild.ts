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
  ...{ entry, name, look, level, hp, attack },
  drops: [1019000, 12_001],
  isWild: true,
});
