import { eventName } from '../../../../core/Observer';

/**
 * Events about the guild boss, a monster that the guilds fight: the fight's state, the ranking or the blessings have
 * changed.
 */
export const GuildBossEvent = {
  GUILD_BOSS_STATE: eventName<[state: number]>('guild_boss_state'),
  GUILD_BOSS_RANK: eventName('guild_boss_rank'),
  GUILD_BOSS_GUWU: eventName('guild_boss_guwu'),
};
