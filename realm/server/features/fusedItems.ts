import { entriesOf, fates } from '../../content/features/fusion';
import type { Client } from '../base/Client';
import type { BagItem } from '../base/records';
import { say } from '../base/say';

/** Whether an item is a fate item (an item that adds attributes to equipment). */
export const isFate = ({ configId }: BagItem): boolean => fates.some(({ item }) => item === configId);

/** Whether an item can be fused into equipment: a jade or a fate item. */
export const isFusionMaterial = (item: BagItem): boolean => entriesOf(item.configId) > 0 || isFate(item);

/**
 * Whether another item was fused into a piece. Jades and fate items don't count: their `merged` contains their own
 * attributes.
 */
export const isFused = (item: BagItem): boolean => Boolean(item.merged) && !isFusionMaterial(item);

/**
 * Keeps equipment with fused items from being used up. Returns true if there is such a piece among `pieces`, and tells
 * the player to split it first.
 */
export function refuseFused(client: Client, pieces: Iterable<BagItem>): boolean {
  if (![...pieces].some(isFused)) return false;
  say(client, '装备中融有灵玉或命运，请先在神炉中拆分');
  return true;
}
