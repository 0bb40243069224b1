import { GConst } from '../../../core/GConst';
import { parseList, parseObject } from '../../../core/parseJson';
import { Storage } from '../../../engine';
import { FriendVo } from './FriendVo';
import { KillPlayInfo } from './KillPlayInfo';

/**
 * Only the newest entries of each list are stored, because the browser's storage is small and all characters share
 * it.
 */
const MAX_ENTRIES = 100;

/** Names of the stored lists. The character's id is added to them, so each character has its own lists. */
type Key = 'killInfo' | 'chatInfo' | 'addplayData';

const read = (key: Key) => Storage.get(`${key}${GConst.MYID}`);
const write = (key: Key, value: unknown) => Storage.set(`${key}${GConst.MYID}`, JSON.stringify(value));

/** Reads a stored list. Skips entries that aren't objects. Returns an empty list if the text isn't valid JSON. */
function parseRecords<T extends object>(text: string | null, type: new () => T): T[] {
  const list = text ? (parseList(text) ?? []) : [];
  return list
    .filter((entry) => typeof entry === 'object' && entry !== null)
    .map((entry) => Object.assign(new type(), entry));
}

/** Stores deaths, private chats and friend requests on the player's device, because the server doesn't keep them. */
export const socialStore = {
  readKills: () => parseRecords(read('killInfo'), KillPlayInfo),

  saveKills: (kills: readonly KillPlayInfo[]) => write('killInfo', kills.slice(-MAX_ENTRIES)),

  readRequests: () => parseRecords(read('addplayData'), FriendVo),

  saveRequests: (requests: readonly FriendVo[]) => write('addplayData', requests.slice(-MAX_ENTRIES)),

  /** Reads the private chats. The keys are the ids of the other players. */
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
