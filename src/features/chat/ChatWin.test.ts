/*
 * Runs the real chat window, its tool window, its player list and the chat model together, and
 * replaces only the tip display and the two sending methods with recorders. The tests type into
 * fields, raise clicks and events, and move the clock by hand; then they compare `sent` and
 * `shownTips` with the expected entries. `beforeEach` builds a new window and empties both arrays.
 * It doesn't clear `ChatModel`, `audiences` or `nameLookups`, which are shared, so a test can't
 * assume that they are empty.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { bindCells, makeItem, serveTables } from '../../../tests/items';
import { addPlayer, openMap } from '../../../tests/scene';
import { ChatStart } from '../../core/enums';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ZelLang } from '../../core/texts/ZelLang';
import { Clock } from '../../engine';
import {
  MainBinder,
  UI_ChatItemNode,
  UI_ChatPlayerAlert,
  type UI_ChatQuickMsg,
  UI_ChatTools,
} from '../../gen/Main';
import { RoleModel } from '../../model/role/RoleModel';
import { TeamVo } from '../../model/team/records';
import { TeamModel } from '../../model/team/TeamModel';
import { Packages, Root } from '../../toolkit';
import { Chat } from './Chat';
import { ChatEvent } from './ChatEvent';
import { ChatItemNode } from './ChatItemNode';
import { ChatModel } from './ChatModel';
import { ChatPlayerAlert } from './ChatPlayerAlert';
import { ChatService } from './ChatService';
import { ChatTools, ToolPage } from './ChatTools';
import { ChatWin } from './ChatWin';
import { audiences, nameLookups } from './people';
import { SChatInfo } from './SChatInfo';

/** The rule of a channel in which everybody can write, with five seconds between two messages. */
const row = (chatId: number) => ({
  chatId,
  other: 0,
  openLevel: 0,
  failTip: '',
  intervalTime: 5,
  intervalTip: '秒',
});
const tables: Record<string, object> = {
  ChatOpen: { 1: row(1), 2: row(2), 3: row(3), 4: row(4), 8: row(8) },
  CommonParams: { 81: { Params2: ['你好', '再见'] } },
  ItemCfg: { 20001: { entry: 20001, name1: '铁剑', field4: '#ffffff' } },
};
/** The notices that were shown. */
const shownTips: string[] = [];
/** The messages that were sent. Each entry has the channel or the receiver, and the text. */
const sent: unknown[][] = [];
/**
 * Undefined until the first `beforeEach` has run, which is why the window is hidden with `chat?.`
 * there.
 */
let chat: ChatWin;

const openTab = (channel: number) => {
  chat.view.m_tab.selectedPage = `${channel}`;
};
/**
 * Replaces the whole field and goes through the send button, so the window's own checks apply. A
 * refused message leaves no entry in `sent`.
 */
const send = (text: string) => {
  chat.view.m_inputText.text = text;
  chat.view.m_sendBtn.raise('click');
};
/**
 * Twenty steps of 50 ms make one second, so `wait(5)` is 100 steps. That is exactly the
 * `intervalTime` in `row`.
 */
const wait = (seconds: number) => {
  for (let i = 0; i < seconds * 20; i++) Clock.step(50);
};
/** Opens the window for a private message to a player. */
const startPrivateLine = (id: number, name: string) => {
  // The data must be set first, because `onReopened` reads the receiver from it.
  chat.data = [ChatStart.Whisper, id, name];
  chat.onReopened();
};

// The classes must be bound before a window is built. The tests look for the popups with
// `instanceof ChatTools` and `instanceof ChatPlayerAlert`, which would find nothing without these
// bindings.
bindCells('Main');
MainBinder.bindAll();
Packages.bind(UI_ChatItemNode.URL, ChatItemNode);
Packages.bind(UI_ChatTools.URL, ChatTools);
Packages.bind(UI_ChatPlayerAlert.URL, ChatPlayerAlert);

