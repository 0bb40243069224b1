import { expect, it } from 'vitest';
import { equipment, type Gear, plainGear, Slot, TIERS, tierEntry } from './equipment';

/** Compared in its own way. */
const MOUNT_EQUIPMENT = 6;
/** Only a tip tells of them: nobody puts them on. */
const isMedal = ({ inventorytype }: Gear) => inventorytype === Slot.medal;
const attacks = ['maxAttack', 'maxMagicAttack', 'maxTao'];
const numberOf = (entry: number, column: string) =>
  Number(equipment.find((piece) => piece.entry === entry)?.[column] ?? 0);

it('lets every job find the better piece of each slot, which magicians and taoists tell by their attack', () => {
  const slots = Object.values(Slot).filter((slot) =>
    equipment.some(({ entry }) => entry === tierEntry(0, slot)),
  );
  expect(slots.length).toBe(8);
  for (const slot of slots) {
    for (const attack of attacks) {
      const strengths = TIERS.map((_, tier) => numberOf(tierEntry(tier, slot), attack));
      const rising = [...new Set([0, ...strengths])].sort((a, b) => a - b);
      expect([0, ...strengths], `slot ${slot}`).toEqual(rising);
    }
  }
  const helps = (piece: Gear) =>
    attacks.some((attack, i) => [0, i + 1].includes(Number(piece.allowableclass)) && piece[attack]);
  const worn = equipment.filter((piece) => piece.subtype !== MOUNT_EQUIPMENT && !isMedal(piece));
  expect(worn.filter((piece) => !helps(piece)).map(({ name1 }) => name1)).toEqual([]);
});

it('lets no common piece beat that of the first set, which the client would put on in its place', () => {
  const common = plainGear.filter(({ quality }) => quality <= 2);
  const better = common.flatMap((piece) =>
    Object.keys(piece)
      .filter((column) => /^(min|max|hp|crit)/.test(column))
      .filter((column) => Number(piece[column]) > numberOf(tierEntry(0, Number(piece.inventorytype)), column))
      .map((column) => `${piece.name1} ${column}`),
  );
  expect([common.length > 0, better]).toEqual([true, []]);
});
