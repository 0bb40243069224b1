/*
 * Plays the server's part for the friend features: it encodes replies byte by byte, feeds them to
 * the services and checks the model, the shown texts and the requests that go out. The model and
 * the services are singletons that live through the whole run, so the lists, the clock and the
 * recorded requests are reset before each test. The first tests look at the lists and their copies
 * on the device, then come the buttons of the pop-up about a player. The last group drives a real
 * panel by clicks and typed text.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BaseView } from '../../../core/windows/BaseView';
import { Clock, Stage } from '../../../engine';
import { EmailBinder, UI_FriendView } from '../../../gen/Email';
import { MainBinder, UI_ChatTools } from '../../../gen/Main';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamVo } from '../../../model/team/records';
import { TeamModel } from '../../../model/team/TeamModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { Packages, Root } from '../../../toolkit';
import { playerMenus } from '../../../ui/menus/playerMenus';
import { Chat } from '../../chat/Chat';
import { ChatModel } from '../../chat/ChatModel';
import { ChatService } from '../../chat/ChatService';
import { ChatTools } from '../../chat/ChatTools';
import { muteRules } from '../../chat/people';
import { EmailEx } from '../mail/EmailEx';
import { actOnPlayer } from '../menus/playerActions';
import { playerMenu } from '../menus/playerMenus';
import type { ChatList } from './ChatList';
import { killText } from './FoeListView';
import { FriendEvent } from './FriendEvent';
import type { FriendItem } from './FriendItem';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import type { FriendOpenData, FriendView } from './FriendView';
import { FriendVo } from './FriendVo';
import { showRequest } from './PlayAddTipView';
import { actionsFor, TipsBtnItem } from './PlayInfoTipView';

// The tests below expect these values. The three texts are the notices for an added friend, enemy
// and blocked player, `intervalTime` is the wait of 2 seconds between messages, and map 12 is
// where the recorded death happens.
serveTables({
  Lang: { tips_1409_1: { des: 'friend' }, tips_1409_2: { des: 'enemy' }, tips_1409_3: { des: 'blocked' } },
  ChatOpen: {
    4: { chatId: 8, other: 0, openLevel: 0, failTip: '', intervalTime: 2, intervalTip: '秒后再说' },
  },
  WorldMapInfo: { 12: { areaName: '城' } },
});
bindCells('Main', 'Bag', 'Email');
MainBinder.bindAll();
EmailBinder.bindAll();
EmailEx.bindAll();
Packages.bind(UI_ChatTools.URL, ChatTools);
ZelLang.initConfig({ player_menu_3: '查看', player_menu_4: '加友', player_menu_5: '拉黑' });

// The pictures don't exist in tests. Hide the warnings about them.
vi.spyOn(console, 'warn').mockImplementation(() => {});

/**
 * `to(command)` gives the bodies of the requests with that command as arrays of bytes. `clear()`
 * empties the record and returns what was in it, as pairs of command and body.
 */
const requests = recordRequests();
/** The notices that were shown. */
const shownNotices: string[] = [];
vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(text));
const model = FriendModel.ins();
const service = FriendService.ins();
ChatService.ins();
// Ties the chat to the blacklist: a player counts as muted while the model has him as blocked.
muteRules.push((id) => FriendModel.ins().hasBlack(id));
// Without this listener, opening a friend request in the model would not lead to a pop-up.
model.requestOpened.add(showRequest);
Object.assign(playerMenus, { entries: playerMenu, act: actOnPlayer });

