import { levels, rights } from '../../../content/features/guilds';
import { unixTime } from '../../base/clock';

/** Kinds of entries in a guild's log, as the client tells them. */
export enum Log {
  Gold = 0,
  Ingots = 1,
  Joined = 2,
  Expelled = 3,
  Left = 4,
  Appointed = 5,
  Dismissed = 6,
  Led = 7,
  Risen = 8,
  Made = 9,
  Notice = 10,
}

export enum Right {
  Approval = 1,
  Kick = 2,
  Deputy = 3,
  Elder = 4,
  Dismissal = 5,
  Notice = 6,
  Admission = 7,
  Upgrade = 8,
  Demise = 9,
  Disband = 10,
  Rename = 11,
}

export enum Post {
  Leader = 0,
  Deputy = 1,
  Elder = 2,
  Member = 3,
}

interface Member {
  name: string;
  post: number;
  donate: number;
  since: number;
}

interface Entry {
  time: number;
  name: string;
  type: Log;
  value: number;
  contri: number;
  num: number;
  bangValue: number;
  nameStr1: string;
}

const ENTRIES = 60;
export const LONGEST_NOTICE = 200;
/** The answer that agrees. */
export const YES = 0;

export const pick = <Item>(list: readonly Item[]): Item | undefined =>
  list[Math.floor(Math.random() * list.length)];

export const isBadWord = (text: string): boolean => /[<>&'"]/.test(text);

/** A guild as it is kept, with the roles of its players. */
export interface Guild {
  id: number;
  name: string;
  notice: string;
  level: number;
  fund: number;
  members: Member[];
  applicants: { name: string; time: number }[];
  log: Entry[];
  /** Who comes in without being asked. */
  admission: { isOn: boolean; level: number; power: number };
  /** The second at which it ends; 0 when it doesn't. */
  disbandAt: number;
  allies: number[];
}

export const newGuild = (id: number, name: string, notice: string, leader: string): Guild => ({
  ...{ id, name, notice, level: 1, fund: 0, applicants: [], log: [], disbandAt: 0, allies: [] },
  members: [{ name: leader, post: Post.Leader, donate: 0, since: unixTime() }],
  admission: { isOn: false, level: 1, power: 0 },
});

export const roomOf = ({ level }: Guild): number => levels[level - 1].room;

export const leaderOf = ({ members }: Guild): Member | undefined =>
  members.find(({ post }) => post === Post.Leader);

export const memberOf = ({ members }: Guild, name: string): Member | undefined =>
  members.find((one) => one.name === name);

export const may = (guild: Guild, name: string, right: Right): boolean =>
  rights[right].includes(memberOf(guild, name)?.post ?? -1);

export function note(guild: Guild, type: Log, name: string, more: Partial<Entry> = {}): void {
  guild.log.unshift({
    ...{ time: unixTime(), name, type, value: 0, contri: 0, num: 0, bangValue: 0, nameStr1: '' },
    ...more,
  });
  guild.log.length = Math.min(guild.log.length, ENTRIES);
}
