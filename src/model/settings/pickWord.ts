import type { GameByteArray } from '../../net/GameByteArray';

/**
 * Whether an item's name is shown on the ground, and whether the item is picked up automatically. 1 is yes, 0 is no.
 */
export type PickPair = [show: number, pick: number];

/**
 * Packs an item's id and its two values into one number, as the server expects it: the values are the lowest two bits.
 */
export const packPick = (itemId: number, [show, pick]: PickPair): number =>
  ((itemId << 2) | (show << 1) | pick) >>> 0;

/** Reads a list of numbers that were packed by `packPick`. The length of the list comes first. */
export function readPicks(payload: GameByteArray): [itemId: number, pair: PickPair][] {
  return payload.readList(payload.readUint16(), () => {
    const word = payload.readUint32();
    return [word >>> 2, [(word >>> 1) & 1, word & 1]];
  });
}