/** Writes the record of a player. His name is `p` and his id, for example `p1`. */
const writePlayer = (bytes: GameByteArray, id: number, online = 0, level = 1) => {
  // The order and the widths must match `LISTED_PLAYER`. The bytes carry no field names, so one
  // wrong width would shift every field after it.
  bytes.writeUint32(id).writeByte(online).writeUint32(0).writeUint16(level).writeUint16(1).writeUint16(2);
  bytes
    .writeUTFString(`p${id}`)
    .writeUint32(0)
    .writeUint32(0)
    .writeUint8(0)
    .writeInt32(0)
    .writeUTFString('盟');
  return bytes;
};
const sendList = (command: Commands, ...players: [id: number, online?: number, level?: number][]) =>
  receive(command, (bytes) => {
    // The number of players comes first, and an empty call sends just a 0. Players are tuples of
    // id, online and level; what is left out gets the defaults of `writePlayer`.
    bytes.writeInt16(players.length);
    for (const one of players) writePlayer(bytes, ...one);
  });
const newPlayer = (fields: Partial<FriendVo>) => Object.assign(new FriendVo(), fields);
/** A private message arrives. `partner` is the other player of the chat, also for the own player's messages. */
const receiveMessage = (sender: number, partner: number, text: string) =>
  receive(Commands.C1757, (bytes) => {
    bytes.writeUint32(sender).writeUint32(partner).writeUTFString(`p${partner}`);
    bytes.writeByte(1).writeByte(1).writeByte(0).writeUTFString(text).writeByte(0).writeUTFString('');
    // The 9 is the level of the partner, which the rows of the chat list show in a later test.
    bytes.writeByte(0).writeUint16(9).writeByte(1).writeUint32(0);
  });
const ids = (players: readonly FriendVo[]) => players.map(({ id }) => id);

beforeEach(() => {
  GConst.MYID = 5;
  GConst.MY_LOGIN_INFO.serverTime = 100_000;
  // The arrays are emptied in place, so whoever holds a reference to one of them sees the reset,
  // too.
  for (const all of [model.friendInfo, model.blackNameInfo, model.enemyInfo, model.addplayData])
    all.length = 0;
  model.chatInfo = {};
  model.recommendInfo = [];
  requests.clear();
  shownNotices.length = 0;
});

describe('the lists', () => {
  it('add and update the players that the server sends, and keep the others', () => {
    const heard = vi.fn();
    Observer.ins().register(FriendEvent.GET_FRIEND_LIST, heard, heard);
    sendList(Commands.C1800, [1, 0, 9], [2, 1, 3], [3, 1, 8]);
    // Player 2 is known and gets new values, while 4 is new. The empty list after it changes no
    // player but still raises the event, hence three calls.
    sendList(Commands.C1800, [2, 0, 10], [4]);
    sendList(Commands.C1800);
    expect(heard).toHaveBeenCalledTimes(3);
    expect(ids(model.friendInfo)).toEqual([1, 2, 3, 4]);
    // Online players come first, then the higher level: 3 is the only one online, and 2, 1 and 4
    // follow with levels 10, 9 and 1. `friendInfo` itself keeps the order of arrival.
    expect(ids(model.getFriendList())).toEqual([3, 2, 1, 4]);
    expect([model.findByName('p3'), model.findByName('p9')]).toEqual([3, undefined]);
    model.updateOnline();
    expect([model.friendOnline, model.friendTotal]).toEqual([1, 4]);
  });

  it('lose a player only if the server confirms it', () => {
    sendList(Commands.C1803, [1], [2]);
    const heard = vi.fn();
    Observer.ins().register(FriendEvent.GET_DELETE_BLOCK, heard, heard);
    // A first byte other than 0 is an error code, so no id follows, no event is raised and player
    // 1 stays blocked.
    receive(Commands.C1805, (bytes) => bytes.writeByte(1));
    expect([heard.mock.calls.length, model.hasBlack(1)]).toEqual([0, true]);
    // Id 77 isn't in the list. Its confirmation raises the event all the same and removes nobody.
    for (const id of [1, 77]) receive(Commands.C1805, (bytes) => bytes.writeByte(0).writeUint32(id));
    expect([heard.mock.calls, ids(model.blackNameInfo)]).toEqual([[[0], [0]], [2]]);
  });

  test.each([
    [Commands.C1801, 'friend', () => model.friendInfo],
    [Commands.C1804, 'blocked', () => model.blackNameInfo],
    [Commands.C1807, 'enemy', () => model.enemyInfo],
  ])('command %s adds a player, or shows the error', (command, text, players) => {
    // The mock is both the listener and its owner, which lets `offAllCaller` remove it at the end
    // of each case.
    const refused = vi.fn();
    Observer.ins().register(BaseService.CMD_SERVICE_ERROR, refused, refused);
    receive(command, (bytes) => bytes.writeByte(3));
    expect([refused.mock.calls, players().length]).toEqual([[[[command, 3]]], 0]);
    // Code 0 means success, and the player's record follows. The same bytes serve all three
    // commands; a later test sends C1801 without the last number.
    receive(command, (bytes) => writePlayer(bytes.writeByte(0), 9).writeInt32(2));
    expect([shownNotices, ids(players())]).toEqual([[text], [9]]);
    Observer.ins().offAllCaller(refused);
  });

  it('send only the lowest byte of the id when a player is blocked', () => {
    service.reqFriendAddBlackName('a', 300);
    // The name comes first, as its length in two bytes (1, 0) and the letter 'a' (97). Of the id,
    // 300 = 256 + 44, only 44 is left.
    expect(requests.to(Commands.C1804)).toEqual([[1, 0, 97, 44]]);
  });
});

