import { Commands } from '../../../src/net/Commands';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { quenchCost, quenched, STRENGTHEN_TOP, strengthenCost } from '../../content/tables/strengthen';
import { itemAt, pay, tellSlot } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import { Container } from '../base/records';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** How far slots are strengthened and quenched, and how often that went well. */
    strengthened: Record<number, number>;
    quenched: Record<number, number>;
    strengthenings: number;
  }
}

/** Answers to a strengthening; all but success leave the level as it is. */
const Result = { done: 0, failed: 1, refused: 2 } as const;
const SLOTS = 10;
/** The piece of quench slot k is worn at k + 21. */
const QUENCHED = 21;
const ALL = 10_000;

const keysOf = (levels: Record<number, number>) =>
  Object.entries(levels).map(([slot, level]) => Number(slot) * 1000 + level);

/** Slots that are strengthened with gold and luck, and those that are quenched. */
export const strengthen: Feature = {
  fields: () => ({ strengthened: {}, quenched: {}, strengthenings: 0 }),
  bonus: (role, column) =>
    bonusFromRows('EquipStrengthen', keysOf(role.strengthened), column) +
    bonusFromRows('EquipQuench', keysOf(role.quenched), column),

  start(game) {
    const tellQuenched = (client: Client) =>
      client.sendJson(Commands.C2629, { quench: pairs(client.role?.quenched) });

    game.on(Commands.C2632, (client) =>
      client.sendJson(Commands.C2632, { intensify: pairs(client.role?.strengthened) }),
    );
    game.on(Commands.C2629, tellQuenched);

    game.on(Commands.C2633, (client, payload) => {
      const [slot, luck] = [payload.readInt32(), payload.readUint32()];
      const { role } = client;
      if (!role) return;
      const level = role.strengthened[slot] ?? 0;
      const { itemId, gold, rate } = strengthenCost(level);
      const isFair = slot >= 1 && slot <= SLOTS && level < STRENGTHEN_TOP && luck > 0;
      const price: Amount[] = [
        [itemId, luck],
        [GOLD, gold],
      ];
      if (!isFair || !pay(client, price)) {
        client.send(Commands.C2633, (bytes) => bytes.writeInt32(Result.refused));
        return;
      }
      const isDone = Math.random() * ALL < luck * rate;
      if (isDone) {
        role.strengthened[slot] = level + 1;
        role.strengthenings++;
        tellSlot(client, Container.Worn, slot);
      }
      client.tellWholeRole();
      game.world.tellLooks(client);
      client.send(Commands.C2633, (bytes) => {
        bytes.writeInt32(isDone ? Result.done : Result.failed);
        if (isDone) bytes.writeInt32(slot).writeInt32(level + 1);
      });
      if (isDone) game.world.events.emit('deed', client, 'strengthen');
    });

    game.on(Commands.C2630, (client, payload) => {
      const id = payload.readInt32();
      const { role } = client;
      if (!role) return;
      const level = role.quenched[id] ?? 0;
      const { items, gold } = quenchCost(level);
      const isWorn = itemAt(role, Container.Worn, id + QUENCHED) !== undefined;
      const isKnown = quenched.some((one) => one.id === id) && items.length > 0;
      const isDone = isWorn && isKnown && pay(client, [...items, [GOLD, gold]]);
      if (isDone) {
        role.quenched[id] = level + 1;
        client.tellWholeRole();
        tellQuenched(client);
      }
      client.send(Commands.C2630, (bytes) => bytes.writeInt32(isDone ? 0 : 1));
    });
  },
};

const pairs = (levels: Record<number, number> = {}): [slot: number, level: number][] =>
  Object.entries(levels).map(([slot, level]) => [Number(slot), level]);
