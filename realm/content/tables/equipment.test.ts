/*
 * Checks the equipment rows against the way the client picks pieces by their attack. The first two
 * tests read the real rows and compare them through `numberOf`; the third builds two rings with
 * `gear` and expects `checkPieces` to throw or pass.
 */
import { expect, it } from 'vitest';
import { equipment, type Gear, gear, plainGear, Slot, strikes, TIERS, tierEntry } from './equipment';
import { checkPieces } from './pieces';

/** The `subtype` of equipment for mounts, which the client doesn't compare by the attack. */
const MOUNT_EQUIPMENT = 6;
/** Medals are only shown in a tip. Players can't wear them. */
const isMedal = ({ inventorytype }: Gear) => inventorytype === Slot.medal;
const attacks = ['maxAttack', 'maxMagicAttack', 'maxTao'];
const numberOf = (entry: number, column: string) =>
  Number(equipment.find((piece) => piece.entry === entry)?.[column] ?? 0);

it('gives every piece an attack for each job that grows with its set, because the client compares pieces by it', () => {
  const slots = Object.values(Slot).filter((slot) =>
    equipment.some(({ entry }) => entry === tierEntry(0, slot)),
  );
  expect(slots.length).toBe(8);
  for (const slot of slots) {
    for (const attack of attacks) {
      const strengths = TIERS.map((_, tier) => numberOf(tierEntry(tier, slot), attack));
      // This equals the list only if the attacks are above 0 and strictly rise from set to set.
      // Helmets give 1, 2, 4, 7, 11, 17; a repeated value would vanish in the Set.
      const rising = [...new Set([0, ...strengths])].sort((a, b) => a - b);
      expect([0, ...strengths], `slot ${slot}`).toEqual(rising);
    }
  }
  // Class 0 means all jobs, and any one attack is enough for it; otherwise the attack at index i
  // must be that of job i + 1.
  const helps = (piece: Gear) =>
    attacks.some((attack, i) => [0, i + 1].includes(Number(piece.allowableclass)) && piece[attack]);
  const worn = equipment.filter((piece) => piece.subtype !== MOUNT_EQUIPMENT && !isMedal(piece));
  expect(worn.filter((piece) => !helps(piece)).map(({ name1 }) => name1)).toEqual([]);
});

it('makes no simple piece better than that of the first set, because the client would put it on instead', () => {
  const common = plainGear.filter(({ quality }) => quality <= 2);
  const better = common.flatMap((piece) =>
    Object.keys(piece)
      .filter((column) => /^(min|max|hp|crit)/.test(column))
      .filter((column) => Number(piece[column]) > numberOf(tierEntry(0, Number(piece.inventorytype)), column))
      .map((column) => `${piece.name1} ${column}`),
  );
  // The length check keeps the test from passing when the filter finds no pieces.
  expect([common.length > 0, better]).toEqual([true, []]);
});

it('refuses a piece that the client puts on although it makes a player weaker', () => {
  const ring = (entry: number, name: string, stats: Partial<Gear>) =>
    gear(entry, name, 0, { slot: Slot.ring, level: 1, quality: 1 }, stats);
  const strong = ring(1, '红玉戒指', { ...strikes(0, 6), crit: 150 });
  // Mages compare only their attack. Warriors also compare the chance of critical hits.
  const keen = ring(2, '精铁戒指', { ...strikes(2, 7), crit: 66 });
  // Job 2 takes the second ring for its attack of 7 against 6, and loses critical hits, 66 against
  // 150.
  expect(() => checkPieces([strong, keen])).toThrow('精铁戒指 replaces 红玉戒指, but makes players of job 2');
  expect(() => checkPieces([strong, { ...keen, crit: 150 }])).not.toThrow();
  // A player who takes off a piece of a suit loses a bonus, too.
  const ofSuit = { ...strong, spquiredlevel: 1 };
  expect(() => checkPieces([ofSuit, { ...keen, crit: 150 }])).toThrow();
});