describe('the lists on the device', () => {
  it('belong to one character of the player each', () => {
    receive(Commands.C1812, (bytes) => bytes.writeUint32(7).writeUint32(12).writeUTFString('<b>'));
    model.addChat(newPlayer({ id: 3, unlook: 1, msgList: [] }));
    // Lets time pass before the id changes, so that a delayed save still goes to character 5.
    Clock.step(20);
    const kills = model.killInfo;
    const chats = model.chatInfo;
    GConst.MYID = 6;
    model.init();
    expect([model.killInfo, model.chatInfo, model.siliaogRed]).toEqual([[], {}, false]);
    // Back at character 5, the same deaths and chats must return. `siliaogRed` is true again
    // because the chat with player 3 has an unread message.
    GConst.MYID = 5;
    model.init();
    expect([model.killInfo, model.chatInfo, model.siliaogRed]).toEqual([kills, chats, true]);
    // The killer is called '<b>', and his name must be escaped, or it would act as markup in the
    // text. Map 99 isn't in the table, so the next check gets the text for an unknown place.
    expect(killText(model.killInfo[0])).toContain("城</font>被<font color='#f0d04f'>&lt;b&gt;");
    expect(killText({ ...model.killInfo[0], mapid: 99 })).toContain('未知之地');
  });

  it('stay complete when a message arrives before they were read', () => {
    model.addChat(newPlayer({ id: 3, msgList: [] }));
    Clock.step(20);
    GConst.MYID = 6;
    model.init();
    // The player returns to the first character, and a message arrives at once.
    GConst.MYID = 5;
    // At this moment the model still holds the chats of character 6. Saving just these and the new
    // message under character 5 would lose the chat with player 3.
    receiveMessage(4, 4, 'hi');
    model.init();
    expect(Object.keys(model.chatInfo)).toEqual(['3', '4']);
  });

  it('are read before the client asks for the blacklist, and only then for missed messages', () => {
    model.init();
    // The order matters: messages of blocked players are dropped, which takes a blacklist that is
    // already there.
    const commands = [Commands.C1803, Commands.C1809, Commands.C1800];
    expect(requests.clear()).toEqual(commands.map((command) => [command, []]));
  });

  it('show one icon for all friend requests, which opens one request at a time', () => {
    const shown: unknown[] = [];
    // A `function` instead of an arrow, because `this` has to be the view that is being shown. Its
    // data is the request that was opened.
    const show = vi.spyOn(BaseView.prototype, 'show').mockImplementation(function (this: BaseView) {
      shown.push(this.data);
    });
    const icons = () => pendingMessages.list.filter(({ kind }) => kind === MessageKind.Friend).length;
    const request = (id: number) =>
      receive(Commands.C1813, (bytes) =>
        bytes.writeUint32(id).writeUTFString('a').writeByte(1).writeByte(1).writeInt16(3).writeUTFString(''),
      );
    for (const id of [8, 9]) request(id);
    const iconCounts = [icons()];
    // Two requests share one icon. It stays after the first is opened and goes with the second, so
    // the counts are 1, 1, 0, and the older request, 8, is opened first.
    for (let i = 0; i < 2; i++) {
      model.openAddPlayTip();
      iconCounts.push(icons());
    }
    expect([iconCounts, ids(shown as FriendVo[])]).toEqual([
      [1, 1, 0],
      [8, 9],
    ]);
    // The player has added the other one himself before he opens the request.
    request(8);
    // Adding player 8 as a friend also settles his open request, so the icon disappears without a
    // pop-up.
    receive(Commands.C1801, (bytes) => writePlayer(bytes.writeByte(0), 8));
    expect(icons()).toBe(0);
    show.mockRestore();
  });
});

