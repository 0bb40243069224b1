import { GConst } from '../../../core/GConst';
import { parseList, parseObject } from '../../../core/parseJson';
import { Storage } from '../../../engine';
import { FriendVo } from './FriendVo';
import { KillPlayInfo } from './KillPlayInfo';

/** The device's store is small and shared by all roles: of every list the newest stay. */
const MOST_KEPT = 100;

/** Keys of the lists; the own role's id follows. */
type Key = 'killInfo' | 'chatInfo' | 'addplayData';

const read = (key: Key) => Storage.get(`${key}${GConst.MYID}`);
const write = (key: Key, value: unknown) => Storage.set(`${key}${GConst.MYID}`, JSON.stringify(value));

/** Records of a stored list; what is no record is left out. */
function records<T extends object>(text: string | null, type: new () => T): T[] {
  const list = text ? (parseList(text) ?? []) : [];
  return list
    .filter((one) => typeof one === 'object' && one !== null)
    .map((one) => Object.assign(new type(), one));
}

/** What the own role keeps on this device of others: who killed it, private chats, requests of friends. */
export const socialStore = {
  readKills: () => records(read('killInfo'), KillPlayInfo),

  saveKills: (kills: readonly KillPlayInfo[]) => write('killInfo', kills.slice(-MOST_KEPT)),

  readRequests: () => records(read('addplayData'), FriendVo),

  saveRequests: (requests: readonly FriendVo[]) => write('addplayData', requests.slice(-MOST_KEPT)),

  /** Private chats by the other player's id. */
  readChats(): Record<number, FriendVo> {
    const text = read('chatInfo');
    const chats = Object.entries((text && parseObject(text)) || {});
    return Object.fromEntries(chats.map(([id, chat]) => [id, Object.assign(new FriendVo(), chat)]));
  },

  saveChats(chats: Readonly<Record<number, FriendVo>>): void {
    const newest = Object.entries(chats)
      .sort(([, a], [, b]) => (b.lastchstTime ?? 0) - (a.lastchstTime ?? 0))
      .slice(0, MOST_KEPT)
      .map(([id, chat]) => [id, { ...chat, msgList: chat.msgList?.slice(-MOST_KEPT) }]);
    write('chatInfo', Object.fromEntries(newest));
  },
};