beforeEach(() => {
  serveTables(tables);
  openMap();
  vi.spyOn(notices, 'tip').mockImplementation((text) => shownTips.push(text));
  // The rest parameter stores all arguments as one entry, so a private line to player 7 becomes
  // `[7, text]`.
  vi.spyOn(ChatService.ins(), 'sendPublicChat').mockImplementation((...line) => sent.push(line));
  vi.spyOn(ChatService.ins(), 'sendPrivateChat').mockImplementation((...line) => sent.push(line));
  ZelLang.configs.syserr_private_chat = '格式';
  Object.assign(RoleModel.ins().info, {
    id: 1,
    name: '阿青',
    level: 20,
    guildid: 3,
    groupid: 4,
    viplevel: 1,
  });
  GConst.MYID = 1;
  chat?.hideImmediately();
  chat = new ChatWin();
  chat.show();
  // The arrays are emptied in place because the recorders keep pushing into the same ones. This
  // comes last, so nothing recorded while the windows change counts for the test.
  shownTips.length = sent.length = 0;
});

it('sends private lines only to their receiver', () => {
  // An unknown name gives the first tip. A name with no text after it gives the second one, about
  // the format.
  send('/李四 没有选过');
  send('/李四 ');
  expect([sent, shownTips]).toEqual([[], ['找不到名叫“李四”的玩家', '格式']]);
  startPrivateLine(7, '张三');
  expect(chat.view.m_inputText.text).toBe('/张三 ');
  send('/张三 今晚 八点 城门见');
  wait(5);
  // Neither of the next two messages may reach 张三: one names somebody else, the other names
  // nobody. The line after them is sent without a wait, so refused messages don't start the five
  // seconds.
  send('/李四 给别人的');
  send('忘了是谁');
  send('/张三 还在');
  wait(5);
  // A position has no "/name " in front, and still goes to the chosen player 7.
  chat.entry.sendPlace('@ZELgps,1,2,3,xLEZ@');
  expect(sent).toEqual([
    [7, '今晚 八点 城门见'],
    [7, '还在'],
    [7, '@ZELgps,1,2,3,xLEZ@'],
  ]);
});

it('sends private lines to the chosen player, also if his name is long or contains spaces', () => {
  // A trap: cutting "/Anna Bella 只给你" at its first space would give "Anna", and so player 8
  // instead of 7.
  nameLookups.push((name) => (name === 'Anna' ? 8 : undefined));
  for (const name of ['Anna Bella', 's12·ABCDEFGHIJKL']) {
    startPrivateLine(7, name);
    send(`${chat.view.m_inputText.text}只给你`);
    wait(5);
  }
  nameLookups.pop();
  expect(sent).toEqual([
    [7, '只给你'],
    [7, '只给你'],
  ]);
});

// Puts a line straight into the model, without the service. `more` comes last, so it can override
// the channel 8.
it('finds the receiver of a private line by his name: in the chat, among friends, or on the map', () => {
  const receiveLine = (id: number, senderName: string, more: Partial<SChatInfo> = {}) =>
    ChatModel.ins().saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 8, id, senderName, ...more }));
  receiveLine(8, '王五');
  receiveLine(9, '远客', { cmdID: 18, serverId: 2 });
  receiveLine(GConst.MYID, '阿青', { cmdID: 2 });
  nameLookups.push((name) => (name === '小满' ? 11 : undefined));
  addPlayer(12, 51, 50, { name: '路人' });
  for (const name of ['王五', '远客', '阿青', '小满', '路人', '王五']) {
    send(`/${name} 你好`);
    wait(5);
  }
  // 王五 is found in the chat (8), 小满 through the lookup (11) and 路人 on the map (12). The writer
  // from another server and the player himself are refused.
  expect(sent.map(([id]) => id)).toEqual([8, 11, 12, 8]);
  expect(shownTips).toEqual(['找不到名叫“远客”的玩家', '找不到名叫“阿青”的玩家']);
});

