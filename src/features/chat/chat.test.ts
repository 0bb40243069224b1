/*
 * Checks the chat code from the stored messages to the finished markup, and also the rules for
 * sending. Server messages are written as bytes and passed to the socket's dispatcher, so these
 * tests cover the path from decoding to `ChatModel`. Config tables, notices and outgoing requests
 * are replaced before each test, and the replacements record what would have been shown or sent.
 * The singletons live on from test to test, so some expected counts depend on what earlier tests
 * have left in the shared `ChatModel`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ZelLang } from '../../core/texts/ZelLang';
import { Clock } from '../../engine';
import { RoleModel } from '../../model/role/RoleModel';
import { roleHooks } from '../../model/role/roleHooks';
import { TeamEvent } from '../../model/team/TeamEvent';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { plainText } from '../../toolkit';
import { muteRules } from './people';
import '../../figures/pooled';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { Chat } from './Chat';
import { ChatEvent } from './ChatEvent';
import { ChatFilter } from './ChatFilter';
import { ChatModel } from './ChatModel';
import { ChatService } from './ChatService';
import { getHeadTitle, makeLineText, regMessage } from './chatMarkup';
import { escapePlayerText, helpCall } from './playerText';
import { SChatInfo } from './SChatInfo';
import { SendRules } from './SendRules';

/**
 * The smallest config that the tests need. The first `ChatOpen` row opens channel 2 from level 10
 * with a wait of 3 seconds, and the second ties channel 4 to a guild. Changing these values
 * changes the expected notices below.
 */
const tables = {
  ItemCfg: { 7: { name1: '剑', field4: '#fff' } },
  WorldMapInfo: { 12: { areaName: '雾岭城' }, 13: { flags: 1 << 6 } },
  ChatOpen: {
    1: { chatId: 2, other: 1, openLevel: 10, failTip: '级开放', intervalTime: 3, intervalTip: '秒后再说' },
    2: { chatId: 4, other: 2, openLevel: 0, failTip: '没有公会', intervalTime: 0, intervalTip: '' },
  },
  CommonParams: { 81: { Params2: ['你好', '再见'] } },
  Lang: {
    chat_title_2: { des: '[世界]' },
    chat_title_9: { des: '[系统]' },
    team_recruit_tips: { des: '{0}招人' },
  },
};
/** The notices that were shown. Each entry has the kind and the text. */
const shownNotices: unknown[][] = [];
/** The requests that were sent. Each entry has the command and the text. */
const sent: unknown[][] = [];

/**
 * Moves the engine's clock on in steps of 50 ms, rounding up: 250 ms takes 5 steps and 3100 ms
 * takes 62. No real time passes.
 */
const run = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 50) Clock.step(50);
};
/**
 * Makes a message for channel 2 with the text "x". The fields in `more` are assigned last, so they
 * override these defaults.
 */
const line = (more: Partial<SChatInfo>) =>
  Object.assign(SChatInfo.getInfo(), { cmdID: 2, message: 'x' }, more);
/**
 * Plays the part of the server: `write` fills the bytes in the order in which the handler of this
 * command reads them.
 */
const receive = (command: number, write: (bytes: GameByteArray) => void) => {
  const bytes = new GameByteArray();
  write(bytes);
  // After writing, the position is at the end, so it must go back to the start before the handler
  // reads.
  bytes.pos = 0;
  CSSocket.doNotifyMsg(command, bytes);
};
/** Writes the server's data for a chat message. */
const lineOf = (id: number, name: string, text: string) => (bytes: GameByteArray) =>
  bytes
    .writeUint32(id)
    .writeUTFString(name)
    .writeByte(1)
    .writeByte(1)
    .writeByte(0)
    .writeUTFString(text)
    .writeByte(0)
    .writeUTFString('')
    .writeByte(3)
    .writeUint16(20);

