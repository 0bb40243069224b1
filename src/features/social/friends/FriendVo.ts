/** A message of a private chat. */
export interface PrivateMessage {
  /** Id of the other player, also for messages that the own player has written. */
  id: number;
  message: string;
  /** Whether the own player has written the message. */
  isme: boolean;
}

/**
 * Data about another player, for the lists of friends and enemies and for private chats. Chats and friend requests
 * are stored on the player's device as JSON, so the fields must keep their names.
 */
export class FriendVo {
  id = 0;
  /** 1 if the player is online, otherwise 0. */
  online = 0;
  /** When the player was last online, in Unix seconds; 0 if unknown. */
  onlineTime = 0;
  level = 0;
  sex = 0;
  job = 0;
  name = '';
  attack = 0;
  /** 0 if the player has no team and can be invited. Otherwise, menus use the value as the id of his team. */
  state = 0;
  vip = 0;
  /** Reincarnation level. */
  zLevel = 0;
  /** Name of the player's guild; '' for none. */
  faction = '';
  /** How often this player has killed the own player. Only set for enemies. */
  killNum?: number;
  /** Number of unread private messages. */
  unlook = 0;
  /** The messages of the private chat with this player. */
  msgList?: PrivateMessage[];
  /** Time of the last private message, in Unix seconds. */
  lastchstTime?: number;
}
