import { Commands } from '../../../src/net/Commands';
import { achievements, medalCost } from '../../content/tables/growth';
import { GOLD } from '../../content/tables/money';
import { pay, rowOf } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { isBoss } from '../world/Combat';
import type { Feature } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Medal, honour, claimed achievements and killed bosses. */
    medal: { level: number; honour: number; claimed: number[]; bosses: number };
  }
}

const medalOf = ({ medal }: Role) => ({ level: medal.level, honor: medal.honour });

function raiseMedal(client: Client, role: Role): string {
  const { medal } = role;
  const next = medal.level + 1;
  const [honour, gold] = medalCost(next);
  const isOldEnough = role.level >= Number(rowOf(24_000 + next)?.requiredlevel ?? Infinity);
  if (!isOldEnough || medal.honour < honour || !pay(client, [[GOLD, gold]])) return '0';
  medal.level++;
  medal.honour -= honour;
  client.sendSigned(145, 1, medalOf(role));
  client.tellWholeRole();
  return '1';
}

/** Numbers of the player's counters that achievements go by. */
const Counter = { bosses: 229, loginDays: 501 } as const;

function tellCounter(client: Client, counter: number, value: number): void {
  client.send(Commands.C1406, (bytes) => bytes.writeUint16(counter).writeUint32(value));
}

/** How far a role is in each category. */
function progressOf(role: Role): number[] {
  const record = recordOf(role);
  const attack = Math.max(
    ...['maxAttack', 'maxMagicAttack', 'maxTao'].map((key) => Number(record[key] ?? 0)),
  );
  return [role.daily.days, role.level, role.medal.bosses, role.strengthenings, attack];
}

/** Achievements, and the medal that their honour pays for. */
export const medals: Feature = {
  fields: () => ({ medal: { level: 0, honour: 40, claimed: [], bosses: 0 } }),
  bonus: ({ medal }, column) => bonusFromRows('Honor', [medal.level], column),

  start(game) {
    game.answerSigned(145, 1, (_client, role) => medalOf(role));
    game.answerSigned(145, 2, raiseMedal);
    const tell = (client: Client) => {
      const { role } = client;
      if (!role) return;
      const { claimed, honour } = role.medal;
      const data = achievements.filter(({ id }) => claimed.includes(id));
      const [, , kill_boss, strengthen, attack] = progressOf(role);
      client.sendJson(Commands.C1940, {
        ...{ kill_boss, strengthen, attack, honor: honour },
        data: data.map(({ category, index }) => [category, index]),
      });
    };
    game.on(Commands.C1940, tell);
    game.on(Commands.C1943, (client, payload) => {
      const id = payload.readInt32();
      const { role } = client;
      const one = achievements.find((row) => row.id === id);
      if (!role || !one) return;
      const isDue = !role.medal.claimed.includes(id) && progressOf(role)[one.category - 1] >= one.times;
      if (isDue) {
        role.medal.claimed.push(id);
        role.medal.honour += one.honour;
        role.gold += one.gold;
        client.tellRole(['gold']);
      }
      client.send(Commands.C1943, (bytes) => bytes.writeUTFString(isDue ? '1' : '0'));
      tell(client);
    });
    game.when('kill', (client, killed) => {
      const { role } = client;
      if (!role || !isBoss(killed)) return;
      role.medal.bosses++;
      tellCounter(client, Counter.bosses, role.medal.bosses);
    });
    for (const moment of ['login', 'newDay'] as const)
      game.when(moment, (client) => {
        if (client.role) tellCounter(client, Counter.loginDays, client.role.daily.days);
      });
  },
};
