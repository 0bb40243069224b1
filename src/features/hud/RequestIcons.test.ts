import { expect, it, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { make } from '../../../tests/markup';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { MessageKind, pendingMessages } from '../../core/pendingMessages';
import { WindowManager } from '../../core/windows/WindowManager';
import { Pointer } from '../../engine';
import type { Component, List, UiObject } from '../../toolkit';
import { FriendModel } from '../social/friends/FriendModel';
import { RequestIcons } from './RequestIcons';

it('removes the icon of a letter after a click, but keeps the icon of friend requests', () => {
  const list = make<Component>(
    '<component size="700 60"><list name="l" at="520 -30" size="55 52" item="Cell" layout="grid" columns="2"/></component>',
    { Cell: '<button size="52 52"/>' },
  ).getChild('l') as List;
  serveTables({ Lang: { private_chat_tips: { des: '{0}找你' } } });
  new RequestIcons(list);
  const opened = vi.spyOn(ViewOpenManager.ins(), 'openWindow').mockImplementation(() => {});
  const openFriends = vi.spyOn(FriendModel.ins(), 'openAddPlayTip').mockImplementation(() => {});
  expect(list.visible).toBe(false);

  for (const kind of [MessageKind.Mail, MessageKind.Friend, MessageKind.Mail]) pendingMessages.add(kind);
  expect([list.visible, list.numItems, list.width]).toEqual([true, 2, 110]);

  const click = (index: number) => list.raise('clickItem', { index, item: list.getItem(index)! });
  click(1);
  expect([openFriends.mock.calls.length, list.numItems]).toEqual([1, 2]);
  click(0);
  expect(opened).toHaveBeenCalledWith(GConst.WINDOW_MODULE_EMAIL, [2]);
  expect(pendingMessages.list.map(({ kind }) => kind)).toEqual([MessageKind.Friend]);

  // If there are many icons, they form several rows. They must not cover the joystick on the left.
  for (let sender = 1; sender <= 5; sender++) pendingMessages.add(MessageKind.Whisper, sender, '<b>某人');
  expect(list.getItem(1)?.tooltip).toBe('&lt;b&gt;某人找你');
  expect([list.numItems, list.x, list.y + list.height]).toEqual([6, 465, 22]);

  // After the first click, another icon moves to this place. The second click of a double click must not hit it.
  const chat = vi.spyOn(WindowManager.ins(), 'openWindow').mockImplementation(() => {});
  for (let half = 0; half < 2; half++) Pointer.clickNode(list.getItem(1) as UiObject);
  expect([chat.mock.calls.length, list.numItems]).toEqual([1, 5]);
  pendingMessages.add(MessageKind.Whisper, 1, '某人');

  // Several guilds offer an alliance, but only the first offer has an icon until the player has answered it.
  const choose = vi.spyOn(notices, 'choose').mockImplementation(() => {});
  for (const guild of [3, 5]) pendingMessages.add(MessageKind.Guild, guild, '雾岭盟');
  for (const left of [7, 6]) {
    expect(list.numItems).toBe(7);
    click(6);
    expect([choose.mock.calls.length, list.numItems]).toEqual([8 - left, left]);
  }
});
