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
import { acquaintances, audiences } from './people';
import { SChatInfo } from './SChatInfo';

const row = (chatId: number) => ({
  ...{ chatId, other: 0, openLevel: 0, failTip: '', intervalTime: 5, intervalTip: '秒' },
});
const tables: Record<string, object> = {
  ChatOpen: { 1: row(1), 2: row(2), 3: row(3), 4: row(4), 8: row(8) },
  CommonParams: { 81: { Params2: ['你好', '再见'] } },
  ItemCfg: { 20001: { entry: 20001, name1: '铁剑', field4: '#ffffff' } },
};
const refused: string[] = [];
const sent: unknown[][] = [];
let chat: ChatWin;

const tab = (channel: number) => {
  chat.view.m_tab.selectedPage = `${channel}`;
};
const say = (text: string) => {
  chat.view.m_inputText.text = text;
  chat.view.m_sendBtn.raise('click');
};
const wait = (seconds: number) => {
  for (let i = 0; i < seconds * 20; i++) Clock.step(50);
};
const whisperTo = (id: number, name: string) => {
  chat.data = [ChatStart.Whisper, id, name];
  chat.onReopened();
};

bindCells('Main');
MainBinder.bindAll();
Packages.bind(UI_ChatItemNode.URL, ChatItemNode);
Packages.bind(UI_ChatTools.URL, ChatTools);
Packages.bind(UI_ChatPlayerAlert.URL, ChatPlayerAlert);

beforeEach(() => {
  serveTables(tables);
  openMap();
  vi.spyOn(notices, 'tip').mockImplementation((text) => void refused.push(text));
  vi.spyOn(ChatService.ins(), 'sendPublicChat').mockImplementation((...line) => void sent.push(line));
  vi.spyOn(ChatService.ins(), 'sendPrivateChat').mockImplementation((...line) => void sent.push(line));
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
  refused.length = sent.length = 0;
});

it('keeps private words between two players', () => {
  say('/李四 没有选过');
  say('/李四 ');
  expect([sent, refused]).toEqual([[], ['找不到名叫“李四”的玩家', '格式']]);
  whisperTo(7, '张三');
  expect(chat.view.m_inputText.text).toBe('/张三 ');
  say('/张三 今晚 八点 城门见');
  wait(5);
  say('/李四 给别人的');
  say('忘了是谁');
  say('/张三 还在');
  wait(5);
  chat.entry.sendPlace('@ZELgps,1,2,3,xLEZ@');
  expect(sent).toEqual([
    [7, '今晚 八点 城门见'],
    [7, '还在'],
    [7, '@ZELgps,1,2,3,xLEZ@'],
  ]);
});

it('whispers to whom the player knows by name: from the chat, as a friend, or from the map', () => {
  const hear = (id: number, senderName: string, more: Partial<SChatInfo> = {}) =>
    ChatModel.ins().saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 8, id, senderName, ...more }));
  hear(8, '王五');
  hear(9, '远客', { cmdID: 18, serverId: 2 });
  hear(GConst.MYID, '阿青', { cmdID: 2 });
  acquaintances.push((name) => (name === '小满' ? 11 : undefined));
  addPlayer(12, 51, 50, { name: '路人' });
  for (const name of ['王五', '远客', '阿青', '小满', '路人', '王五']) {
    say(`/${name} 你好`);
    wait(5);
  }
  expect(sent.map(([id]) => id)).toEqual([8, 11, 12, 8]);
  expect(refused).toEqual(['找不到名叫“远客”的玩家', '找不到名叫“阿青”的玩家']);
});

