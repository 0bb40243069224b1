import { eventName } from '../../core/Observer';
import type { SChatInfo } from './SChatInfo';

/** A private line, and whether the other player is online. */
export interface PrivateLine {
  line: Readonly<SChatInfo>;
  /** 1 if the other player is online. */
  online: number;
  /** When the other player was last online, in server seconds. */
  onlineTime: number;
}

/** Events about lines of the chat. */
export const ChatEvent = {
  /** The lines of a channel have changed. The text is empty, except for a new notice of the guild. */
  UpdateChatData: eventName<[text: string, channel: number]>('UpdateChatData'),
  /** A private line has arrived. It isn't stored yet. */
  PRIVATE_LINE: eventName<[line: PrivateLine]>('private_line'),
  /** The server has refused a line of the player. */
  GetChatError: eventName<[code: number]>('GetChatError'),
};
