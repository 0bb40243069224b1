import { eventName } from '../Observer';

/** What happens to a guild and its members, as the server pushes it; the code says what the texts mean. */
export interface GuildNews {
  code: number;
  para1: string;
  para2: string;
}

/** The own guild, and those that one may join. */
export const FactionEvent = {
  GET_FACTIONLIST: eventName('get_FactionList'),
  GET_FACTIONNOTICE: eventName<[guild: number, leader: number, notice: string]>('get_FactionNotice'),
  /** The own guild's record; also when there is none any more. */
  GET_FACTIONINFO: eventName('get_FactionInfo'),
  /** The members. */
  GET_FACTIONPLAY: eventName('get_factionplay'),
  /** Who wants to join. */
  GET_FACTIONSHENG: eventName('get_factionsheng'),
  /** Level, fund or donations. */
  FACTION_UP_LEVEL: eventName('faction_up_level'),
  CANCEL_APPLICATION_RESULT: eventName<[result: number]>('Cancel_Application_Result'),
  APPLY_FACTION_RESULT: eventName<[result: number]>('Apply_Faction_Result'),
  CREATE_FICTION_RESULT: eventName<[result: number]>('Create_Fiction_Result'),
  /** A guild has taken the player in. */
  NOTICE_JOIN_FATTION: eventName<[guild: string]>('notice_Join_Faction'),
  GET_MODIFY_NOTICE_RESULT: eventName<[result: number]>('get_Modify_Notice_Result'),
  GET_FACTION_LEAGUE: eventName('get_Faction_League'),
  CANCEL_LEAGUE_RESULT: eventName<[command: number]>('getCancelLeagueResult'),
  UPDATE_GUILD_LOG: eventName('update_guild_Log'),
  GET_FACTION_EVENT: eventName<[news: GuildNews]>('get_Faction_Event'),
  /** The guild's window, which shows already, turns to the page where equipment is made. */
  OPEN_GUILD_BOSS: eventName('open_guild_boss'),
  UPDATE_GUILD_RED: eventName('update_guild_red'),
  PLAYER_FACTION_NUM: eventName('PLAYER_FACTION_NUM'),
  FACTION_DISBAND_TIME: eventName('faction_disband_time'),
  FACTION_MYPOST_CHANGE: eventName('FACTION_MYPOST_CHANGE'),
  /** A piece was picked to be worked into a new one; its id in the bag, 0 for none. */
  FACTION_COMPOSE_SELECT_EQUIP: eventName<[item: number]>('FACTION_COMPOSE_SELECT_EQUIP'),
  FACTION_COMPOSE_SUCC: eventName('FACTION_COMPOSE_SUCC'),
};