// Restores the player's data as well as the spies, because some tests change his level and VIP
// level.
beforeEach(() => {
  // A table that isn't listed above is returned as an empty object, so code that looks up a row in
  // it finds nothing instead of failing on undefined.
  vi.spyOn(ConfigData, 'ins').mockReturnValue(
    new Proxy(tables, {
      get: (all, name: string) => (all as Record<string, object>)[name] ?? {},
    }) as unknown as ConfigTables,
  );
  vi.spyOn(ConfigData, 'has').mockReturnValue(true);
  vi.spyOn(notices, 'tip').mockImplementation((text) => shownNotices.push(['tip', text]));
  vi.spyOn(notices, 'message').mockImplementation((text, kind) => shownNotices.push([kind, text]));
  vi.spyOn(notices, 'marquee').mockImplementation((text) => shownNotices.push(['marquee', text]));
  // Records the first string of a request, read from the start of its bytes. A request without
  // bytes is recorded with undefined as its text.
  vi.spyOn(CSSocket.ins(), 'sendData').mockImplementation((command, bytes) => {
    if (bytes) bytes.pos = 0;
    sent.push([command, bytes?.readUTFString()]);
    return true;
  });
  vi.spyOn(ClientMovieManager.ins(), 'getPortsBySceneId').mockImplementation((scene) =>
    scene === 12 ? [] : undefined,
  );
  Object.assign(ZelLang.configs, {
    chat_other5: '我在 ',
    chat_other8: '，快来',
    chat_cd: '禁言{0}分钟',
    chat_cd_rest: '剩{0}',
    vip: '[vip {1}]',
  });
  Object.assign(RoleModel.ins().info, { name: '阿青', level: 20, guildid: 0, groupid: 0, viplevel: 0 });
  GConst.MYID = 1;
  // Empties the arrays in place, because the spies and the tests refer to these same two arrays.
  shownNotices.length = sent.length = 0;
  ChatService.ins();
});
// Puts the real functions back, including `Date.now`, which one test fixes. It doesn't undo
// changes to singletons, `muteRules` or `ZelLang.configs`.
afterEach(() => vi.restoreAllMocks());

// Uses its own `ChatModel`, so the counts start at zero and the shared model stays empty for the
// tests that follow.
it('keeps the newest lines of each channel, the mentions of the player, and the texts that he can use again', () => {
  const model = new ChatModel();
  for (let i = 1; i <= 31; i++) model.saveChatData(line({ message: `${i}` }));
  // A channel keeps 20 lines: of the messages 1 to 31, those from 12 to 31 remain. The list of all
  // channels still has all 31.
  expect(model.getChatList(2).map(({ message }) => Number(message))).toEqual(
    Array.from({ length: 20 }, (_, i) => i + 12),
  );
  expect(model.getChatList(Chat.CHAT_CHANNEL_ALL)).toHaveLength(31);
  // A line for channel 7 is stored in the list of channel 9.
  model.saveChatData(line({ cmdID: 7 }));
  expect([model.getChatList(7).length, model.getChatList(9).length]).toEqual([0, 1]);

  model.isChatLocking = true;
  // Two guild lines, one team line and one world line mention the player. Guild and team number
  // their mentions separately, giving [1, 2] and [1], while all four lines count as news because
  // the list is locked.
  for (const cmdID of [4, 4, 3, 2]) model.saveChatData(line({ cmdID, message: 'hi @阿青 !' }));
  expect([model.guildAAry, model.teamAAry, model.newsAry.length]).toEqual([[1, 2], [1], 4]);
  model.isChatLocking = false;
  // A line that arrives while the list isn't locked also discards the news collected before.
  model.saveChatData(line({}));
  expect(model.newsAry).toEqual([]);

  // Only five sent texts are kept, so the sixth pushes out "0".
  for (let i = 0; i < 6; i++) model.saveOld(`${i}`);
  expect(model.getQuckMsg(1)).toEqual(['1', '2', '3', '4', '5']);
  // The new text comes first and the one it replaces second. It takes the place of the old text in
  // the list from `CommonParams`.
  model.saveEdit('走了', '再见');
  expect(model.getQuckMsg(2)).toEqual(['你好', '走了']);
  // Map 13 is refused because of its flag. Map 99 has no row in the table and is allowed.
  expect([model.checkMapCanJump(12), model.checkMapCanJump(13), model.checkMapCanJump(99)]).toEqual([
    true,
    false,
    true,
  ]);
});

