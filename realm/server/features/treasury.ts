import { Commands } from '../../../src/net/Commands';
import { KEY, layers, VAULT } from '../../content/features/treasury';
import { INGOTS } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { monster } from '../base/things';
import type { Copy } from '../world/Copies';
import type { Feature, Game } from '../world/Game';
import { giveOrPost } from './giveOrPost';

declare module '../base/records' {
  interface Role {
    /** Number of the player's visits today. */
    treasuryVisits: number;
  }
}

/** Time that a player has for all layers. */
const VISIT_SECONDS = 600;
const VISITS_A_DAY = 10;
/** Answers to a request to enter. */
const Entry = { done: 0, alreadyInside: 2, cannotPay: 3, closed: 4, noVisitsLeft: 5 } as const;
/** Answers to a request to go down to the next layer. */
const Descent = { done: 0, notYet: 2, noNextLayer: 3, cannotPay: 4 } as const;
const GUARD_PLACE = { x: 25, y: 34, reach: 2 };

/** The treasury consists of several layers. The player pays for each one, and must kill its guard before he can go on. */
export const treasury: Feature = {
  daily: () => ({ treasuryVisits: 0 }),

  start(game) {
    const vault = new Vault(game);
    game.answer(Commands.C2750, (client, role) => vault.enter(client, role));
    game.answer(Commands.C2752, (client) => vault.goDown(client));
    game.on(Commands.C2751, (client) => {
      vault.leave(client);
      client.send(Commands.C2751);
    });
  },
};

class Vault {
  private readonly dungeon: Copy;
  /** Each visitor's layer, from 1, and whether he has killed its guard. */
  private readonly visitors = new Map<Client, { layer: number; isGuardDead: boolean }>();

  constructor(private readonly game: Game) {
    this.dungeon = game.copy({
      scene: VAULT,
      lasts: VISIT_SECONDS,
      onKill: (client) => this.rewardVictory(client),
      onLeave: (client) => {
        if (this.visitors.delete(client)) tellLayer(client, 0, 0);
      },
    });
  }

  /** Brings a player to the first layer. Returns a code of `Entry`. */
  enter(client: Client, role: Role): number {
    if (this.dungeon.visitOf(client)) return Entry.alreadyInside;
    if (role.hp <= 0) return Entry.closed;
    if (role.treasuryVisits >= VISITS_A_DAY) return Entry.noVisitsLeft;
    if (!payForLayer(client, 1)) return Entry.cannotPay;
    role.treasuryVisits++;
    this.beginLayer(client, 1);
    client.send(Commands.C2753, (bytes) => bytes.writeInt32(role.treasuryVisits));
    tellRewards(client);
    return Entry.done;
  }

  /** Brings a player to the next layer. Returns a code of `Descent`. */
  goDown(client: Client): number {
    const visit = this.dungeon.visitOf(client);
    const visitor = this.visitors.get(client);
    if (!visit || !visitor?.isGuardDead) return Descent.notYet;
    if (visitor.layer >= layers.length) return Descent.noNextLayer;
    if (!payForLayer(client, visitor.layer + 1)) return Descent.cannotPay;
    this.beginLayer(client, visitor.layer + 1, visit.endsAt);
    return Descent.done;
  }

  leave(client: Client): void {
    this.dungeon.leave(client);
  }

  /**
   * Brings a player to a layer, which is a new copy of the dungeon. `endsAt` is the end of the visit; without it, the
   * time begins now.
   */
  private beginLayer(client: Client, layer: number, endsAt?: number): void {
    // Otherwise `onLeave` would tell the client that the visit is over.
    this.visitors.delete(client);
    const visit = this.dungeon.enter(client);
    if (!visit) return;
    visit.endsAt = endsAt ?? visit.endsAt;
    this.visitors.set(client, { layer, isGuardDead: false });
    visit.add(monster(layers[layer - 1].guard, VAULT, GUARD_PLACE));
    tellLayer(client, layer, visit.endsAt);
  }

  private rewardVictory(client: Client): void {
    const visitor = this.visitors.get(client);
    if (!visitor) return;
    visitor.isGuardDead = true;
    giveOrPost(this.game, client, layers[visitor.layer - 1].rewards);
  }
}

function payForLayer(client: Client, layer: number): boolean {
  const { keys, ingots } = layers[layer - 1];
  const price: Amount[] = [
    [KEY, keys],
    [INGOTS, ingots],
  ];
  return pay(client, price);
}

/** Tells the client the player's layer, and when his visit ends. Both are 0 after the visit. */
function tellLayer(client: Client, layer: number, endsAt: number): void {
  client.send(Commands.C2754, (bytes) => bytes.writeInt32(layer).writeInt32(endsAt));
}

/** Tells the client which rewards each layer has. */
function tellRewards(client: Client): void {
  const rows = layers.flatMap(({ rewards }, i) => rewards.map(([item, num]) => [i + 1, item, num]));
  client.send(Commands.C2755, (bytes) => {
    bytes.writeInt32(rows.length);
    for (const value of rows.flat()) bytes.writeUint32(value);
  });
}
