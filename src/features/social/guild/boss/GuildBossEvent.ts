import { eventName } from '../../../../core/Observer';

/** Events about the boss that the guilds fight: the state of the fight, the ranking and the blessings have changed. */
export const GuildBossEvent = {
  GUILD_BOSS_STATE: eventName<[state: number]>('guild_boss_state'),
  GUILD_BOSS_RANK: eventName('guild_boss_rank'),
  GUILD_BOSS_GUWU: eventName('guild_boss_guwu'),
};
