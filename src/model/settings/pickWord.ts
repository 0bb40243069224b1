import type { GameByteArray } from '../../net/GameByteArray';

/** Whether an item's name shows on the ground, and whether it is picked up by itself; each 0 or 1. */
export type PickPair = [show: number, pick: number];

/** An item and its pair as they travel: the item's id and one bit for each. */
export const packPick = (itemId: number, [show, pick]: PickPair): number =>
  ((itemId << 2) | (show << 1) | pick) >>> 0;

/** Reads a counted list of such words. */
export function readPicks(payload: GameByteArray): [itemId: number, pair: PickPair][] {
  return payload.readList(payload.readUint16(), () => {
    const word = payload.readUint32();
    return [word >>> 2, [(word >>> 1) & 1, word & 1]];
  });
}
