import { Commands } from '../../../src/net/Commands';
import { WORLD_ENTRIES } from '../../content/features/bosses';
import type { Client } from '../base/Client';
import { unixTime } from '../base/clock';
import type { Role } from '../base/records';
import { refuse } from './itemUses';

declare module '../base/records' {
  interface Role {
    worldBoss: {
      /** Number of entries that the player has used. */
      used: number;
      /** The second at which the player gets a used entry back; 0 for never. */
      recoverAt: number;
      /** How many used entries the player can still get back today. */
      recovers: number;
    };
  }
}

/** Number of entries that a player can get back in a day. */
const RECOVERIES_A_DAY = 5;
/** Time until a used entry comes back. */
const RECOVERY_SECONDS = 300;

/** The state in which every day begins: no entry is used. */
export const newEntries = (): Role['worldBoss'] => ({ used: 0, recoverAt: 0, recovers: RECOVERIES_A_DAY });

/** Gives a player back the used entries whose recovery time is over. */
function recoverEntries({ worldBoss: entries }: Role): void {
  while (entries.recoverAt && entries.recoverAt <= unixTime()) {
    entries.used--;
    entries.recovers--;
    const goesOn = entries.used > 0 && entries.recovers > 0;
    entries.recoverAt = goesOn ? entries.recoverAt + RECOVERY_SECONDS : 0;
  }
}

export function hasEntry(role: Role): boolean {
  recoverEntries(role);
  return role.worldBoss.used < WORLD_ENTRIES;
}

export function takeEntry({ worldBoss: entries }: Role): void {
  entries.used++;
  if (entries.recovers > 0) entries.recoverAt ||= unixTime() + RECOVERY_SECONDS;
}

/** Gives a used entry back for each token, while there are any. Returns the number of tokens that were used. */
export function useTokens(client: Client, role: Role, _params: readonly number[], count: number): number {
  recoverEntries(role);
  const entries = role.worldBoss;
  const returned = Math.min(count, entries.used);
  if (returned === 0) return refuse(client, '挑战次数已满');
  entries.used -= returned;
  if (entries.used === 0) entries.recoverAt = 0;
  tellEntries(client);
  return returned;
}

export function tellEntries(client: Client): void {
  const { role } = client;
  if (!role) return;
  recoverEntries(role);
  const { used, recoverAt, recovers } = role.worldBoss;
  client.sendJson(Commands.C2701, { enter_num: used, recover_time: recoverAt, recover_num: recovers });
}
