import { Commands } from '../../../src/net/Commands';
import { GOLD } from '../../content/tables/money';
import { HEALING_PRICE } from '../../content/tables/tasks';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { maxHpOf } from '../base/roles';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Number of free healings that the player has had today. */
    healings: number;
  }
}

/** Answers to a request for a healing. */
const Answer = { healed: 0, notHurt: 1, cannotPay: 2 } as const;
const FREE_HEALINGS = 3;
/** Kind of a change of health that comes from a healing. */
const BY_HEALING = 4;
/** Time between two steps of the recovery in the safe area. */
const RECOVERY_MS = 2000;
/** Number of steps in which the safe area gives back a player's full health. */
const RECOVERY_STEPS = 20;

/** The medic in the town heals players: the first few times of a day free, then for gold. The safe area heals, too. */
export const medic: Feature = {
  daily: () => ({ healings: 0 }),

  start(game) {
    game.dayData.zhiLiaoNum = ({ healings }) => FREE_HEALINGS - healings;
    game.every(RECOVERY_MS, () => {
      for (const role of game.players()) recoverInSafeArea(game, role);
    });
    game.on(Commands.C1408, (client) =>
      client.send(Commands.C1408, (bytes) => bytes.writeUint32(FREE_HEALINGS - (client.role?.healings ?? 0))),
    );
    game.on(Commands.C1407, (client) => {
      const { role } = client;
      if (!role) return;
      const answer = heal(game, client, role);
      client.send(Commands.C1407, (bytes) => bytes.writeByte(answer));
    });
  },
};

function recoverInSafeArea({ world }: Game, role: Role): void {
  const fullHealth = maxHpOf(role);
  const isSafe = world.isSafe({ scene: role.sceneid, x: role.x, y: role.y });
  if (!isSafe || role.hp <= 0 || role.hp >= fullHealth) return;
  role.hp = Math.min(role.hp + Math.ceil(fullHealth / RECOVERY_STEPS), fullHealth);
  world.tellLife(role.id, role.hp, fullHealth);
}

/** Gives a player his full health. Returns a code of `Answer`. */
function heal(game: Game, client: Client, role: Role): number {
  const fullHealth = maxHpOf(role);
  if (role.hp >= fullHealth) return Answer.notHurt;
  if (role.healings < FREE_HEALINGS) role.healings++;
  else if (!pay(client, [[GOLD, HEALING_PRICE]])) return Answer.cannotPay;
  role.hp = fullHealth;
  client.tellRole(['hp']);
  game.world.tellLife(role.id, fullHealth, fullHealth, BY_HEALING);
  return Answer.healed;
}
