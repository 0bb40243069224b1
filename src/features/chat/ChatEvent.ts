import { eventName } from '../../core/Observer';

export const ChatEvent = {
  /** A line has come in; only guild notices bring their text. */
  UpdateChatData: eventName<[text: string, channel: number]>('UpdateChatData'),
  GetChatError: eventName<[code: number]>('GetChatError'),
};