it('sends each inserted item with its own values, and forgets the items when the window closes', () => {
  // Both swords have the same name and differ only in `sLevel`, 0 and 9, so the text in the field
  // can't tell them apart.
  const [weak, strong] = [0, 9].map((sLevel, i) => makeItem({ id: i + 1, configId: 20001, sLevel, num: 1 }));
  chat.entry.insertItem(weak);
  chat.entry.insertItem(strong);
  chat.entry.insertItem(strong);
  // Three insertions give two names, because an item that is already in the text isn't added
  // again.
  expect(chat.view.m_inputText.text).toBe('【铁剑】【铁剑】');
  chat.view.m_inputText.text = '';
  chat.entry.insertItem(strong);
  expect(chat.view.m_inputText.text).toBe('【铁剑】');
  chat.hideImmediately();
  chat.show();
  chat.entry.insertItem(strong);
  chat.view.m_sendBtn.raise('click');
  expect(sent).toHaveLength(1);
  // The 9 belongs to the strong sword. If the weak one were remembered from before the closing,
  // the single "【铁剑】" could be taken for it.
  expect(sent[0][1]).toMatch(/^@ZEL\[铁剑\],sthing,20001,#ffffff,9,/);
});

it('lists the players who can be mentioned after an "@"', () => {
  const member = (name: string) => ({ name, level: 30, job: 1 });
  audiences.set(Chat.CHAT_CHANNEL_TEAM, { list: () => [member('小满'), member('南星')] });
  openTab(Chat.CHAT_CHANNEL_TEAM);
  const input = chat.view.m_inputText;
  input.text = '快来@';
  input.raise('input', input);
  const picker = Root.children.find((child) => child instanceof ChatPlayerAlert) as ChatPlayerAlert;
  expect(picker.m_list.numItems).toBe(2);
  picker.m_input.text = '南';
  picker.m_searchBtn.raise('click');
  expect([picker.m_list.numItems, picker.m_tips.visible]).toEqual([1, false]);
  // The index counts in the filtered list, where 0 is 南星. In the full list it would be 小满.
  picker.m_list.raise('clickItem', { index: 0 });
  expect([input.text, picker.parent]).toEqual(['快来@南星 ', null]);
  chat.view.m_sendBtn.raise('click');
  expect(sent).toEqual([[Chat.CHAT_CHANNEL_TEAM, "快来<a href='event:1'>@南星</a> "]]);
  // The second name (南星) is the beginning of the first one (南星河). The two must not be confused.
  chat.entry.addMention('南星河', '@');
  chat.entry.addMention('南星', '@');
  chat.entry.addMention('南星', '@');
  expect(input.text).toBe('@南星河 @南星 ');
  wait(5);
  chat.view.m_sendBtn.raise('click');
  expect(sent.at(-1)?.[1]).toBe("<a href='event:1'>@南星河</a> <a href='event:1'>@南星</a> ");
  // The stored texts are the ones that the player has typed, without links.
  expect(ChatModel.ins().getQuckMsg(1).slice(-2)).toEqual(['快来@南星 ', '@南星河 @南星 ']);
});

it('edits a quick phrase without changing the text in the input field', () => {
  chat.view.m_inputText.text = '写到一半';
  chat.view.m_addBtn.raise('click');
  const tools = Root.children.find((child) => child instanceof ChatTools) as ChatTools;
  tools.m_c1.selectedIndex = ToolPage.phrases;
  const phrase = tools.m_quickList.getItem(0) as UI_ChatQuickMsg;
  phrase.m_gaiBtn.click();
  phrase.m_input.text = '收到';
  phrase.m_closeBtn.click();
  // The click on the edit button must not reach the row, or the phrase would have replaced the
  // half-written text.
  expect([ChatModel.ins().getQuckMsg(2)[0], chat.view.m_inputText.text]).toEqual(['收到', '写到一半']);
  phrase.click();
  expect(chat.view.m_inputText.text).toBe('收到');
});

it('shows a player who has left his team how to find another, and removes the red dot', () => {
  const { view } = chat;
  const receiveLine = (message: string) => {
    ChatModel.ins().saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 3, id: 7, message }));
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', 3]);
  };
  openTab(Chat.CHAT_CHANNEL_TEAM);
  receiveLine('@阿青 在吗');
  expect([view.m_tab3.m_isred.selectedIndex, view.m_atTip.visible]).toEqual([1, true]);
  TeamModel.ins().setTeam(Object.assign(new TeamVo(), { teamId: 4 }));
  // The real `ChatService` observes the departure and deletes the team's mentions, so the red dot
  // goes from 1 to 0.
  TeamModel.ins().quitTheTeam();
  expect([view.m_c1.selectedIndex, view.m_tab3.m_isred.selectedIndex, view.m_atTip.visible]).toEqual([
    2,
    0,
    false,
  ]);
});

