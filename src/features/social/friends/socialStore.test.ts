/*
 * Saves lists through `socialStore` and checks what comes back: the newest hundred entries, for
 * one character only, and empty lists for damaged text.
 */
import { beforeEach, expect, test } from 'vitest';
import { GConst } from '../../../core/GConst';
import { Storage } from '../../../engine';
import { FriendVo } from './FriendVo';
import { KillPlayInfo } from './KillPlayInfo';
import { socialStore } from './socialStore';

const kill = (time: number) => Object.assign(new KillPlayInfo(), { time, mapid: 12, pname: 'Bob' });

// The first test leaves the id at 8, so each test starts again as character 7.
beforeEach(() => {
  GConst.MYID = 7;
});

test('chats are stored for one character, with the newest hundred messages and the number of unread ones', () => {
  // Messages '0' to '100' are one too many, so '0' is dropped.
  const msgList = Array.from({ length: 101 }, (_, i) => ({ id: 3, message: `${i}`, isme: false }));
  const chat = Object.assign(new FriendVo(), { id: 3, name: 'Ann', unlook: 2, msgList, lastchstTime: 5 });
  socialStore.saveChats({ 3: chat });
  expect(socialStore.readChats()).toEqual({ 3: { ...chat, msgList: msgList.slice(1) } });
  GConst.MYID = 8;
  expect(socialStore.readChats()).toEqual({});
});

test('only the newest hundred deaths are stored', () => {
  socialStore.saveKills(Array.from({ length: 105 }, (_, i) => kill(i)));
  // Of the deaths 0 to 104, the last hundred (5 to 104) remain in their order.
  expect(socialStore.readKills()).toEqual(Array.from({ length: 100 }, (_, i) => kill(i + 5)));
});

test('damaged texts count as empty lists', () => {
  // The keys end in 7, the id set before each test.
  for (const key of ['killInfo7', 'addplayData7', 'chatInfo7']) Storage.set(key, '{"a"');
  expect([socialStore.readKills(), socialStore.readRequests(), socialStore.readChats()]).toEqual([
    [],
    [],
    {},
  ]);
});
