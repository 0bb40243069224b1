import type { GameByteArray } from '../../../../src/net/GameByteArray';
import { TowerCommand, towerCommand } from '../../../../src/net/towerCommands';
import type { Client } from '../../base/Client';

declare module '../../base/records' {
  interface Role {
    /** The floors of the sky tower that come next, how long the last took, and what was chosen and taken there. */
    sky: { floor: number; seconds: number; buffs: number[]; teamFloor: number; claimed: number[] };
    /** Visits with a team, and whether the rank was paid. */
    skyToday: { visits: number; isPaid: boolean };
  }
}

/** How an attempt stands. */
export interface Attempt {
  endsAt: number;
  wave?: number;
  revivals?: number;
}

export const tellTower = (
  client: Client,
  command: keyof typeof TowerCommand,
  write?: (bytes: GameByteArray) => void,
): void => client.send(towerCommand(TowerCommand[command]), write);

export const tellState = (client: Client, state: number): void =>
  tellTower(client, 'state', (bytes) => bytes.writeUint8(state));

export const tellIds = (client: Client, command: 'choose' | 'buffs', ids: readonly number[]): void =>
  tellTower(client, command, (bytes) => {
    bytes.writeInt32(ids.length);
    for (const id of ids) bytes.writeInt32(id);
  });

/** How it stands with the tower; without an attempt none is running. */
export function tellRecord(
  client: Client,
  { endsAt = 0, wave = 0, revivals = 0 }: Partial<Attempt> = {},
): void {
  const { sky, skyToday } = client.role ?? {};
  if (!sky || !skyToday) return;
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
