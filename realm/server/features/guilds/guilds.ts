import { Commands } from '../../../../src/net/Commands';
import { levels } from '../../../content/features/guilds';
import { unixTime } from '../../base/clock';
import type { Feature } from '../../world/Game';
import { makeAlliances } from './alliances';
import { startBossFight } from './bossFight';
import { openDoors } from './founding';
import { type Guild, memberOf, Post } from './Guild';
import { GuildRegister } from './GuildRegister';
import { letMembersAct } from './membership';
import { bringToLife } from './townLife';
import { openWorks } from './works';

declare module '../../base/records' {
  interface Role {
    guild: Guild | null;
    /** How many guilds it has left, and when the last. */
    guildsLeft: number;
    leftGuildAt: number;
    /** When it was last there. */
    seenAt: number;
    /** Donations of today. */
    gifts: number;
  }
  interface RealmData {
    /** The number of the guild that was founded last. */
    lastGuild: number;
  }
}

const STRIKES = ['maxAttack', 'maxMagicAttack', 'maxTao'];

/** Guilds of players and townspeople, who found, join, lead and leave them as players do. */
export const guilds: Feature = {
  fields: () => ({
    ...{ guild: null, guildsLeft: 0, leftGuildAt: 0, seenAt: 0 },
    blessings: { gold: 0, ingot: 0 },
  }),
  daily: () => ({ gifts: 0 }),
  bonus({ guild, level }, column) {
    if (!guild) return 0;
    const { hp, attack, loot } = levels[guild.level - 1];
    if (column === 'hp') return hp;
    if (column === 'monsterLoot') return loot;
    return STRIKES.includes(column) ? Math.round(((10 + level * 3) * 2 * attack) / 10_000) : 0;
  },
  looks: ({ guild }) => ({ guildid: guild?.id ?? 0, faction: guild?.name ?? '' }),
  record: ({ guild, guildsLeft, name }) => ({
    guildrank: (guild && memberOf(guild, name)?.post) ?? Post.Member,
    exitguildnum: guildsLeft,
    factionlevel: guild?.level ?? 0,
  }),
  start(game) {
    game.dayData.donateTimes = ({ gifts }) => gifts;
    const all = new GuildRegister(game);
    game.chatReceivers.set(Commands.C1753, ({ guild }) => (guild ? all.clientsOf(guild) : []));
    openDoors(game, all);
    letMembersAct(game, all);
    openWorks(game, all);
    makeAlliances(game, all);
    bringToLife(game, all);
    startBossFight(game, all);
    game.when('logout', ({ role }) => {
      if (role) role.seenAt = unixTime();
    });
  },
};