// The columns are the case, the player's id, the kind and the labels. Kinds 0 to 3 are the tabs
// for chats, friends, blacklist and enemies. Player 1 is a friend and 2 is blocked; 3 and 4 are
// neither, so they are offered '加友'.
test.each([
  ['a friend', 1, 1, ['查看', '私  聊', '移出列表', '拉黑']],
  ['a blocked player', 2, 2, ['查看', '移出列表']],
  ['an enemy', 3, 3, ['查看', '私  聊', '加友', '拉黑']],
  ['the partner in a private chat', 3, 0, ['查看', '移出列表', '加友', '拉黑']],
  ['the leader of the own team', 4, TipsBtnItem.TYPE5, ['查看', '私  聊', '加友', '申请带队']],
  ['a member of the own team', 3, TipsBtnItem.TYPE5, ['查看', '私  聊', '加友', '请离队伍']],
])('the pop-up about a player offers the actions for %s', (_player, id, kind, labels) => {
  sendList(Commands.C1800, [1]);
  sendList(Commands.C1803, [2]);
  // Player 4 leads the team in his own case, which gives '申请带队'. In the other cases the own player
  // leads, so member 3 gets '请离队伍'. The team id must be above 0, or both buttons are left out.
  const leader = id === 4 ? id : RoleModel.ins().info.id;
  TeamModel.ins().myTeamList = Object.assign(new TeamVo(), { teamId: 1, leader });
  expect(actionsFor(newPlayer({ id }), kind).map(({ label }) => label)).toEqual(labels);
});

