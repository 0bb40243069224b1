import { Commands } from '../../../src/net/Commands';
import { type Entry, transferCost } from '../../content/tables/entries';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { itemById, pay, rowOf, tellSlot } from '../base/bag';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';

/** Moves extra attributes to another piece of the same slot, where they replace those of their kind. */
export const entries: Feature = {
  start(game) {
    const move = (client: Client, sourceId: number, targetId: number, ids: readonly number[]): boolean => {
      const { role } = client;
      const [source, target] = [sourceId, targetId].map((id) => role && itemById(role, id));
      if (!role || !source || !target || source === target) return false;
      const [from, to] = [source, target].map(({ configId }) => rowOf(configId));
      const isOne = ([id]: Entry) => ids.includes(id);
      const moved = source.entries?.filter(isOne) ?? [];
      const isFair =
        ids.length > 0 && moved.length === ids.length && from?.inventorytype === to?.inventorytype;
      const { item, num, gold } = transferCost(Number(from?.advance), ids.length);
      const price: Amount[] = [
        [item, num],
        [GOLD, gold],
      ];
      if (!isFair || !pay(client, price)) return false;
      source.entries = source.entries?.filter((entry) => !isOne(entry));
      target.entries = [...(target.entries ?? []).filter((entry) => !isOne(entry)), ...moved];
      client.tellWholeRole();
      return true;
    };

    game.on(Commands.C2628, (client, payload) => {
      const [sourceId, targetId] = [payload.readInt32(), payload.readInt32()];
      const ids = payload.readList(Math.min(payload.readInt32(), 20), () => payload.readInt32());
      const isMoved = move(client, sourceId, targetId, ids);
      client.send(Commands.C2628, (bytes) => bytes.writeInt32(isMoved ? 0 : 1));
      for (const id of isMoved ? [sourceId, targetId] : []) {
        const item = client.role && itemById(client.role, id);
        if (item) tellSlot(client, item.container, item.slot);
      }
    });
  },
};
