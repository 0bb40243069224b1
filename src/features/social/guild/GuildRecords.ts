import { BaseClass } from '../../../core/BaseClass';
import type { Fields } from '../../../net/fields';
import type { GuildLogVo } from '../friends/GuildLogVo';
import type { LEAGUE, LEAGUE_MARKS } from './guildFields';
import type { GuildApplicant, GuildInfo, GuildMember, GuildRow } from './records';

/** Posts in a guild. A lower number is a higher post. */
export enum Post {
  Leader = 0,
  Deputy = 1,
  Elder = 2,
  Member = 3,
}

/** A guild that is an ally of the own guild. */
export type Ally = Fields<typeof LEAGUE> & Fields<typeof LEAGUE_MARKS, undefined>;

/**
 * Data that the server has sent about the own guild. A new object replaces all fields when the player leaves the
 * guild.
 */
export class GuildRecords extends BaseClass {
  /** Id of the own guild; 0 for none. */
  guildid = 0;
  /** The own player's post, see `Post`. */
  myPost: number = Post.Member;
  guildData: GuildInfo | null = null;
  /** Players must have at least this level to join without asking. */
  autojoinlv = 0;
  /** Players must have at least this power (a number for their strength) to join without asking. */
  autojoinFight = 0;
  /** Whether players can join without asking, if their level and power are high enough. */
  isautojoin = false;
  /** The list of all guilds; null until the server has sent it. */
  guildsAll: { guilds: GuildRow[] } | null = null;
  factionMemberData: GuildMember[] = [];
  /** The members who are online. */
  factionMemberOlData: GuildMember[] = [];
  /** Players who have applied to join the guild. */
  factionShengQingData: GuildApplicant[] = [];
  /** The allied guilds. */
  factionFriendData: Ally[] = [];
  /** Ids of the allied guilds. The server sends them separately from the list above. */
  _leagueArr: number[] = [];
  factionLevel = 1;
  /** The guild's money, which pays for its next level. */
  fund = 0;
  /** Contribution points that the own player has earned with donations. */
  myDonation = 0;
  /** When the guild will be disbanded, in Unix seconds; 0 if it stays. */
  disbandTime = 0;
  /** The log, newest entry first. */
  LogDataAry: GuildLogVo[] = [];
}
