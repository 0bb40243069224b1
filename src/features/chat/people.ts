import { RoleModel } from '../../model/role/RoleModel';
import { Chat } from './Chat';

/** Somebody whom a line can mention. */
export interface Person {
  name: string;
  level: number;
  sex?: number;
  job: number;
}

/** Those whom a channel reaches. */
interface Audience {
  list(): readonly Person[];
  /** Asks the server for the newest list. */
  refresh?(): void;
}

/** By channel; the features that know these people fill it. */
export const audiences = new Map<number, Audience>();

/** Whether the player has the guild or the team that a channel is for: there he can mention and pat people. */
export function hasCompany(channel: number): boolean {
  const { guildid, groupid } = RoleModel.ins().info;
  if (channel === Chat.CHAT_CHANNEL_FACTION) return guildid > 0;
  return channel === Chat.CHAT_CHANNEL_TEAM && groupid > 0;
}

/** Tests of a sender whose words the player doesn't want to hear. */
export const unheard: ((player: number) => boolean)[] = [];

/** Each finds the player of a name among those whom a feature knows. */
export const acquaintances: ((name: string) => number | undefined)[] = [];