it('shows each chosen item with its own values, and forgets them when it closes', () => {
  const [weak, strong] = [0, 9].map((sLevel, i) => makeItem({ id: i + 1, configId: 20001, sLevel, num: 1 }));
  chat.entry.insertItem(weak);
  chat.entry.insertItem(strong);
  chat.entry.insertItem(strong);
  expect(chat.view.m_inputText.text).toBe('【铁剑】【铁剑】');
  chat.view.m_inputText.text = '';
  chat.entry.insertItem(strong);
  expect(chat.view.m_inputText.text).toBe('【铁剑】');
  chat.hideImmediately();
  chat.show();
  chat.entry.insertItem(strong);
  chat.view.m_sendBtn.raise('click');
  expect(sent).toHaveLength(1);
  expect(sent[0][1]).toMatch(/^@ZEL\[铁剑\],sthing,20001,#ffffff,9,/);
});

it('lets the player choose whom an "@" calls', () => {
  const member = (name: string) => ({ name, level: 30, job: 1 });
  audiences.set(Chat.CHAT_CHANNEL_TEAM, { list: () => [member('小满'), member('南星')] });
  tab(Chat.CHAT_CHANNEL_TEAM);
  const { m_inputText: input } = chat.view;
  input.text = '快来@';
  input.raise('input', input);
  const picker = Root.children.find((child) => child instanceof ChatPlayerAlert) as ChatPlayerAlert;
  expect(picker.m_list.numItems).toBe(2);
  picker.m_input.text = '南';
  picker.m_searchBtn.raise('click');
  expect([picker.m_list.numItems, picker.m_tips.visible]).toEqual([1, false]);
  picker.m_list.raise('clickItem', { index: 0 });
  expect([input.text, picker.parent]).toEqual(['快来@南星 ', null]);
  chat.view.m_sendBtn.raise('click');
  expect(sent).toEqual([[Chat.CHAT_CHANNEL_TEAM, "快来<a href='event:1'>@南星</a> "]]);
  // One name may begin with another; and what was said can be taken again as it was typed.
  chat.entry.mention('南星河', '@');
  chat.entry.mention('南星', '@');
  chat.entry.mention('南星', '@');
  expect(input.text).toBe('@南星河 @南星 ');
  wait(5);
  chat.view.m_sendBtn.raise('click');
  expect(sent.at(-1)?.[1]).toBe("<a href='event:1'>@南星河</a> <a href='event:1'>@南星</a> ");
  expect(ChatModel.ins().getQuckMsg(1).slice(-2)).toEqual(['快来@南星 ', '@南星河 @南星 ']);
});

it('keeps an edited phrase out of what is being written', () => {
  chat.view.m_inputText.text = '写到一半';
  chat.view.m_addBtn.raise('click');
  const tools = Root.children.find((child) => child instanceof ChatTools) as ChatTools;
  tools.m_c1.selectedIndex = ToolPage.phrases;
  const phrase = tools.m_quickList.getItem(0) as UI_ChatQuickMsg;
  phrase.m_gaiBtn.click();
  phrase.m_input.text = '收到';
  phrase.m_closeBtn.click();
  expect([ChatModel.ins().getQuckMsg(2)[0], chat.view.m_inputText.text]).toEqual(['收到', '写到一半']);
  phrase.click();
  expect(chat.view.m_inputText.text).toBe('收到');
});

it('shows who leaves his team the way to another, and no dot', () => {
  const { view } = chat;
  const hear = (message: string) => {
    ChatModel.ins().saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 3, id: 7, message }));
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', 3]);
  };
  tab(Chat.CHAT_CHANNEL_TEAM);
  hear('@阿青 在吗');
  expect([view.m_tab3.m_isred.selectedIndex, view.m_atTip.visible]).toEqual([1, true]);
  TeamModel.ins().setTeam(Object.assign(new TeamVo(), { teamId: 4 }));
  TeamModel.ins().quitTheTeam();
  expect([view.m_c1.selectedIndex, view.m_tab3.m_isred.selectedIndex, view.m_atTip.visible]).toEqual([
    2,
    0,
    false,
  ]);
});

it('follows the newest line, however long it is, until the player looks back', () => {
  const model = ChatModel.ins();
  const { m_list: list, m_tips: tips } = chat.view;
  const hear = (length: number) => {
    model.saveChatData(Object.assign(SChatInfo.getInfo(), { cmdID: 2, id: 7, message: '话'.repeat(length) }));
    Observer.ins().notify(ChatEvent.UpdateChatData, ['', 2]);
  };
  for (let i = 0; i < 70; i++) {
    hear(1 + ((i * 37) % 120));
    expect([i, list.atEnd, tips.visible]).toEqual([i, true, false]);
  }
  list.scrollBy(-200);
  hear(1);
  expect([list.atEnd, tips.visible, model.newsAry.length]).toEqual([false, true, 1]);
  // The oldest lines go meanwhile; the one that is being read doesn't move.
  const places = () =>
    new Map(
      [...Array(list.numItems).keys()].flatMap((i) => {
        const cell = list.getItem(i) as ChatItemNode | null;
        return cell ? [[cell.line, Math.round(cell.y - list.scrolled)] as const] : [];
      }),
    );
  const [read, place] = [...places()].find(([, y]) => y >= 0) ?? [];
  for (let i = 0; i < 12; i++) {
    hear(60);
    expect([i, places().get(read ?? null)]).toEqual([i, place]);
  }
  // What is new on one channel isn't on another.
  tab(Chat.CHAT_CHANNEL_TEAM);
  expect([tips.visible, model.isChatLocking]).toEqual([false, false]);
});

it('counts all channels down by one clock, and asks for every condition of a channel', () => {
  tab(Chat.CHAT_CHANNEL_WORLD);
  say('a');
  tab(Chat.CHAT_CHANNEL_TEAM);
  say('b');
  wait(3);
  expect(chat.view.m_sendBtn.title).toBe('发送(2)');
  say('c');
  expect(refused).toEqual(['2秒']);
  wait(2);
  tables.ChatOpen = { ...tables.ChatOpen, 9: { ...row(3), other: 1, openLevel: 50, failTip: '级开放' } };
  say('d');
  expect([sent.length, refused.at(-1)]).toEqual([2, '50级开放']);
});
