import { BaseClass } from '../../../core/BaseClass';
import type { Fields } from '../../../net/fields';
import type { GuildLogVo } from '../friends/GuildLogVo';
import type { LEAGUE, LEAGUE_MARKS } from './guildFields';
import type { GuildApplicant, GuildInfo, GuildMember, GuildRow } from './records';

/** The lower the number, the higher the post. */
export enum Post {
  Leader = 0,
  Deputy = 1,
  Elder = 2,
  Member = 3,
}

/** A guild that has an alliance with the own one, with the marks that its server tells. */
export type Ally = Fields<typeof LEAGUE> & Fields<typeof LEAGUE_MARKS, undefined>;

/** All that the server tells of the own guild; it begins anew with the next one. */
export class GuildRecords extends BaseClass {
  /** 0 without a guild. */
  guildid = 0;
  myPost: number = Post.Member;
  guildData: GuildInfo | null = null;
  /** Who comes in without being asked: the least level and power. */
  autojoinlv = 0;
  autojoinFight = 0;
  isautojoin = false;
  /** The guilds that one may join. */
  guildsAll: { guilds: GuildRow[] } | null = null;
  factionMemberData: GuildMember[] = [];
  /** Those who are here. */
  factionMemberOlData: GuildMember[] = [];
  factionShengQingData: GuildApplicant[] = [];
  /** Allied guilds, and their ids alone. */
  factionFriendData: Ally[] = [];
  _leagueArr: number[] = [];
  factionLevel = 1;
  fund = 0;
  myDonation = 0;
  /** The second at which the guild ends; 0 when it doesn't. */
  disbandTime = 0;
  /** The newest entry first. */
  LogDataAry: GuildLogVo[] = [];
}