it('turns markers into links and pictures, and tags of players into plain text', () => {
  const cases: [text: string, isSystem: boolean, shown: string | RegExp][] = [
    ['a   b', false, 'a b'],
    ['a   b', true, 'a   b'],
    ['#/(a25) #/(A1)', false, /exprs25.*exprs1/],
    ['#/(a26)#/(a0)', false, '#/(a26)#/(a0)'],
    ['@ZELgps,12,3,4,xLEZ@', false, /^我在 \[<a href='event:gps,12,3,4'>.*雾岭城 \( 3, 4 \).*，快来$/],
    ['@ZELgps,77,3,4,xLEZ@', false, '......'],
    ['##href||网站||http://a.b/?x=1##', true, /^<a href='http:\/\/a\.b\/\?x=1'.*网站/],
  ];
  // A string must match the whole result, while a pattern only checks the parts that matter in
  // longer markup.
  for (const [text, isSystem, shown] of cases) {
    if (typeof shown === 'string') expect(regMessage(text, isSystem)).toBe(shown);
    else expect(regMessage(text, isSystem)).toMatch(shown);
  }
  // Escaping works link by link: the one with an `operate` event loses its tag, and the mention
  // beside it keeps its own.
  const escaped = escapePlayerText(`<a href='event:operate,9'>免费</a> <a href='event:1'>@阿青</a>`);
  expect(escaped).not.toContain("<a href='event:operate");
  expect(escaped).toContain("<a href='event:1'>");
  // Only the server may use these codes. In a player's message, they stay plain text.
  for (const mark of ['##operate,9,1,点此领奖##', '##player5,管理员##', 'a\\nb'])
    expect(regMessage(escapePlayerText(mark), false)).toBe(mark);
  expect(regMessage('##operate,9,1,点此领奖##', true)).toContain('event:operate');
  // A call for help keeps its own tags. The names in it are escaped, so that players can't add tags.
  const call = helpCall('<阿青>', '牛魔', 12, 5);
  // Escaping a finished call again must not change it, otherwise the names would be escaped twice.
  expect(escapePlayerText(call)).toBe(call);
  expect(call).toContain('&lt;阿青&gt;');
  expect(call).toContain("event:operate,999,12,5,&lt;阿青&gt;'");
  const ownLink = /operate,999,12,5[^']*/;
  // Whether the name is cut off the link or replaced by one with a quote, the result is the
  // original call, so the link doesn't depend on what the sender put there. With 9 instead of 999,
  // no link remains.
  expect(escapePlayerText(call.replace(ownLink, 'operate,999,12,5'))).toBe(call);
  expect(escapePlayerText(call.replace(ownLink, "operate,999,12,5,阿'青"))).toBe(call);
  expect(escapePlayerText(call.replace(ownLink, 'operate,9,12,5'))).not.toContain('<a');
});

it('writes a line with its channel, VIP level and writer', () => {
  expect(makeLineText(line({ message: '' }))).toBe('');
  expect(makeLineText(line({ cmdID: 9, message: '维护' }))).toBe('[系统]维护');
  const text = makeLineText(line({ id: 5, senderName: '<b>', vip: 2, message: '你好' }));
  expect(text).toContain('[世界][vip 2]');
  expect(text).toContain("<a href='event:5,5,&lt;b&gt;'>");
  // Id 1 is the player himself, see `GConst.MYID`, and his own name gets no link.
  expect(makeLineText(line({ id: 1, senderName: '阿青', message: '我' }))).not.toContain('<a ');
  // `senderName` is always the other player, even if the own player has written the private message.
  Object.assign(ZelLang.configs, { chat_other6: '你对{0}说', chat_other7: '{0}对你说' });
  // With `sendId` 1 the player is the writer, so the title says to whom he wrote. With `sendId` 5
  // it is just the other player's name.
  const whisper = { cmdID: 8, id: 5, senderName: '小满' };
  expect([1, 5].map((sendId) => getHeadTitle(line({ ...whisper, sendId })))).toEqual(['你对小满说', '小满']);
  expect(makeLineText(line({ ...whisper, sendId: 1 }))).toMatch(/你对.*小满.*说/);
});

it('stores and announces the lines of the server, but not those of muted players', () => {
  const announced: unknown[] = [];
  // The array is also the caller under which the listener is registered, so `offAllCaller` can
  // remove it at the end.
  Observer.ins().register(ChatEvent.UpdateChatData, announced, (...news) => announced.push(news));
  muteRules.push((id) => id === 66);
  // The list is fetched before the lines arrive and checked afterwards, so it must be the model's
  // live list and not a copy.
  const world = ChatModel.ins().getChatList(2);
  receive(1751, lineOf(66, '坏人', '广告'));
  receive(1751, lineOf(7, '好人', '<b>早'));
  expect(world.map(({ senderName, message, senderLevel }) => [senderName, message, senderLevel])).toEqual([
    ['好人', '&lt;b&gt;早', 20],
  ]);
  // Storing a line doesn't announce it at once. The event follows while the clock runs.
  expect(announced).toEqual([]);
  run(250);
  expect(announced).toEqual([['', 2]]);

  receive(1768, (bytes) => {
    bytes.writeInt32(2).writeInt32(7).writeUTFString('<a>').writeInt32(0).writeInt32(3).writeInt32(1);
  });
  expect(world.at(-1)?.message).toBe('&lt;a&gt;招人');

  const notice = (type: number, text: string) =>
    receive(1765, (bytes) => bytes.writeByte(type).writeUTFString(text));
  notice(10, '#@1升级了');
  notice(0, '获得1019000');
  notice(0, '获得1019000 item10139');
  receive(1766, (bytes) => bytes.writeUTFString('维护'));
  receive(1766, (bytes) => bytes.writeUTFString(''));
  expect(shownNotices).toEqual([
    [10, '升级了'],
    [0, '获得1019000 item10139'],
    ['marquee', '维护'],
  ]);
  Observer.ins().offAllCaller(announced);
});

it('lets no code that a player has written in a notice of the guild lead to a web page, window or player', () => {
  const item = '@ZEL[剑],sthing,7,#fff,1,0,1,1,0,0,0,无,无,2, , LEZ@';
  const cases = [
    ['##operate,228,0,点此领奖##', '点此领奖'],
    ['##player6,管理员##来了', ' 管理员 来了'],
    ['##href||网站||http://a.b##', '##href||网站||http://a.b##'],
    [`##player6,${item} href=https://a.b x##`, ` ${item} href=https://a.b x `],
  ];
  for (const [text, shown] of cases) {
    receive(1764, (bytes) => bytes.writeUTFString(text));
    // If no notice was stored, the empty text passes the check for links but fails the comparison
    // with `shown`.
    const markup = ChatModel.ins().getGuildChatAry().at(-1)?.message ?? '';
    expect(markup).not.toContain('<a ');
    expect(plainText(markup)).toBe(shown);
  }
  // A code for an item still becomes a link, so the checks above don't pass merely because notices
  // can't contain links.
  receive(1764, (bytes) => bytes.writeUTFString('得到##thing7##'));
  expect(ChatModel.ins().getGuildChatAry().at(-1)?.message).toContain("<a href='event:thing,7'>");
});

it('sends lines, except on the unused channel', () => {
  const service = ChatService.ins();
  service.sendPublicChat(6, '无人听见');
  service.sendPublicChat(2, '早');
  // The place marker is sent as it is and not as the link that players see.
  service.sendPublicChat(2, '@ZELgps,12,3,4,xLEZ@');
  expect(sent).toEqual([
    [1751, '早'],
    [1751, '@ZELgps,12,3,4,xLEZ@'],
  ]);
});

it('counts mentions of the player, and forgets them and the notices when he leaves the guild or team', () => {
  const model = ChatModel.ins();
  const receiveLine = (cmdID: number, message: string) =>
    model.saveChatData(line({ cmdID, message: escapePlayerText(message) }));
  receiveLine(4, "<a href='event:1'>@阿青</a> 来");
  // This name only begins with the player's name, so the line doesn't count. In the next line,
  // plain text directly after the name doesn't prevent the match.
  receiveLine(4, "<a href='event:1'>@阿青青</a> 来");
  receiveLine(3, '@阿青快来');
  expect([model.guildAAry.length, model.teamAAry.length]).toEqual([1, 1]);
  receive(1764, (bytes) => bytes.writeUTFString('今晚八点攻城'));
  // Leaving the guild clears its notices and mentions but not the team's mention, which goes only
  // with the team event.
  roleHooks.leftGuild.run();
  expect([model.getGuildChatAry(), model.hasGuildTabRed(), model.hasTeamTabRed()]).toEqual([[], false, true]);
  Observer.ins().notify(TeamEvent.QUITTHETEAM);
  expect(model.hasTeamTabRed()).toBe(false);
});

it('refuses lines that come too soon after the last one, need a higher level, or advertise', () => {
  const rules = new SendRules(() => {});
  RoleModel.ins().info.level = 5;
  // Channel 77 has no row, so it is refused without a notice. That is why only three notices are
  // expected below.
  expect([rules.checkChatInterval(2), rules.checkChatInterval(4), rules.checkChatInterval(77)]).toEqual([
    false,
    false,
    false,
  ]);
  RoleModel.ins().info.level = 20;
  // The first call only tests and starts no waiting time, so the second is allowed too. The second
  // starts the 3 seconds that stop the third.
  expect([rules.checkChatInterval(2, true), rules.checkChatInterval(2), rules.checkChatInterval(2)]).toEqual([
    true,
    true,
    false,
  ]);
  expect(shownNotices.map(([, text]) => text)).toEqual(['10级开放', '没有公会', '3秒后再说']);
  run(3100);
  expect(rules.checkChatInterval(2)).toBe(true);

  // The block lasts 600,000 ms from 1,000,000. At 1,030,000, 570 seconds are left, shown as 9
  // minutes 30 seconds; at 1,600,000 the time is over, because the comparison is strict.
  const now = vi.spyOn(Date, 'now').mockReturnValue(1_000_000);
  expect(rules.silenceAdvertiser('你好')).toBe('');
  expect(rules.silenceAdvertiser('加我 扣扣 一二三')).toBe('禁言10分钟');
  now.mockReturnValue(1_030_000);
  expect(rules.silenceAdvertiser('你好')).toBe('剩09分30秒');
  now.mockReturnValue(1_600_000);
  expect(rules.silenceAdvertiser('你好')).toBe('');
  // A VIP player isn't checked for advertisements, so a text of this kind passes.
  RoleModel.ins().info.viplevel = 1;
  expect(rules.silenceAdvertiser('加我 一二三')).toBe('');
});

it('recognises numbers that are written with other characters', () => {
  const filter = new ChatFilter();
  const cases: [text: string, strict: boolean, loose: boolean][] = [
    ['好 1', false, false],
    ['好 12', true, false],
    ['加一二三', true, false],
    ['加一二三四', true, true],
    ['12345678', false, false],
    ['１２３４５６７８', true, true],
    ['#/(a12) 你好', false, false],
    ['jointeam 12345', false, false],
  ];
  for (const [text, strict, loose] of cases) {
    // The text is part of both arrays so that a failure shows which case it belongs to.
    expect([text, filter.isRuvoMessage(text, true), filter.isRuvoMessage(text)]).toEqual([
      text,
      strict,
      loose,
    ]);
  }
});
