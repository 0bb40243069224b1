import { Commands } from '../../../src/net/Commands';
import { GOLD } from '../../content/tables/money';
import { HEALING_PRICE } from '../../content/tables/tasks';
import { pay } from '../base/bag';
import { maxHpOf } from '../base/roles';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Healings of today that cost nothing. */
    healings: number;
  }
}

const [HEALED, HEALTHY, POOR] = [0, 1, 2];
const FREE_HEALINGS = 3;
/** In the town's safe zone wounds close by themselves: a twentieth at a time. */
const [REST_MS, REST_SHARE] = [2000, 20];

/** Heals who comes to her, the first few times of a day for nothing; and who rests where nobody may fight. */
export const medic: Feature = {
  daily: () => ({ healings: 0 }),

  start(game) {
    game.dayData.zhiLiaoNum = ({ healings }) => FREE_HEALINGS - healings;
    game.every(REST_MS, () => {
      for (const role of game.players()) {
        const most = maxHpOf(role);
        const rests = game.world.isSafe({ scene: role.sceneid, x: role.x, y: role.y });
        if (!rests || role.hp <= 0 || role.hp >= most) continue;
        role.hp = Math.min(role.hp + Math.ceil(most / REST_SHARE), most);
        game.world.tellLife(role.id, role.hp, most);
      }
    });
    game.on(Commands.C1408, (client) =>
      client.send(Commands.C1408, (bytes) => bytes.writeUint32(FREE_HEALINGS - (client.role?.healings ?? 0))),
    );
    game.on(Commands.C1407, (client) => {
      const { role } = client;
      if (!role) return;
      const most = maxHpOf(role);
      const isFree = role.healings < FREE_HEALINGS;
      const isWell = role.hp >= most;
      const isPaid = !isWell && (isFree || pay(client, [[GOLD, HEALING_PRICE]]));
      const result = isWell ? HEALTHY : isPaid ? HEALED : POOR;
      if (result === HEALED) {
        role.hp = most;
        if (isFree) role.healings++;
        client.tellRole(['hp']);
        game.world.tellLife(role.id, most, most, 4);
      }
      client.send(Commands.C1407, (bytes) => bytes.writeByte(result));
    });
  },
};
