import { eventName } from '../../../../core/Observer';

export const GuildBossEvent = {
  GUILD_BOSS_STATE: eventName<[state: number]>('guild_boss_state'),
  GUILD_BOSS_RANK: eventName('guild_boss_rank'),
  GUILD_BOSS_GUWU: eventName('guild_boss_guwu'),
};
