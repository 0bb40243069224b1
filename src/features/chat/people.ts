import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';

/** A player who can be mentioned in a message. */
export interface Person {
  name: string;
  level: number;
  sex?: number;
  job: number;
}

/** The players who can read the messages of a channel. */
interface Audience {
  list(): readonly Person[];
  /** Asks the server for a new list of these players. */
  refresh?(): void;
}

/** For each channel, the players who can be mentioned there. The guild and the team features fill this in. */
export const audiences = new Map<number, Audience>();

/**
 * Whether this is the channel of the player's own guild or team. Only there can he mention and pat other players.
 * Returns false if he has no guild or team.
 */
export function isOwnGroup(channel: number): boolean {
  const { guildid, groupid } = RoleModel.ins().info;
  if (channel === Chat.CHAT_CHANNEL_FACTION) return guildid > 0;
  return channel === Chat.CHAT_CHANNEL_TEAM && groupid > 0;
}

/** Functions that decide whether a player's messages are hidden. They get his id. Other features add their own. */
export const muteRules: ((playerId: number) => boolean)[] = [];

/** Functions that return the id of a player by his name. Other features add their own, for example for friends. */
export const nameLookups: ((name: string) => number | undefined)[] = [];
