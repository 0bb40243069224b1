import { Commands } from '../../../src/net/Commands';
import { fashions, HIGHEST_RANK, rankCost } from '../../content/tables/growth';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Official rank. */
    rank: number;
    /** Owned fashions and whether they are worn. */
    fashions: { id: number; worn: boolean }[];
  }
}

/** What a worn fashion changes, by its kind. */
const LOOKS = ['', 'clothtid', 'swordid', 'titleId', 'dragonid'];

/** Official rank and fashions. */
export const growth: Feature = {
  fields: () => ({ rank: 0, fashions: [] }),
  bonus: ({ rank, fashions: owned }, column) =>
    bonusFromRows('Meritorious', [rank], column) +
    bonusFromRows(
      'Fashion',
      owned.map(({ id }) => id),
      column,
    ),
  looks: ({ rank, fashions: owned }) => ({
    meritorious: rank,
    ...Object.fromEntries(
      fashions
        .filter((row) => owned.some(({ id, worn }) => worn && id === row.id))
        .map(({ type, avatar }) => [LOOKS[type], avatar]),
    ),
  }),

  start(game) {
    game.answerSigned(31, 1, () => ({ fashions: [] }));
    game.answerSigned(32, 1, () => ({ titles: [] }));
    game.on(Commands.C2685, (client) =>
      client.send(Commands.C2685, (bytes) => bytes.writeInt32(client.role?.rank ?? 0)),
    );
    game.on(Commands.C2684, (client) => {
      const { role } = client;
      if (!role) return;
      const { itemId, num, gold } = rankCost(role.rank + 1);
      const price: Amount[] = [
        [itemId, num],
        [GOLD, gold],
      ];
      const isRaised = role.rank < HIGHEST_RANK && pay(client, price);
      if (isRaised) {
        role.rank++;
        client.tellWholeRole();
      }
      client.send(Commands.C2684, (bytes) => bytes.writeUint8(isRaised ? 0 : 1));
      client.send(Commands.C2685, (bytes) => bytes.writeInt32(role.rank));
    });

    const kindOf = (id: number) => fashions.find((row) => row.id === id)?.type ?? 0;
    const tellFashion = (client: Client, { id, worn }: { id: number; worn: boolean }) => {
      client.send(Commands.C1520, (bytes) =>
        bytes
          .writeUint32(id)
          .writeUint32(kindOf(id))
          .writeByte(worn ? 1 : 0)
          .writeUint32(0),
      );
      client.tellRole(['clothtid', 'swordid']);
      game.world.tellLooks(client);
    };
    game.on(Commands.C2251, (client) => {
      const owned = client.role?.fashions ?? [];
      client.send(Commands.C2251, (bytes) => {
        bytes.writeUTFString(JSON.stringify(owned.map(({ id }) => [id, 1, 0])));
        for (const kind of [1, 2, 3, 4])
          bytes.writeUint32(owned.find(({ id, worn }) => worn && kindOf(id) === kind)?.id ?? 0);
      });
    });
    game.on(Commands.C2250, (client, payload) => {
      const wanted = payload.readUint32();
      const row = fashions.find(({ id }) => id === wanted);
      const own = client.role?.fashions;
      const isNew = row !== undefined && own !== undefined && !own.some(({ id }) => id === row.id);
      const isGained = isNew && pay(client, [[row.itemId, 1]]);
      client.send(Commands.C2250, (bytes) => bytes.writeUint32(isGained ? 0 : 1));
      if (!isGained) return;
      const fashion = { id: row.id, worn: false };
      own.push(fashion);
      client.tellWholeRole();
      tellFashion(client, fashion);
    });
    game.on(Commands.C2252, (client, payload) => {
      const id = payload.readUint32();
      const own = client.role?.fashions ?? [];
      const fashion = own.find((one) => one.id === id);
      client.send(Commands.C2252, (bytes) => bytes.writeUint32(fashion ? 0 : 1));
      if (!fashion) return;
      const worn = !fashion.worn;
      for (const one of own) if (kindOf(one.id) === kindOf(id)) one.worn = false;
      fashion.worn = worn;
      tellFashion(client, fashion);
    });
  },
};
