/** One line of a private chat. */
export interface PrivateMessage {
  /** The other player, whoever wrote. */
  id: number;
  message: string;
  isme: boolean;
}

/**
 * Another player as the friend, black and enemy lists, searches, requests and private chats see him.
 * Chats and requests are kept on the device as JSON: the field names are a stored format.
 */
export class FriendVo {
  id = 0;
  online = 0;
  /** When he was last there, in Unix seconds; 0 when the server doesn't say. */
  onlineTime = 0;
  level = 0;
  sex = 0;
  job = 0;
  name = '';
  attack = 0;
  /** Free for an invitation while 0. */
  state = 0;
  vip = 0;
  zLevel = 0;
  /** Guild name. */
  faction = '';
  /** Enemies only. */
  killNum?: number;
  /** Unread private messages. */
  unlook = 0;
  /** Private chats only. */
  msgList?: PrivateMessage[];
  lastchstTime?: number;
}
