import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';

/** A player who can be mentioned in a line. */
export interface Person {
  name: string;
  level: number;
  sex?: number;
  job: number;
}

/** The players who read the lines of a channel. */
interface Audience {
  list(): readonly Person[];
  /** Asks the server for the present list. */
  refresh?(): void;
}

/** The players who can be mentioned, by channel. The features for guilds and teams add theirs. */
export const audiences = new Map<number, Audience>();

/**
 * Whether a channel belongs to the player's guild or team. On these channels he can mention and pat other players.
 * Returns false if he is in no guild or team.
 */
export function isOwnGroup(channel: number): boolean {
  const { guildid, groupid } = RoleModel.ins().info;
  if (channel === Chat.CHAT_CHANNEL_FACTION) return guildid > 0;
  return channel === Chat.CHAT_CHANNEL_TEAM && groupid > 0;
}

/** Functions that return whether a player's lines are hidden, by his id. Other features add theirs. */
export const muteRules: ((playerId: number) => boolean)[] = [];

/** Functions that find the id of a player by his name. Other features add theirs, for the players whom they know. */
export const nameLookups: ((name: string) => number | undefined)[] = [];