describe('the friends panel', () => {
  let panel: FriendView;
  let chat: ChatList;
  const row = (i: number) => panel.m_playList.getItem(i) as FriendItem;
  // The second number of the data is the tab, counted from 1: 1 opens the chats and 4 the enemies.
  // The third entry is the player whose chat is wanted.
  const open = (data: FriendOpenData | null = null) => panel.show(data);
  const write = (text: string) => {
    chat.m_input.text = text;
    chat.m_sendBtn.click();
  };

  beforeEach(() => {
    Stage.root.addChild(Root);
    panel = UI_FriendView.createInstance() as FriendView;
    chat = panel.m_chat;
    Root.addChild(panel);
  });
  afterEach(() => {
    panel.hide();
    panel.dispose();
  });

  it('opens the chat that the opening data name, and leaves the others unread', () => {
    receiveMessage(1, 1, 'a');
    // The later time makes chat 2 the newer one. It takes row 0, and the chat with player 1, which
    // is opened, is in row 1.
    GConst.MY_LOGIN_INFO.serverTime = 100_500;
    receiveMessage(2, 2, 'b');
    open([1, 1, { id: 1 }]);
    expect([chat.shownId, chat.m_list.numItems, row(1).m_sel.visible]).toEqual([1, 1, true]);
    expect([model.chatInfo[1].unlook, model.chatInfo[2].unlook, row(0).m_redGroup.visible]).toEqual([
      0,
      1,
      true,
    ]);
  });

  it('shows an icon for each player with unread messages until they are read or answered', () => {
    const icons = () =>
      pendingMessages.list
        .filter(({ kind }) => kind === MessageKind.Whisper)
        .map(({ id, name }) => [id, name]);
    // `beforeEach` doesn't clear the pending messages, so icons from earlier tests could still be
    // there.
    pendingMessages.remove(MessageKind.Whisper);
    for (const sender of [1, 2, 3, 1]) receiveMessage(sender, sender, 'hi');
    expect(icons()).toEqual([
      [1, 'p1'],
      [2, 'p2'],
      [3, 'p3'],
    ]);
    // Opening the chat reads the messages of player 1, and his next one arrives while it is shown.
    // The own player's message to 2 counts as an answer, so only the icon of 3 is left.
    open([1, 1, { id: 1 }]);
    receiveMessage(1, 1, 'and?');
    receiveMessage(GConst.MYID, 2, 'yes');
    expect(icons()).toEqual([[3, 'p3']]);
    model.removeChat(3);
    expect(icons()).toEqual([]);

    // Player 4 has the chat window's private channel open, so his messages count as read.
    const chats = ChatModel.ins();
    Object.assign(chats, { showChatTab: Chat.CHAT_CHANNEL_PEOPLE, _pmenuParam: { id: 4, name: 'p4' } });
    for (const sender of [4, 6]) receiveMessage(sender, sender, 'hi');
    expect(icons()).toEqual([[6, 'p6']]);
    // With the private channel closed, a message of player 4 is unread again and gets its icon
    // next to that of 6.
    chats.showChatTab = Chat.CHAT_CHANNEL_ALL;
    receiveMessage(4, 4, 'still there?');
    expect(icons().length).toBe(2);
  });

  it('starts a chat with an unknown player, and marks his messages as read', () => {
    const stranger = { id: 7, name: 'x', self: {} as object };
    // An object that contains itself can't be written as JSON. The model must therefore take over
    // the fields it needs and not the whole object.
    stranger.self = stranger;
    open([1, 1, stranger]);
    expect(Object.keys(model.chatInfo[7])).not.toContain('self');
    receiveMessage(7, 7, 'hi');
    expect([chat.m_list.numItems, model.siliaogRed]).toEqual([1, false]);
    receiveMessage(8, 8, 'hi');
    expect([chat.shownId, model.siliaogRed, panel.m_tab0.m_isRed.selectedIndex]).toEqual([7, true, 1]);
  });

  it('says in a row of a chat whether a listed player is online, and otherwise when the last message came', () => {
    sendList(Commands.C1800, [1, 1]);
    receiveMessage(1, 1, 'a');
    GConst.MY_LOGIN_INFO.serverTime = 100_500;
    receiveMessage(2, 2, 'b');
    open();
    const texts = () => [row(0), row(1)].map(({ m_time, m_lv }) => [m_time.text, m_lv.text]);
    // Moving the clock doesn't redraw the rows. They still show the text from `open()`, when the
    // message was 0 seconds old, which is given as 1 minute.
    GConst.MY_LOGIN_INFO.serverTime = 104_100;
    expect(texts()).toEqual([
      ['最近私聊1分钟前', '9'],
      ['在线', '9'],
    ]);
    // The new list redraws the rows: 104100 - 100500 = 3600 seconds, or 1 hour. Its level 12 also
    // replaces the 9 that came with the message.
    sendList(Commands.C1800, [1, 0, 12]);
    expect(texts()).toEqual([
      ['最近私聊1小时前', '9'],
      ['离线', '12'],
    ]);
  });

  it('shows the newest chat when the shown one is removed', () => {
    receiveMessage(1, 1, 'a');
    receiveMessage(2, 2, 'b');
    open([1, 1, { id: 1 }]);
    // Removing 1 moves on to the chat with 2. Removing 2 leaves none, so the shown id and the
    // controller both become 0.
    const shown = [1, 2].map((id) => {
      model.removeChat(id);
      return [chat.shownId, chat.m_c1.selectedIndex];
    });
    expect(shown).toEqual([
      [2, 1],
      [0, 0],
    ]);
  });

  it('shows no messages of blocked players and sends them none', () => {
    sendList(Commands.C1803, [7]);
    receiveMessage(7, 7, 'hi');
    expect([model.chatInfo, model.chatRed()]).toEqual([{}, false]);
    // The chat with a blocked player can be opened; it is the sending that is refused, with a
    // notice and without a request.
    open([1, 1, { id: 7 }]);
    write('a');
    expect([shownNotices, requests.to(Commands.C1757)]).toEqual([['移除黑名单才能私聊'], []]);
  });

  it('sends only one message every few seconds', () => {
    open([1, 1, { id: 7 }]);
    write('a');
    // The second message comes within the 2 seconds. It isn't sent, and its text stays in the
    // input so that it can be sent later.
    write('b');
    expect([requests.to(Commands.C1757).length, shownNotices, chat.m_input.text]).toEqual([
      1,
      ['2秒后再说'],
      'b',
    ]);
    expect(chat.m_sendBtn.title).toBe('发送(2)');
    // 50 steps of 50 ms are 2.5 seconds, enough for the wait of 2 seconds to end.
    for (let i = 0; i < 50; i++) Clock.step(50);
    expect(chat.m_sendBtn.title).toBe('发送');
    write('b');
    expect([requests.to(Commands.C1757).length, chat.m_input.text]).toEqual([2, '']);
    // Waits again after the second message, because the pause would otherwise reach into the next
    // test.
    for (let i = 0; i < 50; i++) Clock.step(50);
  });

  it('keeps an unsent text for each player', () => {
    receiveMessage(1, 1, 'a');
    receiveMessage(2, 2, 'b');
    const texts = [1, 2, 1].map((id) => {
      open([1, 1, { id }]);
      // Writes a text only if the input is empty. On the third visit 'to 1' must have come back by
      // itself, or the result would be the same for a panel that forgets it.
      return (chat.m_input.text ||= `to ${id}`);
    });
    expect(texts).toEqual(['to 1', 'to 2', 'to 1']);
  });

  it('removes the ticked players when the player has confirmed it', () => {
    // Answers the question with yes at once, calling the callback on its owner.
    const ask = vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, onSure) => onSure.call(owner));
    open([1, 4]);
    const sendEnemies = () =>
      receive(Commands.C1806, (bytes) => {
        bytes.writeUint16(2);
        for (const id of [1, 2]) writePlayer(bytes, id).writeInt32(4);
      });
    // The list is still empty here, which gives the first notice. After the enemies arrive, the
    // same button lets the player tick rows, and `m_del` with none ticked gives the second.
    panel.m_btnDel.click();
    sendEnemies();
    panel.m_btnDel.click();
    panel.m_del.click();
    expect(shownNotices).toEqual(['该列表无可勾选玩家', '您尚未选择玩家，无法进行删除操作']);
    row(1).m_allCheck.click();
    // The list arrives again between the tick and the deletion, and the tick must survive that.
    sendEnemies();
    panel.m_del.click();
    expect(ask.mock.calls[0][0]).toBe('是否确认将所选玩家移出仇人？');
    // Row 1 holds player 2, whose id is sent in four bytes with the lowest first.
    expect(requests.to(Commands.C1808)).toEqual([[2, 0, 0, 0]]);
    expect([panel.m_c2.selectedIndex, row(1).m_hot.text]).toEqual([0, '4']);
  });
});