it('shows the newest line, however long it is, until the player scrolls up', () => {
  const model = ChatModel.ins();
  const { m_list: list, m_tips: tips } = chat.view;
  const receiveLine = (length: number) => {
    model.saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 2, id: 7, message: '话'.repeat(length) }));
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', 2]);
  };
  for (let i = 0; i < 70; i++) {
    // The lengths jump between 1 and 120 characters: 1, 38, 75, 112, 29 and so on. `i` is part of
    // the comparison so that a failure shows which message caused it.
    receiveLine(1 + ((i * 37) % 120));
    expect([i, list.atEnd, tips.visible]).toEqual([i, true, false]);
  }
  list.scrollBy(-200);
  receiveLine(1);
  expect([list.atEnd, tips.visible, model.newsAry.length]).toEqual([false, true, 1]);
  // When the oldest messages are deleted, the others must stay where they are on the screen.
  const places = () =>
    new Map(
      [...Array(list.numItems).keys()].flatMap((i) => {
        // Rows without a cell are skipped. The others are stored by their line, not their index,
        // since indexes shift when old messages are deleted.
        const cell = list.getItem(i);
        return cell ? [[cell.line, Math.round(cell.y - list.scrolled)] as const] : [];
      }),
    );
  const [topLine, place] = [...places()].find(([, y]) => y >= 0) ?? [];
  for (let i = 0; i < 12; i++) {
    receiveLine(60);
    expect([i, places().get(topLine ?? null)]).toEqual([i, place]);
  }
  // The unread messages of one channel aren't counted in another one.
  openTab(Chat.CHAT_CHANNEL_TEAM);
  expect([tips.visible, model.isChatLocking]).toEqual([false, false]);
});

it('shows a shorter tab without the notices of the guild', () => {
  const { m_list: list, m_noti: strip } = chat.view;
  const receiveLine = (more: Partial<SChatInfo>) =>
    ChatModel.ins().saveChatData(Object.assign(SChatInfo.getInfo(), { id: 7, message: '话', ...more }));
  for (let i = 0; i < 9; i++) receiveLine({ cmdID: Chat.CHAT_CHANNEL_WORLD });
  receiveLine({ cmdID: Chat.CHAT_CHANNEL_FACTION, isGuildNotice: true });
  Observer.ins().notify(ChatEvent.UpdateChatData, ['', Chat.CHAT_CHANNEL_FACTION]);
  // At least nine, because messages from earlier tests may also be in the model.
  expect([list.numItems >= 9, strip.visible]).toEqual([true, true]);
  openTab(Chat.CHAT_CHANNEL_SYSTEM);
  expect([list.numItems, strip.visible]).toEqual([0, false]);
});

it('counts the seconds of each channel, and refuses a message only when no row of the table allows it', () => {
  openTab(Chat.CHAT_CHANNEL_WORLD);
  send('a');
  openTab(Chat.CHAT_CHANNEL_TEAM);
  send('b');
  wait(3);
  // Five seconds minus three leaves two. "b" went out right after "a" because each channel counts
  // for itself.
  expect(chat.view.m_sendBtn.title).toBe('发送(2)');
  send('c');
  expect(shownTips).toEqual(['2秒']);
  wait(2);
  const forLevel = (openLevel: number) => ({ ...row(3), other: 1, openLevel, failTip: '级开放' });
  serveTables({ ChatOpen: { 1: forLevel(50), 2: row(3) } });
  send('d');
  // Both rows are for channel 3. The first demands level 50, but the second allows everybody, so
  // "d" is the third message sent.
  expect([sent.length, shownTips]).toEqual([3, ['2秒']]);
  wait(5);
  serveTables({ ChatOpen: { 1: forLevel(50), 2: forLevel(60) } });
  send('e');
  // Now both rows refuse, and the tip comes from the first one: 50, not 60. The wait before it
  // rules out a refusal because of the interval.
  expect([sent.length, shownTips]).toEqual([3, ['2秒', '50级开放']]);
});
