import { type EventName, eventName } from '../../../core/Observer';
import type { FriendVo } from './FriendVo';

/** Events about friends, enemies, blocked players and private chats. If an event has a `result`, 0 means success. */
export const FriendEvent = {
  GET_FRIEND_LIST: eventName('get_Friend_List'),
  GET_ADD_FRIEND: eventName<[result: number]>('get_Add_Friend'),
  GET_DELETE_FRIEND: eventName<[result: number]>('get_Delete_Friend'),
  GET_BLOCK_LIST: eventName('get_Block_List'),
  GET_ADD_BLOCK_2006: eventName<[result: number]>('get_Add_Block_2006'),
  GET_ADD_BLOCK_HANDLER_2007: eventName<[values: [number, number, string]]>('get_Add_Block_Handler_2007'),
  GET_DELETE_BLOCK: eventName<[result: number]>('get_Delete_Block'),
  GET_ENEMY_LIST: eventName('get_Enemy_List'),
  GET_ADD_ENEMY_RESULT: eventName<[result: number]>('get_Add_Enemy_Result'),
  GET_DELETE_ENEMY_RESULT: eventName<[result: number]>('get_Delete_Enemy_Result'),
  GET_RECOMMEND_INFO: eventName('get_recommend_Info'),
  GET_SOUSUO_INFO: eventName('get_sousuo_Info'),
  GET_KILL_INFO: eventName('get_kill_Info'),
  /** A message was added to a private chat. */
  GET_CHAT_INFO: eventName<[chat: FriendVo]>('get_chat_Info'),
  GET_CHAT_LIST_INFO: eventName('get_chat_list_Info'),
  GET_CHAT_LIST_RED: eventName('get_chat_list_red'),
};

/** Removes the argument types from these events, so that a handler without parameters can listen to all of them. */
const withoutArguments = (...events: string[]) => events as unknown as readonly EventName[];

const friends = withoutArguments(
  FriendEvent.GET_FRIEND_LIST,
  FriendEvent.GET_ADD_FRIEND,
  FriendEvent.GET_DELETE_FRIEND,
);
const blacklist = withoutArguments(
  FriendEvent.GET_BLOCK_LIST,
  FriendEvent.GET_ADD_BLOCK_2006,
  FriendEvent.GET_ADD_BLOCK_HANDLER_2007,
  FriendEvent.GET_DELETE_BLOCK,
);
const enemies = withoutArguments(
  FriendEvent.GET_ENEMY_LIST,
  FriendEvent.GET_ADD_ENEMY_RESULT,
  FriendEvent.GET_DELETE_ENEMY_RESULT,
);

/** The events after which each list of players must be drawn again. */
export const listEvents = {
  friends,
  blacklist,
  enemies,
  /** The private chats also show which friends, enemies and blocked players are online. */
  chats: [
    ...withoutArguments(FriendEvent.GET_CHAT_INFO, FriendEvent.GET_CHAT_LIST_INFO),
    ...friends,
    ...blacklist,
    ...enemies,
  ],
  /** The list with the results of a search. Its buttons depend on whether a player is a friend or blocked. */
  searchResults: withoutArguments(
    FriendEvent.GET_ADD_FRIEND,
    FriendEvent.GET_ADD_BLOCK_2006,
    FriendEvent.GET_ADD_BLOCK_HANDLER_2007,
    FriendEvent.GET_DELETE_BLOCK,
  ),
};
