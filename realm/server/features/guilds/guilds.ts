import { Commands } from '../../../../src/net/Commands';
import { levels } from '../../../content/features/guilds';
import { unixTime } from '../../base/clock';
import type { Role } from '../../base/records';
import type { Feature } from '../../world/Game';
import { addAlliances } from './alliances';
import { addBossFight } from './bossFight';
import { addFounding } from './founding';
import { type Guild, memberOf, Post } from './Guild';
import { GuildRegister } from './GuildRegister';
import { addMembership } from './membership';
import { addTownLife } from './townLife';
import { addWorks } from './works';

declare module '../../base/records' {
  interface Role {
    /** The player's guild; `null` for none. */
    guild: Guild | null;
    /** How many guilds the player has left. */
    guildsLeft: number;
    /** The second at which the player left his last guild. */
    leftGuildAt: number;
    /** The second at which the player was last online. */
    seenAt: number;
    /** Number of donations that the player has made to his guild today. */
    gifts: number;
  }
  interface RealmData {
    /** Id of the guild that was founded last. */
    lastGuild: number;
  }
}

/** The attack attributes: one for each profession. */
const ATTACKS = ['maxAttack', 'maxMagicAttack', 'maxTao'];

/** What the level of a guild adds to its members' attributes. */
function bonusFromGuild({ guild, level }: Role, column: string): number {
  if (!guild) return 0;
  const { hp, attack, loot } = levels[guild.level - 1];
  if (column === 'hp') return hp;
  if (column === 'monsterLoot') return loot;
  if (!ATTACKS.includes(column)) return 0;
  const baseAttack = (10 + level * 3) * 2;
  return Math.round((baseAttack * attack) / 10_000);
}

/** Guilds of players and computer players. */
export const guilds: Feature = {
  fields: () => ({
    guild: null,
    guildsLeft: 0,
    leftGuildAt: 0,
    seenAt: 0,
    blessings: { gold: 0, ingot: 0 },
  }),
  daily: () => ({ gifts: 0 }),
  bonus: bonusFromGuild,
  looks: ({ guild }) => ({ guildid: guild?.id ?? 0, faction: guild?.name ?? '' }),
  record: ({ guild, guildsLeft, name }) => ({
    guildrank: (guild && memberOf(guild, name)?.post) ?? Post.Member,
    exitguildnum: guildsLeft,
    factionlevel: guild?.level ?? 0,
  }),

  start(game) {
    const register = new GuildRegister(game);
    addFounding(game, register);
    addMembership(game, register);
    addWorks(game, register);
    addAlliances(game, register);
    addTownLife(game, register);
    addBossFight(game, register);
    game.dayData.donateTimes = ({ gifts }) => gifts;
    game.chatReceivers.set(Commands.C1753, ({ guild }) => (guild ? register.clientsOf(guild) : []));
    game.when('logout', ({ role }) => {
      if (role) role.seenAt = unixTime();
    });
  },
};
