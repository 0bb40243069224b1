import { eventName } from '../Observer';

/** The own guild. */
export const GuildEvent = {
  /** The guild's window, which shows already, turns to its boss. */
  OPEN_GUILD_BOSS: eventName('open_guild_boss'),
};
