import { eventName } from '../../core/Observer';
import type { SChatInfo } from './SChatInfo';

/** A private message, and whether the other player is online. */
export interface PrivateLine {
  line: Readonly<SChatInfo>;
  /** 1 if the other player is online, otherwise 0. */
  online: number;
  /** When the other player was last online, in Unix seconds. */
  onlineTime: number;
}

/** Events about chat messages. */
export const ChatEvent = {
  /** The messages of a channel have changed. `text` is a new notice of the guild; '' for all other changes. */
  UpdateChatData: eventName<[text: string, channel: number]>('UpdateChatData'),
  /** A private message has arrived, and hasn't been stored yet. */
  PRIVATE_LINE: eventName<[line: PrivateLine]>('private_line'),
  /** The server has refused a message that the player has sent. */
  GetChatError: eventName<[code: number]>('GetChatError'),
};
