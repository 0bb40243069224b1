import { Commands } from '../../../src/net/Commands';
import { achievements, medalCost } from '../../content/tables/growth';
import { rowOf } from '../base/bag';
import type { Client } from '../base/Client';
import { type Role, recordOf } from '../base/roles';
import type { Realm } from '../Realm';
import { sendChannel } from './channel';

export function medalOf({ role }: Client): object {
  return { level: role?.medal.level ?? 0, honor: role?.medal.honour ?? 0 };
}

export function raiseMedal(client: Client): string | undefined {
  const { role } = client;
  if (!role) return undefined;
  const { medal } = role;
  const next = medal.level + 1;
  const [honour, gold] = medalCost(next);
  const isOldEnough = role.level >= Number(rowOf(24_000 + next)?.requiredlevel ?? Infinity);
  if (!isOldEnough || medal.honour < honour || role.gold < gold) return '0';
  medal.level++;
  medal.honour -= honour;
  role.gold -= gold;
  client.tellRole(['gold']);
  sendChannel(client, 145, 1, medalOf(client));
  return '1';
}

/** How far a role is in each category. */
function progressOf(role: Role): number[] {
  const record = recordOf(role);
  const attack = Math.max(
    ...['maxAttack', 'maxMagicAttack', 'maxTao'].map((key) => Number(record[key] ?? 0)),
  );
  return [1, role.level, role.medal.bosses, role.strengthenings, attack];
}

/** Achievements, and the medal that their honour pays for. */
export function medals(realm: Realm): void {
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
  realm.on(Commands.C1940, tell);
  realm.on(Commands.C1943, (client, payload) => {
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
  realm.world.onDeed.push(({ role }, killed) => {
    if (role && killed?.boss) role.medal.bosses++;
  });
}
