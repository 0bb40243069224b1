import { BaseService } from '../net/BaseService';

export const CHAT_CHANNEL_WORLD = 2;
/** Each channel has a command of its own, from here on. */
const FIRST_COMMAND = 1749;

/** Sends lines to the channels that everybody hears. */
export class ChatService extends BaseService {
  sendPublicChat(channel: number, line: string): void {
    this.sendToServer(FIRST_COMMAND + channel, this.getBytes().writeUTFString(line));
  }
}
