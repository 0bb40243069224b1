import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { type Entry, transferCost } from '../../content/tables/entries';
import { GOLD } from '../../content/tables/money';
import { itemById, pay, rowOf, tellSlot } from '../base/bag';
import type { Client } from '../base/Client';
import type { BagItem } from '../base/records';
import type { Feature } from '../world/Game';

/** Most attributes that one request can name. */
const MOST_IDS = 20;

/**
 * Moves some extra attributes from one piece of equipment to another, where they replace those of the same kind. Both
 * pieces must belong to the same slot. Returns false when the player can't pay, or the first piece lacks an attribute.
 */
function moveEntries(client: Client, source: BagItem, target: BagItem, ids: readonly number[]): boolean {
  const isChosen = ([id]: Entry) => ids.includes(id);
  const moved = source.entries?.filter(isChosen) ?? [];
  const sourceRow = rowOf(source.configId);
  const isSameSlot = sourceRow?.inventorytype === rowOf(target.configId)?.inventorytype;
  if (source === target || !isSameSlot || ids.length === 0 || moved.length !== ids.length) return false;
  const { item, num, gold } = transferCost(Number(sourceRow?.advance), ids.length);
  const isPaid = pay(client, [
    [item, num],
    [GOLD, gold],
  ]);
  if (!isPaid) return false;
  source.entries = source.entries?.filter((entry) => !isChosen(entry));
  target.entries = [...(target.entries ?? []).filter((entry) => !isChosen(entry)), ...moved];
  client.tellWholeRole();
  return true;
}

function answerMove(client: Client, payload: GameByteArray): void {
  const sourceId = payload.readInt32();
  const targetId = payload.readInt32();
  const ids = payload.readList(Math.min(payload.readInt32(), MOST_IDS), () => payload.readInt32());
  const source = client.role && itemById(client.role, sourceId);
  const target = client.role && itemById(client.role, targetId);
  const isMoved = source && target ? moveEntries(client, source, target, ids) : false;
  client.send(Commands.C2628, (bytes) => bytes.writeInt32(isMoved ? 0 : 1));
  if (!source || !target || !isMoved) return;
  tellSlot(client, source.container, source.slot);
  tellSlot(client, target.container, target.slot);
}

/** Lets players move extra attributes from one piece of equipment to another. */
export const entries: Feature = {
  start(game) {
    game.on(Commands.C2628, answerMove);
  },
};
