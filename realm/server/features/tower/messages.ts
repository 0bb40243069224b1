import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { TowerCommand, towerCommand } from '../../../../src/net/towerCommands';
import type { Client } from '../../base/Client';

declare module '../../base/records' {
  interface Role {
    sky: {
      /** The next floor that the player climbs alone. */
      floor: number;
      /** Seconds that the player needed for the last floor that he cleared alone. */
      seconds: number;
      /** Ids of the buffs that the player has chosen. */
      buffs: number[];
      /** The next floor that the player climbs with his team. */
      teamFloor: number;
      /** Team floors whose stage reward the player has claimed. */
      claimed: number[];
    };
    skyToday: {
      /** Number of climbs that the player has made with a team today. */
      visits: number;
      /** Whether the player has got today's reward for his rank. */
      isPaid: boolean;
    };
  }
}

/** What the client shows during a climb. */
export interface Attempt {
  /** The second at which the time for this floor is up. */
  endsAt: number;
  /** Number of the present wave of monsters, when the player climbs alone. */
  wave?: number;
  /** Number of revivals that the player has left, when he climbs with a team. */
  revivals?: number;
}

/** Sends a message of the sky tower. */
export const tellTower = (
  client: Client,
  command: keyof typeof TowerCommand,
  write?: (bytes: GameByteArray) => void,
): void => client.send(towerCommand(TowerCommand[command]), write);

/** Sends a `TowerState`. */
export const tellState = (client: Client, state: number): void =>
  tellTower(client, 'state', (bytes) => bytes.writeUint8(state));

/** Sends ids of buffs: those from which the player can choose, or those that he has. */
export const tellBuffs = (client: Client, command: 'choose' | 'buffs', ids: readonly number[]): void =>
  tellTower(client, command, (bytes) => {
    bytes.writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
  });

/** Sends how far the player has climbed, and the present attempt. Without `attempt` he isn't in the tower. */
export function tellRecord(client: Client, attempt: Partial<Attempt> = {}): void {
  const { sky, skyToday } = client.role ?? {};
  if (!sky || !skyToday) return;
  const { endsAt = 0, wave = 0, revivals = 0 } = attempt;
  const record = {
    single_now_floor: sky.floor,
    group_now_floor: sky.teamFloor,
    now_round: wave,
    end_time: endsAt,
    remain_relive_time: revivals,
    group_reward_data: JSON.stringify(sky.claimed),
    infinite_group_time: skyToday.visits,
  };
  tellTower(client, 'record', (bytes) => bytes.writeUTFString(JSON.stringify(record)));
}
