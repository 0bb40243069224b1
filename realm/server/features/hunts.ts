import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { dayReward, HUNTS_A_DAY, huntGroups } from '../../content/features/hunts';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { isBoss } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { addFirstDrops, recordDrop } from './firstDrops';
import { giveOrSay } from './giveOrSay';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    hunts: {
      /** Entries of all bosses that the player has ever killed. */
      killed: number[];
      /** Groups of bosses whose reward the player has claimed. */
      paid: number[];
      /**
       * Ids of the equipment that has dropped for the player. Only equipment with a reward for its first drop is
       * listed.
       */
      dropped: number[];
      /** Ids of the equipment for whose first drop the player has claimed the reward. */
      claimed: number[];
    };
    /** Number of bosses that the player has killed today, and whether he has claimed the reward for them. */
    huntsToday: { kills: number; isPaid: boolean };
  }
}

/** Equipment that the command for game masters lets drop. */
const GM_DROPS = [20_004, 20_005];

/** Sends today's kills, and for each group with a killed boss: its reward's state, and the killed bosses. */
function tellHunts(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { killed, paid } = role.hunts;
  const groups = huntGroups.map(({ type, bosses }) => ({
    type,
    killedBosses: bosses.filter((entry) => killed.includes(entry)),
  }));
  const begun = groups.filter(({ killedBosses }) => killedBosses.length > 0);
  client.send(Commands.C2680, (bytes) => {
    bytes.writeInt32(role.huntsToday.isPaid ? 1 : 0).writeInt32(role.huntsToday.kills);
    bytes.writeInt32(begun.length);
    for (const { type, killedBosses } of begun) {
      bytes.writeInt32(type).writeInt32(paid.includes(type) ? 1 : 0);
      bytes.writeInt32(killedBosses.length);
      for (const entry of killedBosses) bytes.writeInt32(entry);
    }
  });
}

function recordKill(client: Client, role: Role, entry: number): void {
  const { killed } = role.hunts;
  if (!killed.includes(entry)) killed.push(entry);
  role.huntsToday.kills++;
  tellHunts(client);
}

/** Gives the reward for a group, once, when the player has killed all its bosses. */
function claimGroupReward(game: Game, client: Client, payload: GameByteArray): void {
  const { role } = client;
  const wanted = payload.readInt32();
  const group = huntGroups.find(({ type }) => type === wanted);
  if (!role || !group) return;
  const { killed, paid } = role.hunts;
  const isDue = group.bosses.every((entry) => killed.includes(entry)) && !paid.includes(group.type);
  const isClaimed = isDue && giveOrSay(client, group.rewards);
  if (isClaimed) paid.push(group.type);
  tellHunts(client);
  if (isClaimed) game.world.events.emit('deed', client, 'bounty');
}

/** Gives the reward for the bosses that were killed today, once a day. */
function claimDayReward(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { huntsToday } = role;
  const isDue = huntsToday.kills >= HUNTS_A_DAY && !huntsToday.isPaid;
  if (isDue && giveOrSay(client, dayReward)) huntsToday.isPaid = true;
  client.send(Commands.C2682, (bytes) =>
    bytes.writeInt32(huntsToday.isPaid ? 1 : 0).writeInt32(huntsToday.kills),
  );
}

function addGmCommand(game: Game): void {
  game.gmCommand(
    'hunt_[GROUP]',
    'kills the bosses of a bounty, and lets equipment drop',
    ({ client, role }, wanted = 1) => {
      const group = huntGroups.find(({ type }) => type === wanted);
      for (const entry of group?.bosses ?? []) recordKill(client, role, entry);
      for (const item of GM_DROPS) recordDrop(role, item);
    },
  );
}

/** Rewards for killing bosses: for all of a group, for several on one day, and for the first drops of equipment. */
export const hunts: Feature = {
  fields: () => ({ hunts: { killed: [], paid: [], dropped: [], claimed: [] } }),
  daily: () => ({ huntsToday: { kills: 0, isPaid: false } }),

  start(game) {
    game.when('login', tellHunts);
    game.when('newDay', tellHunts);
    whenKillCounts(game, (client, killed) => {
      if (client.role && isBoss(killed)) recordKill(client, client.role, killed.entry);
    });
    game.on(Commands.C2681, (client, payload) => claimGroupReward(game, client, payload));
    game.on(Commands.C2683, claimDayReward);
    addFirstDrops(game);
    addGmCommand(game);
  },
};
