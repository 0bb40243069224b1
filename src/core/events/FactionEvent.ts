import { eventName } from '../Observer';

/** News of a guild, such as a new member. */
export interface GuildNews {
  /** The kind of news. The meaning of the two texts depends on it. */
  code: number;
  para1: string;
  para2: string;
}

/** The player's guild, and guilds that he may join. */
export const FactionEvent = {
  /** The list of guilds has arrived. */
  GET_FACTIONLIST: eventName('get_FactionList'),
  /** The notice of a guild has arrived. */
  GET_FACTIONNOTICE: eventName<[guild: number, leader: number, notice: string]>('get_FactionNotice'),
  /** The data of the player's guild have arrived, or he has no guild any more. */
  GET_FACTIONINFO: eventName('get_FactionInfo'),
  /** The list of members has arrived. */
  GET_FACTIONPLAY: eventName('get_factionplay'),
  /** The list of players who want to join has arrived. */
  GET_FACTIONSHENG: eventName('get_factionsheng'),
  /** The level, the money or the donations of the guild have changed. */
  FACTION_UP_LEVEL: eventName('faction_up_level'),
  /** The server has answered a request to withdraw an application. `result` is 0 if it succeeded. */
  CANCEL_APPLICATION_RESULT: eventName<[result: number]>('Cancel_Application_Result'),
  /** The server has answered an application to a guild. `result` is 0 if it succeeded. */
  APPLY_FACTION_RESULT: eventName<[result: number]>('Apply_Faction_Result'),
  /** The server has answered a request to found a guild. `result` is 0 if it succeeded. */
  CREATE_FICTION_RESULT: eventName<[result: number]>('Create_Fiction_Result'),
  /** A guild has accepted the player. */
  NOTICE_JOIN_FATTION: eventName<[guild: string]>('notice_Join_Faction'),
  /** The server has answered a request to change the guild's notice. `result` is 0 if it succeeded. */
  GET_MODIFY_NOTICE_RESULT: eventName<[result: number]>('get_Modify_Notice_Result'),
  /** The list of allied guilds has arrived. */
  GET_FACTION_LEAGUE: eventName('get_Faction_League'),
  /** An alliance was ended. */
  CANCEL_LEAGUE_RESULT: eventName<[command: number]>('getCancelLeagueResult'),
  /** The log of the guild has arrived. */
  UPDATE_GUILD_LOG: eventName('update_guild_Log'),
  /** The server has sent news of the guild. */
  GET_FACTION_EVENT: eventName<[news: GuildNews]>('get_Faction_Event'),
  /** Makes the open guild window show the page on which equipment is made. */
  OPEN_GUILD_BOSS: eventName('open_guild_boss'),
  /** The red dots of the guild must be checked again. */
  UPDATE_GUILD_RED: eventName('update_guild_red'),
  /** The number of the player's votes in his guild has changed. */
  PLAYER_FACTION_NUM: eventName('PLAYER_FACTION_NUM'),
  /** The time at which the guild will be dissolved has changed. */
  FACTION_DISBAND_TIME: eventName('faction_disband_time'),
  /** The player has a new rank in the guild. */
  FACTION_MYPOST_CHANGE: eventName('FACTION_MYPOST_CHANGE'),
  /**
   * The player has chosen a piece of equipment from which a new one is made. `item` is its id in the bag; 0 for none.
   */
  FACTION_COMPOSE_SELECT_EQUIP: eventName<[item: number]>('FACTION_COMPOSE_SELECT_EQUIP'),
  /** A new piece of equipment was made. */
  FACTION_COMPOSE_SUCC: eventName('FACTION_COMPOSE_SUCC'),
};
