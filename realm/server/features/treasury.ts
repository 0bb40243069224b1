import { Commands } from '../../../src/net/Commands';
import { KEY, layers, VAULT } from '../../content/features/treasury';
import { INGOTS } from '../../content/tables/money';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import { monster } from '../base/things';
import type { Feature } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    treasuryVisits: number;
  }
}

const SECONDS = 600;
const VISITS_A_DAY = 10;
const [IS_THERE, NO_KEYS_OUT, CLOSED, NO_VISITS] = [2, 3, 4, 5];
const [NOT_THERE, DEEPEST, NO_KEYS_IN] = [2, 3, 4];
const GUARD_PLACE = { x: 25, y: 34, reach: 2 };

/** Layers of treasure that lie under each other, each with a guard. */
export const treasury: Feature = {
  daily: () => ({ treasuryVisits: 0 }),

  start(game) {
    /** How deep each visitor is, and whether his guard has fallen. */
    const visitors = new Map<Client, { layer: number; isPassed: boolean }>();
    const tellLayer = (client: Client, layer: number, endsAt: number) =>
      client.send(Commands.C2754, (bytes) => bytes.writeInt32(layer).writeInt32(endsAt));
    const vault = game.copy({
      scene: VAULT,
      lasts: SECONDS,
      onKill(client) {
        const visitor = visitors.get(client);
        if (!visitor) return;
        visitor.isPassed = true;
        giveOrPost(game, client, layers[visitor.layer - 1].rewards);
      },
      onLeave(client) {
        if (visitors.delete(client)) tellLayer(client, 0, 0);
      },
    });
    const descend = (client: Client, layer: number, endsAt?: number): void => {
      // Who only goes deeper doesn't leave.
      visitors.delete(client);
      const visit = vault.enter(client);
      if (!visit) return;
      visit.endsAt = endsAt ?? visit.endsAt;
      visitors.set(client, { layer, isPassed: false });
      visit.add(monster(layers[layer - 1].guard, VAULT, GUARD_PLACE));
      tellLayer(client, layer, visit.endsAt);
    };
    const take = (client: Client, layer: number): boolean => {
      const { keys, ingots } = layers[layer - 1];
      return pay(client, [
        [KEY, keys],
        [INGOTS, ingots],
      ]);
    };

    game.answer(Commands.C2750, (client, role) => {
      if (vault.visitOf(client)) return IS_THERE;
      if (role.hp <= 0) return CLOSED;
      if (role.treasuryVisits >= VISITS_A_DAY) return NO_VISITS;
      if (!take(client, 1)) return NO_KEYS_OUT;
      role.treasuryVisits++;
      descend(client, 1);
      client.send(Commands.C2753, (bytes) => bytes.writeInt32(role.treasuryVisits));
      const pool = layers.flatMap(({ rewards }, i) => rewards.map(([itemId, num]) => [i + 1, itemId, num]));
      client.send(Commands.C2755, (bytes) => {
        bytes.writeInt32(pool.length);
        for (const value of pool.flat()) bytes.writeUint32(value);
      });
      return 0;
    });
    game.answer(Commands.C2752, (client) => {
      const [visit, visitor] = [vault.visitOf(client), visitors.get(client)];
      if (!visit || !visitor?.isPassed) return NOT_THERE;
      if (visitor.layer >= layers.length) return DEEPEST;
      if (!take(client, visitor.layer + 1)) return NO_KEYS_IN;
      descend(client, visitor.layer + 1, visit.endsAt);
      return 0;
    });
    game.on(Commands.C2751, (client) => {
      vault.leave(client);
      client.send(Commands.C2751);
    });
  },
};
