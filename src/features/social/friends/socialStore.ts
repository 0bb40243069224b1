import { GConst } from '../../../core/GConst';
import { parseList, parseObject } from '../../../core/parseJson';
import { Storage } from '../../../engine';
import { FriendVo } from './FriendVo';
import { KillPlayInfo } from './KillPlayInfo';

/**
 * Of every list, only the newest entries are stored: a browser has little room, and all characters of the player share
 * it.
 */
const MAX_ENTRIES = 100;

/** The stored lists. The id of the player's character is added to the key, so each character has its own lists. */
type Key = 'killInfo' | 'chatInfo' | 'addplayData';

const read = (key: Key) => Storage.get(`${key}${GConst.MYID}`);
const write = (key: Key, value: unknown) => Storage.set(`${key}${GConst.MYID}`, JSON.stringify(value));

/** Reads a stored list. Entries that aren't objects are left out, and a damaged text gives an empty list. */
function parseRecords<T extends object>(text: string | null, type: new () => T): T[] {
  const list = text ? (parseList(text) ?? []) : [];
  return list
    .filter((entry) => typeof entry === 'object' && entry !== null)
    .map((entry) => Object.assign(new type(), entry));
}

/** Stores deaths, private chats and friend requests on the player's device: the server doesn't keep them. */
export const socialStore = {
  readKills: () => parseRecords(read('killInfo'), KillPlayInfo),

  saveKills: (kills: readonly KillPlayInfo[]) => write('killInfo', kills.slice(-MAX_ENTRIES)),

  readRequests: () => parseRecords(read('addplayData'), FriendVo),

  saveRequests: (requests: readonly FriendVo[]) => write('addplayData', requests.slice(-MAX_ENTRIES)),

  /** The private chats by the other player's id. */
  readChats(): Record<number, FriendVo> {
    const text = read('chatInfo');
    const chats = Object.entries(text ? (parseObject(text) ?? {}) : {});
    return Object.fromEntries(chats.map(([id, chat]) => [id, Object.assign(new FriendVo(), chat)]));
  },

  saveChats(chats: Readonly<Record<number, FriendVo>>): void {
    const newest = Object.entries(chats)
      .sort(([, a], [, b]) => (b.lastchstTime ?? 0) - (a.lastchstTime ?? 0))
      .slice(0, MAX_ENTRIES)
      .map(([id, chat]) => [id, { ...chat, msgList: chat.msgList?.slice(-MAX_ENTRIES) }]);
    write('chatInfo', Object.fromEntries(newest));
  },
};
