/*
 * Player names full of special characters must survive the way from raw text to markup and back.
 * Each name is put into chat lines, team calls, mentions, calls for help and notices, and the
 * plain text must show it unchanged. Where the name is part of a link, the link is clicked through
 * `followChatLink`, and the handler must receive the same name.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { serveTables } from '../../../tests/items';
import { GameTextLink } from '../../core/texts/GameTextLink';
import { Lang } from '../../core/texts/Lang';
import { ZelLang } from '../../core/texts/ZelLang';
import { Commands } from '../../net/Commands';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { escapeMarkup, plainText } from '../../toolkit';
import { parseMarkup } from '../../toolkit/text/markup';
import { PopMenuManager } from '../../ui/menus/PopMenuManager';
import { ChatModel } from './ChatModel';
import { ChatService } from './ChatService';
import { chatLinkHandlers, followChatLink } from './chatLinks';
import { makeLineText, toMarkup } from './chatMarkup';
import { escapePlayerText, helpCall, isMentioned, mentionOf } from './playerText';
import { SChatInfo } from './SChatInfo';
import '../../figures/pooled';

/** Names that contain characters with a meaning in markup, links, codes or templates. */
const NAMES = [
  'Bob,x',
  'Bob,1,99',
  "A&B<'",
  '"<b>b</b>',
  '&lt;&#65;',
  '[会长](甲)',
  '{0}{1}|:/',
  '#/(a1)',
  '##thing7##',
  '##map,12##',
  'a\\nb',
  '@ZELgps,1,2,3,LEZ@',
  'http://a.b',
];

// Item 7 exists, so a name like `##thing7##` would visibly change if it were taken for a code.
serveTables({
  ItemCfg: { 7: { name1: '剑', field4: '#fff' } },
  Lang: {
    tip: { des: '{0}邀请{1}' },
    team_recruit_tips: { des: "{0}招人 <a href='event:jointeam,{2},{3},{4},{5}'>申请</a>" },
  },
});
const showMenu = vi.spyOn(PopMenuManager.ins(), 'showMenu').mockImplementation(() => {});

/** Clicks the only link of a rich text. */
function clickLink(markup: string): void {
  // Several pieces of text can belong to one link, so equal targets are counted once. A name that
  // added a link of its own would make the count 2.
  const links = new Set(parseMarkup(markup, { size: 12, color: '' }).flatMap(({ href }) => href ?? []));
  expect(links.size).toBe(1);
  for (const href of links) followChatLink(href);
}

beforeEach(() => {
  // This template adds no words, so a game master's line can be compared exactly.
  ZelLang.configs.chat_other9 = '{0}';
  ChatService.ins();
});

describe.each(NAMES)('the name %s', (name) => {
  it.each([
    ['player', 0],
    ['game master', 2],
  ])('of a %s leads to his menu', (_who, userType) => {
    const line = { cmdID: 2, id: 9, senderName: name, message: '早', userType };
    const markup = makeLineText(Object.assign(SChatInfo.getInfo(), line));
    expect(plainText(markup)).toBe(`${name}：早`);
    clickLink(markup);
    // For `Bob,1,99` the link is `5,9,Bob,1,99`: the id is the first field, and the rest is joined
    // with commas again.
    expect(showMenu.mock.lastCall?.[3]).toEqual({ id: 9, name });
  });

  it('of a captain leads to his team', () => {
    const join = vi.fn();
    chatLinkHandlers.jointeam = join;
    const payload = new GameByteArray();
    // The link template takes the last two numbers in reverse order: 3 and 1 are written, `1,3` is
    // expected.
    payload.writeInt32(2).writeInt32(9).writeUTFString(name).writeInt32(0).writeInt32(3).writeInt32(1);
    payload.pos = 0;
    CSSocket.doNotifyMsg(Commands.C1768, payload);
    const markup = ChatModel.ins().getChatList(2).at(-1)?.message ?? '';
    expect(plainText(markup)).toBe(`${name}招人 申请`);
    clickLink(markup);
    expect(join.mock.lastCall?.[0].join()).toBe(`9,${name},1,3`);
  });

  it('is shown as it is in mentions, calls for help and notices', () => {
    const mention = toMarkup(escapePlayerText(mentionOf(name)), 'player');
    expect([plainText(mention), isMentioned(name, mention)]).toEqual([`@${name}`, true]);
    const call = toMarkup(escapePlayerText(helpCall(name, '牛魔', 12, 9)), 'player');
    // In a call for help, a non-breaking space follows the name, so the first part is the name
    // alone.
    expect(plainText(call).split('\u00a0')[0]).toBe(name);
    // The name `{0}{1}|:/` would pick up 小满 if inserted text were searched for placeholders again.
    const notice = GameTextLink.convertNotice(Lang.get('tip', escapeMarkup(name), '小满'));
    expect(plainText(notice)).toBe(`${name}邀请小满`);
  });
});
