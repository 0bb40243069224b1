import { eventName } from '../../core/Observer';
import type { SChatInfo } from './SChatInfo';

/** A line that only two players see, and since when the other one is there. */
export interface PrivateLine {
  line: Readonly<SChatInfo>;
  online: number;
  onlineTime: number;
}

export const ChatEvent = {
  /** A line has come in; only guild notices bring their text. */
  UpdateChatData: eventName<[text: string, channel: number]>('UpdateChatData'),
  /** A private line has come in, before it shows. */
  PRIVATE_LINE: eventName<[line: PrivateLine]>('private_line'),
  GetChatError: eventName<[code: number]>('GetChatError'),
};
