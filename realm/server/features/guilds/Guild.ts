import { levels, rights } from '../../../content/features/guilds';
import { unixTime } from '../../base/clock';

/** Kinds of entries in a guild's log, as the client numbers them. */
export enum Log {
  DonatedGold = 0,
  DonatedIngots = 1,
  Joined = 2,
  Expelled = 3,
  Left = 4,
  Promoted = 5,
  Demoted = 6,
  BecameLeader = 7,
  LevelUp = 8,
  MadeItem = 9,
  ChangedNotice = 10,
}

/** What a member may be allowed to do, as the table of rights numbers it. */
export enum Right {
  Approval = 1,
  Kick = 2,
  Deputy = 3,
  Elder = 4,
  Dismissal = 5,
  Notice = 6,
  Admission = 7,
  Upgrade = 8,
  /** Hand the leadership to another member. */
  Demise = 9,
  Disband = 10,
  Rename = 11,
}

/** Positions in a guild, from the highest to the lowest. */
export enum Post {
  Leader = 0,
  Deputy = 1,
  Elder = 2,
  Member = 3,
}

interface Member {
  name: string;
  post: number;
  /** Contribution points that the member has earned with donations. */
  donate: number;
  /** The second at which the member joined the guild. */
  since: number;
}

/** An entry of the log. Its kind decides which of the fields after `type` are used. */
interface LogEntry {
  time: number;
  name: string;
  type: Log;
  value: number;
  contri: number;
  num: number;
  bangValue: number;
  nameStr1: string;
}

/** Number of entries that the log keeps. */
const LOG_LENGTH = 60;
export const LONGEST_NOTICE = 200;
/** Clients send 0 when the player agrees. */
export const YES = 0;

/** A random element; `undefined` for an empty list. */
export const pick = <Item>(list: readonly Item[]): Item | undefined =>
  list[Math.floor(Math.random() * list.length)];

/** Whether a name contains characters that aren't allowed. */
export const isBadWord = (text: string): boolean => /[<>&'"]/.test(text);

/** A guild. It is saved with the roles of its players. */
export interface Guild {
  id: number;
  name: string;
  notice: string;
  level: number;
  /** Money for upgrades. */
  fund: number;
  members: Member[];
  applicants: { name: string; time: number }[];
  /** The newest entry comes first. */
  log: LogEntry[];
  /** If `isOn`, players with this level and power join without an approval. */
  admission: { isOn: boolean; level: number; power: number };
  /** The second at which the guild will be disbanded; 0 for never. */
  disbandAt: number;
  /** Ids of the guilds that have an alliance with this one. */
  allies: number[];
}

export const newGuild = (id: number, name: string, notice: string, leader: string): Guild => ({
  id,
  name,
  notice,
  level: 1,
  fund: 0,
  applicants: [],
  log: [],
  disbandAt: 0,
  allies: [],
  members: [{ name: leader, post: Post.Leader, donate: 0, since: unixTime() }],
  admission: { isOn: false, level: 1, power: 0 },
});

/** The number of members that a guild can have at its level. */
export const roomOf = ({ level }: Guild): number => levels[level - 1].room;

export const leaderOf = ({ members }: Guild): Member | undefined =>
  members.find(({ post }) => post === Post.Leader);

export const memberOf = ({ members }: Guild, name: string): Member | undefined =>
  members.find((one) => one.name === name);

/** Whether a member's post gives him a right. Players who aren't members have none. */
export const may = (guild: Guild, name: string, right: Right): boolean =>
  rights[right].includes(memberOf(guild, name)?.post ?? -1);

/** Adds an entry to a guild's log. */
export function writeLog(guild: Guild, type: Log, name: string, more: Partial<LogEntry> = {}): void {
  guild.log.unshift({
    time: unixTime(),
    name,
    type,
    value: 0,
    contri: 0,
    num: 0,
    bangValue: 0,
    nameStr1: '',
    ...more,
  });
  guild.log.length = Math.min(guild.log.length, LOG_LENGTH);
}
